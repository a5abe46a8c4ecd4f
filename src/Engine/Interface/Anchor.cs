namespace Tarnvik.Engine;

/// <summary>
/// The part of its parent that an element holds on to, as shares from the upper left: a point, or a stretch
/// that the element follows when the parent changes its size.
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

    /// <summary>As wide as the parent, at its upper or lower edge.</summary>
    public static readonly Anchor TopEdge = new((0, 0), (1, 0));
    public static readonly Anchor BottomEdge = new((0, 1), (1, 1));

    /// <summary>As high as the parent, at its centre.</summary>
    public static readonly Anchor StretchHeight = new((0.5f, 0), (0.5f, 1));

    public static readonly Anchor Stretch = new((0, 0), (1, 1));

    /// <summary>The whole window, whatever the parent: for grounds and covers.</summary>
    public static readonly Anchor Window = new((float.NegativeInfinity, 0), (float.PositiveInfinity, 1));

    public static Anchor At(float x, float y) => new((x, y), (x, y));

    internal bool StretchesWidth => From.X != To.X;
    internal bool StretchesHeight => From.Y != To.Y;
    internal bool IsWindow => float.IsInfinity(From.X);
}
