using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>What a new player begins with.</summary>
public static class FirstInstall
{
    /// <summary>Under which the first or chosen name is stored; without one the player is new.</summary>
    internal const string PlayerKey = "currUser25";

    /// <summary>The same for all, until they register and get one of their own.</summary>
    internal const string FirstInvite = "314159";

    private static readonly (string Key, int Value)[] numbers =
    [
        (group_mgr.SentLevelKey, 0), (group_mgr.SentCupKey, 0), (group_mgr.RankKey, 0),
        (GameProperties_set.VersionKey, 1000), (GameProperties_set.LevelsKey, 600), (GameProperties_set.BattleKey, 0),
        (Engage_mgr.MainPageKey, 0), (daily_Reward.DayKey, 0), (ruzane_chalesh.DayKey, 0),
        (Player.LevelKey, 0), (StarChest.CountKey, 0), (Player.CountedCupsKey, 0),
        ("ProductIndex", -1), ("Ekhtelaf_tekrarAnjamSHode", 0), ("counter_daste", 0),
    ];

    private static readonly (string Key, string Value)[] texts =
    [
        // Empty: there is no server, and the game plays on without one.
        (ServerAddress.Key, ""),
        (timer.FlagKey, "false"), (timer.EndKey, "0"),
        (timer2.FlagKey, "false"), (timer2.EndKey, "0"),
        (timer3.FlagKey, "false"), (timer3.EndKey, "0"),
        (GuestMark.Unnamed, GuestMark.Standing), (GuestMark.UnknownByName, GuestMark.Standing), (GuestMark.Unknown, GuestMark.Standing),
        (Player.GroupKey, Player.NoGroup), (OptionGen.InviteKey, FirstInvite), (OptionGen.TeamKey, "1"),
        (Rating.OnExitKey, "true"), ("myAvator_current", "-1"),
    ];

    private static Store Store => World.Current.Store;

    public static bool IsDue => Store.Text(PlayerKey).Length == 0;

    /// <summary>Makes a guest with all defaults. A game that ends before this is done begins anew the next time.</summary>
    /// <param name="above">Stores what else a new player begins with.</param>
    public static void Run(Action above)
    {
        // Its file may refuse. Nothing has been set by then that would make the player look like an old one.
        var device = World.Current.DeviceId;
        using var _ = Store.Batch();
        foreach (var (key, value) in numbers) Store.Set(key, value);
        foreach (var (key, value) in texts) Store.Set(key, value);
        Player.Honours = 0;
        Player.HasNews = true;
        HeartSlots.Clear();
        Hearts.Fill();
        above();
        MakeGuest(device);
        Store.Save();
    }

    /// <summary>For a player who has a name, but whose first start broke off before the first coins came.</summary>
    public static void Complete()
    {
        if (!IsDue && !Store.Has(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
    }

    private static void MakeGuest(string code)
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"Guest{World.Current.Rules.Range(10_000, 1_000_000)}");
        Player.Name = name;
        Store.Set(PlayerKey, name);
        Player.Code = code;
        Wallet.Coins.Amount = Prices.Current.FirstGems;
    }
}
