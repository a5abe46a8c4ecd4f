namespace Tarnvik.Football;

/// <summary>Goals into one place of the goal, dribbles, stars, a diamond, quick shots.</summary>
public enum MissionKind { GoalsInZone = 1, Dribbles, Stars, Diamond, QuickShots }

/// <summary>What earns the second or the third star of a level.</summary>
/// <param name="GoalZone">Of the goal, where the mission asks for one.</param>
public sealed record Mission(MissionKind Kind, int Count, int GoalZone = 0)
{
    /// <summary>A goal is a quick one when its place was chosen within this many seconds.</summary>
    public const float timeSHootMarhale = 2.5f;

    public string Icon => Kind switch
    {
        MissionKind.GoalsInZone => "flag",
        MissionKind.Dribbles => "shoe_gold",
        MissionKind.Stars => "star",
        MissionKind.Diamond => "gem",
        _ => "clock",
    };

    public string Description => Kind switch
    {
        MissionKind.GoalsInZone => $"{Count} گل کنار پرچم بزن",
        MissionKind.Dribbles => $"از {Count} مدافع بگذر",
        MissionKind.Stars => $"{Count} ستاره را با گل بگیر",
        MissionKind.Diamond => "الماس را با گل بگیر",
        _ => $"{Count} گل سریع بزن (تا {NumberFormat.FormatTenths((int)(10 * timeSHootMarhale))} ثانیه)",
    };
}
