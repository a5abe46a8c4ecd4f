namespace Tarnvik.Net;

/// <summary>This part registers the player again if the server doesn't know them any more, for example after a loss of data.</summary>
public sealed partial class group_mgr
{
    public const string UserNotFoundResponse = "user_not_found";

    /// <summary>The storage key for the code of the group that the player must join again, because the server doesn't know that they are a member.</summary>
    private const string GroupToRejoinKey = "code_GRP_to_rejoin";

    /// <summary>True if an earlier attempt to add the player to their group again has failed, or was interrupted.</summary>
    private static bool MustRejoinGroup => Player.IsInGroup && Storage.GetText(GroupToRejoinKey) == Storage.GetText(Player.GroupCodeKey);

    /// <summary>Registers the player on the server again. No progress is lost, because all of it is saved on the device.</summary>
    private void RegisterPlayerAgain()
    {
        UserCtrlAccountIdentity.ForgetAccessCode();
        Storage.Set(GroupToRejoinKey, Storage.GetText(Player.GroupCodeKey));
        startCreateNewUser_in_Background();
    }

    /// <summary>Adds the player to their previous group after a new registration. If that group no longer exists, clears the saved membership.</summary>
    private void RestoreGroupMembership()
    {
        if (!Player.IsInGroup) return;
        SendRequest(new(Endpoints.myGroupURL)
        {
            HidesErrorMessage = true,
            RecordsReceived = groups =>
            {
                if (groups.Length == 0) LeaveMissingGroup();
                else RejoinGroup(groups[0].ReadNameOrId(1));
            },
        });
    }

    private void RejoinGroup(string name) => SendRequest(new(Endpoints.JoinGroup_2func, ("name_GRP", name))
    {
        HidesErrorMessage = true,
        ResponseReceived = _ =>
        {
            Storage.Set(Player.GroupNameKey, name);
            Storage.Set(Player.RoleKey, (int)GroupRole.Member);
            Storage.DeleteKey(GroupToRejoinKey);
        },
    });

    private void LeaveMissingGroup() => set_myUser(Player.NoGroupPlaceholder, Player.NoGroupPlaceholder, GroupRole.Dismissed);
}
