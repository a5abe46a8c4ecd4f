using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Where the hand and the line of a lesson stand, in pixels of the picture, for a swap from one cell to its neighbour.</summary>
public readonly record struct SwipeLessonLayout(Point HandPosition, float HandSize, Point CaptionPosition, Point CaptionSize, int FontSize)
{
    /// <summary>The hand slides, rests on the neighbour, and begins again.</summary>
    private const float CycleSeconds = 1.45f, SlideSeconds = 0.9f;

    /// <param name="start">The middle of the cell to drag.</param>
    /// <param name="end">The middle of its neighbour.</param>
    /// <param name="foot">The middle of the board's lowest row.</param>
    /// <param name="safe">The part of the picture that neither the device covers nor the posts of a wide window.</param>
    /// <param name="gear">The way to the pause: the line ends beside it.</param>
    /// <param name="time">Seconds of real time.</param>
    public static SwipeLessonLayout Calculate(Point start, Point end, Point foot, SKRect safe, SKRect gear, double time)
    {
        var cell = (end - start).Length;
        var share = Math.Clamp((float)(time % CycleSeconds) / SlideSeconds, 0, 1);
        var hand = Point.Lerp(start, end, Eases.Smooth(share)) + (0.26f * cell, 0.25f * cell);

        var line = Line(safe);
        if (line.IntersectsWith(gear)) line = Line(safe with { Left = gear.Right + gear.Width / 8 });
        return new SwipeLessonLayout(hand, 1.05f * cell, (line.MidX, line.MidY), (line.Width, line.Height),
            Math.Max(12, (int)MathF.Round(0.35f * line.Height)));

        SKRect Line(SKRect room)
        {
            var size = new Point(MathF.Min(0.94f * room.Width, 7.5f * cell), MathF.Min(0.12f * room.Height, 1.45f * cell));
            var half = size / 2;
            // Below the board; where that leaves the picture, above the swap.
            var y = foot.Y + 0.65f * cell + half.Y;
            if (y + half.Y > room.Bottom) y = end.Y - 0.65f * cell - half.Y;
            return SKRect.Create(
                Math.Clamp(foot.X, room.Left + half.X, room.Right - half.X) - half.X,
                Math.Clamp(y, room.Top + half.Y, room.Bottom - half.Y) - half.Y, size.X, size.Y);
        }
    }
}
