/*
 * Sends the admin's choice to accept, refuse or remove a player, and updates the screen from the
 * response. Accepting and refusing go through heartRequests, as both settle an entry request in
 * the feed; removing goes straight to the server client after a confirmation window.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Lets the group's admin accept, refuse and remove players. Each action first checks whether the player is still the admin.</summary>
public sealed class GroupAdminActions(MainPageController page, JoinedGroup group, GroupChat chat, ChatFeed feed, heartList heartRequests)
{
    public void startUserJoinGroup_new_private(heartClass request)
    {
        if (!JoinedGroup.IsPlayerAdmin) return;
        heartRequests.SendServerRequestFor(request, new(Endpoints.JoinGroup_2func_GRP_private, ("code_user", request.Code))
        {
            ShowsWaitIndicator = true,
            ResponseReceived = response =>
            {
                // For a blocked player the method ends before any local change, so the entry
                // request remains and no joining message is sent.
                if (response == GroupRecord.PlayerBlockedResponse) return;
                // Passing null puts no new request in the place of the settled one.
                feed.ReplaceHeartRequest(request, null);
                chat.startCreateChat_joinGRP_private(request);
                group.RefreshMembers();
            },
        });
    }

    /// <summary>
    /// The request leaves the feed only with the response, so it can still be seen while the
    /// refusal is on its way.
    /// </summary>
    public void startReject_req_ozviat_byAdmin_GRP_private(heartClass request)
    {
        if (!JoinedGroup.IsPlayerAdmin) return;
        heartRequests.SendServerRequestFor(request, new(Endpoints.addBlackList_row_GRP_private, ("code_user", request.Code))
        {
            ResponseReceived = _ => feed.ReplaceHeartRequest(request, null),
        });
    }

    /// <summary>
    /// Null tells the caller that there is no action to offer. The check here covers only the
    /// moment of the call, so the sending method repeats it.
    /// </summary>
    public Action? GetKickAction(string playerCode, string playerName) =>
        JoinedGroup.IsPlayerAdmin ? () => show_Panel_shoot_Member(playerCode, playerName) : null;

    /// <summary>
    /// Opening the window sends nothing. Code and name are captured by the button's handler, so the
    /// confirmed player is the one named in the question.
    /// </summary>
    private void show_Panel_shoot_Member(string playerCode, string playerName) => page.Windows.Open(
        GroupWindowHelpers.CreateConfirmationWindow("Panel_shoot_Member", "اخراج", $"{GroupWindowHelpers.QuoteGroupName(playerName)} از گروه اخراج شود؟",
            new Button("btnShoot_in_Panel_shoot_Member", Skin.RedButton, "اخراج")
            {
                OnClicked = { () => startShootUser_from_Grp_byAdmin_new(playerCode, playerName) },
            }).CloseOnGroupChange());

    private void startShootUser_from_Grp_byAdmin_new(string playerCode, string playerName)
    {
        if (!JoinedGroup.IsPlayerAdmin) return;
        page.ServerClient.SendRequest(
            new(Endpoints.ShootUser_from_Grp_3func, ("code_user", playerCode), ("name_user", playerName), ("time_payam", DeviceClock.Now))
            {
                ResponseReceived = _ => group.RefreshMembers(),
            });
    }
}
