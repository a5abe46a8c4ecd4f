using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window in which a group's admin edits the group's description, type and minimum level. The name and the emblem can't be changed.</summary>
public static class GroupEditWindow
{
    /// <param name="onSaved">Called when the server has accepted the changes.</param>
    public static void instantiate_panel_info_GRP_edit(MainPageController page, JoinedGroup group, GroupRecord record, Action onSaved)
    {
        var form = new GroupForm(record) { Offset = (0, 26) };
        var headerRow = new Row("head")
        {
            Anchor = Anchor.Top, Offset = (0, 72), IsRightToLeft = true, ChildSpacing = 14,
            Children = [RowElementFactory.CreateGroupEmblem(record.EmblemNumber, 84),
                PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_GrpName", record.Name, TextStyles.Heading with { FontSize = 36 }, 460)],
        };
        var window = WindowBuilder.CreateWindow("panel_info_GRP_edit", "ویرایش گروه", (688, 760), headerRow,
            WindowBuilder.CreateInnerPanel(168, 84, form));
        window.Add(WindowBuilder.CreateMainButton("btn_UpdateGroups_edit", "ذخیره", startUpdateGroups_edit));
        page.Windows.Open(window.CloseOnGroupChange());

        void startUpdateGroups_edit()
        {
            if (!JoinedGroup.IsPlayerAdmin) return;
            // Change the latest record, because players may have joined the group since the window was opened.
            var edited = (group.Record ?? record) with { Description = form.Description, MinLevel = form.MinLevel, IsPrivate = form.IsPrivate };
            page.ServerClient.SendRequest(new(Endpoints.updateGroup_edit, form.SavePrivacyAndGetRequestValues())
            {
                ButtonToDisable = window.Find("btn_UpdateGroups_edit") as Button,
                ResponseReceived = _ =>
                {
                    page.ServerClient.InvalidateLists(Endpoints.myGroupURL);
                    if (edited.Code == JoinedGroup.Code) group.set_myGroup(edited);
                    window.Close();
                    onSaved();
                },
            });
        }
    }
}
