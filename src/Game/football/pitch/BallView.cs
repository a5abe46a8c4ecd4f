/*
 * Draws the ball, its shadow, a fading trail and, while the ball burns, a flame. The drop, the
 * flight, the bounce and the miss each start a tween whose callback goes through MoveBall, which
 * keeps ball and shadow in step. For a normal kick, the pitch calls DropOntoPenaltySpot, waits for
 * the tween from FlyTo, and then calls BounceTo or FlyIntoStands, which go on from wherever the
 * ball is. Only the flight adds to trailPoints, and Paint fades those points by their age on the
 * game clock.
 */
using SkiaSharp;

namespace Tarnvik.Football;

/// <summary>The ball of the football game, with its shadow on the grass and a trail behind it.</summary>
internal sealed class BallView : Element
{
    public static readonly Point PenaltySpot = (360, 982);

    private const float BallSizeAtPenaltySpot = 96, BallSizeAtGoal = 56, FlightSeconds = 0.4f, GroundYAtPenaltySpot = 1022, GroundYAtGoal = 728;

    private static readonly Color fireColor = Color.FromHex("#FF7A1E");

    private readonly Image ballImage = UiFactory.CreateIcon("fb_ball", BallSizeAtPenaltySpot), shadowImage = new("shadow", "fb_shadow") { Size = (110, 34) };
    private readonly Sprite glowSprite = World.Current.Assets.GetSprite("fb_glow"), flameSprite = World.Current.Assets.GetSprite("fb_flame");
    private readonly List<(Point Position, float Size, double Time)> trailPoints = [];
    private readonly ActiveCardEffects activeEffects;

    public BallView(ActiveCardEffects activeCardEffects) : base("ball")
    {
        this.activeEffects = activeCardEffects;
        Size = (720, 1280);
        this.WithChildren(shadowImage, ballImage);
        MoveBall(PenaltySpot, BallSizeAtPenaltySpot, GroundYAtPenaltySpot);
    }

    public Color TrailColor { get; set; } = Color.White;

    public Point BallPosition => ballImage.Offset;

    public void DropOntoPenaltySpot()
    {
        // A tween left from the last kick would keep moving the ball, and FlyIntoStands ends with
        // Alpha at 0, so both are reset before the drop.
        this.CancelTweens();
        Alpha = 1;
        TrailColor = Color.White;
        // The bounce factor is 0 at progress 0.2, 0.6 and 1, and 0.36 at 0.4, so the ball starts
        // 110 above the spot and rises about 40 after its first contact.
        this.Animate(0.45f, progress => MoveBall(PenaltySpot + (0, -110 * CalculateBounceHeight(progress)), BallSizeAtPenaltySpot, GroundYAtPenaltySpot));
    }

    public Tween FlyTo(Point target)
    {
        this.CancelTweens();
        // A ball that flies to the left curves around the kicker, because his head would hide a straight path.
        Point curvePoint = target.X < PenaltySpot.X
            ? (PenaltySpot.X + (PenaltySpot.X - target.X - 80) * 0.6f, target.Y + 10)
            : (float.Lerp(PenaltySpot.X, target.X, 0.85f), (PenaltySpot.Y + target.Y) / 2 - 110);
        return this.Animate(FlightSeconds, progress =>
        {
            // Mixes one fifth of the ease-out into linear progress, so the ball starts slightly
            // faster than it ends: 0.5 becomes 0.55.
            var easedProgress = float.Lerp(progress, Easings.OutQuad(progress), 0.2f);
            MoveBall(TweenExtensions.GetBezierPoint(PenaltySpot, curvePoint, target, easedProgress),
                float.Lerp(BallSizeAtPenaltySpot, BallSizeAtGoal, easedProgress), float.Lerp(GroundYAtPenaltySpot, GroundYAtGoal, easedProgress));
            ballImage.Rotation -= 26;
            // Old points are removed only during a flight. Those left at its end stay in the list,
            // but Paint skips them once they are 0.25 seconds old.
            trailPoints.RemoveAll(static trailPoint => World.Current.Clock.GameTime - trailPoint.Time > 0.25);
            trailPoints.Add((BallPosition, ballImage.Width * ballImage.Scale.X, World.Current.Clock.GameTime));
        });
    }

    /// <summary>
    /// The Y of restPosition is the ground under the ball, not its centre: with Y 704 and size 50,
    /// the centre comes to rest at 683.
    /// </summary>
    public void BounceTo(Point restPosition, float size, float seconds)
    {
        var from = BallPosition;
        var startSize = ballImage.Scale.X * BallSizeAtPenaltySpot;
        var startGround = shadowImage.Offset.Y;
        this.Animate(seconds, progress =>
        {
            var easedProgress = Easings.OutQuad(progress);
            var currentSize = float.Lerp(startSize, size, easedProgress);
            var groundY = float.Lerp(startGround, restPosition.Y, easedProgress);
            // The drawn radius is about 0.42 of the size. This start height makes the first
            // position equal the current one, so the ball does not jump; Max covers a ball already
            // below its resting height.
            var height = MathF.Max(0, startGround - startSize * 0.42f - from.Y) * CalculateBounceHeight(progress);
            MoveBall((float.Lerp(from.X, restPosition.X, easedProgress), groundY - currentSize * 0.42f - height), currentSize, groundY);
            ballImage.Rotation += 9 * (1 - progress) * MathF.Sign(from.X - restPosition.X);
        });
    }

    public void FlyIntoStands()
    {
        var from = BallPosition;
        this.Animate(0.4f, progress =>
        {
            // Carries on along the line from the penalty spot by a fifth of the distance flown:
            // from Y 372, the ball ends at 250.
            MoveBall(from + (from - PenaltySpot) * (0.2f * progress), BallSizeAtGoal * (1 - progress), GroundYAtGoal);
            Alpha = 1 - progress;
        });
    }

    protected override void Paint(Painter painter)
    {
        var now = World.Current.Clock.GameTime;
        var isBurning = activeEffects.Has(KickEffects.total_Ball_atashi);
        foreach (var (position, size, time) in trailPoints)
        {
            // Falls from 1 to 0 over the 0.25 seconds a point lives, and shrinks and fades the
            // glow together: at 0.1 seconds it is 0.6.
            var left = 1 - (float)(now - time) / 0.25f;
            if (left > 0) DrawGlow(painter, position, size * (isBurning ? 0.9f : 0.55f) * left, (isBurning ? fireColor : TrailColor).WithAlpha(0.7f * left));
        }
        if (!isBurning) return;
        var flicker = MathF.Sin((float)now * 19);
        using var _ = painter.Save();
        painter.Translate(BallPosition.X, BallPosition.Y);
        // The flame is mirrored every 0.12 seconds, which makes it flicker with a single sprite,
        // and it shrinks with the ball.
        painter.Scale(ballImage.Scale.X * (now % 0.24 < 0.12 ? 1 : -1), ballImage.Scale.X);
        painter.DrawSprite(flameSprite, new SKRect(-76, -146 - 12 * flicker, 76, 64), Color.White);
    }

    /// <summary>Returns the height of a ball that bounces twice: 1 at the start, and 0 at the end.</summary>
    private static float CalculateBounceHeight(float progress) => MathF.Abs(MathF.Cos(progress * 2.5f * MathF.PI)) * (1 - progress) * (1 - progress);

    private void DrawGlow(Painter painter, Point position, float radius, Color color) =>
        painter.DrawSprite(glowSprite, new SKRect(position.X - radius, position.Y - radius, position.X + radius, position.Y + radius), color);

    private void MoveBall(Point position, float size, float groundY)
    {
        // The icon was created at the penalty spot size, so a size of 96 gives scale 1 and 56
        // gives about 0.58.
        ballImage.At(position.X, position.Y).Scale = new Vector2(size / BallSizeAtPenaltySpot);
        shadowImage.At(position.X, groundY).Scale = ballImage.Scale;
    }
}
