namespace Tarnvik.Net;

/// <summary>The way back to a server that doesn't know the player: one that has begun anew, or another than last time.</summary>
public sealed partial class group_mgr
{
    /// <summary>What the server says of somebody who has never registered with it.</summary>
    public const string UserNotFoundResponse = "user_not_found";

    /// <summary>All that the player owns is on this device, so nothing is lost.</summary>
    private void RegisterPlayerAgain()
    {
        UserCtrlAccountIdentity.ForgetAccessCode();
        startCreateNewUser_in_Background();
    }

    /// <summary>A registration knows no group. The player goes back into theirs if the server still has it.</summary>
    private void RestoreGroupMembership()
    {
        if (!Player.IsInGroup) return;
        SendRequest(new(Endpoints.myGroupURL)
        {
            HidesFailure = true,
            RecordsReceived = groups =>
            {
                if (groups.Length == 0) LeaveMissingGroup();
                else RejoinGroup(groups[0].ReadShortText(1));
            },
        });
    }

    private void RejoinGroup(string name) => SendRequest(new(Endpoints.JoinGroup_2func, ("name_GRP", name))
    {
        HidesFailure = true,
        ResponseReceived = _ =>
        {
            Store.Set(Player.GroupNameKey, name);
            Store.Set(Player.RoleKey, (int)GroupRole.Member);
        },
    });

    private void LeaveMissingGroup() => set_myUser(Player.NoGroupCode, Player.NoGroupCode, GroupRole.Dismissed);
}
