namespace Tarnvik.Football;

/// <summary>The kinds of missions. For <c>Stars</c> and <c>Diamond</c>, the player must hit a star or a gem that is shown in the goal.</summary>
public enum MissionKind { GoalsInZone = 1, Dribbles, Stars, Diamond, QuickShots }

/// <summary>A task that earns the second or third star of a football level.</summary>
/// <param name="GoalZone">The zone of the goal that the player must hit. 0 if the mission has no fixed zone.</param>
public sealed record Mission(MissionKind Kind, int Count, int GoalZone = 0)
{
    /// <summary>A goal counts as quick if the player chooses where to kick within this number of seconds.</summary>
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
        _ => $"{Count} گل سریع بزن (تا {NumberAndTimeFormat.FormatTenths((int)(10 * timeSHootMarhale))} ثانیه)",
    };
}
