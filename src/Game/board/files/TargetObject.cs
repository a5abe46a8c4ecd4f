namespace Tarnvik.Board;

/// <summary>One goal as a level's file sets it.</summary>
public sealed class TargetObject
{
    /// <summary>The name of a kind of the goal catalogue.</summary>
    public string targetType { get; set; } = "";

    public int count { get; set; }

    /// <summary>The sprites that count; none takes those of the kind.</summary>
    public string[] sprites { get; init; } = [];

    /// <summary>The sprite to show; empty takes the first that counts.</summary>
    public string uiSprite { get; init; } = "";

    public bool NotFinishUntilMoveOut { get; set; }

    /// <summary>A goal of stars is shown as the score that earns them.</summary>
    public bool ShowTheScoreForStar { get; init; }
}
