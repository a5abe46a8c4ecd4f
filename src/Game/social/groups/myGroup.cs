using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's own group as a member sees it: its head, its members, and the window that tells of it.</summary>
public sealed class myGroup(Page page, OwnGroup group, Membership membership, GroupAdmin admin, PlayerMenu players)
{
    /// <summary>A group whose record doesn't come can still be left.</summary>
    private GroupRecord RecordOrDefault => group.Record ?? new(OwnGroup.Code, OwnGroup.Name, 0, "", 0, false, OwnGroup.MemberCount, 0, 0);

    /// <param name="buttons">Stand beside that of the window.</param>
    public Element GroupHeader(params Element[] buttons)
    {
        var names = new Element("names") { Anchor = Anchor.Stretch };
        void Draw(GroupRecord? _)
        {
            names.ClearChildren().With(HeaderParts(RecordOrDefault));
        }

        var info = UiParts.IconButton("btn_info_GRP", Skin.RoundBlueButton, "info", 72, instantiate_panel_info_GRP, sign: 45);
        return new Element("img_header_myTeam")
        {
            Anchor = Anchor.TopEdge, Size = (Element.Auto, 130),
            Children = [names, new Row("buttons") { Gap = 8, Children = [info, .. buttons] }.TopLeft(44, 42)],
            Components = [new ValueWatcher<GroupRecord?>(() => group.Record, Draw)],
        };
    }

    public Element show_myTeam() => new userList_in_myGRP(page.Server, group, admin, players).Build();

    private static Element[] HeaderParts(GroupRecord record)
    {
        var members = Math.Min(record.MemberCount, GroupRecord.MaxMembers);
        var figures = new Row("figures")
        {
            FromRight = true, Gap = 8, Active = members > 0,
            Children =
            [
                RowParts.InlineIcon("group", 36), new Label("txt_number_of_member", $"{members}/{GroupRecord.MaxMembers}", TextStyles.Pale),
                new Element { Size = (6, 1) },
                RowParts.InlineIcon(Skin.GreenBadge.SpriteName, 26),
                new Label("آنلاین", TextStyles.Pale), new Label("txt_tedadOnline", $"1/{members}", TextStyles.Pale),
            ],
        };
        return
        [
            RowParts.GroupEmblem(record.EmblemNumber, 90).TopRight(42, 34),
            UntrustedText.Line("txt_group", record.Name, TextStyles.Heading with { Size = 34 }, 330).TopRight(140, 32),
            figures.TopRight(140, 82),
        ];
    }

    private void instantiate_panel_info_GRP()
    {
        var code = OwnGroup.Code;
        var info = new userList_in_GRPList("panel_info_GRP", RecordOrDefault);
        var close = info.Window.Close;
        string? successor = null;
        var edit = UiParts.IconButton("btn_edit_in_panel_info", Skin.RoundBlueButton, "edit", 96, () =>
            GroupEditWindow.instantiate_panel_info_GRP_edit(page, group, RecordOrDefault, close), sign: 60);
        var report = UiParts.IconButton("btn_Report_in_panel_info", Skin.RoundOrangeButton, "report", 96, ConfirmReport, sign: 60);
        var leave = new Button("btn_leave", Skin.RedButton, "ترک گروه")
        {
            Size = (250, 88), Clicked = { () => membership.ConfirmLeaving(successor, close) },
        };
        info.Window.Add(new ValueWatcher<(GroupRecord? Record, bool IsAdmin)>(() => (group.Record, OwnGroup.IsAdmin), now =>
        {
            if (now.Record != null) info.ShowRecord(now.Record);
            edit.Active = now is { IsAdmin: true, Record: not null };
            report.Active = !now.IsAdmin;
        }));
        info.Window.Add(new Row("buttons")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -10), FromRight = true, Gap = 24, Children = [edit, report, leave],
        });
        page.Windows.Open(info.Window.CloseOnGroupChange());
        info.startSearchUsersOfGroup(page.Server, members =>
        {
            if (code != OwnGroup.Code) return;
            OwnGroup.UpdateRoleAndSuccessor(members);
            successor = OwnGroup.IsAdmin ? members.Find(static member => member.Code == OwnGroup.SuccessorCode)?.Name : null;
            if (members.Count != 0 && group.Record != null && members.Count != group.Record.MemberCount) startupdateGroup_member(members.Count);
        });
    }

    private void ConfirmReport()
    {
        var send = new Button("btn_Report_send", Skin.RedButton, "گزارش") { Clicked = { () => players.start_Post_Report(ReportTarget.Group, null) } };
        page.Windows.Open(GroupUi.ConfirmWindow("Panel_Report_group", "گزارش گروه", "نام یا معرفی این گروه مناسب نیست؟", send).CloseOnGroupChange());
    }

    private void startupdateGroup_member(int counted) =>
        page.Server.SendRequest(new(Endpoints.updateGroup_member, ("number_of_member", counted)) { Answered = _ => group.RefreshMembers() });
}
