namespace Tarnvik.Football;

public enum ShotResult { Goal, Saved, Wide, KickerFell, TooLate }

/// <summary>The result of a kick, which is decided before the kick is shown.</summary>
/// <param name="BallZone">The zone that the kicker aims at, even if he misses the goal or falls. 0 if the player was too late.</param>
/// <param name="KeeperZone">The zone that the goalkeeper dives to. 0 if he doesn't dive.</param>
public readonly record struct PenaltyShot(ShotResult Result, int BallZone, int KeeperZone)
{
    /// <summary>The zones of the goal are numbered from right to left: 1 to 4 in the upper row, 5 to 8 in the lower row.</summary>
    public const int GoalZoneCount = 8;

    /// <summary>The basic chances of a failed kick, before cards and defenders change them. With these chances, about two in three kicks score.</summary>
    private const float KickerFallChance = 0.02f, MissedGoalChance = 0.05f, CorrectKeeperGuessChance = 0.285f;

    /// <summary>
    /// How much each effect changes the chances that the kicker falls, that the shot goes wide, and that the goalkeeper guesses the right zone.
    /// </summary>
    private static readonly (KickEffects Effect, float Fall, float Wide, float Guess)[] chanceBonusesByEffect =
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

    /// <param name="zone">The zone that the player has chosen. 0 if the player was too late.</param>
    /// <param name="keeperGuessBonus">Raises or lowers the goalkeeper's chance of guessing the right zone, depending on how many defenders are left.</param>
    public static PenaltyShot DecidePlayerKick(int zone, KickEffects effects, float keeperGuessBonus, RandomStream random)
    {
        if (zone == 0) return new(ShotResult.TooLate, 0, 0);
        var keeperZone = effects.HasFlag(KickEffects.ghoflGoaler) ? 0 : PickOpponentZone(zone, effects, keeperGuessBonus, random);
        return DecideResult(zone, keeperZone, effects, random);
    }

    /// <param name="keeperZone">The zone to which the player sends the goalkeeper. 0 if the player hasn't chosen any.</param>
    public static PenaltyShot DecideOpponentKick(int keeperZone, KickEffects effects, RandomStream random) =>
        keeperZone == 0 || effects.HasFlag(KickEffects.ghoflGoaler)
            ? DecideResult(random.NextInRange(1, GoalZoneCount + 1), 0, effects, random)
            : DecideResult(PickOpponentZone(keeperZone, effects, 0, random), keeperZone, effects, random);

    /// <summary>
    /// Chooses a zone of the goal for the opponent. If the player kicks, the opponent's goalkeeper dives to this zone. Otherwise, the opponent shoots at it.
    /// </summary>
    private static int PickOpponentZone(int playerZone, KickEffects effects, float keeperGuessBonus, RandomStream random) =>
        random.NextBool(CorrectKeeperGuessChance + keeperGuessBonus + FindChanceBonuses(effects).Sum(static change => change.Guess))
            ? playerZone
            : (playerZone + random.NextInRange(0, GoalZoneCount - 1)) % GoalZoneCount + 1;

    private static PenaltyShot DecideResult(int zone, int keeperZone, KickEffects effects, RandomStream random)
    {
        if (random.NextBool(KickerFallChance + FindChanceBonuses(effects).Sum(static change => change.Fall))) return new(ShotResult.KickerFell, zone, 0);
        if (random.NextBool(MissedGoalChance + FindChanceBonuses(effects).Sum(static change => change.Wide))) return new(ShotResult.Wide, zone, keeperZone);
        return new(zone == keeperZone && !effects.HasFlag(KickEffects.total_Ball_atashi) ? ShotResult.Saved : ShotResult.Goal, zone, keeperZone);
    }

    private static IEnumerable<(KickEffects Effect, float Fall, float Wide, float Guess)> FindChanceBonuses(KickEffects effects) =>
        chanceBonusesByEffect.Where(candidate => effects.HasFlag(candidate.Effect));
}
