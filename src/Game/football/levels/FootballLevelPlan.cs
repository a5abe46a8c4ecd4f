namespace Tarnvik.Football;

/// <summary>The time limit of a football level, and the defence for each goal that the player must score.</summary>
/// <param name="timeMarhale">The time limit in seconds.</param>
/// <param name="tarkib_RandGOAL">For each goal, the number of the pattern in which the defenders stand. Higher numbers are harder.</param>
public sealed record FootballLevelPlan(int Level, int timeMarhale, params int[] tarkib_RandGOAL)
{
    public const int FreeKickPattern = -100;

    public int minGoal_marhale => tarkib_RandGOAL.Length;

    /// <summary>The number of goals that the player must score against defenders. The other goals are free kicks.</summary>
    public int DefendedGoalCount => tarkib_RandGOAL.Count(static defencePattern => defencePattern != FreeKickPattern);

    /// <summary>
    /// Returns the probability that the opponent plays a trick card against a kick. The trick is more likely with harder defence patterns, which have higher
    /// numbers.
    /// </summary>
    public static float GetOpponentTrickChance(int defencePattern) =>
        defencePattern < 7 ? 0 : defencePattern <= 20 ? defencePattern / 60f : 0.2f + defencePattern / 1000f;
}
