using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>What a new player begins with.</summary>
public static class FirstInstall
{
    /// <summary>Under which the first or chosen name is stored; without one the player is new.</summary>
    internal const string PlayerNameKey = "currUser25";

    /// <summary>The same for all, until they register and get one of their own.</summary>
    internal const string DefaultInviteCode = "314159";

    private static readonly (string Key, int Value)[] defaultNumbers =
    [
        (group_mgr.SentLevelKey, 0), (group_mgr.SentCupKey, 0), (group_mgr.CupRankKey, 0),
        (GameProperties_set.MinVersionKey, 1000), (GameProperties_set.LevelCountKey, 600), (GameProperties_set.BattleStatusKey, 0),
        (Engage_mgr.MainPageProgressKey, 0), (daily_Reward.DayKey, 0), (ruzane_chalesh.DayKey, 0),
        (Player.LevelKey, 0), (StarChest.CountKey, 0), (Player.CountedCupsKey, 0),
        ("ProductIndex", -1), ("Ekhtelaf_tekrarAnjamSHode", 0), ("counter_daste", 0),
    ];

    private static readonly (string Key, string Value)[] defaultTexts =
    [
        // Empty: there is no server, and the game plays on without one.
        (ServerAddress.AddressKey, ""),
        (timer.FlagKey, "false"), (timer.EndKey, "0"),
        (timer2.FlagKey, "false"), (timer2.EndKey, "0"),
        (timer3.FlagKey, "false"), (timer3.EndKey, "0"),
        (GuestFlags.Unnamed, GuestFlags.On), (GuestFlags.NameNotRegistered, GuestFlags.On), (GuestFlags.NotRegistered, GuestFlags.On),
        (Player.GroupKey, Player.NoGroup), (OptionGen.InviteCodeKey, DefaultInviteCode), (OptionGen.TeamKey, "1"),
        (RatingPrompt.AskOnExitKey, "true"), ("myAvator_current", "-1"),
    ];

    private static Store Store => World.Current.Store;

    public static bool IsNewPlayer => Store.Text(PlayerNameKey).Length == 0;

    /// <summary>Makes a guest with all defaults. A game that ends before this is done begins anew the next time.</summary>
    /// <param name="above">Stores what else a new player begins with.</param>
    public static void CreatePlayer(Action above)
    {
        // Its file may refuse. Nothing has been set by then that would make the player look like an old one.
        var device = World.Current.DeviceId;
        using var _ = Store.Batch();
        foreach (var (key, value) in defaultNumbers) Store.Set(key, value);
        foreach (var (key, value) in defaultTexts) Store.Set(key, value);
        Player.FootballWinStreak = 0;
        Player.HasUnsentChanges = true;
        HeartSlots.Clear();
        Hearts.Fill();
        above();
        CreateGuest(device);
        Store.Save();
    }

    /// <summary>For a player who has a name, but whose first start broke off before the first coins came.</summary>
    public static void GiveMissingCoins()
    {
        if (!IsNewPlayer && !Store.Has(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
    }

    private static void CreateGuest(string code)
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"Guest{World.Current.GameRandom.Range(10_000, 1_000_000)}");
        Player.Name = name;
        Store.Set(PlayerNameKey, name);
        Player.Code = code;
        Wallet.Coins.Amount = Prices.Current.FirstGems;
    }
}
