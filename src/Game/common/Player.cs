using System.Globalization;

namespace Tarnvik.Common;

/// <summary>How far the player has come, and whether the server knows it. Whoever changes something here saves it, together with what it has brought.</summary>
public static class Player
{
    /// <summary>Stands in the place of a group's code and name for players who have none.</summary>
    public const string NoGroup = "....";

    private const string LevelKey = "akharinMarhale", CupKey = "akharinMarhaleCUP", GroupKey = "code_GRP", NewsKey = "niaz_be_updateUser";

    private static Store Store => World.Current.Store;

    /// <summary>The highest level won. The main page lets new players count as such who have won the first.</summary>
    public static int HighestLevel
    {
        get => Store.Int(LevelKey);
        set => Store.Set(LevelKey, value);
    }

    /// <summary>Steps of the cup, which begins when all levels are won.</summary>
    public static int CupStep
    {
        get => Store.Int(CupKey);
        set => Store.Set(CupKey, value);
    }

    public static bool IsInGroup => Store.Text(GroupKey, NoGroup) != NoGroup;

    /// <summary>There is something to tell the server.</summary>
    public static bool HasNews
    {
        get => Store.Text(NewsKey) == "yes";
        set => Store.Set(NewsKey, value ? "yes" : "no");
    }

    /// <summary>Under which the stars of a level are stored.</summary>
    public static string StarsKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.StarsCount");
}
