/*
 * Lets an admin edit a group's description, type and lowest level in a GroupForm, with emblem and
 * name shown above it for reading only. Pressing save runs startUpdateGroups_edit, which sends the
 * values; its answer handler then updates the local group, closes the window and tells the caller.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window in which an admin changes what was said at the founding. Name and picture stay.</summary>
public static class GroupEditWindow
{
    /// <param name="saved">The server has taken the changes.</param>
    public static void instantiate_panel_info_GRP_edit(Page page, OwnGroup group, GroupRecord record, Action saved)
    {
        var form = new GroupForm(record) { Offset = (0, 26) };
        var head = new Row("head")
        {
            Anchor = Anchor.Top, Offset = (0, 72), FromRight = true, Gap = 14,
            Children = [RowParts.GroupEmblem(record.EmblemNumber, 84), UntrustedText.Line("txt_GrpName", record.Name, TextStyles.Heading with { Size = 36 }, 460)],
        };
        var window = Panels.Window("panel_info_GRP_edit", "ویرایش گروه", (688, 760), head,
            Panels.Field(168, 84, form));
        window.Add(Panels.MainButton("btn_UpdateGroups_edit", "ذخیره", startUpdateGroups_edit));
        page.Windows.Open(window.CloseOnGroupChange());

        void startUpdateGroups_edit()
        {
            if (!OwnGroup.IsAdmin) return;
            // These are the same three values that the form puts in the request, so the local
            // record will match what was sent.
            var edited = record with { Description = form.Description, MinLevel = form.MinLevel, IsPrivate = form.IsPrivate };
            page.Server.SendRequest(new(Endpoints.updateGroup_edit, form.SaveAndGetValues())
            {
                ButtonToDisable = window.Find("btn_UpdateGroups_edit") as Button,
                Answered = _ =>
                {
                    // Has to come before saved, so that a caller who loads the group again there
                    // does so after the invalidation.
                    page.Server.InvalidateLists(Endpoints.myGroupURL);
                    // Compares codes because the answer may come after a change of group, when
                    // this record is no longer the player's own.
                    if (edited.Code == OwnGroup.Code) group.set_myGroup(edited);
                    window.Close();
                    saved();
                },
            });
        }
    }
}
