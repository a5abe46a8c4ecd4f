namespace Tarnvik.Engine;

/// <summary>How a text looks. Equal styles share their laid-out texts.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 28;
    public Color Color { get; init; } = Color.White;

    /// <summary>The colour at the foot of the letters; above it <see cref="Color"/> fades into this one.</summary>
    public Color? BottomColor { get; init; }

    /// <summary>Width of the round line about the letters; 0 for none.</summary>
    public float Outline { get; init; }

    public Color OutlineColor { get; init; } = Color.Black;

    /// <summary>The outline is drawn once more this much lower.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>From line to line, as a multiple of the size.</summary>
    public float LineHeight { get; init; } = 1.4f;
}

public enum TextMode
{
    /// <summary>Ordinary Persian: joined, ordered from the right, with the non-joiners that the words need.</summary>
    Persian,

    /// <summary>Characters that are already shaped and in drawing order: drawn left to right as they stand.</summary>
    Shaped,

    /// <summary>What is being typed: as Persian, but nothing is added, so that the cursor keeps its count.</summary>
    Typed,
}

public enum TextAlign { Left, Centre, Right }
