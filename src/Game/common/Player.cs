using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// Who the player is, how far they have come, and whether the server knows it.
/// Whoever changes something here saves it, together with what it has brought.
/// </summary>
public static class Player
{
    /// <summary>Stands in the place of a group's code and name for players who have none.</summary>
    public const string NoGroup = "....";

    /// <summary>Under which the player's group and their role in it are stored.</summary>
    public const string GroupKey = "code_GRP", GroupNameKey = "name_GRP", RoleKey = "role";

    /// <summary>The same for how far they have come.</summary>
    public const string LevelKey = "akharinMarhale", CupKey = "akharinMarhaleCUP", ChallengeKey = "user_step_num_chbig";

    /// <summary>The cups that the server's count is compared with.</summary>
    public const string CountedCupsKey = "cupNmber1";

    private const string NameKey = "username", CodeKey = "code_user", UnsentChangesKey = "niaz_be_updateUser";
    private const string FootballWinStreakKey = "numberEftekhar", AvatarKey = "Avatar";

    private static Store Store => World.Current.Store;

    /// <summary>By which others know the player.</summary>
    public static string Name
    {
        get => Store.Text(NameKey);
        set => Store.Set(NameKey, value);
    }

    /// <summary>By which the server knows the player; empty before anybody has asked for it.</summary>
    public static string Code
    {
        get => Store.Text(CodeKey);
        set => Store.Set(CodeKey, value);
    }

    /// <summary>The highest level won. The main page lets new players count as such who have won the first.</summary>
    public static int HighestLevel
    {
        get => Store.Int(LevelKey);
        set => Advance(LevelKey, value);
    }

    /// <summary>Steps of the cup, which begins when all levels are won.</summary>
    public static int CupStep
    {
        get => Store.Int(CupKey);
        set
        {
            Advance(CupKey, value);
            Store.Set(CountedCupsKey, value);
        }
    }

    /// <summary>Of the big challenge: 0 before the player has entered, then 1 to 10.</summary>
    public static int ChallengeStep
    {
        get => Store.Int(ChallengeKey);
        set => Store.Set(ChallengeKey, value);
    }

    /// <summary>Football levels won in a row, as far as they bring a shoe.</summary>
    public static int FootballWinStreak
    {
        get => Store.Int(FootballWinStreakKey);
        set => Store.Set(FootballWinStreakKey, value);
    }

    /// <summary>That of who has chosen none.</summary>
    public const int DefaultAvatarNumber = 6;

    /// <summary>The number of the player's face, for others who don't know their whole look; 0 before one has been chosen.</summary>
    public static int AvatarNumber
    {
        get => Store.Int(AvatarKey);
        set => Store.Set(AvatarKey, value);
    }

    public static bool IsInGroup => Store.Text(GroupKey, NoGroup) != NoGroup;

    /// <summary>There is something to tell the server.</summary>
    public static bool HasUnsentChanges
    {
        get => Store.Text(UnsentChangesKey) == "yes";
        set => Store.Set(UnsentChangesKey, value ? "yes" : "no");
    }

    /// <summary>Under which the stars of a level are stored.</summary>
    public static string StarsKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.StarsCount");

    /// <summary>In the same save as the win, so that the next visit to the page sends it.</summary>
    private static void Advance(string key, int value)
    {
        if (Store.Int(key) != value) HasUnsentChanges = true;
        Store.Set(key, value);
    }
}
