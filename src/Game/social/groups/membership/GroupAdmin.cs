/*
 * Carries out an admin's decisions on entry requests and members. Each deed sends a server request
 * and changes the feed, the chat or the member list only when the answer comes. Removing a member
 * takes a further step: KickAction gives the action, which opens a confirmation window, and that
 * window's button sends the request.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who is let in, and who has to go. The role is tested at each deed: it may have been lost since the button was drawn.</summary>
public sealed class GroupAdmin(Page page, OwnGroup group, GroupChat chat, ChatFeed feed, heartList hearts)
{
    public void startUserJoinGroup_new_private(heartClass request)
    {
        if (!OwnGroup.IsAdmin) return;
        hearts.SendForRequest(request, new(Endpoints.JoinGroup_2func_GRP_private, ("code_user", request.Code))
        {
            ShowsWaiting = true,
            Answered = answer =>
            {
                // A barred player does not become a member, so the request stays in the feed and
                // nothing is written to the chat. Trim lets the answer match despite white space
                // around it.
                if (answer.Trim() == GroupRecord.BarredAnswer) return;
                feed.ReplaceRequest(request, null);
                chat.startCreateChat_joinGRP_private(request);
                group.RefreshMembers();
            },
        });
    }

    /// <summary>
    /// Nobody joins here, so unlike an acceptance this needs neither a chat message nor a refresh
    /// of the members.
    /// </summary>
    public void startReject_req_ozviat_byAdmin_GRP_private(heartClass request)
    {
        if (!OwnGroup.IsAdmin) return;
        hearts.SendForRequest(request, new(Endpoints.addBlackList_row_GRP_private, ("code_user", request.Code))
        {
            Answered = _ => feed.ReplaceRequest(request, null),
        });
    }

    /// <summary>What asks whether to remove this member; null for who may not.</summary>
    public Action? KickAction(string code, string name) => OwnGroup.IsAdmin ? () => show_Panel_shoot_Member(code, name) : null;

    private void show_Panel_shoot_Member(string code, string name) => page.Windows.Open(
        GroupUi.ConfirmWindow("Panel_shoot_Member", "اخراج", $"{GroupUi.QuoteName(name)} از گروه اخراج شود؟",
            new Button("btnShoot_in_Panel_shoot_Member", Skin.RedButton, "اخراج")
            {
                Clicked = { () => startShootUser_from_Grp_byAdmin_new(code, name) },
            }).CloseOnGroupChange());

    private void startShootUser_from_Grp_byAdmin_new(string code, string name)
    {
        if (!OwnGroup.IsAdmin) return;
        // The member list is not edited locally; it is refreshed after the answer, so the removed
        // member stays visible until then.
        page.Server.SendRequest(new(Endpoints.ShootUser_from_Grp_3func, ("code_user", code), ("name_user", name), ("time_payam", DeviceClock.Now))
        {
            Answered = _ => group.RefreshMembers(),
        });
    }
}
