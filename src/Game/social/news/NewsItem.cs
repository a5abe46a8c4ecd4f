namespace Tarnvik.Social;

/// <summary>One piece of news.</summary>
/// <param name="Time">By the device's clock; null for what has none.</param>
public abstract record NewsItem(bool IsMine, long? Time);

/// <summary>Somebody has won or bought something.</summary>
/// <param name="Item">Null for a thing that the game doesn't know.</param>
public sealed record AcquisitionNews(PlayerInfo Player, AcquiredItem? Item, long? Time) : NewsItem(Player.IsMe, Time);

/// <summary>Two groups or two players have met.</summary>
public sealed record MatchNews(MatchNews.Side Left, MatchNews.Side Right, bool IsMine, long? Time) : NewsItem(IsMine, Time)
{
    public sealed record Side(string Name, string Group, int Score);
}

/// <summary>What was won or bought.</summary>
/// <param name="ClubColor">The colour of a football player's club.</param>
public sealed record AcquiredItem(string SpriteName, string Name, Color? ClubColor = null);
