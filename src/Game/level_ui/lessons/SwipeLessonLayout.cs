using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The positions and sizes of the hand and the text in a lesson that shows how to swap two pieces. All in pixels of the app window.</summary>
public readonly record struct SwipeLessonLayout(Point HandPosition, float HandSize, Point CaptionPosition, Point CaptionSize, int FontSize)
{
    /// <summary>The hand slides from one cell to the next, then pauses. <c>HandCycleSeconds</c> includes the pause, <c>HandSlideSeconds</c> doesn't.</summary>
    private const float HandCycleSeconds = 1.45f, HandSlideSeconds = 0.9f;

    /// <param name="start">The center of the cell in which the player should begin to drag.</param>
    /// <param name="end">The center of the neighbouring cell, where the drag should end.</param>
    /// <param name="boardBottom">The center of the board's lowest row.</param>
    /// <param name="safeArea">The part of the app window between the side borders, without camera notches and system bars.</param>
    /// <param name="settingsButtonArea">The area of the settings button, which the text must not cover.</param>
    /// <param name="seconds">The real time, which determines the position of the moving hand.</param>
    public static SwipeLessonLayout Calculate(Point start, Point end, Point boardBottom, SKRect safeArea, SKRect settingsButtonArea, double seconds)
    {
        var cell = (end - start).Length;
        var slideProgress = Math.Clamp((float)(seconds % HandCycleSeconds) / HandSlideSeconds, 0, 1);
        var hand = Point.Lerp(start, end, Easings.SmoothStartAndEnd(slideProgress)) + (0.26f * cell, 0.25f * cell);

        var captionArea = Line(safeArea);
        if (captionArea.IntersectsWith(settingsButtonArea))
            captionArea = Line(safeArea with { Left = settingsButtonArea.Right + settingsButtonArea.Width / 8 });
        return new SwipeLessonLayout(hand, 1.05f * cell, (captionArea.MidX, captionArea.MidY), (captionArea.Width, captionArea.Height),
            Math.Max(12, (int)MathF.Round(0.35f * captionArea.Height)));

        SKRect Line(SKRect availableArea)
        {
            var size = new Point(MathF.Min(0.94f * availableArea.Width, 7.5f * cell), MathF.Min(0.12f * availableArea.Height, 1.45f * cell));
            var half = size / 2;
            // Place the text below the board. If there isn't enough space, place it above the cell where the drag ends.
            var y = boardBottom.Y + 0.65f * cell + half.Y;
            if (y + half.Y > availableArea.Bottom) y = end.Y - 0.65f * cell - half.Y;
            return SKRect.Create(
                Math.Clamp(boardBottom.X, availableArea.Left + half.X, availableArea.Right - half.X) - half.X,
                Math.Clamp(y, availableArea.Top + half.Y, availableArea.Bottom - half.Y) - half.Y, size.X, size.Y);
        }
    }
}
