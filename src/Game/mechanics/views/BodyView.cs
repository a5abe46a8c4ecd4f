/*
 * Draws a board object as one scaled sprite plus a list of parts that the constructor picks by the
 * object's mode and skin. Refresh derives sprite, tint, scale and Size from State and then
 * refreshes the parts, which place themselves by Size. Struck stores what a hit leaves behind: the
 * held-back picture, the length of the final fade and the time of eating. Animate plays these out,
 * with idle motion while the object is on the board and a fade of body and parts once LeftAt is
 * set. Break reports what a hit broke, and Struck uses it too.
 */
namespace Tarnvik.Mechanics;

/// <summary>An object that is drawn as one body, with whatever stands or hangs on it.</summary>
internal sealed class BodyView : MechanicView
{
    /// <summary>
    /// Upper limit in seconds for the skin's damageRevealDelay: a skin that asks for 0.4 still
    /// shows the damage after 0.15.
    /// </summary>
    private const float MostRevealDelay = 0.15f;

    private readonly SpriteRenderer body;
    /// <summary>
    /// The order of adding is also the order in which parts are refreshed, animated and faded.
    /// </summary>
    private readonly List<BodyPart> parts = [];

    /// <summary>The picture from before the last hit, and until when it stays.</summary>
    private Sprite? undamaged;
    private float damageRevealAt;

    /// <summary>What broke at the last hit was the body itself: little is left to fade.</summary>
    private bool fractured;

    public BodyView(MechanicInstance owner) : base(owner)
    {
        // Comes before the parts, because they receive this view and can read BodyColor from it.
        // Size is still zero here and gets its value in Refresh.
        body = Draw(Object, null, name: "Body");
        if (Mode == MechanicMode.CagedFalling && Skin is { renderTargetUnderCover: true }) parts.Add(new Captive(this));
        if (Mode is MechanicMode.CyclingLamps or MechanicMode.ColorCollection or MechanicMode.ColorRescue) parts.Add(Slots = new Slots(this));
        if (Mode == MechanicMode.Container) parts.Add(Contents = new Contents(this));
        if (Mode == MechanicMode.Layers && Skin is { directionalPieceSprite: { } piece }) parts.Add(Heap = new Heap(this, piece));
        // With drawOrderContents the sweets take the place of the RequiredBadge. The NextSweet
        // below is added to a Sequence in both cases.
        if (Mode == MechanicMode.Sequence && Skin is { drawOrderContents: true }) parts.Add(Sweets = new OrderedSweets(this));
        else if (Mode is MechanicMode.Sequence or MechanicMode.ColorLock) parts.Add(new RequiredBadge(this));
        if (Mode is MechanicMode.Sequence or MechanicMode.CyclingLamps) parts.Add(new NextSweet(this));
    }

    private MechanicMode Mode => Owner.Definition.mode;
    /// <summary>
    /// These four stay null unless the constructor made the part, so Picture and Break test them to
    /// choose a case.
    /// </summary>
    private Slots? Slots { get; }
    private Contents? Contents { get; }
    private Heap? Heap { get; }
    private OrderedSweets? Sweets { get; }

    // ---- for the parts

    public new MechanicInstance Owner => base.Owner;
    public new Vector2 CellSize => base.CellSize;
    public new float Phase => base.Phase;

    /// <summary>The body as it is drawn: parts have their places in shares of it.</summary>
    public Vector2 Size { get; private set; }

    public Color BodyColor => body.Color;

    /// <summary>Where a cell lies from the middle of the object.</summary>
    public Vector2 FromMiddle(int cell) => PlaceOf(cell) - Middle;

    // ---- drawing

    public override void Refresh()
    {
        var sprite = World.Current.Clock.Time < damageRevealAt && !State.IsComplete ? undamaged : Picture(State.Progress);
        body.Sprite = sprite;
        body.Color = Tint;
        if (!State.IsOpen && Skin?.closedSprite == null) body.Color *= new Color(0.55f, 0.55f, 0.55f);

        // Whatever lies in a cage, the cage keeps its size.
        var own = (Mode == MechanicMode.CagedFalling ? Skin?.progressSprites.FirstOrDefault() : null)?.WorldSize ?? sprite?.WorldSize ?? Vector2.One;
        // The lower bound of 0.01 avoids a division by zero. Room 1 by 1 and a sprite of 2 by 1
        // give (0.5, 1). An object of one cell takes the smaller factor, 0.5, on both axes and
        // keeps its proportions; a larger one is stretched to fill Room.
        var fit = Room / Vector2.Max(own, new Vector2(0.01f));
        if (Owner.Size == (1, 1)) fit = new Vector2(MathF.Min(fit.X, fit.Y));
        body.Object.Scale = fit;
        Size = own * fit;
        body.Enabled = !(State.HasCover && Skin is { coverIncludesBody: true });
        // Comes last, because parts may read Size and BodyColor, which are set above.
        foreach (var part in parts) part.Refresh();
    }

    /// <param name="progress">Steps done.</param>
    private Sprite? Picture(int progress)
    {
        if (Skin == null) return White;
        if (Mode == MechanicMode.Mailbox) return State.IsComplete ? Skin.closedSprite : Skin.GetSprite(0, 1, open: true);
        if (Slots != null) return Skin.GetSprite(0, 1, open: true);
        if (Contents != null) return Skin.containerOpen;
        if (State.RequiresPowerUp && Skin.closedSprite != null) return Skin.closedSprite;
        // These parts show by themselves how far it is.
        return Skin.GetSprite(Sweets != null || Heap != null ? 0 : progress, State.TotalSteps, State.IsOpen);
    }

    // ---- hits

    public override MechanicBreak Break(in MechanicChange change)
    {
        // When no slot was collected, the steps done before the hit serve as slot number. The
        // break then has a place but no surface.
        var slot = State.LastCollectedSlot >= 0 ? State.LastCollectedSlot : change.ProgressBefore;
        if (Slots != null && Slots.At(slot) is { } lamp)
        {
            return Broken(change, State.LastCollectedSlot >= 0 ? lamp.Sprite : null, lamp.Object.WorldPosition);
        }
        if (Heap != null) return Broken(change, Owner.Pieces!.LastRemoved ? Skin!.directionalPieceSprite : null, PlaceOf(change.Piece));
        return new MechanicBreak(Skin, change.Hit.EventId, change.Completed, BrokenPicture(change), Object.WorldPosition, Owner.Size);
    }

    private MechanicBreak Broken(in MechanicChange change, Sprite? surface, Vector2 place) =>
        new(Skin, change.Hit.EventId, change.Completed, surface, place, (1, 1));

    private Sprite? BrokenPicture(in MechanicChange change)
    {
        // An object with fewer steps than progress sprites starts further along the array. With 3
        // progress sprites, 2 steps and 3 layer sprites, the first hit takes index 0 + 3 - 2 = 1
        // and the second index 2.
        if (Mode == MechanicMode.Layers && Skin is { layerBreakSprites: { Length: > 0 } layers })
            return layers[Math.Clamp(change.ProgressBefore + Skin.progressSprites.Length - State.TotalSteps, 0, layers.Length - 1)];
        var breaks = change.Completed && !Owner.Definition.fallsAfterRelease && Skin is not { animateIdle: true }
            && Mode is MechanicMode.Layers or MechanicMode.ColorLock or MechanicMode.FocusCluster;
        return breaks ? body.Sprite : null;
    }

    public override void Struck(in MechanicChange change, float now)
    {
        base.Struck(change, now);
        // A completing hit that yields a surface shortens the final fade to 0.1 seconds. A Heap is
        // left out, since its surface shows a single piece.
        fractured = change.Completed && Heap == null && Break(change).Surface != null;
        if (change.CoverRemoved) Contents!.Open(now);
        if (Mode == MechanicMode.ColorRescue && State.LastCollectedSlot >= 0) StartFoodBite(Slots!.At(State.LastCollectedSlot)!, now);
        if (Mode != MechanicMode.Layers || change.Completed || Skin is not { damageRevealDelay: > 0 }) return;
        // Only the step count is the old one; Picture reads everything else from State as it is
        // now.
        undamaged = Picture(change.ProgressBefore);
        damageRevealAt = now + MathF.Min(Skin.damageRevealDelay, MostRevealDelay);
    }

    public override MechanicFlight? TakeContent(int index) => Contents?.Take(index);

    // ---- eating

    private const float SecondsOfEating = 0.34f;
    private const float SecondsToMouth = 0.28f;
    private const float BetweenBlinks = 3.7f;
    private const float Blink = 0.13f;

    private float feedingUntil;

    /// <summary>The food hops into the mouth. It goes on hopping when the eater sets off.</summary>
    private void StartFoodBite(SpriteRenderer bowl, float now)
    {
        feedingUntil = now + SecondsOfEating;
        if (!World.Current.Stage.IsSeen) return;
        // Belongs to the driver's object, and start, scale and mouth are read once, so the flight
        // doesn't depend on this object afterwards.
        var food = Draw(Owner.Driver.Object, bowl.Sprite, 4, "Food hop to mouth").Object;
        var from = bowl.Object.WorldPosition;
        var scale = bowl.Object.WorldScale;
        var mouth = Object.WorldPosition + new Vector2(0.24f, 0.12f) * Room.X;
        World.Current.Tweens.To(SecondsToMouth, Hop, food).Then(food.Destroy);
        // The first picture may come before the first step of the motion.
        Hop(0);

        // Halfway, the arc adds 0.1 of Room.X in height and the food has 1 - 0.425 = 0.575 of its
        // scale. At the end it is at the mouth with 0.15 of it.
        void Hop(float share)
        {
            food.WorldPosition = Vector2.Lerp(from, mouth, share) + new Vector2(0, 0.1f * Room.X * MathF.Sin(MathF.PI * share));
            food.Scale = scale * (1 - 0.85f * share);
        }
    }

    /// <summary>Eyes are open, shut for a moment, or on the food.</summary>
    private void Look(float now, bool idle)
    {
        if (Mode != MechanicMode.ColorRescue || Skin is not { closedSprite: { } shut }) return;
        // Food goes before blinking. With Phase 1 and now 2.75, 3.75 % 3.7 = 0.05 is below 0.13,
        // so the eyes are shut.
        body.Sprite = now < feedingUntil && Skin.feedingSprite != null ? Skin.feedingSprite
            : idle && (Phase + now) % BetweenBlinks < Blink ? shut
            : Skin.GetSprite(0, 1, open: true);
    }

    // ---- time

    public override bool Animate(float now, bool idleAllowed)
    {
        // Clearing undamaged makes this Refresh happen once per delay. After leaving there is
        // none, as it would replace the sprite that Leave has set.
        if (undamaged != null && now >= damageRevealAt)
        {
            undamaged = null;
            if (LeftAt == null) Refresh();
        }
        foreach (var part in parts) part.Animate(now, idleAllowed);
        if (LeftAt == null)
        {
            // An empty mailbox that stays does nothing any more.
            if (State.IsComplete) return false;
            var idle = Live(now, idleAllowed);
            Look(now, idle);
            return idle;
        }
        FadeAway(now, fractured ? 0.1f : CompletionDuration, alpha =>
        {
            body.Color = Tint.WithAlpha(Tint.A * alpha);
            foreach (var part in parts) part.Fade(alpha);
        });
        return false;
    }

    public override void Leave(float now, bool takenAway)
    {
        base.Leave(now, takenAway);
        if (Skin?.completionSprite is { } last) body.Sprite = last;
    }
}
