namespace Tarnvik.Football;

/// <summary>What a football level asks.</summary>
/// <param name="tarkib_RandGOAL">For each goal, the pattern in which the other side defends.</param>
public sealed record FootballLevelPlan(int Level, int timeMarhale, params int[] tarkib_RandGOAL)
{
    public const int FreeKickPattern = -100;

    public int minGoal_marhale => tarkib_RandGOAL.Length;

    /// <summary>Goals that have defenders in their way.</summary>
    public int DefendedGoalCount => tarkib_RandGOAL.Count(static defencePattern => defencePattern != FreeKickPattern);

    /// <summary>The later a pattern comes in the tables, the likelier the other side plays a trick with it.</summary>
    public static float GetOpponentTrickChance(int defencePattern) => defencePattern < 7 ? 0 : defencePattern <= 20 ? defencePattern / 60f : 0.2f + defencePattern / 1000f;
}
