/*
 * Carries one bird through three stages that the arrival object tracks: resting or falling on the
 * board, flying, and arrived or cancelled. Spawn builds the scene object and ties the bird to a
 * MechanicBirdItem, which occupies the cell while this class handles looks, takeoff and flight.
 * Tick drives everything: it tries to collect the bird, plays the idle animation if that fails,
 * and moves the bird once it flies. The flight ends either in Land, which credits the goal, or in
 * a cancellation, which doesn't. The time given to Tick must come from the same clock as GameTime,
 * because the flight measures its progress from that.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>A bird on the board. It falls together with the pieces. When it reaches an exit at the bottom, it flies to the icon of its goal.</summary>
public sealed class MechanicBird : AnimateItems
{
    private const float FlightToGoalSeconds = 0.78f;

    /// <summary>The delay between the takeoffs of birds in neighbouring columns, so that they don't all start at once.</summary>
    private const float TakeoffDelayPerColumnSeconds = 0.055f;

    private const float WingBeatsPerSecond = 11;
    private const float TrailIntervalSeconds = 0.035f;
    private const float BlinkIntervalSeconds = 3.8f;
    private const float BlinkSeconds = 0.12f;
    private const float BirdSizeInCells = 0.94f;

    private readonly MechanicArrival arrival = new();
    private readonly MechanicBoard driver;
    private readonly FieldBoard field;
    private readonly int fieldIndex;
    private readonly MechanicPlacement placement;
    private readonly MechanicBirdItem item;
    private readonly SpriteRenderer art;
    /// <summary>
    /// The phase shifts blinking and breathing by cell, so that birds don't move in unison. Column
    /// 2, row 3 gives 1.14 + 0.93 = 2.07, so that bird blinks when the time reaches 1.73, then
    /// every 3.8 seconds.
    /// </summary>
    private readonly float restScale, phase;
    private readonly LevelManager manager = LevelManager.THIS;

    private TargetGUI? goalGui;
    /// <summary>
    /// Start and scale stay fixed from takeoff on, and each frame is computed from them, so no
    /// error builds up. Only the end point may change during the flight.
    /// </summary>
    private Vector2 flightStart, flightEnd, flightScale;
    private float launchedAt, lastTrail;

    private MechanicBird(MechanicBoard boardMechanics, FieldBoard board, int fieldIndex, MechanicPlacement sourcePlacement, MechanicBirdItem item,
        SpriteRenderer birdRenderer)
    {
        this.driver = boardMechanics;
        field = board;
        this.fieldIndex = fieldIndex;
        placement = sourcePlacement.Copy();
        this.item = item;
        this.art = birdRenderer;
        var goalId = MechanicGoals.IdFor(placement);
        // Stays null if the placement doesn't count or the level has no counter with this ID. The
        // bird can still fly then, but advances no counter.
        Goal = placement.countsAsTarget ? manager.levelData?.TargetCounters.Find(counter => counter.MechanicGoal?.Id == goalId) : null;
        target = Goal != null;
        phase = placement.column * 0.57f + placement.row * 0.31f;
        // Divided by PieceObjectScale because Spawn already puts that scale on the root object.
        // Without the division it would be applied twice.
        restScale = BoardObjectView.GetScaleToFitSquare(birdRenderer.Sprite, BirdSizeInCells * MathF.Min(board.squareWidth, board.squareHeight))
            / PieceCatalog.PieceObjectScale;
    }

    private MechanicSkin? Skin => placement.Skin;

    /// <summary>
    /// True only until takeoff: a bird in flight no longer counts as required, although its goal
    /// advances only on landing.
    /// </summary>
    public bool IsRequired => placement.countsAsTarget && arrival is { Flying: false, Arrived: false, Cancelled: false };

    /// <summary>
    /// Needs a placement whose cell exists on the board and holds no item yet.
    /// </summary>
    public static MechanicBird Spawn(MechanicBoard boardMechanics, FieldBoard board, int fieldIndex, MechanicPlacement placement)
    {
        var cell = board.GetSquare(placement.column, placement.row)!;
        if (cell.Item != null) throw new InvalidOperationException("Bird spawn cell is already occupied.");

        var item = new MechanicBirdItem { field = board, square = cell };
        var birdRenderer = new SpriteRenderer { Sprite = placement.Skin?.GetIdleTarget() };
        var bird = new MechanicBird(boardMechanics, board, fieldIndex, placement, item, birdRenderer);
        var birdObject = new SceneObject($"Falling bird {placement.column},{placement.row}")
        {
            Scale = new Vector2(PieceCatalog.PieceObjectScale),
            Components = [item, bird, PieceAnimations.CreatePieceAnimator()],
            Children =
            [
                new SceneObject("Body")
                {
                    Children = [new SceneObject("Falling target art") { Scale = new Vector2(bird.restScale), Components = [birdRenderer] }],
                },
            ],
        };
        board.Object.Add(birdObject);
        birdObject.WorldPosition = cell.Object.WorldPosition;
        item.tutorialItem = true;
        // Cell and item must point at each other, since TryCollect takes a bird as settled only if
        // its cell still holds this item.
        cell.Item = item;
        return bird;
    }

    // ---- on the board

    /// <summary>Lets the bird take off if it rests on an exit of the board. Returns true if it has taken off.</summary>
    public bool TryCollect()
    {
        if (!IsActive || !item.IsActive || !manager.Exists() || !field.Exists()) return false;
        if (item.square is not { Mechanic: null } cell || item.ExitSwapPending73) return false;
        var settled = !item.IsBusy && cell.Item == item;
        if (!arrival.TryLaunch(manager.field == field, manager.GameStatus == GameState.Playing, settled, item.IsBottom())) return false;
        TakeOffToGoal();
        return true;
    }

    public void Tick(float now, bool idleAllowed)
    {
        if (arrival.Flying) Fly(now);
        else if (!arrival.Arrived && !arrival.Cancelled && manager.field == field && !TryCollect()) AnimateIdleBird(now, idleAllowed);
    }

    private void AnimateIdleBird(float now, bool idleAllowed)
    {
        // Skips only the looks; Tick has already tried to collect the bird by now.
        if (!World.Current.WorldRenderer.CanShowVisualEffects) return;
        var isIdleAnimated = idleAllowed && Skin is { animateIdle: true };
        art.Sprite = isIdleAnimated && (phase + now) % BlinkIntervalSeconds < BlinkSeconds ? Skin!.birdBlink ?? Skin.GetIdleTarget() : Skin?.GetIdleTarget();
        // The height changes by at most 1.8 percent and the width by 0.4 times that in the
        // opposite direction, so the bird narrows slightly as it stretches.
        var breathingScale = isIdleAnimated ? 0.018f * MathF.Sin(2.5f * now + phase) : 0;
        art.Object.Scale = restScale * new Vector2(1 - 0.4f * breathingScale, 1 + breathingScale);
    }

    // ---- flight

    private void TakeOffToGoal()
    {
        // Every way out of the flight calls ReleaseAnimation75: Land, CancelPendingFlight and
        // OnDisabled. A new way out must do so too.
        DelayTurnEnd();
        item.StopCoroutines();
        item.Enabled = false;
        if (Get<Animator>() is { } animator) animator.Enabled = false;
        item.LeaveBoard(field);
        item.square = item.previousSquare = null;
        item.ResetAnimTransform();

        flightStart = Object.WorldPosition;
        flightScale = Object.Scale;
        // If the goal has no visible icon, the bird flies to this point above the board. Otherwise, the icon's position replaces the point during the flight.
        flightEnd = flightStart + new Vector2(0, field.squareHeight * (field.fieldData.maxRows + 1));
        goalGui = MechanicTargetAnchor.Find(Goal);
        launchedAt = (float)World.Current.Clock.GameTime;
        // Drops whatever breathing scale the last idle frame left, as AnimateIdleBird doesn't run
        // during the flight.
        art.Object.Scale = new Vector2(restScale);
        art.Layer = Layers.InFrontOfPanels;
        art.OrderInLayer = 15;
        MechanicCollectSound.Takeoff();
        driver.CollectionFx.Launch(flightStart, field.squareHeight);
        manager.FindMatches();
    }

    private void Fly(float now)
    {
        if (!manager.Exists() || !field.Exists() || manager.field != field)
        {
            CancelPendingFlight();
            return;
        }
        // Looked up each frame, so that the bird still meets an icon that moves.
        flightEnd = MechanicTargetAnchor.Position(goalGui, flightEnd);
        // Column 4 waits 0.055 seconds (4 % 3 = 1), is halfway at 0.445 and arrives at 0.835
        // seconds after launch. The clamp holds the bird at its start while it waits.
        var progress = Math.Clamp((now - launchedAt - TakeoffDelayPerColumnSeconds * (placement.column % 3)) / FlightToGoalSeconds, 0, 1);
        var side = placement.column % 2 == 0 ? -1 : 1;
        // The path first dips below the start and swings left in even columns, right in odd ones.
        var curveControlPoint = flightStart + new Vector2(0.8f * side * field.squareWidth, -0.6f * field.squareHeight);
        Object.WorldPosition = TweenExtensions.GetBezierPoint(flightStart, curveControlPoint, flightEnd, progress);
        // Scale is 0.94 of the starting size halfway and 0.52 at the goal.
        Object.Scale = flightScale * (1 + 0.18f * MathF.Sin(MathF.PI * progress) - 0.48f * progress);
        art.Sprite = ((int)((now - launchedAt) * WingBeatsPerSecond) % 2 == 0 ? Skin?.birdWingsUp : Skin?.birdWingsDown) ?? art.Sprite;
        if (progress < 0.96f && now - lastTrail >= TrailIntervalSeconds)
        {
            driver.CollectionFx.Trail(Object.WorldPosition, field.squareHeight, now);
            lastTrail = now;
        }
        if (progress >= 1 && arrival.TryArrive()) Land(now);
    }

    private void Land(float now)
    {
        try
        {
            // Runs before Publish, so whoever receives the progress finds the counter already
            // advanced.
            Goal?.AdvanceMechanic(fieldIndex, 1);
            driver.Publish(new MechanicProgress(
                MechanicGoals.IdFor(placement), fieldIndex, placement.column, placement.row, 1, 1,
                true, default, 0, placement.countsAsTarget ? 1 : 0, false));
            driver.CollectionFx.Arrival(flightEnd, field.squareHeight, goalGui.NullIfDestroyed(), now);
        }
        finally
        {
            // In the finally block, so that an exception from the goal or a receiver can't leave
            // the bird hanging at the icon or skip the search for matches.
            ReleaseAnimation75();
            Object.Destroy();
            manager.FindMatches();
        }
    }

    /// <summary>Removes the bird if it is flying to its goal. The bird then doesn't count towards the goal.</summary>
    public void CancelPendingFlight()
    {
        // Does nothing to a bird that still rests on the board or has already arrived.
        if (!arrival.Flying) return;
        arrival.Cancel();
        ReleaseAnimation75();
        Object.Destroy();
    }

    protected override void OnDisabled()
    {
        // Covers a bird that is switched off in mid-flight by other code, without passing through
        // CancelPendingFlight.
        if (arrival.Flying) arrival.Cancel();
        ReleaseAnimation75();
    }
}
