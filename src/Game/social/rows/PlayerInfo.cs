using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A player, as far as a row of a list knows them.</summary>
/// <param name="Group">Its name, or <see cref="Player.NoGroupCode"/>.</param>
/// <param name="Level">The highest that they have won; 0 where the list doesn't say.</param>
public sealed record PlayerInfo(string Code, string Name, string Group, int Level)
{
    public static PlayerInfo Me => new(UserCtrlAccountIdentity.GetOrCreateCodeUser(), Player.Name, OwnGroup.Name, Player.HighestLevel);

    public bool IsMe => Code == Player.Code;
}
