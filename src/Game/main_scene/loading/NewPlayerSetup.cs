using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>What a new player begins with.</summary>
public static class NewPlayerSetup
{
    /// <summary>Under which the first or chosen name is stored; without one the player is new.</summary>
    internal const string PlayerNameKey = "currUser25";

    /// <summary>The same for all, until they register and get one of their own.</summary>
    internal const string DefaultInviteCode = "314159";

    private static readonly (string Key, int Value)[] defaultNumbers =
    [
        (group_mgr.SentLevelKey, 0), (group_mgr.SentCupKey, 0), (group_mgr.PlayerCupRankKey, 0),
        (GameProperties_set.MinVersionKey, 1000), (GameProperties_set.LevelCountKey, 600), (GameProperties_set.GroupBattleStatusKey, 0),
        (Engage_mgr.MainPageLessonProgressKey, 0), (daily_Reward.LastCardDayKey, 0), (ruzane_chalesh.ChallengeDayKey, 0),
        (Player.HighestLevelKey, 0), (StarChest.StoredStarsKey, 0), (Player.ExpectedServerCupRoundKey, 0),
        ("ProductIndex", -1), ("Ekhtelaf_tekrarAnjamSHode", 0), ("counter_daste", 0),
    ];

    private static readonly (string Key, string Value)[] defaultTexts =
    [
        // Empty: there is no server, and the game plays on without one.
        (ServerAddress.ServerUrlKey, ""),
        (timer.FlagKey, "false"), (timer.EndKey, "0"),
        (timer2.FlagKey, "false"), (timer2.EndKey, "0"),
        (timer3.FlagKey, "false"), (timer3.EndKey, "0"),
        (GuestFlags.HasGeneratedNameKey, GuestFlags.StoredOnValue), (GuestFlags.NameNotRegisteredKey, GuestFlags.StoredOnValue), (GuestFlags.GuestNotRegisteredKey, GuestFlags.StoredOnValue),
        (Player.GroupCodeKey, Player.NoGroupCode), (OptionGen.InviteCodeKey, DefaultInviteCode), (OptionGen.TeamKey, "1"),
        (RatingPrompt.AskOnExitKey, "true"), ("myAvator_current", "-1"),
    ];

    private static KeyValueStorage Store => World.Current.Store;

    public static bool IsNewPlayer => Store.GetText(PlayerNameKey).Length == 0;

    /// <summary>Makes a guest with all defaults. A game that ends before this is done begins anew the next time.</summary>
    /// <param name="storeOtherDefaults">Stores what else a new player begins with.</param>
    public static void CreateNewPlayer(Action storeOtherDefaults)
    {
        // Its file may refuse. Nothing has been set by then that would make the player look like an old one.
        var deviceId = World.Current.DeviceId;
        using var _ = Store.BeginBatch();
        foreach (var (key, value) in defaultNumbers) Store.Set(key, value);
        foreach (var (key, value) in defaultTexts) Store.Set(key, value);
        Player.FootballWinStreak = 0;
        Player.HasUnsentChanges = true;
        HeartInboxSlots.Clear();
        Hearts.Fill();
        storeOtherDefaults();
        CreateGuest(deviceId);
        Store.Save();
    }

    /// <summary>For a player who has a name, but whose first start broke off before the first coins came.</summary>
    public static void GiveMissingStartCoins()
    {
        if (!IsNewPlayer && !Store.HasKey(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
    }

    private static void CreateGuest(string playerCode)
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"Guest{World.Current.GameplayRandom.NextInRange(10_000, 1_000_000)}");
        Player.Name = name;
        Store.Set(PlayerNameKey, name);
        Player.Code = playerCode;
        Wallet.Coins.Amount = Prices.Current.FirstGems;
    }
}
