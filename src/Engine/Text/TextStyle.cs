namespace Tarnvik.Engine;

public sealed record TextStyle
{
    public float FontSize { get; init; } = 28;
    public Color Color { get; init; } = Color.White;

    /// <summary>The colour at the bottom of the letters, for a gradient that starts with <see cref="Color"/>. Null for a single colour.</summary>
    public Color? GradientBottomColor { get; init; }

    public float OutlineWidth { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>How far the shadow is below the letters. Text without an outline has no shadow.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>The distance between lines, as a multiple of the font size.</summary>
    public float LineHeightRatio { get; init; } = 1.4f;
}

public enum TextMode
{
    /// <summary>Ordinary Persian text. Letters are joined and ordered from right to left, and half-spaces (zero-width non-joiners) are inserted.</summary>
    Persian,

    /// <summary>Text whose Persian letters have already been joined and put into drawing order, from left to right.</summary>
    Shaped,

    /// <summary>Persian text in a text field. No invisible characters are inserted, so that cursor positions match the typed text.</summary>
    Typed,
}

public enum TextAlign { Left, Centre, Right }
