namespace Tarnvik.Football;

/// <param name="Level">Of experience, from which it is open.</param>
/// <param name="Entry">Gems that a match costs.</param>
/// <param name="Gems">For a win; likewise the cups.</param>
public sealed record FootballLeague(int Number, string Name, int Level, int Entry, int Gems, int Cups)
{
    public static readonly FootballLeague[] All =
    [
        new(1, "بیسکویت", Level: 1, Entry: 2, Gems: 4, Cups: 1),
        new(2, "شکلات", Level: 3, Entry: 10, Gems: 17, Cups: 4),
        new(3, "نبات", Level: 5, Entry: 50, Gems: 85, Cups: 20),
        new(4, "زعفران", Level: 7, Entry: 200, Gems: 340, Cups: 80),
        new(5, "فیروزه", Level: 11, Entry: 500, Gems: 850, Cups: 250),
        new(6, "یاقوت", Level: 35, Entry: 1000, Gems: 1700, Cups: 500),
    ];

    public string Title => $"لیگ {Name}";

    public string Picture => $"fb_league_{Number}";

    public bool IsOpen => Career.tajrobeLevel >= Level;

    /// <summary>The first league lets in whoever has no gems, or nobody could ever win any.</summary>
    public int Due => Number == 1 && Wallet.Gems.Amount < Entry ? 0 : Entry;

    /// <summary>Where the slider starts: the highest league that is open and leaves the player a gem.</summary>
    public static FootballLeague Fitting => All.LastOrDefault(static league => league.IsOpen && Wallet.Gems.Amount > league.Entry) ?? All[0];
}
