/*
 * Paints stars evenly spaced on a circle around the element's origin and leaves the turning to a
 * SpinAnimation.
 */
namespace Tarnvik.Common;

/// <summary>A loading indicator: a rotating circle of small stars.</summary>
public sealed class Spinner : Element
{
    private const int Count = 8;
    private const float Radius = 34;

    private readonly Sprite star = World.Current.Assets.Sprite("star");

    public Spinner() : base("spinner")
    {
        Size = default;
        Add(new SpinAnimation { Seconds = 1.4f });
    }

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Count);
            // Star 2 of 8 is a quarter turn along, at (0, 34), with a half size of 5 + 2.8 = 7.8.
            var (x, y, half) = (cos * Radius, sin * Radius, 5 + 1.4f * i);
            painter.Sprite(star, new SkiaSharp.SKRect(x - half, y - half, x + half, y + half), Color.White);
        }
    }
}
