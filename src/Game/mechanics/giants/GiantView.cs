/*
 * Draws a freed giant as a single sprite that moves only through the step and idle methods, since
 * Animate and Refresh do nothing. StartStep stores the two ends of a step and AnimateStep places
 * the sprite between them, so StartStep must come first for each row. AnimateIdle changes only the
 * scale, based on the same restScale that AnimateStep uses.
 */
namespace Tarnvik.Mechanics;

/// <summary>A giant that is free: it walks down the board.</summary>
internal sealed class GiantView : MechanicView
{
    private const float SizeShare = 0.94f;
    private const float StridesPerSecond = 8;

    private readonly SpriteRenderer body;
    private readonly Vector2 restScale;
    private Vector2 stepStart, stepEnd;

    public GiantView(MechanicInstance owner) : base(owner)
    {
        Object.SetParent(owner.Driver.Object);
        var sprite = (owner.Definition.mode == MechanicMode.Container ? owner.Skin?.containerContent : owner.Skin?.birdIdle) ?? White;
        body = AddSprite(Object, sprite);
        restScale = new Vector2(SizeShare * ScaleForLength(sprite, MathF.Min(ObjectSize.X, ObjectSize.Y)));
        Object.Scale = restScale;
        // With both ends equal, AnimateStep keeps the giant in place until StartStep has been
        // called.
        stepStart = stepEnd = Object.WorldPosition;
    }

    public GoalFlight Flight => new(body.Sprite!, Object.WorldPosition, Object.WorldScale);

    public override void Refresh()
    {
    }

    public override bool Animate(float now, bool idleAllowed) => false;

    /// <summary>Sets off for where its cells are by now.</summary>
    public void StartStep() => (stepStart, stepEnd) = (Object.WorldPosition, Centre);

    /// <param name="share">Of the way to the next row.</param>
    public void AnimateStep(float share, float now)
    {
        var eased = Eases.Smooth(share);
        Object.WorldPosition = Vector2.Lerp(stepStart, stepEnd, eased);
        var squash = share < 1 ? 0.035f * MathF.Sin(MathF.PI * share) : 0;
        Object.Scale = restScale * new Vector2(1 - squash, 1 + squash);
        // The wings swap every 0.125 seconds: at now = 1 the product is 8, which is even, so up;
        // at 1.125 it is 9, so down.
        if (Skin is { birdWingsUp: { } up, birdWingsDown: { } down }) body.Sprite = (int)(now * StridesPerSecond) % 2 == 0 ? up : down;
    }

    public void AnimateIdle(float now, bool idleAllowed)
    {
        var breath = idleAllowed && Skin is { animateIdle: true } ? 0.006f * MathF.Sin(1.8f * now + Phase) : 0;
        Object.Scale = restScale * (1 + breath);
    }
}
