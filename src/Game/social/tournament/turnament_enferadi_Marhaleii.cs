using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>
/// The opponents of the tournament. They play no games: whenever somebody looks, each is given those that it would have played
/// since the last look. Whoever changes something saves.
/// </summary>
public static class turnament_enferadi_Marhaleii
{
    /// <summary>From the busiest. Those after <see cref="C"/> play a rare single game.</summary>
    public enum ActivityTier { A, B, C, Lazy }

    private const string HasStartedKey = "reset_tur_enferadi", DifficultyKey = "sakhti_ture_fardi", SlownessKey = "zarib_roshd_turFardi";
    private const int LazyGameOdds = 25, LazyPauseMinutes = 50;

    /// <summary>Minutes between two games, by difficulty and tier.</summary>
    private static readonly int[][][] minutesBetweenGames =
    [
        [[20, 40, 60, 100], [40, 80, 160], [140, 260, 320, 380]],
        [[15, 30, 45, 75], [30, 60, 120], [105, 195, 240, 275]],
        [[10, 20, 30, 50], [20, 40, 80], [70, 130, 160, 190]],
    ];

    private static Store Store => World.Current.Store;
    private static RandomStream Random => World.Current.GameRandom;

    /// <summary>Stretches the time between their games: 2 halves their pace.</summary>
    public static float Slowness { set => Store.Set(SlownessKey, value); }

    public static IEnumerable<int> OpponentSlots => Enumerable.Range(1, jameieTur_enferadi - 1);

    public static string OpponentName(int slot) => Store.Text($"nameHT{slot}");

    public static int OpponentStars(int slot) => Store.Int(ScoreKey(slot));

    public static ActivityTier TierOf(int slot) =>
        slot <= 5 ? ActivityTier.A
        : slot < jameieTur_enferadi / 2 - 1 ? ActivityTier.B
        : slot < Math.Round(0.75 * jameieTur_enferadi) - 2 ? ActivityTier.C
        : ActivityTier.Lazy;

    /// <summary>The field of a new tournament. A slot for which no name came keeps its old one.</summary>
    public static void SetOpponents(IReadOnlyList<string> names)
    {
        foreach (var (i, name) in names.Take(jameieTur_enferadi).Index()) Store.Set($"nameHT{i + 1}", name);
        Store.Set(HasStartedKey, 0);
        reset_emtiazat_HTha();
        set_meghdarAvalie();
    }

    /// <summary>Brings all of them up to this minute of the tournament.</summary>
    public static void mohasebeTurnament(int minute)
    {
        if (Store.Float(SlownessKey) <= 0) Store.Set(SlownessKey, 1f);
        foreach (var slot in OpponentSlots)
        {
            var elapsed = minute - Store.Int(LastGameMinuteKey(slot));
            var games = GamesPlayed(TierOf(slot), elapsed);
            // Without a game the time goes on adding up.
            if (games <= 0) continue;
            Store.Set(LastGameMinuteKey(slot), minute - elapsed % games);
            Store.Set(ScoreKey(slot), OpponentStars(slot) + Enumerable.Range(0, games).Sum(static _ => RandomGameStars()));
        }
        Log.Info(string.Join(", ", OpponentSlots.Select(static slot => $"emtiazHT_{slot}={OpponentStars(slot)}")));
    }

    private static void reset_emtiazat_HTha()
    {
        for (var slot = 1; slot <= jameieTur_enferadi; slot++)
        {
            Store.Set(LastGameMinuteKey(slot), 0);
            Store.Set(ScoreKey(slot), 0);
        }
    }

    /// <summary>Everybody begins with one game.</summary>
    private static void set_meghdarAvalie()
    {
        Store.Set(HasStartedKey, 1);
        foreach (var slot in OpponentSlots) Store.Set(ScoreKey(slot), RandomGameStars());
    }

    private static int GamesPlayed(ActivityTier tier, int elapsed)
    {
        if (tier == ActivityTier.Lazy) return Random.Range(0, LazyGameOdds) == 5 && elapsed > LazyPauseMinutes ? 1 : 0;
        var table = minutesBetweenGames[Math.Clamp(Store.Int(DifficultyKey), 0, minutesBetweenGames.Length - 1)][(int)tier];
        return (int)Math.Round(elapsed / (double)(Store.Float(SlownessKey) * Random.Pick(table)));
    }

    private static int RandomGameStars() => Random.Range(1, 4);

    private static string ScoreKey(int slot) => $"emtiazHT{slot}";

    private static string LastGameMinuteKey(int slot) => $"lastTimeHT{slot}";
}
