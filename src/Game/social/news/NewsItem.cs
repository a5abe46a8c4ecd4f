namespace Tarnvik.Social;

/// <summary>Base class of the news about players and groups.</summary>
/// <param name="IsMine">True if the news is about the player or their group.</param>
/// <param name="Time">In seconds, as in <see cref="DeviceClock"/>. Null if the time is unknown.</param>
public abstract record NewsItem(bool IsMine, long? Time);

/// <summary>The news that a player has won or bought something.</summary>
/// <param name="Item">Null if this version of the game doesn't know the item.</param>
public sealed record AcquisitionNews(PlayerInfo Player, AcquiredItem? Item, long? Time) : NewsItem(Player.IsMe, Time);

/// <summary>The result of a match between two groups or two players.</summary>
public sealed record MatchNews(MatchNews.Side Left, MatchNews.Side Right, bool IsMine, long? Time) : NewsItem(IsMine, Time)
{
    public sealed record Side(string Name, string GroupName, int Score);
}

/// <summary>A trophy, booster or other item that a player has won or bought, as shown in the news window.</summary>
/// <param name="ClubColor">If the item is a football player, the colour of their club.</param>
public sealed record AcquiredItem(string SpriteName, string Name, Color? ClubColor = null);
