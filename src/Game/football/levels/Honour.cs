namespace Tarnvik.Football;

/// <summary>The streak of football levels won in a row, from the 26th on: a bronze, a silver and a golden shoe.</summary>
public static class Honour
{
    public const int FromLevel = 26;

    private const int Most = 3;
    private const string LostKey = "loseEftekhar", GrownKey = "afzayeshNumberEftekhar";

    private static Store Store => World.Current.Store;

    public static int numberEftekhar => Math.Clamp(Player.Honours, 0, Most);

    /// <summary>The time has run out, and no more of it has been bought.</summary>
    public static bool loseEftekhar
    {
        get => Store.Int(LostKey) != 0;
        set => Store.Set(LostKey, value ? 1 : 0);
    }

    public static string Shoe(int streak) => streak switch { <= 1 => "shoe_bronze", 2 => "shoe_silver", _ => "shoe_gold" };

    public static void Won(int level)
    {
        if (level < FromLevel || Settle() || numberEftekhar == Most) return;
        Player.Honours = numberEftekhar + 1;
        Store.Set(GrownKey, 1);
    }

    public static void GiveUp()
    {
        Player.Honours = 0;
        loseEftekhar = true;
    }

    /// <summary>Ends the streak if a level was lost; true when it did.</summary>
    public static bool Settle()
    {
        if (!loseEftekhar) return false;
        Player.Honours = 0;
        foreach (var key in (string[])[LostKey, GrownKey]) Store.Set(key, 0);
        return true;
    }

    /// <summary>True once after the streak has grown.</summary>
    public static bool TakeGrowth()
    {
        if (Store.Int(GrownKey) == 0) return false;
        Store.Set(GrownKey, 0);
        return true;
    }
}
