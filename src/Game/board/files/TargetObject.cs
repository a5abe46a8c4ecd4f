namespace Tarnvik.Board;

/// <summary>One goal of a level, as the level file describes it.</summary>
public sealed class TargetObject
{
    /// <summary>The name of the goal's type. <see cref="TargetEditorAsset"/> contains all types.</summary>
    public string targetType { get; set; } = "";

    public int count { get; set; }

    /// <summary>The names of the sprites that count for the goal. If empty, the sprites of the goal's type are used.</summary>
    public string[] sprites { get; init; } = [];

    /// <summary>The name of the goal's icon. If empty, the icon shows the piece or layer that the player must collect.</summary>
    public string uiSprite { get; init; } = "";

    public bool NotFinishUntilMoveOut { get; set; }

    /// <summary>If true, a star goal shows the required points instead of the number of stars.</summary>
    public bool ShowTheScoreForStar { get; init; }
}
