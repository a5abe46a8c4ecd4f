namespace Tarnvik.Football;

/// <summary>Goals into one place of the goal, dribbles, stars, a diamond, quick shots.</summary>
public enum MissionKind { gusheDarvaze = 1, Drible, ShekarSetare, ShekarAlmas, shootSarii }

/// <summary>What earns the second or the third star of a level.</summary>
/// <param name="Place">Of the goal, where the mission asks for one.</param>
public sealed record Mission(MissionKind Kind, int Count, int Place = 0)
{
    /// <summary>A goal is a quick one when its place was chosen within this many seconds.</summary>
    public const float timeSHootMarhale = 2.5f;

    public string Icon => Kind switch
    {
        MissionKind.gusheDarvaze => "flag",
        MissionKind.Drible => "shoe_gold",
        MissionKind.ShekarSetare => "star",
        MissionKind.ShekarAlmas => "gem",
        _ => "clock",
    };

    public string Words => Kind switch
    {
        MissionKind.gusheDarvaze => $"{Count} گل کنار پرچم بزن",
        MissionKind.Drible => $"از {Count} مدافع بگذر",
        MissionKind.ShekarSetare => $"{Count} ستاره را با گل بگیر",
        MissionKind.ShekarAlmas => "الماس را با گل بگیر",
        _ => $"{Count} گل سریع بزن (تا {Figures.Tenths((int)(10 * timeSHootMarhale))} ثانیه)",
    };
}
