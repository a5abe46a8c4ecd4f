using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's own group as a member sees it: its head, its members, and the window that tells of it.</summary>
public sealed class myGroup(Page page, OwnGroup group, Membership membership, GroupAdmin admin, PlayerPanel players)
{
    /// <summary>A group whose record doesn't come can still be left.</summary>
    private GroupRecord Known => group.Record ?? new(OwnGroup.Code, OwnGroup.Name, 0, "", 0, false, OwnGroup.MemberCount, 0, 0);

    /// <param name="buttons">Stand beside that of the window.</param>
    public Element Head(params Element[] buttons)
    {
        var names = new Element("names") { Anchor = Anchor.Stretch };
        void Draw(GroupRecord? _)
        {
            names.Emptied().With(Names(Known));
        }

        var info = Parts.Round("btn_info_GRP", Skin.RoundBlue, "info", 72, instantiate_panel_info_GRP, sign: 45);
        return new Element("img_header_myTeam")
        {
            Anchor = Anchor.TopEdge, Size = (Element.Auto, 130),
            Children = [names, new Row("buttons") { Gap = 8, Children = [info, .. buttons] }.TopLeft(44, 42)],
            Components = [new Following<GroupRecord?>(() => group.Record, Draw)],
        };
    }

    public Element show_myTeam() => new userList_in_myGRP(page.Server, group, admin, players).Build();

    private static Element[] Names(GroupRecord record)
    {
        var members = Math.Min(record.Members, GroupRecord.MostMembers);
        var figures = new Row("figures")
        {
            FromRight = true, Gap = 8, Active = members > 0,
            Children =
            [
                RowParts.Icon("group", 36), new Label("txt_number_of_member", $"{members}/{GroupRecord.MostMembers}", Type.Pale),
                new Element { Size = (6, 1) },
                RowParts.Icon(Skin.GreenBadge.Picture, 26),
                new Label("آنلاین", Type.Pale), new Label("txt_tedadOnline", $"1/{members}", Type.Pale),
            ],
        };
        return
        [
            RowParts.Emblem(record.Avator, 90).TopRight(42, 34),
            OthersText.Line("txt_group", record.Name, Type.Heading with { Size = 34 }, 330).TopRight(140, 32),
            figures.TopRight(140, 82),
        ];
    }

    private void instantiate_panel_info_GRP()
    {
        var code = OwnGroup.Code;
        var info = new userList_in_GRPList("panel_info_GRP", Known);
        var close = info.Window.Close;
        string? successor = null;
        var edit = Parts.Round("btn_edit_in_panel_info", Skin.RoundBlue, "edit", 96, () =>
            GroupEdit.instantiate_panel_info_GRP_edit(page, group, Known, close), sign: 60);
        var report = Parts.Round("btn_Report_in_panel_info", Skin.RoundOrange, "report", 96, AskToReport, sign: 60);
        var leave = new Button("btn_leave", Skin.Red, "ترک گروه")
        {
            Size = (250, 88), Click = { () => membership.AskToLeave(successor, close) },
        };
        info.Window.Add(new Following<(GroupRecord? Record, bool IsAdmin)>(() => (group.Record, OwnGroup.IsAdmin), now =>
        {
            if (now.Record != null) info.Show(now.Record);
            edit.Active = now is { IsAdmin: true, Record: not null };
            report.Active = !now.IsAdmin;
        }));
        info.Window.Add(new Row("buttons")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -10), FromRight = true, Gap = 24, Children = [edit, report, leave],
        });
        page.Windows.Open(info.Window.WhileMember());
        info.startSearchUsersOfGroup(page.Server, members =>
        {
            if (code != OwnGroup.Code) return;
            OwnGroup.Learn(members);
            successor = OwnGroup.IsAdmin ? members.Find(static member => member.Code == OwnGroup.Successor)?.Name : null;
            if (members.Count != 0 && group.Record != null && members.Count != group.Record.Members) startupdateGroup_member(members.Count);
        });
    }

    private void AskToReport()
    {
        var send = new Button("btn_Report_send", Skin.Red, "گزارش") { Click = { () => players.start_Post_Report(ReportTarget.Group, null) } };
        page.Windows.Open(GroupParts.Confirm("Panel_Report_group", "گزارش گروه", "نام یا معرفی این گروه مناسب نیست؟", send).WhileMember());
    }

    private void startupdateGroup_member(int counted) =>
        page.Server.Ask(new(Endpoints.updateGroup_member, ("number_of_member", counted)) { Answered = _ => group.Recount() });
}
