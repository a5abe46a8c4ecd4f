using SkiaSharp;

namespace Tarnvik.Football;

/// <summary>The ball with its shadow on the grass and the trail behind it.</summary>
internal sealed class BallView : Element
{
    public static readonly Point PenaltySpot = (360, 982);

    private const float SizeAtSpot = 96, SizeAtGoal = 56, FlightSeconds = 0.4f, SpotGroundY = 1022, GoalLineY = 728;

    private static readonly Color fireColor = Color.Hex("#FF7A1E");

    private readonly Image ball = UiParts.Icon("fb_ball", SizeAtSpot), shadow = new("shadow", "fb_shadow") { Size = (110, 34) };
    private readonly Sprite glow = World.Current.Assets.Sprite("fb_glow"), flame = World.Current.Assets.Sprite("fb_flame");
    private readonly List<(Point Place, float Size, double Time)> trailPoints = [];
    private readonly ActiveOptions activeOptions;

    public BallView(ActiveOptions flags) : base("ball")
    {
        this.activeOptions = flags;
        Size = (720, 1280);
        this.With(shadow, ball);
        SetBall(PenaltySpot, SizeAtSpot, SpotGroundY);
    }

    public Color TrailColor { get; set; } = Color.White;

    public Point BallPosition => ball.Offset;

    /// <summary>Drops onto the spot.</summary>
    public void DropOntoSpot()
    {
        this.StopMotion();
        Alpha = 1;
        TrailColor = Color.White;
        this.Animate(0.45f, share => SetBall(PenaltySpot + (0, -110 * BounceHeight(share)), SizeAtSpot, SpotGroundY));
    }

    public Tween FlyTo(Point goal)
    {
        this.StopMotion();
        // To the left it curls around the kicker, whose head would hide it.
        Point bow = goal.X < PenaltySpot.X
            ? (PenaltySpot.X + (PenaltySpot.X - goal.X - 80) * 0.6f, goal.Y + 10)
            : (float.Lerp(PenaltySpot.X, goal.X, 0.85f), (PenaltySpot.Y + goal.Y) / 2 - 110);
        return this.Animate(FlightSeconds, share =>
        {
            var way = float.Lerp(share, Eases.OutQuad(share), 0.2f);
            SetBall(TweenExtensions.QuadraticBezier(PenaltySpot, bow, goal, way), float.Lerp(SizeAtSpot, SizeAtGoal, way), float.Lerp(SpotGroundY, GoalLineY, way));
            ball.Rotation -= 26;
            trailPoints.RemoveAll(static mark => World.Current.Clock.Time - mark.Time > 0.25);
            trailPoints.Add((BallPosition, ball.Width * ball.Scale.X, World.Current.Clock.Time));
        });
    }

    /// <summary>Falls from where it is and bounces to rest on the grass.</summary>
    public void BounceTo(Point rest, float size, float seconds)
    {
        var from = BallPosition;
        var startSize = ball.Scale.X * SizeAtSpot;
        var startGround = shadow.Offset.Y;
        this.Animate(seconds, share =>
        {
            var way = Eases.OutQuad(share);
            var now = float.Lerp(startSize, size, way);
            var ground = float.Lerp(startGround, rest.Y, way);
            var height = MathF.Max(0, startGround - startSize * 0.42f - from.Y) * BounceHeight(share);
            SetBall((float.Lerp(from.X, rest.X, way), ground - now * 0.42f - height), now, ground);
            ball.Rotation += 9 * (1 - share) * MathF.Sign(from.X - rest.X);
        });
    }

    /// <summary>Goes on into the stands.</summary>
    public void FlyIntoStands()
    {
        var from = BallPosition;
        this.Animate(0.4f, share =>
        {
            SetBall(from + (from - PenaltySpot) * (0.2f * share), SizeAtGoal * (1 - share), GoalLineY);
            Alpha = 1 - share;
        });
    }

    protected override void Paint(Painter painter)
    {
        var now = World.Current.Clock.Time;
        var burns = activeOptions.Has(KickEffects.total_Ball_atashi);
        foreach (var (place, size, time) in trailPoints)
        {
            var left = 1 - (float)(now - time) / 0.25f;
            if (left > 0) DrawGlow(painter, place, size * (burns ? 0.9f : 0.55f) * left, (burns ? fireColor : TrailColor).WithAlpha(0.7f * left));
        }
        if (!burns) return;
        var flicker = MathF.Sin((float)now * 19);
        using var _ = painter.Save();
        painter.Move(BallPosition.X, BallPosition.Y);
        painter.Scale(ball.Scale.X * (now % 0.24 < 0.12 ? 1 : -1), ball.Scale.X);
        painter.Sprite(flame, new SKRect(-76, -146 - 12 * flicker, 76, 64), Color.White);
    }

    /// <summary>From a height of 1 to rest, with two hops.</summary>
    private static float BounceHeight(float share) => MathF.Abs(MathF.Cos(share * 2.5f * MathF.PI)) * (1 - share) * (1 - share);

    private void DrawGlow(Painter painter, Point place, float radius, Color color) =>
        painter.Sprite(glow, new SKRect(place.X - radius, place.Y - radius, place.X + radius, place.Y + radius), color);

    private void SetBall(Point place, float size, float ground)
    {
        ball.At(place.X, place.Y).Scale = new Vector2(size / SizeAtSpot);
        shadow.At(place.X, ground).Scale = ball.Scale;
    }
}
