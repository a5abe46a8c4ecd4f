namespace Tarnvik.Football;

/// <summary>What a football level asks.</summary>
/// <param name="tarkib_RandGOAL">For each goal, the pattern in which the other side defends.</param>
public sealed record FootballLevelPlan(int Level, int timeMarhale, params int[] tarkib_RandGOAL)
{
    public const int FreeKickPattern = -100;

    public int minGoal_marhale => tarkib_RandGOAL.Length;

    /// <summary>Goals that have defenders in their way.</summary>
    public int DefendedGoalCount => tarkib_RandGOAL.Count(static pattern => pattern != FreeKickPattern);

    /// <summary>The later a pattern comes in the tables, the likelier the other side plays a trick with it.</summary>
    public static float TrickChance(int pattern) => pattern < 7 ? 0 : pattern <= 20 ? pattern / 60f : 0.2f + pattern / 1000f;
}
