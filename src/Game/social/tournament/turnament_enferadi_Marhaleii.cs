using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>
/// Simulates the player's opponents in the tournament. Each update gives them random stars for the time since the last update. The caller must save the storage
/// afterwards.
/// </summary>
public static class turnament_enferadi_Marhaleii
{
    /// <summary>How often a simulated opponent plays. Lazy opponents play rarely: at most one game between two updates of the standings.</summary>
    public enum ActivityTier { VeryActive, Active, LessActive, Lazy }

    private const string HaveOpponentsStartedKey = "reset_tur_enferadi", DifficultyKey = "sakhti_ture_fardi", SlownessKey = "zarib_roshd_turFardi";
    private const int LazyOpponentGameOdds = 25, LazyOpponentPauseMinutes = 50;

    /// <summary>
    /// The possible times between two games of an opponent, in minutes. Each row is for one difficulty, with lists for very active, active and less active
    /// opponents.
    /// </summary>
    private static readonly int[][][] minutesBetweenGames =
    [
        [[20, 40, 60, 100], [40, 80, 160], [140, 260, 320, 380]],
        [[15, 30, 45, 75], [30, 60, 120], [105, 195, 240, 275]],
        [[10, 20, 30, 50], [20, 40, 80], [70, 130, 160, 190]],
    ];

    private static KeyValueStorage Storage => World.Current.Storage;
    private static RandomStream Random => World.Current.GameplayRandom;

    /// <summary>
    /// Multiplies the time between an opponent's games. With the value 2, opponents play half as often. Has no effect on <see cref="ActivityTier.Lazy"/>
    /// opponents, who rarely play.
    /// </summary>
    public static float OpponentSlowness { set => Storage.Set(SlownessKey, value); }

    public static IEnumerable<int> OpponentSlots => Enumerable.Range(1, jameieTur_enferadi - 1);

    public static string GetOpponentName(int slot) => Storage.GetText($"nameHT{slot}");

    public static int GetOpponentStars(int slot) => Storage.GetInt(GetStarsKey(slot));

    public static ActivityTier GetActivityTier(int slot) =>
        slot <= 5 ? ActivityTier.VeryActive
        : slot < jameieTur_enferadi / 2 - 1 ? ActivityTier.Active
        : slot < Math.Round(0.75 * jameieTur_enferadi) - 2 ? ActivityTier.LessActive
        : ActivityTier.Lazy;

    /// <summary>Sets the opponents of a new tournament. If there are too few names, the remaining opponents keep their old names.</summary>
    public static void SetOpponents(IReadOnlyList<string> names)
    {
        foreach (var (i, name) in names.Take(jameieTur_enferadi).Index()) Storage.Set($"nameHT{i + 1}", name);
        Storage.Set(HaveOpponentsStartedKey, 0);
        reset_emtiazat_HTha();
        set_meghdarAvalie();
    }

    /// <summary>Adds the stars that the opponents have won since the last update.</summary>
    /// <param name="minute">The time of this update, in minutes since the start of the tournament.</param>
    public static void mohasebeTurnament(int minute)
    {
        if (Storage.GetFloat(SlownessKey) <= 0) Storage.Set(SlownessKey, 1f);
        foreach (var slot in OpponentSlots)
        {
            var elapsedMinutes = minute - Storage.GetInt(GetLastGameMinuteKey(slot));
            var games = PickPlayedGameCount(GetActivityTier(slot), elapsedMinutes);
            // If the opponent hasn't played, keep the time of their last game. The next update then counts the whole time since that game.
            if (games <= 0) continue;
            Storage.Set(GetLastGameMinuteKey(slot), minute - elapsedMinutes % games);
            Storage.Set(GetStarsKey(slot), GetOpponentStars(slot) + Enumerable.Range(0, games).Sum(static _ => PickRandomStars()));
        }
        Log.Info(string.Join(", ", OpponentSlots.Select(static slot => $"emtiazHT_{slot}={GetOpponentStars(slot)}")));
    }

    /// <summary>Makes the opponents continue from the start of the tournament. Call this if the start was moved. They keep their stars.</summary>
    public static void ResetLastGameTimes()
    {
        foreach (var slot in OpponentSlots) Storage.Set(GetLastGameMinuteKey(slot), 0);
    }

    private static void reset_emtiazat_HTha()
    {
        for (var slot = 1; slot <= jameieTur_enferadi; slot++)
        {
            Storage.Set(GetLastGameMinuteKey(slot), 0);
            Storage.Set(GetStarsKey(slot), 0);
        }
    }

    /// <summary>Gives each opponent a few stars at the start of the tournament, as if they had already won a game.</summary>
    private static void set_meghdarAvalie()
    {
        Storage.Set(HaveOpponentsStartedKey, 1);
        foreach (var slot in OpponentSlots) Storage.Set(GetStarsKey(slot), PickRandomStars());
    }

    private static int PickPlayedGameCount(ActivityTier tier, int elapsedMinutes)
    {
        if (tier == ActivityTier.Lazy) return Random.NextInRange(0, LazyOpponentGameOdds) == 5 && elapsedMinutes > LazyOpponentPauseMinutes ? 1 : 0;
        var possibleMinutes = minutesBetweenGames[Math.Clamp(Storage.GetInt(DifficultyKey), 0, minutesBetweenGames.Length - 1)][(int)tier];
        return (int)Math.Round(elapsedMinutes / (double)(Storage.GetFloat(SlownessKey) * Random.PickItem(possibleMinutes)));
    }

    private static int PickRandomStars() => Random.NextInRange(1, 4);

    private static string GetStarsKey(int slot) => $"emtiazHT{slot}";

    private static string GetLastGameMinuteKey(int slot) => $"lastTimeHT{slot}";
}
