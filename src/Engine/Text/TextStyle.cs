namespace Tarnvik.Engine;

public sealed record TextStyle
{
    public float FontSize { get; init; } = 28;
    public Color Color { get; init; } = Color.White;

    /// <summary>The colour at the bottom of the letters, for a gradient that starts with <see cref="Color"/>. Null for a single colour.</summary>
    public Color? GradientBottomColor { get; init; }

    /// <summary>The width of the outline around the letters. 0 for none.</summary>
    public float OutlineWidth { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>Draws the outline a second time, this far below the letters. 0 for none.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>The distance between lines, as a multiple of the font size.</summary>
    public float LineHeightRatio { get; init; } = 1.4f;
}

public enum TextMode
{
    /// <summary>Ordinary Persian text. Letters are joined and ordered from right to left, and half-spaces (zero-width non-joiners) are inserted.</summary>
    Persian,

    /// <summary>Text whose letters are already joined and in drawing order. Drawn from left to right as it is.</summary>
    Shaped,

    /// <summary>Persian text in a text field. No half-spaces or other invisible characters are inserted, so that cursor positions match the text.</summary>
    Typed,
}

public enum TextAlign { Left, Centre, Right }
