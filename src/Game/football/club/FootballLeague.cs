namespace Tarnvik.Football;

/// <summary>A league of the football game, in which players win gems and cups.</summary>
/// <param name="UnlockLevel">The experience level that unlocks the league.</param>
/// <param name="EntryFee">The price of a match, in gems.</param>
public sealed record FootballLeague(int Number, string Name, int UnlockLevel, int EntryFee, int GemPrize, int CupPrize)
{
    public static readonly FootballLeague[] All =
    [
        new(1, "بیسکویت", UnlockLevel: 1, EntryFee: 2, GemPrize: 4, CupPrize: 1),
        new(2, "شکلات", UnlockLevel: 3, EntryFee: 10, GemPrize: 17, CupPrize: 4),
        new(3, "نبات", UnlockLevel: 5, EntryFee: 50, GemPrize: 85, CupPrize: 20),
        new(4, "زعفران", UnlockLevel: 7, EntryFee: 200, GemPrize: 340, CupPrize: 80),
        new(5, "فیروزه", UnlockLevel: 11, EntryFee: 500, GemPrize: 850, CupPrize: 250),
        new(6, "یاقوت", UnlockLevel: 35, EntryFee: 1000, GemPrize: 1700, CupPrize: 500),
    ];

    public string Title => $"لیگ {Name}";

    public string SpriteName => $"fb_league_{Number}";

    public bool IsOpen => FootballCareer.tajrobeLevel >= UnlockLevel;

    /// <summary>The entry fee, or 0 in the first league for players who can't pay. Otherwise, these players couldn't play any league match.</summary>
    public int EntryFeeAfterDiscount => Number == 1 && Wallet.Gems.Amount < EntryFee ? 0 : EntryFee;

    public static FootballLeague RecommendedForPlayer => All.LastOrDefault(static league => league.IsOpen && Wallet.Gems.Amount > league.EntryFee) ?? All[0];
}
