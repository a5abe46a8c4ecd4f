namespace Tarnvik.Mechanics;

/// <summary>A giant that is free: it walks down the board.</summary>
internal sealed class GiantView : MechanicView
{
    private const float Share = 0.94f;
    private const float StridesPerSecond = 8;

    private readonly SpriteRenderer body;
    private readonly Vector2 rest;
    private Vector2 from, to;

    public GiantView(MechanicInstance owner) : base(owner)
    {
        Object.SetParent(owner.Driver.Object);
        var sprite = (owner.Definition.mode == MechanicMode.Container ? owner.Skin?.containerContent : owner.Skin?.birdIdle) ?? White;
        body = Draw(Object, sprite);
        rest = new Vector2(Share * Fit(sprite, MathF.Min(Room.X, Room.Y)));
        Object.Scale = rest;
        from = to = Object.WorldPosition;
    }

    public MechanicFlight Flight => new(body.Sprite!, Object.WorldPosition, Object.WorldScale);

    public override void Refresh()
    {
    }

    public override bool Animate(float now, bool idleAllowed) => false;

    /// <summary>Sets off for where its cells are by now.</summary>
    public void SetOff() => (from, to) = (Object.WorldPosition, Middle);

    /// <param name="share">Of the way to the next row.</param>
    public void Step(float share, float now)
    {
        var eased = Eases.Smooth(share);
        Object.WorldPosition = Vector2.Lerp(from, to, eased);
        var squash = share < 1 ? 0.035f * MathF.Sin(MathF.PI * share) : 0;
        Object.Scale = rest * new Vector2(1 - squash, 1 + squash);
        if (Skin is { birdWingsUp: { } up, birdWingsDown: { } down }) body.Sprite = (int)(now * StridesPerSecond) % 2 == 0 ? up : down;
    }

    public void Rest(float now, bool idleAllowed)
    {
        var breath = idleAllowed && Skin is { animateIdle: true } ? 0.006f * MathF.Sin(1.8f * now + Phase) : 0;
        Object.Scale = rest * (1 + breath);
    }
}
