namespace Tarnvik.Football;

public enum ShotEnd { Goal, Saved, Wide, Fell, Late }

/// <summary>How a kick goes. Places are 1 to 4 under the bar and 5 to 8 on the grass, from the right; 0 is none.</summary>
/// <param name="Place">Where the ball goes.</param>
/// <param name="Dive">Where the keeper goes.</param>
public readonly record struct PenaltyShot(ShotEnd End, int Place, int Dive)
{
    public const int Places = 8;

    /// <summary>Without options these let two shots in three go in.</summary>
    private const float Falls = 0.02f, GoesWide = 0.05f, IsGuessed = 0.285f;

    /// <summary>What each option adds to those chances.</summary>
    private static readonly (KickEffects Effect, float Fall, float Wide, float Guess)[] odds =
    [
        (KickEffects.doodza_makan, 0, 0, 0.25f),
        (KickEffects.roghan_makan, 0.45f, 0, 0),
        (KickEffects.enfejari_makan, 0.4f, 0, 0),
        (KickEffects.leyzer1, 0, 0.35f, 0),
        (KickEffects.masti, 0.1f, 0.3f, 0),
        (KickEffects.kalagh, 0, 0.35f, 0),
        (KickEffects.barghe_varzeshgah, 0, 0.15f, 0.15f),
        (KickEffects.jadoogar2, 0, 0, 0.3f),
        (KickEffects.zaribZedSepar, 0, 0, 0.15f),
        (KickEffects.goaler_gij, 0, 0, -0.2f),
        (KickEffects.total_Separ_ghodrati_badan, -1, -1, 0),
        (KickEffects.Taught, -1, -1, -1),
    ];

    public bool IsGoal => End == ShotEnd.Goal;

    /// <summary>The player has aimed; the other keeper guesses.</summary>
    /// <param name="pressure">Adds to his chance: defenders who stand in the way.</param>
    public static PenaltyShot Aimed(int place, KickEffects effects, float pressure, RandomStream random)
    {
        if (place == 0) return new(ShotEnd.Late, 0, 0);
        var dive = effects.HasFlag(KickEffects.ghoflGoaler) ? 0 : Answer(place, effects, pressure, random);
        return Ended(place, dive, effects, random);
    }

    /// <summary>The player has sent the keeper somewhere, or nowhere; the other side kicks.</summary>
    public static PenaltyShot Against(int dive, KickEffects effects, RandomStream random) =>
        dive == 0 || effects.HasFlag(KickEffects.ghoflGoaler)
            ? Ended(random.Range(1, Places + 1), 0, effects, random)
            : Ended(Answer(dive, effects, 0, random), dive, effects, random);

    /// <summary>The same place, as often as a keeper guesses right, and else any other.</summary>
    private static int Answer(int place, KickEffects effects, float pressure, RandomStream random) =>
        random.Chance(IsGuessed + pressure + Odds(effects).Sum(static one => one.Guess))
            ? place
            : (place + random.Range(0, Places - 1)) % Places + 1;

    private static PenaltyShot Ended(int place, int dive, KickEffects effects, RandomStream random)
    {
        if (random.Chance(Falls + Odds(effects).Sum(static one => one.Fall))) return new(ShotEnd.Fell, place, 0);
        if (random.Chance(GoesWide + Odds(effects).Sum(static one => one.Wide))) return new(ShotEnd.Wide, place, dive);
        return new(place == dive && !effects.HasFlag(KickEffects.total_Ball_atashi) ? ShotEnd.Saved : ShotEnd.Goal, place, dive);
    }

    private static IEnumerable<(KickEffects Effect, float Fall, float Wide, float Guess)> Odds(KickEffects effects) =>
        odds.Where(one => effects.HasFlag(one.Effect));
}
