namespace Tarnvik.Football;

/// <summary>Counts how many football levels the player has won in a row. The reward is a bronze, silver or golden shoe.</summary>
public static class FootballWinStreak
{
    public const int UnlockLevel = 26;

    private const int MaxStreak = 3;
    private const string StreakBrokenKey = "loseEftekhar", HasGrownKey = "afzayeshNumberEftekhar";

    private static KeyValueStorage Storage => World.Current.Storage;

    public static int numberEftekhar => Math.Clamp(Player.FootballWinStreak, 0, MaxStreak);

    /// <summary>True if the player has lost the win streak, because the time of a level has run out. Accepting extra time restores the streak.</summary>
    public static bool IsStreakBroken
    {
        get => Storage.GetInt(StreakBrokenKey) != 0;
        set => Storage.Set(StreakBrokenKey, value ? 1 : 0);
    }

    public static string GetIconSpriteName(int streak) => streak switch { <= 1 => "shoe_bronze", 2 => "shoe_silver", _ => "shoe_gold" };

    public static void OnLevelWon(int level)
    {
        if (level < UnlockLevel || ResetIfBroken() || numberEftekhar == MaxStreak) return;
        Player.FootballWinStreak = numberEftekhar + 1;
        Storage.Set(HasGrownKey, 1);
    }

    public static void EndStreak()
    {
        Player.FootballWinStreak = 0;
        IsStreakBroken = true;
    }

    public static bool ResetIfBroken()
    {
        if (!IsStreakBroken) return false;
        Player.FootballWinStreak = 0;
        foreach (var key in (string[])[StreakBrokenKey, HasGrownKey]) Storage.Set(key, 0);
        return true;
    }

    public static bool HasGrownSinceLastCheck()
    {
        if (Storage.GetInt(HasGrownKey) == 0) return false;
        Storage.Set(HasGrownKey, 0);
        return true;
    }
}
