/*
 * Turns a seed into a whole player: levels won, belongings, registration, starting time and
 * changed settings. Of makes the draws from one random stream and passes it on to Furnish and
 * Register, which fill a shared dictionary of values for the launch. Because the stream is shared,
 * a draw that is added, removed or moved changes the plans of existing seeds.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Who plays, and on what game. All of it follows from the seed.</summary>
internal sealed record Plan(int Seed, DateTime StartsAt, LaunchOptions Launch, string[] Settings)
{
    /// <summary>What is otherwise as shipped.</summary>
    private static readonly string[] switches =
    [
        "Account.credit=Demo", "Account.credit=Panel", "Account.lookDemo=true", "Analytics.TestScreen=true", "Contests.makersCup=true",
        "DailyChallenge.showsEarly=true", "Festival.reducedMotion=true", "Festival.usePersian=false", "Groups.LogsSpending=true",
        "Links.Channel=https://example.org/a", "Links.SocialPage=https://example.org/b", "Links.Store=https://example.org/c",
        "Links.Support=https://example.org/d", "Links.ShowRateEvery=1", "LivingMap.lowPowerMode=true", "PinRescue.practice=true",
        "PinRescue.reducedMotion=true", "PuzzleTrio.demoMode=true", "PuzzleTrio.showOnStart=true", "Reminders.TestButton=true",
        "Rescue.practice=true", "Rescue.reducedMotion=true", "RollingMap.enabled=true", "Sale.AskServer=true", "Sale.LocalSale=true",
        "Shop.playtimePrimary=90", "TenSteps.cashChallengeV2Enabled=true", "TenSteps.showsEarly=true", "TenSteps.showsNewYearScore=true",
        "TenSteps.ticketsOnServer=true", "WinChest.sandughBordZ_active=true",
    ];

    public bool Draws => Seed % 11 == 0;

    /// <summary>
    /// Some traits follow from the seed's remainder and not from the dice. Seed 21 is no multiple
    /// of 5, so it has at least 60 wins; it is one of 7, so it isn't registered; and it is one of
    /// 3, so it may have changed settings.
    /// </summary>
    public static Plan Of(int seed)
    {
        var dice = new RandomStream((ulong)seed);
        // Mostly everything is open. The others meet what opens on their way, or the road's end.
        var won = seed % 5 != 0 ? dice.Range(60, 790) : dice.Pick([0, 0, dice.Range(1, 20), dice.Range(20, 60), 799, 800]);
        var values = new Dictionary<string, object>();
        // Someone without a win gets no values at all, and so starts as a new player.
        if (won > 0) Furnish(values, dice);
        if (won > 0 && seed % 7 != 0) Register(values, dice);
        var launch = new LaunchOptions { Won = won, Values = [.. values.Select(static one => KeyValuePair.Create(one.Key, $"{one.Value}"))] };
        // Counted from a fixed day and not from the real clock, so that a run repeats. The range
        // is 60 days in minutes, 86,400.
        var start = new DateTime(2026, 3, 1).AddMinutes(dice.Range(0, 60 * 24 * 60));
        return new Plan(seed, start, launch, seed % 3 == 0 ? [.. switches.Where(_ => dice.Chance(0.6f))] : []);
    }

    private static void Furnish(Dictionary<string, object> values, RandomStream dice)
    {
        values[Common.Wallet.Coins.Key] = dice.Pick([0, 40, 500, 5000, 100_000]);
        values[Common.Wallet.Gems.Key] = dice.Pick([0, 20, 3000]);
        // The name of the booster's kind serves as its key, so renaming a kind changes what is
        // stored here.
        foreach (var booster in Boosters.All) values[booster.Kind.ToString()] = dice.Pick([0, 1, 9]);
        values["SandughSetare_Number"] = dice.Pick([0, 4, 99]);
        values["afzayesh_star_level_morv"] = dice.Pick([0, 3]);
        values["ticket_offline"] = dice.Pick([0, 7]);
        values[moarrefi_chBig.ShownKey] = dice.Range(0, 2);
        values[PendingRewards.Coins] = dice.Pick([0, 25]);
    }

    private static void Register(Dictionary<string, object> values, RandomStream dice)
    {
        values["code_user"] = "sara";
        values["username"] = "سارا";
        values["Guest"] = values["Guest2"] = "na";
        // About 3 in 10 registered players have no group. For the others, Device looks this code
        // up in the server's town.
        if (dice.Chance(0.7f)) values["code_GRP"] = "town01";
    }
}
