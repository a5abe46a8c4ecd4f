using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>Creates a guest player at the first start of the game, or completes a setup that was interrupted.</summary>
public static class NewPlayerSetup
{
    /// <summary>The key of a second copy of <see cref="Player.Name"/>. If this copy is missing, the player is new.</summary>
    internal const string PlayerNameKey = "currUser25";

    /// <summary>The invite code of every new player. It is replaced by a personal code when the player registers or decides to stay a guest.</summary>
    internal const string DefaultInviteCode = "314159";

    private static readonly (string Key, int Value)[] initialIntValues =
    [
        (group_mgr.SentLevelKey, 0), (group_mgr.SentCupKey, 0), (group_mgr.PlayerCupRankKey, 0),
        (GameProperties_set.MinVersionKey, 1000), (GameProperties_set.LevelCountKey, 600), (GameProperties_set.GroupBattleStatusKey, 0),
        (Engage_mgr.MainPageLessonProgressKey, 0), (daily_Reward.LastCardDayKey, 0), (ruzane_chalesh.ChallengeDayKey, 0),
        (Player.HighestLevelKey, 0), (StarChest.StoredStarCountKey, 0), (Player.CupRoundToCompareWithServerKey, 0),
        ("ProductIndex", -1), ("Ekhtelaf_tekrarAnjamSHode", 0), ("counter_daste", 0),
    ];

    private static readonly (string Key, string Value)[] initialStringValues =
    [
        // An empty address means that there is no server. The game can be played without one.
        (ServerAddress.ServerUrlKey, ""),
        (timer.FlagKey, "false"), (timer.EndKey, "0"),
        (timer2.FlagKey, "false"), (timer2.EndKey, "0"),
        (timer3.FlagKey, "false"), (timer3.EndKey, "0"),
        (PlayerRegistrationFlags.HasGeneratedNameKey, PlayerRegistrationFlags.FlagOnValue),
        (PlayerRegistrationFlags.NeedsNameRegistrationKey, PlayerRegistrationFlags.FlagOnValue),
        (PlayerRegistrationFlags.NeedsGuestRegistrationKey, PlayerRegistrationFlags.FlagOnValue),
        (Player.GroupCodeKey, Player.NoGroupPlaceholder), (OptionGen.InviteCodeKey, DefaultInviteCode), (OptionGen.TeamKey, "1"),
        (RatingPrompt.AskForRatingOnExitKey, "true"), ("myAvator_current", "-1"),
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool IsNewPlayer => Storage.GetText(PlayerNameKey).Length == 0;

    /// <summary>
    /// Creates a guest with all initial values, and saves them together. If the game is closed before that, the player is created again at the next start.
    /// </summary>
    /// <param name="storeOtherDefaults">Stores the initial values of features that this module has no access to.</param>
    public static void CreateNewPlayer(Action storeOtherDefaults)
    {
        // Read the device ID before storing anything. If reading its file fails, the player must still count as new.
        var deviceId = World.Current.DeviceId;
        using var _ = Storage.BeginBatch();
        foreach (var (key, value) in initialIntValues) Storage.Set(key, value);
        foreach (var (key, value) in initialStringValues) Storage.Set(key, value);
        Player.FootballWinStreak = 0;
        Player.HasUnsentChanges = true;
        ReceivedHeartSlots.Clear();
        Hearts.Fill();
        storeOtherDefaults();
        CreateGuest(deviceId);
        Storage.Save();
    }

    /// <summary>Gives the start coins to a player who has a name but never received them, because the first start of the game was interrupted.</summary>
    public static void GiveMissingStartCoins()
    {
        if (!IsNewPlayer && !Storage.HasKey(Wallet.Coins.Key)) Wallet.Coins.Amount = Prices.Current.FirstGems;
    }

    private static void CreateGuest(string playerCode)
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"Guest{World.Current.GameplayRandom.NextInRange(10_000, 1_000_000)}");
        Player.Name = name;
        Storage.Set(PlayerNameKey, name);
        Player.Id = playerCode;
        Wallet.Coins.Amount = Prices.Current.FirstGems;
    }
}
