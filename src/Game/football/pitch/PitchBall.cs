/*
 * Draws the ball, its shadow and its fading trail, and moves them through a kick. Lay puts the
 * ball on the spot, Fly carries it to the goal, and Drop or Vanish carries on from wherever it
 * then is. Each of them animates through Put, which keeps ball and shadow in step. Fly also
 * records the marks that Paint draws as the trail.
 */
using SkiaSharp;

namespace Tarnvik.Football;

/// <summary>The ball with its shadow on the grass and the trail behind it.</summary>
internal sealed class PitchBall : Element
{
    public static readonly Point Spot = (360, 982);

    private const float Near = 96, Far = 56, FlightSeconds = 0.4f, SpotGround = 1022, GoalLine = 728;

    private static readonly Color fire = Color.Hex("#FF7A1E");

    private readonly Image ball = Parts.Icon("fb_ball", Near), shadow = new("shadow", "fb_shadow") { Size = (110, 34) };
    private readonly Sprite glow = World.Current.Assets.Sprite("fb_glow"), flame = World.Current.Assets.Sprite("fb_flame");
    private readonly List<(Point Place, float Size, double Time)> trail = [];
    private readonly OptionFlags flags;

    public PitchBall(OptionFlags flags) : base("ball")
    {
        this.flags = flags;
        Size = (720, 1280);
        this.With(shadow, ball);
        Put(Spot, Near, SpotGround);
    }

    public Color Trail { get; set; } = Color.White;

    public Point Place => ball.Offset;

    /// <summary>Drops onto the spot.</summary>
    public void Lay()
    {
        this.StopMotion();
        // Vanish leaves the ball at an alpha of 0, and the trail may have been tinted for the last
        // kick, so both are reset here.
        Alpha = 1;
        Trail = Color.White;
        this.Animate(0.45f, share => Put(Spot + (0, -110 * Bounce(share)), Near, SpotGround));
    }

    /// <summary>
    /// A goal at x 210 gives a bow at 360 + (360 - 210 - 80) * 0.6 = 402, to the right of the spot.
    /// </summary>
    public Tween Fly(Point goal)
    {
        this.StopMotion();
        // To the left it curls around the kicker, whose head would hide it.
        Point bow = goal.X < Spot.X
            ? (Spot.X + (Spot.X - goal.X - 80) * 0.6f, goal.Y + 10)
            : (float.Lerp(Spot.X, goal.X, 0.85f), (Spot.Y + goal.Y) / 2 - 110);
        return this.Animate(FlightSeconds, share =>
        {
            var way = float.Lerp(share, Eases.OutQuad(share), 0.2f);
            Put(Motion.Bow(Spot, bow, goal, way), float.Lerp(Near, Far, way), float.Lerp(SpotGround, GoalLine, way));
            ball.Rotation -= 26;
            // Marks are removed only during a flight. Those left over afterwards stay in the list,
            // and Paint skips them by their age.
            trail.RemoveAll(static mark => World.Current.Clock.Time - mark.Time > 0.25);
            trail.Add((Place, ball.Width * ball.Scale.X, World.Current.Clock.Time));
        });
    }

    /// <summary>Falls from where it is and bounces to rest on the grass.</summary>
    public void Drop(Point rest, float size, float seconds)
    {
        var from = Place;
        var startSize = ball.Scale.X * Near;
        var startGround = shadow.Offset.Y;
        this.Animate(seconds, share =>
        {
            var way = Eases.OutQuad(share);
            var now = float.Lerp(startSize, size, way);
            var ground = float.Lerp(startGround, rest.Y, way);
            // At share 0 this is the ball's present height above its resting place, so the fall
            // starts without a jump. A ball already lower than that gets 0 and doesn't bounce.
            var height = MathF.Max(0, startGround - startSize * 0.42f - from.Y) * Bounce(share);
            Put((float.Lerp(from.X, rest.X, way), ground - now * 0.42f - height), now, ground);
            ball.Rotation += 9 * (1 - share) * MathF.Sign(from.X - rest.X);
        });
    }

    /// <summary>Goes on into the stands.</summary>
    public void Vanish()
    {
        var from = Place;
        this.Animate(0.4f, share =>
        {
            Put(from + (from - Spot) * (0.2f * share), Far * (1 - share), GoalLine);
            Alpha = 1 - share;
        });
    }

    protected override void Paint(Painter painter)
    {
        var now = World.Current.Clock.Time;
        var burns = flags.Has(KickEffects.total_Ball_atashi);
        foreach (var (place, size, time) in trail)
        {
            // Falls from 1 for a new mark to 0 after 0.25 seconds, and shrinks and fades the glow:
            // a mark 0.1 seconds old has 0.6 left.
            var left = 1 - (float)(now - time) / 0.25f;
            if (left > 0) Glow(painter, place, size * (burns ? 0.9f : 0.55f) * left, (burns ? fire : Trail).WithAlpha(0.7f * left));
        }
        if (!burns) return;
        var flicker = MathF.Sin((float)now * 19);
        using var _ = painter.Save();
        painter.Move(Place.X, Place.Y);
        painter.Scale(ball.Scale.X * (now % 0.24 < 0.12 ? 1 : -1), ball.Scale.X);
        painter.Sprite(flame, new SKRect(-76, -146 - 12 * flicker, 76, 64), Color.White);
    }

    /// <summary>From a height of 1 to rest, with two hops.</summary>
    private static float Bounce(float share) => MathF.Abs(MathF.Cos(share * 2.5f * MathF.PI)) * (1 - share) * (1 - share);

    private void Glow(Painter painter, Point place, float radius, Color color) =>
        painter.Sprite(glow, new SKRect(place.X - radius, place.Y - radius, place.X + radius, place.Y + radius), color);

    /// <summary>
    /// Size becomes a scale relative to Near, so 56 gives about 0.58. Drop and Fly read the current
    /// size back from that scale.
    /// </summary>
    private void Put(Point place, float size, float ground)
    {
        ball.At(place.X, place.Y).Scale = new Vector2(size / Near);
        shadow.At(place.X, ground).Scale = ball.Scale;
    }
}
