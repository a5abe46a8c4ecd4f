/*
 * Shows a board object as a body sprite with parts chosen once, in the constructor, by mode and
 * skin. Refresh turns State into sprite, tint and scale and passes on to the parts, which rely on
 * BodySize. OnHit records three things for later frames: the sprite to hold back, whether the
 * final fade is short, and until when the eater is feeding. Animate reads them, reveals the damage
 * when its time has come, runs idle motion and eyes on the board, and fades everything after the
 * object has left. DescribeBreak tells what a hit broke and where.
 */
namespace Tarnvik.Mechanics;

/// <summary>An object that is drawn as one body, with whatever stands or hangs on it.</summary>
internal sealed class MechanicBodyView : MechanicView
{
    private const float MaxRevealDelay = 0.15f;

    private readonly SpriteRenderer body;
    private readonly List<MechanicBodyPart> parts = [];

    /// <summary>The picture from before the last hit, and until when it stays.</summary>
    private Sprite? undamagedSprite;
    /// <summary>
    /// Compared with the clock in Refresh and with now in Animate. It starts at 0, so no sprite is
    /// held back before the first hit.
    /// </summary>
    private float damageRevealAt;

    /// <summary>What broke at the last hit was the body itself: little is left to fade.</summary>
    private bool isBodyBroken;

    public MechanicBodyView(MechanicInstance owner) : base(owner)
    {
        body = AddSprite(Object, null, name: "Body");
        if (Mode == MechanicMode.CagedFalling && Skin is { renderTargetUnderCover: true }) parts.Add(new CagedAnimal(this));
        if (Mode is MechanicMode.CyclingLamps or MechanicMode.ColorCollection or MechanicMode.ColorRescue) parts.Add(Slots = new ColorSlots(this));
        if (Mode == MechanicMode.Container) parts.Add(Contents = new ContainerContents(this));
        if (Mode == MechanicMode.Layers && Skin is { directionalPieceSprite: { } piece }) parts.Add(CellPieces = new CellPieces(this, piece));
        if (Mode == MechanicMode.Sequence && Skin is { drawOrderContents: true }) parts.Add(CandySequence = new CandySequence(this));
        else if (Mode is MechanicMode.Sequence or MechanicMode.ColorLock) parts.Add(new RequiredColorBadge(this));
        // Not part of the else chain above: a Sequence gets this badge as well as its
        // CandySequence or RequiredColorBadge.
        if (Mode is MechanicMode.Sequence or MechanicMode.CyclingLamps) parts.Add(new NextColorBadge(this));
    }

    private MechanicMode Mode => Owner.Definition.mode;
    /// <summary>
    /// Null in modes without such a part. SpriteForProgress and DescribeBreak use that to tell the
    /// kinds of object apart.
    /// </summary>
    private ColorSlots? Slots { get; }
    private ContainerContents? Contents { get; }
    private CellPieces? CellPieces { get; }
    private CandySequence? CandySequence { get; }

    // ---- for the parts

    public new MechanicInstance Owner => base.Owner;
    public new Vector2 CellSize => base.CellSize;
    public new float Phase => base.Phase;

    /// <summary>The body as it is drawn: parts have their places in shares of it.</summary>
    public Vector2 BodySize { get; private set; }

    public Color BodyColor => body.Color;

    /// <summary>Where a cell lies from the middle of the object.</summary>
    public Vector2 OffsetOfCell(int cell) => CellPosition(cell) - Centre;

    // ---- drawing

    public override void Refresh()
    {
        // A completed object ignores the delay, so its last state shows at once.
        var sprite = World.Current.Clock.Time < damageRevealAt && !State.IsComplete ? undamagedSprite : SpriteForProgress(State.Progress);
        body.Sprite = sprite;
        body.Color = Tint;
        if (!State.IsOpen && Skin?.closedSprite == null) body.Color *= new Color(0.55f, 0.55f, 0.55f);

        // Whatever lies in a cage, the cage keeps its size.
        var own = (Mode == MechanicMode.CagedFalling ? Skin?.progressSprites.FirstOrDefault() : null)?.WorldSize ?? sprite?.WorldSize ?? Vector2.One;
        // Scales each axis to fill ObjectSize, with 0.01 as lower bound against a division by
        // zero. For one cell the smaller factor counts for both axes: a sprite of 1 by 2 in a
        // space of 1 by 1 gets 0.5 and is drawn 0.5 by 1, undistorted.
        var fit = ObjectSize / Vector2.Max(own, new Vector2(0.01f));
        if (Owner.Size == (1, 1)) fit = new Vector2(MathF.Min(fit.X, fit.Y));
        body.Object.Scale = fit;
        BodySize = own * fit;
        // Hides the sprite only. Scale and BodySize are set all the same, so the parts keep their
        // places.
        body.Enabled = !(State.HasCover && Skin is { coverIncludesBody: true });
        foreach (var part in parts) part.Refresh();
    }

    /// <param name="progress">Steps done.</param>
    private Sprite? SpriteForProgress(int progress)
    {
        if (Skin == null) return White;
        if (Mode == MechanicMode.Mailbox) return State.IsComplete ? Skin.closedSprite : Skin.GetSprite(0, 1, open: true);
        // Slots show their progress themselves, so the body keeps the open sprite of step 0.
        if (Slots != null) return Skin.GetSprite(0, 1, open: true);
        if (Contents != null) return Skin.containerOpen;
        if (State.RequiresPowerUp && Skin.closedSprite != null) return Skin.closedSprite;
        // These parts show by themselves how far it is.
        return Skin.GetSprite(CandySequence != null || CellPieces != null ? 0 : progress, State.TotalSteps, State.IsOpen);
    }

    // ---- hits

    public override BreakInfo DescribeBreak(in HitOutcome change)
    {
        // LastCollectedSlot is negative when nothing was collected. The progress before the hit
        // then picks the slot, for its position only; if there is no renderer at that slot, the
        // cases below decide.
        var slot = State.LastCollectedSlot >= 0 ? State.LastCollectedSlot : change.ProgressBefore;
        if (Slots != null && Slots.RendererAt(slot) is { } lamp)
        {
            return DescribeCellBreak(change, State.LastCollectedSlot >= 0 ? lamp.Sprite : null, lamp.Object.WorldPosition);
        }
        if (CellPieces != null) return DescribeCellBreak(change, Owner.Pieces!.LastRemoved ? Skin!.directionalPieceSprite : null, CellPosition(change.RemovedPieceCell));
        return new BreakInfo(Skin, change.Hit.EventId, change.IsCompleted, BrokenSprite(change), Object.WorldPosition, Owner.Size);
    }

    private BreakInfo DescribeCellBreak(in HitOutcome change, Sprite? surface, Vector2 place) =>
        new(Skin, change.Hit.EventId, change.IsCompleted, surface, place, (1, 1));

    private Sprite? BrokenSprite(in HitOutcome change)
    {
        // The index is shifted by the steps this object lacks compared with the progress sprites.
        // With 4 sprites, 2 steps and 4 layer sprites, the hits take index 2 and then 3. The clamp
        // covers arrays of another length.
        if (Mode == MechanicMode.Layers && Skin is { layerBreakSprites: { Length: > 0 } layers })
            return layers[Math.Clamp(change.ProgressBefore + Skin.progressSprites.Length - State.TotalSteps, 0, layers.Length - 1)];
        var breaks = change.IsCompleted && !Owner.Definition.fallsAfterRelease && Skin is not { animateIdle: true }
            && Mode is MechanicMode.Layers or MechanicMode.ColorLock or MechanicMode.FocusCluster;
        // This is the sprite shown at the moment of the call, so the answer changes once
        // OnLeftBoard has set completionSprite.
        return breaks ? body.Sprite : null;
    }

    public override void OnHit(in HitOutcome change, float now)
    {
        base.OnHit(change, now);
        // Decides the length of the fade in Animate. CellPieces are excluded, because their
        // surface is one removed piece and not the body.
        isBodyBroken = change.IsCompleted && CellPieces == null && DescribeBreak(change).Surface != null;
        // Contents exists in Container mode only, so a cover may be reported as removed only for
        // such an object.
        if (change.IsCoverRemoved) Contents!.OpenLid(now);
        if (Mode == MechanicMode.ColorRescue && State.LastCollectedSlot >= 0) StartFoodBite(Slots!.RendererAt(State.LastCollectedSlot)!, now);
        // The reveal is delayed only for a Layers object that survives the hit and whose skin sets
        // a positive delay.
        if (Mode != MechanicMode.Layers || change.IsCompleted || Skin is not { damageRevealDelay: > 0 }) return;
        undamagedSprite = SpriteForProgress(change.ProgressBefore);
        damageRevealAt = now + MathF.Min(Skin.damageRevealDelay, MaxRevealDelay);
    }

    public override GoalFlight? DetachContent(int index) => Contents?.DetachContent(index);

    // ---- eating

    private const float EatingSeconds = 0.34f;
    /// <summary>
    /// Shorter than EatingSeconds, so the feeding sprite stays for another 0.06 seconds after the
    /// food has arrived.
    /// </summary>
    private const float FoodFlightSeconds = 0.28f;
    private const float BlinkIntervalSeconds = 3.7f;
    private const float BlinkSeconds = 0.13f;

    private float feedingUntil;

    /// <summary>The food hops into the mouth. It goes on hopping when the eater sets off.</summary>
    private void StartFoodBite(SpriteRenderer bowl, float now)
    {
        // Set before the check for graphics, so the feeding time also runs where no food is drawn.
        feedingUntil = now + EatingSeconds;
        if (!World.Current.Stage.HasGraphics) return;
        var food = AddSprite(Owner.Driver.Object, bowl.Sprite, 4, "Food hop to mouth").Object;
        var from = bowl.Object.WorldPosition;
        var scale = bowl.Object.WorldScale;
        var mouth = Object.WorldPosition + new Vector2(0.24f, 0.12f) * ObjectSize.X;
        World.Current.Tweens.Start(FoodFlightSeconds, Hop, food).Then(food.Destroy);
        // The first picture may come before the first step of the motion.
        Hop(0);

        // The sine is 0 at both ends, so the food starts at the bowl and lands at the mouth, and
        // rises by 0.1 of ObjectSize.X halfway. Its scale falls from 1 to 0.15 of the bowl's.
        void Hop(float share)
        {
            food.WorldPosition = Vector2.Lerp(from, mouth, share) + new Vector2(0, 0.1f * ObjectSize.X * MathF.Sin(MathF.PI * share));
            food.Scale = scale * (1 - 0.85f * share);
        }
    }

    /// <summary>Eyes are open, shut for a moment, or on the food.</summary>
    private void UpdateEyes(float now, bool idle)
    {
        if (Mode != MechanicMode.ColorRescue || Skin is not { closedSprite: { } shut }) return;
        // Feeding wins over blinking. Otherwise the eyes are shut for the first 0.13 of every 3.7
        // seconds while idle, and Phase shifts that moment.
        body.Sprite = now < feedingUntil && Skin.feedingSprite != null ? Skin.feedingSprite
            : idle && (Phase + now) % BlinkIntervalSeconds < BlinkSeconds ? shut
            : Skin.GetSprite(0, 1, open: true);
    }

    // ---- time

    public override bool Animate(float now, bool idleAllowed)
    {
        // The null check makes the reveal run once. Refresh is skipped after the object has left,
        // because it would overwrite the completion sprite and the faded colour.
        if (undamagedSprite != null && now >= damageRevealAt)
        {
            undamagedSprite = null;
            if (LeftBoardAt == null) Refresh();
        }
        // Runs before the returns below, so parts go on moving on a completed object and during
        // the fade.
        foreach (var part in parts) part.Animate(now, idleAllowed);
        if (LeftBoardAt == null)
        {
            // An empty mailbox that stays does nothing any more.
            if (State.IsComplete) return false;
            var idle = ApplyIdleAndHitMotion(now, idleAllowed);
            UpdateEyes(now, idle);
            return idle;
        }
        FadeAway(now, isBodyBroken ? 0.1f : CompletionDuration, alpha =>
        {
            // Multiplies the tint's own alpha, so a half transparent body fades from 0.5 and
            // doesn't jump to full opacity.
            body.Color = Tint.WithAlpha(Tint.A * alpha);
            foreach (var part in parts) part.Fade(alpha);
        });
        return false;
    }

    public override void OnLeftBoard(float now, bool takenAway)
    {
        base.OnLeftBoard(now, takenAway);
        // Replaces the sprite but not the scale, which stays as the last Refresh left it.
        if (Skin?.completionSprite is { } last) body.Sprite = last;
    }
}
