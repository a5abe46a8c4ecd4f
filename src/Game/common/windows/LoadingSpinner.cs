/*
 * Draws a ring of stars around the element's own origin, while a SpinAnimation added in the
 * constructor turns it.
 */
namespace Tarnvik.Common;

public sealed class LoadingSpinner : Element
{
    private const int StarCount = 8;
    private const float Radius = 34;

    private readonly Sprite star = World.Current.Assets.GetSprite("star");

    public LoadingSpinner() : base("spinner")
    {
        Size = default;
        Add(new SpinAnimation { SecondsPerTurn = 1.4f });
    }

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < StarCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / StarCount);
            // The half size grows with the index, from 5 to 14.8, so the turning of the ring is
            // visible.
            var (x, y, half) = (cos * Radius, sin * Radius, 5 + 1.4f * i);
            painter.DrawSprite(star, new SkiaSharp.SKRect(x - half, y - half, x + half, y + half), Color.White);
        }
    }
}
