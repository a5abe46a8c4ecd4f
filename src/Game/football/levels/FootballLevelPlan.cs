namespace Tarnvik.Football;

/// <summary>The time limit and the opponent's defence in a football level.</summary>
/// <param name="timeMarhale">The time limit in seconds.</param>
/// <param name="tarkib_RandGOAL">Identifies the defenders' formation for each goal. Higher numbers are harder.</param>
public sealed record FootballLevelPlan(int Level, int timeMarhale, params int[] tarkib_RandGOAL)
{
    public const int FreeKickDefencePattern = -100;

    public int minGoal_marhale => tarkib_RandGOAL.Length;

    /// <summary>The number of goals that the player must score past defenders. All other goals of the level come from free kicks.</summary>
    public int RequiredGoalsPastDefenders => tarkib_RandGOAL.Count(static defencePattern => defencePattern != FreeKickDefencePattern);

    /// <param name="defencePattern">The number of the formation in which the opponent's defenders stand. Negative for a free kick, which has no
    /// defenders.</param>
    public static float GetOpponentTrickCardChance(int defencePattern) =>
        defencePattern < 7 ? 0 : defencePattern <= 20 ? defencePattern / 60f : 0.2f + defencePattern / 1000f;
}
