namespace Tarnvik.Football;

public enum ShotResult { Goal, Saved, Wide, KickerFell, TooLate }

/// <summary>How a kick goes. Places are 1 to 4 under the bar and 5 to 8 on the grass, from the right; 0 is none.</summary>
/// <param name="BallZone">Where the ball goes.</param>
/// <param name="KeeperZone">Where the keeper goes.</param>
public readonly record struct PenaltyShot(ShotResult Result, int BallZone, int KeeperZone)
{
    public const int ZoneCount = 8;

    /// <summary>Without options these let two shots in three go in.</summary>
    private const float FallChance = 0.02f, WideChance = 0.05f, RightGuessChance = 0.285f;

    /// <summary>What each option adds to those chances.</summary>
    private static readonly (KickEffects Effect, float Fall, float Wide, float Guess)[] chanceChangesByEffect =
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
        (KickEffects.TutorialKick, -1, -1, -1),
    ];

    public bool IsGoal => Result == ShotResult.Goal;

    /// <summary>The player has aimed; the other keeper guesses.</summary>
    /// <param name="keeperChanceBonus">Adds to his chance: defenders who stand in the way.</param>
    public static PenaltyShot DecidePlayerKick(int zone, KickEffects effects, float keeperChanceBonus, RandomStream random)
    {
        if (zone == 0) return new(ShotResult.TooLate, 0, 0);
        var keeperZone = effects.HasFlag(KickEffects.ghoflGoaler) ? 0 : GuessZone(zone, effects, keeperChanceBonus, random);
        return DecideResult(zone, keeperZone, effects, random);
    }

    /// <summary>The player has sent the keeper somewhere, or nowhere; the other side kicks.</summary>
    public static PenaltyShot DecideOpponentKick(int keeperZone, KickEffects effects, RandomStream random) =>
        keeperZone == 0 || effects.HasFlag(KickEffects.ghoflGoaler)
            ? DecideResult(random.NextInRange(1, ZoneCount + 1), 0, effects, random)
            : DecideResult(GuessZone(keeperZone, effects, 0, random), keeperZone, effects, random);

    /// <summary>The same place, as often as a keeper guesses right, and else any other.</summary>
    private static int GuessZone(int zone, KickEffects effects, float keeperChanceBonus, RandomStream random) =>
        random.NextBool(RightGuessChance + keeperChanceBonus + FindChanceChanges(effects).Sum(static change => change.Guess))
            ? zone
            : (zone + random.NextInRange(0, ZoneCount - 1)) % ZoneCount + 1;

    private static PenaltyShot DecideResult(int zone, int keeperZone, KickEffects effects, RandomStream random)
    {
        if (random.NextBool(FallChance + FindChanceChanges(effects).Sum(static change => change.Fall))) return new(ShotResult.KickerFell, zone, 0);
        if (random.NextBool(WideChance + FindChanceChanges(effects).Sum(static change => change.Wide))) return new(ShotResult.Wide, zone, keeperZone);
        return new(zone == keeperZone && !effects.HasFlag(KickEffects.total_Ball_atashi) ? ShotResult.Saved : ShotResult.Goal, zone, keeperZone);
    }

    private static IEnumerable<(KickEffects Effect, float Fall, float Wide, float Guess)> FindChanceChanges(KickEffects effects) =>
        chanceChangesByEffect.Where(candidate => effects.HasFlag(candidate.Effect));
}
