namespace Tarnvik.Engine;

/// <summary>
/// Where an element is attached to its parent, as fractions of the parent's size. If <see cref="From"/> and <see cref="To"/> differ, the element stretches with
/// its parent.
/// </summary>
public readonly record struct Anchor(Point From, Point To)
{
    public static readonly Anchor TopLeft = At(0, 0);
    public static readonly Anchor Top = At(0.5f, 0);
    public static readonly Anchor TopRight = At(1, 0);
    public static readonly Anchor Left = At(0, 0.5f);
    public static readonly Anchor Centre = At(0.5f, 0.5f);
    public static readonly Anchor Right = At(1, 0.5f);
    public static readonly Anchor BottomLeft = At(0, 1);
    public static readonly Anchor Bottom = At(0.5f, 1);
    public static readonly Anchor BottomRight = At(1, 1);

    public static readonly Anchor StretchAlongTop = new((0, 0), (1, 0));
    public static readonly Anchor StretchAlongBottom = new((0, 1), (1, 1));

    /// <summary>Stretches the element to its parent's height, and centres it horizontally.</summary>
    public static readonly Anchor StretchHeight = new((0.5f, 0), (0.5f, 1));

    public static readonly Anchor Stretch = new((0, 0), (1, 1));

    /// <summary>Makes the element as large as the whole app window, whatever its parent is. For backgrounds and covers.</summary>
    public static readonly Anchor StretchToAppWindow = new((float.NegativeInfinity, 0), (float.PositiveInfinity, 1));

    public static Anchor At(float x, float y) => new((x, y), (x, y));

    internal bool StretchesWidth => From.X != To.X;
    internal bool StretchesHeight => From.Y != To.Y;
    internal bool StretchesToAppWindow => float.IsInfinity(From.X);
}
