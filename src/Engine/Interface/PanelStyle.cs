namespace Tarnvik.Engine;

/// <summary>
/// How a panel or button is drawn: its picture, stretched between its borders, and what a text on it looks like.
/// Games keep a table of them.
/// </summary>
public sealed record PanelStyle(string SpriteName)
{
    public TextStyle TextStyle { get; init; } = new();

    /// <summary>Drawn instead while the button can't be used; without one the picture loses its colours.</summary>
    public string? DisabledSpriteName { get; init; }

    /// <summary>How much higher than the picture's middle the content stands, because of a lip at its foot.</summary>
    public float ContentLift { get; init; }

    /// <summary>Never quite at rest, so that the eye finds it.</summary>
    public bool IsPulsing { get; init; }

    /// <summary>Stretches in width only: another height scales the whole picture, borders too.</summary>
    public bool ScalesWithHeight { get; init; }
}
