namespace Tarnvik.Net;

/// <summary>The way back to a server that doesn't know the player: one that has begun anew, or another than last time.</summary>
public sealed partial class group_mgr
{
    /// <summary>What the server says of somebody who has never registered with it.</summary>
    public const string NotKnown = "user_not_found";

    /// <summary>All that the player owns is on this device, so nothing is lost.</summary>
    private void RegisterAgain()
    {
        UserCtrlAccountIdentity.ForgetAccessCode();
        startCreateNewUser_in_Background();
    }

    /// <summary>A registration knows no group. The player goes back into theirs if the server still has it.</summary>
    private void ReturnToGroup()
    {
        if (!Player.IsInGroup) return;
        Ask(new(Endpoints.myGroupURL)
        {
            Quiet = true,
            Listed = groups =>
            {
                if (groups.Length == 0) LoseGroup();
                else Rejoin(groups[0].Name(1));
            },
        });
    }

    private void Rejoin(string name) => Ask(new(Endpoints.JoinGroup_2func, ("name_GRP", name))
    {
        Quiet = true,
        Answered = _ =>
        {
            Store.Set(Player.GroupNameKey, name);
            Store.Set(Player.RoleKey, (int)Role.Member);
        },
    });

    private void LoseGroup() => set_myUser(Player.NoGroup, Player.NoGroup, Role.Dismissed);
}
