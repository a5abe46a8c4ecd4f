namespace Tarnvik.Game.Tests.Wild;

/// <summary>Who plays, and on what game. All of it follows from the seed.</summary>
internal sealed record RandomGameSetup(int Seed, DateTime StartsAt, LaunchOptions Launch, string[] Settings)
{
    /// <summary>Every third game has many of these; all others are as shipped.</summary>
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

    /// <summary>What wild hands would take too long to earn. Each is given to every second player.</summary>
    private static readonly (string Key, object[] Choices)[] possessionChoices =
    [
        (Common.Wallet.Coins.Key, [0, 500, 5000, 100_000]), (Common.Wallet.Gems.Key, [0, 20, 3000]), (PendingRewards.CoinsKey, [25]),
        .. Boosters.All.Select(static booster => (booster.Kind.ToString(), (object[])[1, 9])),
        ("SandughSetare_Number", [4, 99]), ("afzayesh_star_level_morv", [3]), ("ticket_offline", [7, 11]), (moarrefi_chBig.ShownKey, [0, 1]),
        ("user_step_num_chbig", [0, 5, 10, 11]), ("hadieCoin_v3015", [0, 2]), ("eventEg_arr.level", [0]),
        ("football_team", [1]), ("football_akharinMarhale", [5, 9, 20]), ("football_sandoogh1", ["talaei"]), ("football_option_19", [3]),
        ("numberEftekhar", [1, 5]), ("football_cups", [95, 900, 9000]), ("currentValueTajrobe", [95, 495, 1495]),
    ];

    /// <summary>They take most of the time. The other runs are painted, too, but without pixels.</summary>
    public bool HasImages => Seed % 41 == 0;

    /// <summary>The player is the admin of their group, if they have one.</summary>
    public bool IsGroupAdmin => Seed % 4 == 0;

    public static RandomGameSetup FromSeed(int seed)
    {
        var dice = new RandomStream((ulong)seed);
        // Mostly everything is open. The others meet what opens on their way, or the road's end.
        var won = seed % 5 != 0 ? dice.Range(60, 790) : dice.Pick([0, 0, dice.Range(1, 20), dice.Range(20, 60), 799, 800]);
        var values = new Dictionary<string, object>();
        foreach (var (key, choices) in won > 0 ? possessionChoices : [])
        {
            if (dice.Chance(0.5f)) values[key] = dice.Pick(choices);
        }
        if (won > 0 && seed % 7 != 0) AddRegistration(values, dice);
        var launch = new LaunchOptions { WonLevels = won, StoreValues = [.. values.Select(static one => KeyValuePair.Create(one.Key, $"{one.Value}"))] };
        var start = new DateTime(2026, 3, 1).AddMinutes(dice.Range(0, 60 * 24 * 60));
        return new RandomGameSetup(seed, start, launch, seed % 3 == 0 ? [.. optionalSettings.Where(_ => dice.Chance(0.6f))] : []);
    }

    private static void AddRegistration(Dictionary<string, object> values, RandomStream dice)
    {
        values["code_user"] = "sara";
        values["username"] = "سارا";
        values["Guest"] = values["Guest2"] = "na";
        if (dice.Chance(0.7f)) values["code_GRP"] = "town01";
    }
}
