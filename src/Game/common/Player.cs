using System.Globalization;

namespace Tarnvik.Common;

/// <summary>The player's identity and progress. Setters don't write to disk, so that callers can save several changes at once.</summary>
public static class Player
{
    /// <summary>Stored as the group's code and name if the player isn't in a group.</summary>
    public const string NoGroupPlaceholder = "....";

    public const string GroupCodeKey = "code_GRP", GroupNameKey = "name_GRP", RoleKey = "role";

    public const string HighestLevelKey = "akharinMarhale", CupRoundKey = "akharinMarhaleCUP", TenStepChallengeStepKey = "user_step_num_chbig";

    /// <summary>
    /// The cup round is also stored under this key, to compare it with the server's. If they differ, the game sends the player's progress again.
    /// </summary>
    public const string CupRoundToCompareWithServerKey = "cupNmber1";

    private const string PlayerNameKey = "username", PlayerIdKey = "code_user", UnsentChangesKey = "niaz_be_updateUser";
    private const string FootballWinStreakKey = "numberEftekhar", AvatarNumberKey = "Avatar";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The name that other players see.</summary>
    public static string Name
    {
        get => Storage.GetText(PlayerNameKey);
        set => Storage.Set(PlayerNameKey, value);
    }

    /// <summary>Identifies the player on the server. The game sets this ID at its first start, even without a connection to the server.</summary>
    public static string Id
    {
        get => Storage.GetText(PlayerIdKey);
        set => Storage.Set(PlayerIdKey, value);
    }

    /// <summary>The highest level that the player has won, or 1 for a new player.</summary>
    public static int HighestLevel
    {
        get => Storage.GetInt(HighestLevelKey);
        set => SetProgress(HighestLevelKey, value);
    }

    /// <summary>The player's current round in the cup. 0 until the player has won enough levels for the cup to begin.</summary>
    public static int CupRound
    {
        get => Storage.GetInt(CupRoundKey);
        set
        {
            SetProgress(CupRoundKey, value);
            Storage.Set(CupRoundToCompareWithServerKey, value);
        }
    }

    /// <summary>
    /// The player's current step in the ten-step challenge. 0 means that the player hasn't started. Steps 1 to 9 each have a task. At step 10, all tasks are
    /// complete.
    /// </summary>
    public static int TenStepChallengeStep
    {
        get => Storage.GetInt(TenStepChallengeStepKey);
        set => Storage.Set(TenStepChallengeStepKey, value);
    }

    /// <summary>The number of football levels won in a row, at most three. One win earns a bronze shoe, two a silver one, and three a golden one.</summary>
    public static int FootballWinStreak
    {
        get => Storage.GetInt(FootballWinStreakKey);
        set => Storage.Set(FootballWinStreakKey, value);
    }

    public const int DefaultAvatarNumber = 6;

    /// <summary>The player's avatar as a number, as it is sent to the server. 0 until the server has confirmed an avatar.</summary>
    public static int AvatarNumber
    {
        get => Storage.GetInt(AvatarNumberKey);
        set => Storage.Set(AvatarNumberKey, value);
    }

    public static bool IsInGroup => Storage.GetText(GroupCodeKey, NoGroupPlaceholder) != NoGroupPlaceholder;

    public static bool HasUnsentChanges
    {
        get => Storage.GetText(UnsentChangesKey) == "yes";
        set => Storage.Set(UnsentChangesKey, value ? "yes" : "no");
    }

    public static string GetLevelStarsKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.StarsCount");

    private static void SetProgress(string key, int value)
    {
        // HasUnsentChanges is stored on the device too, so that the game still sends the new value after a restart.
        if (Storage.GetInt(key) != value) HasUnsentChanges = true;
        Storage.Set(key, value);
    }
}
