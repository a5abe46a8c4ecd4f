/*
 * Opens a window with a GroupForm filled from the given record and sends the form's values when
 * the save button is pressed. The local group, the window and the caller's callback are touched
 * only once the server has answered, not at the press.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window in which an admin changes what was said at the founding. Name and picture stay.</summary>
public static class GroupEdit
{
    /// <param name="saved">The server has taken the changes.</param>
    public static void instantiate_panel_info_GRP_edit(Page page, OwnGroup group, GroupRecord record, Action saved)
    {
        var form = new GroupForm(record) { Offset = (0, 26) };
        var head = new Row("head")
        {
            Anchor = Anchor.Top, Offset = (0, 72), FromRight = true, Gap = 14,
            Children = [RowParts.Emblem(record.Avator, 84), OthersText.Line("txt_GrpName", record.Name, Type.Heading with { Size = 36 }, 460)],
        };
        var window = Panels.Window("panel_info_GRP_edit", "ویرایش گروه", (688, 760), head,
            Panels.Field(168, 84, form));
        window.Add(Panels.Action("btn_UpdateGroups_edit", "ذخیره", startUpdateGroups_edit));
        page.Windows.Open(window.WhileMember());

        void startUpdateGroups_edit()
        {
            if (!OwnGroup.IsAdmin) return;
            // The copy is made at the press, so typing while the request is under way does not get
            // into the local record. Code, name and picture come unchanged from the old record.
            var edited = record with { Description = form.Description, LevelNeed = form.LevelNeed, IsPrivate = form.IsPrivate };
            page.Server.Ask(new(Endpoints.updateGroup_edit, form.Submit())
            {
                Control = window.Find("btn_UpdateGroups_edit") as Button,
                Answered = _ =>
                {
                    page.Server.Forget(Endpoints.myGroupURL);
                    // The player may be in another group by the time the answer comes; the edited
                    // record must not replace that one.
                    if (edited.Code == OwnGroup.Code) group.set_myGroup(edited);
                    window.Close();
                    saved();
                },
            });
        }
    }
}
