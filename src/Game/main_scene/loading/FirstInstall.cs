using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>What a new player begins with.</summary>
public static class FirstInstall
{
    /// <summary>A stored value of one of the two kinds.</summary>
    private readonly record struct Value(string Key, object Content);

    /// <summary>Under which the first or chosen name is stored; without one the player is new.</summary>
    internal const string PlayerKey = "currUser25";

    /// <summary>The same for all, until they register and get one of their own.</summary>
    internal const string FirstInvite = "314159";

    private static readonly Value[] defaults =
    [
        new(group_mgr.SentLevelKey, 0), new(group_mgr.SentCupKey, 0),
        // Empty: there is no server, and the game plays on without one.
        new(ServerAddress.Key, ""),
        new(Rating.OnExitKey, "true"), new("ProductIndex", -1),
        new(timer.FlagKey, "false"), new(timer.EndKey, "0"),
        new(timer2.FlagKey, "false"), new(timer2.EndKey, "0"),
        new(timer3.FlagKey, "false"), new(timer3.EndKey, "0"),
        new(Engage_mgr.MainPageKey, 0),
        new(GameProperties_set.VersionKey, 1000), new(GameProperties_set.LevelsKey, 600), new(GameProperties_set.BattleKey, 0),
        new(group_mgr.RankKey, 0),
        new(daily_Reward.DayKey, 0), new(ruzane_chalesh.DayKey, 0),
        new(Player.LevelKey, 0), new(StarChest.CountKey, 0), new(Player.CountedCupsKey, 0),
        new(Player.GroupKey, Player.NoGroup), new(OptionGen.InviteKey, FirstInvite),
        new(GuestMark.Unnamed, GuestMark.Standing), new(GuestMark.UnknownByName, GuestMark.Standing), new(GuestMark.Unknown, GuestMark.Standing),
        new(OptionGen.TeamKey, "1"), new("myAvator_current", "-1"),
        new("Ekhtelaf_tekrarAnjamSHode", 0), new("counter_daste", 0),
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
        foreach (var (key, content) in defaults)
        {
            if (content is int number) Store.Set(key, number);
            else Store.Set(key, (string)content);
        }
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
