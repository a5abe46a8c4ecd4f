/*
 * Provides two decorations: three star slots that light up in turn, and falling paper. WonStars
 * puts a hidden lit star into each slot, and its owner runs FlyIn as a coroutine with the number
 * of stars won. Confetti picks its pieces once, in the constructor; Paint then works out each
 * place from the time since Restart last noted the start, so nothing is moved from frame to frame.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Three stars in a bow above a window. They fly in one by one, and light up what is behind them.</summary>
internal sealed class WonStars : Element
{
    private const float Flight = 0.45f, Apart = 0.35f;

    /// <summary>From the right, as the score bar fills.</summary>
    private static readonly (float X, float Y, float Size, float Turn)[] places = [(168, 24, 186, -14), (0, -30, 244, 0), (-168, 24, 186, 14)];

    /// <summary>
    /// Indexed by star number, the same as places, not by the order in which the slots are added.
    /// </summary>
    private readonly Image[] lit = new Image[3];

    public WonStars(string name) : base(name)
    {
        Size = (520, 240);
        // The middle one lies over its neighbours.
        foreach (var i in (int[])[0, 2, 1])
        {
            var (x, y, size, turn) = places[i];
            lit[i] = new Image("lit", "star_lit") { Anchor = Anchor.Stretch, Active = false };
            Add(new Image($"Star{i + 1}", "star_slot") { Offset = (x, y), Size = (size, size), Rotation = turn, Children = [lit[i]] });
        }
    }

    /// <summary>
    /// Can run again, since it hides the lit stars first. Three stars take 0.2 + 3 × 0.35 + 0.45 =
    /// 1.7 seconds; the last lands after about 1.35. With 0 stars only the waits remain.
    /// </summary>
    public IEnumerator FlyIn(int stars)
    {
        foreach (var star in lit) star.Active = false;
        yield return Wait.Seconds(0.2f);
        var tweens = World.Current.Tweens;
        for (var i = 0; i < Math.Min(stars, lit.Length); i++)
        {
            // Copies for the callbacks, which run after the loop has moved on; they would
            // otherwise see the changed i.
            var (star, number) = (lit[i], i);
            tweens.To(Flight, share =>
            {
                star.Active = true;
                star.Scale = new Vector2(float.Lerp(3, 1, share));
                // The sideways way shrinks evenly and the other with the square, which bends the
                // path. For the first star at share 0.5 this gives (-60, -125), at scale 2 and
                // rotation 110.
                star.Position = new Vector2((number - 1) * 120 * (1 - share), -500 * (1 - share) * (1 - share));
                star.Rotation = 220 * (1 - share);
            }, this).With(Eases.OutCubic).Then(() =>
            {
                // If there are fewer sounds than stars, this yields the default value instead of
                // throwing.
                SoundBase.Instance.PlayOneShot(SoundBase.Instance.star.ElementAtOrDefault(number));
                star.Parent!.Pulse(0.14f, 0.3f);
            });
            yield return Wait.Seconds(Apart);
        }
        yield return Wait.Seconds(Flight);
    }
}

/// <summary>Paper that falls and turns for as long as it is shown.</summary>
internal sealed class Confetti : Element
{
    private const int Count = 70;

    private static readonly Color[] colors = [.. new[] { "#FFD11F", "#FF5AA0", "#9CE63A", "#5AD8FF", "#C98CFF", "#FFA04A" }.Select(Color.Hex)];

    private readonly (Sprite Picture, Color Color, float X, float Y, float Speed, float Turn, float Size)[] pieces = new (Sprite, Color, float, float, float, float, float)[Count];
    private double began;

    public Confetti(string name) : base(name)
    {
        Anchor = Anchor.Window;
        Touchable = false;
        var random = World.Current.Decoration;
        for (var i = 0; i < Count; i++)
        {
            pieces[i] = (World.Current.Assets.Sprite($"confetti_{random.Range(1, 4)}"), random.Pick(colors), random.Value, random.Value,
                random.Range(170f, 320f), random.Range(-140f, 140f), random.Range(0.45f, 0.8f));
        }
        Add(new Restart(this));
    }

    protected override void Paint(Painter painter)
    {
        var time = (float)(World.Current.Clock.RealTime - began);
        var whole = painter.Transform;
        foreach (var (picture, color, x, y, speed, turn, size) in pieces)
        {
            // They come from above the picture and begin there again.
            var height = Height + 120;
            // The piece's y holds it back at the start. With a height of 1120, y 0.5 and speed
            // 200, it first appears after 560 / 200 = 2.8 seconds.
            var fallen = speed * time - y * height;
            if (fallen < 0) continue;
            var place = new Vector2(x * Width + 18 * MathF.Sin(time * 2 + y * 9), fallen % height - 60);
            // The cosine squeezes and mirrors the width, so the flat piece seems to turn over.
            // Scale and rotation must come before the move, or the piece would circle the corner
            // of the picture.
            painter.Transform = Matrix3x2.CreateScale(size * MathF.Cos(time * 3 + x * 7), size)
                * Matrix3x2.CreateRotation((turn * time + x * 360) * MathF.PI / 180) * Matrix3x2.CreateTranslation(place) * whole;
            painter.Sprite(picture, new SkiaSharp.SKRect(-24, -24, 24, 24), color);
        }
        // Each piece replaced the painter's transform, and later painting must not inherit the
        // last one.
        painter.Transform = whole;
    }

    private sealed class Restart(Confetti confetti) : Component
    {
        protected override void OnEnabled() => confetti.began = World.Current.Clock.RealTime;
    }
}
