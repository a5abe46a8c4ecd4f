namespace Tarnvik.Football;

/// <summary>Determines the base number of goals that a football level after level 20 requires. <see cref="taraaz"/> adds one goal to this number.</summary>
public static class marahel_mgr
{
    private static readonly int[] twoGoalLevels = [23, 26, 30, 33, 40, 43, 46, 49, 52, 55, 59, 62, 64, 67, 70, 74, 77, 79, 82, 88, 91, 96, 100];

    public static int minGoal_marhale(int level) => level is 86 or 93 ? 3 : twoGoalLevels.Contains(level) ? 2 : 1;
}
