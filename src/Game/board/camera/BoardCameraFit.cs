namespace Tarnvik.Board;

/// <summary>Calculates the size and position of the camera so that a board fills the free part of the screen.</summary>
public static class BoardCameraFit
{
    private const float MaxSideMarginRatio = 0.2f, MaxVerticalGapRatio = 0.1f;

    /// <summary>A rectangle of the screen, in pixels. The y axis points up.</summary>
    public readonly record struct Area(float X, float Y, float Width, float Height)
    {
        public float Right => X + Width;
        public float Top => Y + Height;
        public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    }

    /// <summary>The camera size and position with which a board fits into the free area. Distances are in world units.</summary>
    /// <param name="Size">Half the height of the area that the camera shows.</param>
    /// <param name="OffsetX">The horizontal distance from the centre of the board to the camera.</param>
    /// <param name="OffsetY">The vertical distance from the centre of the board to the camera.</param>
    /// <param name="SlackX">How far the board can be moved to the left or right without leaving the free area.</param>
    /// <param name="SlackY">How far the board can be moved up or down without leaving the free area.</param>
    /// <param name="Inner">The free area without its margins, in pixels.</param>
    public readonly record struct Result(float Size, float OffsetX, float OffsetY, float SlackX, float SlackY, Area Inner);

    public static Area Intersect(Area a, Area b)
    {
        var (x, y) = (MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
        return new Area(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Top, b.Top) - y));
    }

    public static bool Positive(float value) => value > 0 && float.IsFinite(value);

    /// <summary>Calculates the camera size and position with which the board fills the free area. Returns false if there is no space for the board.</summary>
    /// <param name="worldWidth">The width of the board, in world units.</param>
    /// <param name="worldHeight">The height of the board, in world units.</param>
    /// <param name="aspect">The width of the area that the camera shows, divided by its height.</param>
    /// <param name="viewport">The part of the screen that the camera fills.</param>
    /// <param name="available">The part of the screen that nothing else covers.</param>
    /// <param name="sideMargin">The margin left and right of the board, as a fraction of the free width.</param>
    /// <param name="verticalGap">The margin above and below the board, as a fraction of the free width (not the height).</param>
    /// <param name="result">The calculated camera size and position.</param>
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
        var inner = new Area(freeArea.X + sideMarginPixels, freeArea.Y + verticalGapPixels, freeArea.Width - 2 * sideMarginPixels,
            freeArea.Height - 2 * verticalGapPixels);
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

    /// <summary>Removes a panel from the free area, together with the space between the panel and the edge of the screen. Returns the remaining area.</summary>
    /// <param name="panelsAreAboveAndBelow">True if panels are above and below the board, false if they are beside it.</param>
    /// <param name="freeArea">The free area before the panel is removed from it.</param>
    /// <param name="viewport">The part of the screen that the camera fills.</param>
    /// <param name="panel">The area of the panel.</param>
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
