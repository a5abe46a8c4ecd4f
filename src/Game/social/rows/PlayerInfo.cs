using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The basic data of a player, for lists and for the player's profile.</summary>
/// <param name="GroupName">The name of the player's group, or <see cref="Player.NoGroupPlaceholder"/> if there is none or if it is unknown.</param>
/// <param name="Level">The highest level that the player has won. 0 if it is unknown.</param>
public sealed record PlayerInfo(string Code, string Name, string GroupName, int Level)
{
    public static PlayerInfo Me => new(UserCtrlAccountIdentity.GetOrCreateCodeUser(), Player.Name, JoinedGroup.Name, Player.HighestLevel);

    public bool IsMe => Code == Player.Id;
}
