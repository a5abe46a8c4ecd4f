namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>
/// The time, the player's progress, the settings and other conditions at the start of a test with random input. The same seed always gives the same conditions.
/// </summary>
internal sealed record RandomGameSetup(int Seed, DateTime StartsAt, LaunchOptions Launch, string[] Settings)
{
    /// <summary>Settings that differ from the released game. Every third test uses a random selection of them, and the other tests use none.</summary>
    private static readonly string[] optionalSettings =
    [
        "Account.credit=Demo", "Account.credit=Panel", "Account.lookDemo=true", "Analytics.TestScreen=true", "Contests.makersCup=true",
        "Contests.starTable=true", "Festival.reducedMotion=true", "Festival.usePersian=false",
        "Groups.LogsSpending=true", "Links.Channel=https://example.org/a", "Links.SocialPage=https://example.org/b", "Links.Store=https://example.org/c",
        "Links.Support=https://example.org/d", "Links.ShowRateEvery=1", "LivingMap.lowPowerMode=true", "PinRescue.practice=true",
        "PinRescue.reducedMotion=true", "PuzzleTrio.demoMode=true", "PuzzleTrio.showOnStart=true", "Reminders.TestButton=true",
        "Rescue.practice=true", "Rescue.reducedMotion=true", "RollingMap.enabled=true", "Sale.AskServer=true", "Sale.LocalSale=true",
        "Shop.playtimePrimary=90", "TenSteps.cashChallengeV2Enabled=true", "TenSteps.showsNewYearScore=true",
        "TenSteps.ticketsOnServer=true", "WinChest.sandughBordZ_active=true", "Shop.TestScreen=true",
        "BrenmarStartGift.useGiftContainer=false", "MapSwitcher.staticMap=true",
    ];

    /// <summary>
    /// Possible starting values for the player's saved data, such as 100,000 coins. They create situations that random input would take too long to reach.
    /// </summary>
    private static readonly (string Key, object[] Choices)[] storedValueChoices =
    [
        (Common.Wallet.Coins.Key, [0, 500, 5000, 100_000]), (Common.Wallet.Gems.Key, [0, 20, 3000]), (PendingRewards.PendingCoinsKey, [25]),
        .. Boosters.AllBoosters.Select(static booster => (booster.Kind.ToString(), (object[])[1, 9])),
        ("SandughSetare_Number", [4, 99]), ("afzayesh_star_level_morv", [3]), ("ticket_offline", [7, 11]), (moarrefi_chBig.WasIntroductionShownKey, [0, 1]),
        ("user_step_num_chbig", [0, 5, 10, 11]), ("hadieCoin_v3015", [0, 2]), ("eventEg_arr.level", [0]),
        ("football_team", [1]), ("football_akharinMarhale", [5, 9, 20]), ("football_sandoogh1", ["talaei"]), ("football_option_19", [3]),
        ("numberEftekhar", [1, 5]), ("football_cups", [95, 900, 9000]), ("currentValueTajrobe", [95, 495, 1495]),
    ];

    /// <summary>True if the test loads images and draws complete frames. This is slow, so most tests load no images and draw only a single pixel.</summary>
    public bool ShouldLoadImages => Seed % 41 == 0;

    /// <summary>True if the player is the admin of their group. Has no effect if the player isn't in a group.</summary>
    public bool IsGroupAdmin => Seed % 4 == 0;

    public static RandomGameSetup FromSeed(int seed)
    {
        var random = new RandomStream((ulong)seed);
        // In four of five tests, the player has won at least 60 levels, which unlocks nearly all features. Otherwise, the player is a beginner or has reached
        // the end of the game.
        var wonLevels = seed % 5 != 0 ? random.NextInRange(60, 790) : random.PickItem([0, 0, random.NextInRange(1, 20), random.NextInRange(20, 60), 799, 800]);
        var storeValues = new Dictionary<string, object>();
        foreach (var (key, choices) in wonLevels > 0 ? storedValueChoices : [])
        {
            if (random.NextBool(0.5f)) storeValues[key] = random.PickItem(choices);
        }
        if (wonLevels > 0 && seed % 7 != 0) AddRegisteredPlayer(storeValues, random);
        var launchOptions = new LaunchOptions
        {
            HighestWonLevel = wonLevels,
            SavedGameOverrides = [.. storeValues.Select(static candidate => KeyValuePair.Create(candidate.Key, $"{candidate.Value}"))]
        };
        var startTime = new DateTime(2026, 3, 1).AddMinutes(random.NextInRange(0, 60 * 24 * 60));
        return new RandomGameSetup(seed, startTime, launchOptions, seed % 3 == 0 ? [.. optionalSettings.Where(_ => random.NextBool(0.6f))] : []);
    }

    private static void AddRegisteredPlayer(Dictionary<string, object> storeValues, RandomStream random)
    {
        storeValues["code_user"] = "sara";
        storeValues["username"] = "سارا";
        storeValues["Guest"] = storeValues["Guest2"] = "na";
        if (random.NextBool(0.7f)) storeValues["code_GRP"] = "town01";
    }
}
