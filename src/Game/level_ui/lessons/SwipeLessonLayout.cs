using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Where the hand and the line of a lesson stand, in pixels of the picture, for a swap from one cell to its neighbour.</summary>
public readonly record struct SwipeLessonLayout(Point HandPosition, float HandSize, Point CaptionPosition, Point CaptionSize, int FontSize)
{
    /// <summary>The hand slides, rests on the neighbour, and begins again.</summary>
    private const float CycleSeconds = 1.45f, SlideSeconds = 0.9f;

    /// <param name="start">The middle of the cell to drag.</param>
    /// <param name="end">The middle of its neighbour.</param>
    /// <param name="boardBottom">The middle of the board's lowest row.</param>
    /// <param name="safeArea">The part of the picture that neither the device covers nor the posts of a wide window.</param>
    /// <param name="settingsButtonArea">The way to the pause: the line ends beside it.</param>
    /// <param name="seconds">Seconds of real time.</param>
    public static SwipeLessonLayout Calculate(Point start, Point end, Point boardBottom, SKRect safeArea, SKRect settingsButtonArea, double seconds)
    {
        var cell = (end - start).Length;
        var slideProgress = Math.Clamp((float)(seconds % CycleSeconds) / SlideSeconds, 0, 1);
        var hand = Point.Lerp(start, end, Eases.Smooth(slideProgress)) + (0.26f * cell, 0.25f * cell);

        var captionArea = Line(safeArea);
        if (captionArea.IntersectsWith(settingsButtonArea)) captionArea = Line(safeArea with { Left = settingsButtonArea.Right + settingsButtonArea.Width / 8 });
        return new SwipeLessonLayout(hand, 1.05f * cell, (captionArea.MidX, captionArea.MidY), (captionArea.Width, captionArea.Height),
            Math.Max(12, (int)MathF.Round(0.35f * captionArea.Height)));

        SKRect Line(SKRect availableArea)
        {
            var size = new Point(MathF.Min(0.94f * availableArea.Width, 7.5f * cell), MathF.Min(0.12f * availableArea.Height, 1.45f * cell));
            var half = size / 2;
            // Below the board; where that leaves the picture, above the swap.
            var y = boardBottom.Y + 0.65f * cell + half.Y;
            if (y + half.Y > availableArea.Bottom) y = end.Y - 0.65f * cell - half.Y;
            return SKRect.Create(
                Math.Clamp(boardBottom.X, availableArea.Left + half.X, availableArea.Right - half.X) - half.X,
                Math.Clamp(y, availableArea.Top + half.Y, availableArea.Bottom - half.Y) - half.Y, size.X, size.Y);
        }
    }
}
