namespace Tarnvik.Football;

/// <summary>The streak of football levels won in a row, from the 26th on: a bronze, a silver and a golden shoe.</summary>
public static class FootballWinStreak
{
    public const int UnlockLevel = 26;

    private const int MaxStreak = 3;
    private const string HasLostLevelKey = "loseEftekhar", HasGrownKey = "afzayeshNumberEftekhar";

    private static KeyValueStorage Store => World.Current.Store;

    public static int numberEftekhar => Math.Clamp(Player.FootballWinStreak, 0, MaxStreak);

    /// <summary>The time has run out, and no more of it has been bought.</summary>
    public static bool HasLostLevel
    {
        get => Store.GetInt(HasLostLevelKey) != 0;
        set => Store.Set(HasLostLevelKey, value ? 1 : 0);
    }

    public static string GetShoeSpriteName(int streak) => streak switch { <= 1 => "shoe_bronze", 2 => "shoe_silver", _ => "shoe_gold" };

    public static void OnLevelWon(int level)
    {
        if (level < UnlockLevel || ResetIfLost() || numberEftekhar == MaxStreak) return;
        Player.FootballWinStreak = numberEftekhar + 1;
        Store.Set(HasGrownKey, 1);
    }

    public static void EndStreak()
    {
        Player.FootballWinStreak = 0;
        HasLostLevel = true;
    }

    /// <summary>Ends the streak if a level was lost; true when it did.</summary>
    public static bool ResetIfLost()
    {
        if (!HasLostLevel) return false;
        Player.FootballWinStreak = 0;
        foreach (var key in (string[])[HasLostLevelKey, HasGrownKey]) Store.Set(key, 0);
        return true;
    }

    /// <summary>True once after the streak has grown.</summary>
    public static bool TakeGrowthNotice()
    {
        if (Store.GetInt(HasGrownKey) == 0) return false;
        Store.Set(HasGrownKey, 0);
        return true;
    }
}
