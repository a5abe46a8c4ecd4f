namespace Tarnvik.Board;

/// <summary>How large a board can be shown in the part of the picture that is left free, and where the camera stands then.</summary>
public static class BoardCameraFit
{
    private const float MaxSideMarginRatio = 0.2f, MaxVerticalGapRatio = 0.1f;

    /// <summary>A rectangle of the picture in pixels, y up.</summary>
    public readonly record struct Area(float X, float Y, float Width, float Height)
    {
        public float Right => X + Width;
        public float Top => Y + Height;
        public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    }

    /// <param name="Size">Half the height of what the camera sees, in world units.</param>
    /// <param name="OffsetX">From the board's middle to the camera.</param>
    /// <param name="OffsetY">From the board's middle to the camera.</param>
    /// <param name="SlackX">How far the board could move without leaving the free area.</param>
    /// <param name="SlackY">How far the board could move without leaving the free area.</param>
    /// <param name="Inner">The free area without its margins.</param>
    public readonly record struct Result(float Size, float OffsetX, float OffsetY, float SlackX, float SlackY, Area Inner);

    public static Area Intersect(Area a, Area b)
    {
        var (x, y) = (MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
        return new Area(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Top, b.Top) - y));
    }

    public static bool Positive(float value) => value > 0 && float.IsFinite(value);

    /// <param name="worldWidth">Of the board.</param>
    /// <param name="worldHeight">Of the board.</param>
    /// <param name="aspect">Width of the camera's picture divided by its height.</param>
    /// <param name="viewport">What the camera fills.</param>
    /// <param name="available">What nothing else covers.</param>
    /// <param name="sideMargin">As a share of the free width.</param>
    /// <param name="verticalGap">As a share of the free width, too.</param>
    /// <param name="result">The fit.</param>
    public static bool TryFit(
        float worldWidth, float worldHeight, float aspect, Area viewport, Area available, float sideMargin, float verticalGap, out Result result)
    {
        result = default;
        if (!Positive(worldWidth) || !Positive(worldHeight) || !Positive(aspect)) return false;
        if (!Positive(viewport.Width) || !Positive(viewport.Height)) return false;
        var freeArea = Intersect(viewport, available);
        if (!Positive(freeArea.Width) || !Positive(freeArea.Height) || float.IsNaN(sideMargin) || float.IsNaN(verticalGap)) return false;

        var sideMarginPixels = freeArea.Width * Math.Clamp(sideMargin, 0, MaxSideMarginRatio);
        var verticalGapPixels = freeArea.Width * Math.Clamp(verticalGap, 0, MaxVerticalGapRatio);
        var inner = new Area(freeArea.X + sideMarginPixels, freeArea.Y + verticalGapPixels, freeArea.Width - 2 * sideMarginPixels, freeArea.Height - 2 * verticalGapPixels);
        if (inner.Width < 1 || inner.Height < 1) return false;

        var size = MathF.Max(viewport.Width * worldWidth / (2 * aspect * inner.Width), viewport.Height * worldHeight / (2 * inner.Height));
        if (!Positive(size)) return false;
        var worldUnitsPerPixel = new Vector2(2 * size * aspect, 2 * size) / new Vector2(viewport.Width, viewport.Height);
        var offset = (viewport.Center - inner.Center) * worldUnitsPerPixel;
        var slackX = MathF.Max(0, (inner.Width * worldUnitsPerPixel.X - worldWidth) / 2);
        var slackY = MathF.Max(0, (inner.Height * worldUnitsPerPixel.Y - worldHeight) / 2);
        result = new Result(size, offset.X, offset.Y, slackX, slackY, inner);
        return true;
    }

    /// <summary>What a panel leaves of the free area: it takes everything on its side of the picture.</summary>
    /// <param name="panelsAreAboveAndBelow">Panels stand above and below the board; otherwise beside it.</param>
    /// <param name="freeArea">The free area so far.</param>
    /// <param name="viewport">What the camera fills.</param>
    /// <param name="panel">The panel.</param>
    public static Area ReservePanel(bool panelsAreAboveAndBelow, Area freeArea, Area viewport, Area panel)
    {
        var overlap = Intersect(freeArea, panel);
        if (overlap.Width <= 0 || overlap.Height <= 0) return freeArea;
        if (panelsAreAboveAndBelow)
        {
            return panel.Center.Y >= viewport.Center.Y
                ? freeArea with { Height = MathF.Max(0, panel.Y - freeArea.Y) }
                : freeArea with { Y = panel.Top, Height = MathF.Max(0, freeArea.Top - panel.Top) };
        }
        return panel.Center.X >= viewport.Center.X
            ? freeArea with { Width = MathF.Max(0, panel.X - freeArea.X) }
            : freeArea with { X = panel.Right, Width = MathF.Max(0, freeArea.Right - panel.Right) };
    }
}
