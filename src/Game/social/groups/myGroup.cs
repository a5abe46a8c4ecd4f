/*
 * Builds the header, the member list and the details window of the group that the player is in.
 * Header and window watch group.Record, so they can appear with data stored on the device and be
 * redrawn once the server's record arrives. Opening the details window also loads the members;
 * their list sets the player's role and the admin's successor, and corrects the member count on
 * the server if it differs. Leaving, editing and reporting are handed on to other classes.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Creates the views of the player's own group: the header, the list of members, and the window with the group's details.</summary>
public sealed class myGroup(MainPageController page, JoinedGroup group, GroupMembership membership, GroupAdminActions admin, PlayerMenu playerMenu)
{
    /// <summary>
    /// The group's record from the server or, until it has arrived, a record with the data stored on the device. This lets the player always open the window
    /// for leaving the group.
    /// </summary>
    private GroupRecord GroupRecordOrDefault => group.Record ?? new(JoinedGroup.Code, JoinedGroup.Name, 0, "", 0, false, JoinedGroup.MemberCount, 0, 0);

    /// <param name="buttons">Additional buttons for the header. They are placed next to the button that opens the group's details.</param>
    public Element CreateGroupHeader(params Element[] buttons)
    {
        // Only this element is refilled when the record changes. The buttons lie beside it and are
        // created once.
        var names = new Element("names") { Anchor = Anchor.Stretch };
        void ShowRecord(GroupRecord? record)
        {
            // The parameter only tells whether the server's record has arrived. What is drawn
            // comes from GroupRecordOrDefault, so the stored name can be shown while the parameter
            // is null.
            var elements = CreateHeaderElements(GroupRecordOrDefault);
            // Until the server has sent the emblem, only its default is known, which is usually wrong.
            elements[0].Active = record != null;
            // Without clearing, each new record would add another set of labels over the old one.
            names.ClearChildren().WithChildren(elements);
        }

        var infoButton = UiFactory.CreateIconButton("btn_info_GRP", Skin.RoundBlueButton, "info", 72, instantiate_panel_info_GRP, iconSize: 45);
        return new Element("img_header_myTeam")
        {
            Anchor = Anchor.StretchAlongTop, Size = (Element.AutoSize, 130),
            Children = [names, new Row("buttons") { ChildSpacing = 8, Children = [infoButton, .. buttons] }.WithTopLeftAt(44, 42)],
            Components = [new ValueWatcher<GroupRecord?>(() => group.Record, ShowRecord)],
        };
    }

    public Element show_myTeam() => new userList_in_myGRP(page.ServerClient, group, admin, playerMenu).Build();

    private static Element[] CreateHeaderElements(GroupRecord record)
    {
        // A record with more members than allowed shows the limit: with a limit of 50, 51 members
        // read 50/50. A count of 0 hides the whole row.
        var memberCount = Math.Min(record.MemberCount, GroupRecord.MaxMembers);
        var memberCountRow = new Row("figures")
        {
            IsRightToLeft = true, ChildSpacing = 8, Active = memberCount > 0,
            Children =
            [
                RowElementFactory.CreateInlineIcon("group", 36),
                new Label("txt_number_of_member", $"{memberCount}/{GroupRecord.MaxMembers}", TextStyles.TextOnViolet),
                new Element { Size = (6, 1) },
                RowElementFactory.CreateInlineIcon(Skin.GreenBadge.SpriteName, 26),
                new Label("آنلاین", TextStyles.TextOnViolet), new Label("txt_tedadOnline", $"1/{memberCount}", TextStyles.TextOnViolet),
            ],
        };
        // The emblem must stay first, because ShowRecord hides the element at index 0 while the
        // record is missing.
        return
        [
            RowElementFactory.CreateGroupEmblem(record.EmblemNumber, 90).WithTopRightAt(42, 34),
            PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_group", record.Name, TextStyles.Heading with { FontSize = 34 }, 330).WithTopRightAt(140, 32),
            memberCountRow.WithTopRightAt(140, 82),
        ];
    }

    private void instantiate_panel_info_GRP()
    {
        // Remembered so that the member list can be matched to the player's group when it arrives.
        var code = JoinedGroup.Code;
        var groupWindow = new userList_in_GRPList("panel_info_GRP", GroupRecordOrDefault);
        // For leaving, this runs only after the server has answered, so the window stays open if
        // the player doesn't confirm.
        var closeWindow = groupWindow.Window.Close;
        // Filled in when the members have loaded. The leave button reads it when pressed; until it
        // is filled, the question names no new admin.
        string? newAdminName = null;
        // The record is read at the press, so the edit window starts from the newest one and not
        // from the one this window was opened with.
        var editButton = UiFactory.CreateIconButton("btn_edit_in_panel_info", Skin.RoundBlueButton, "edit", 96, () =>
            GroupEditWindow.instantiate_panel_info_GRP_edit(page, group, GroupRecordOrDefault, closeWindow), iconSize: 60);
        var reportButton = UiFactory.CreateIconButton("btn_Report_in_panel_info", Skin.RoundOrangeButton, "report", 96, ConfirmGroupReport, iconSize: 60);
        var leaveButton = new Button("btn_leave", Skin.RedButton, "ترک گروه")
        {
            Size = (250, 88), OnClicked = { () => membership.AskBeforeLeaving(newAdminName, closeWindow) },
        };
        // Role and record are watched together because either can change while the window is open.
        // The member list below, for example, can change the role alone.
        groupWindow.Window.Add(new ValueWatcher<(GroupRecord? Record, bool IsAdmin)>(() => (group.Record, JoinedGroup.IsPlayerAdmin), current =>
        {
            if (current.Record != null) groupWindow.ShowGroupRecord(current.Record);
            // Editing needs the server's record as well as the admin role. The fallback has an
            // empty description and emblem 0, which must not become the starting point of an edit.
            editButton.Active = current is { IsAdmin: true, Record: not null };
            reportButton.Active = !current.IsAdmin;
        }));
        groupWindow.Window.Add(new Row("buttons")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -10), IsRightToLeft = true, ChildSpacing = 24,
            Children = [editButton, reportButton, leaveButton],
        });
        page.Windows.Open(groupWindow.Window.CloseOnGroupChange());
        groupWindow.startSearchUsersOfGroup(page.ServerClient, members =>
        {
            // The player may have left or switched groups while the request was running. Without
            // this check, the old group's members would set the role and successor in the new one.
            if (code != JoinedGroup.Code) return;
            JoinedGroup.UpdateOwnRoleAndAdminSuccessor(members);
            // This must follow the update above, which determines role and successor. For a player
            // who isn't admin the name stays null, because their leaving hands nothing over.
            newAdminName = JoinedGroup.IsPlayerAdmin ? members.Find(static member => member.Code == JoinedGroup.AdminSuccessorId)?.Name : null;
            // If the record says 20 and 19 members were loaded, 19 is sent. An empty list isn't
            // taken as a count, and without a record there is nothing to compare.
            if (members.Count != 0 && group.Record != null && members.Count != group.Record.MemberCount) startupdateGroup_member(members.Count);
        });
    }

    private void ConfirmGroupReport()
    {
        var sendButton = new Button(
            "btn_Report_send", Skin.RedButton, "گزارش")
        { OnClicked = { () => playerMenu.start_Post_Report(ReportTarget.OwnGroupTarget, null) } };
        page.Windows.Open(GroupWindowHelpers.CreateConfirmationWindow("Panel_Report_group", "گزارش گروه", "نام یا معرفی این گروه مناسب نیست؟", sendButton)
            .CloseOnGroupChange());
    }

    /// <summary>
    /// The refresh waits for the answer, so it can't overtake the change that it is meant to pick
    /// up.
    /// </summary>
    private void startupdateGroup_member(int memberCount) =>
        page.ServerClient.SendRequest(new(Endpoints.updateGroup_member, ("number_of_member", memberCount)) { ResponseReceived = _ => group.RefreshMembers() });
}
