/*
 * Runs a swap as one reusable coroutine. Begin stores the two pieces and their cells, Switching
 * claims both pieces for the duration, and SwitchingCore73 does the work. The cells are exchanged
 * in the data first, and AnimateMove then brings the objects after them. If there is neither a
 * match nor a permitted effect, the same steps run in reverse; otherwise a move is spent and the
 * effects start. All steps share the fields set by Begin, and they test the pieces again after
 * waiting, because the board keeps changing.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Swaps two neighbouring pieces, and then triggers a match or an effect, or moves the pieces back.</summary>
internal sealed class PieceSwap
{
    /// <summary>The two pieces change places in 1/5 of a second.</summary>
    private const float MoveProgressPerSecond = 5;

    private readonly LevelManager manager;
    private readonly ReusableCoroutine swapCoroutine;
    private Item draggedPiece = null!, partnerPiece = null!;
    /// <summary>
    /// The dragged piece travels from the first cell to the second, and its partner the other way.
    /// When a swap is undone, the two fields trade values, so this rule also holds on the way back.
    /// </summary>
    private Square draggedPieceStartCell = null!, partnerStartCell = null!;

    /// <summary>If true, the dragged piece moves on top of its partner. Used for swaps with a colour bomb.</summary>
    private bool doesPartnerStayInPlace;

    public PieceSwap(LevelManager manager)
    {
        this.manager = manager;
        // Create all parts of the coroutine here and reuse them, so that starting a swap allocates no memory.
        swapCoroutine = new ReusableCoroutine(manager, () => manager.RunBoardSwap67(Switching(SwitchingCore73(AnimateMove()))));
    }

    public bool IsRunning => swapCoroutine.IsRunning;

    /// <summary>
    /// Call this only when no swap is running, because it overwrites fields that the running steps
    /// still read. The dragged piece must be in a cell, and targetCell must be the cell of the
    /// partner.
    /// </summary>
    public void Begin(Item dragged, Item partner, Square targetCell)
    {
        (this.draggedPiece, this.partnerPiece) = (dragged, partner);
        (draggedPieceStartCell, this.partnerStartCell) = (dragged.square!, targetCell);
        swapCoroutine.StartRun();
    }

    private IEnumerable Switching(IEnumerable swapSteps)
    {
        // Until the swap ends, the two pieces can't take part in another swap or be collected at an exit of the board.
        draggedPiece.exitSwapOwner73 = partnerPiece.exitSwapOwner73 = this;
        // The finally block also releases the pieces when the inner steps stop early or throw.
        // Without it, they would stay claimed by a swap that is over.
        try
        {
            foreach (var wait in swapSteps) yield return wait;
        }
        finally
        {
            ReleasePieceFromSwap(draggedPiece);
            ReleasePieceFromSwap(partnerPiece);
        }
    }

    private void ReleasePieceFromSwap(Item piece)
    {
        // Clears only this swap's own claim, so that a claim by another owner survives.
        if (piece.exitSwapOwner73 == this) piece.exitSwapOwner73 = null;
    }

    private IEnumerable SwitchingCore73(IEnumerable moveAnimation)
    {
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        // The data changes before the animation, so that the search below sees the board as it
        // will be after the swap.
        ExchangeCells(draggedPieceStartCell, partnerStartCell);
        using var matches = ReusableMatchList.RentFromPool();
        FindMatchesOfBothPieces(matches);

        // Must be set before the movement starts, because AnimateMove reads it in each frame.
        doesPartnerStayInPlace = draggedPiece.IsColorBombPair(partnerPiece) && draggedPiece.IsSwitchBonus()
            && draggedPiece.CombinableWithBonus && partnerPiece.CombinableWithBonus;
        foreach (var wait in moveAnimation) yield return wait;

        // During the movement, a piece may have been destroyed or have moved on to another cell.
        // The swap then can't be completed or undone.
        if (!IsPieceStillInSwap(draggedPiece) || !draggedPiece.IsInCell(partnerStartCell) || !IsPieceStillInSwap(partnerPiece)
            || !partnerPiece.IsInCell(draggedPieceStartCell))
        {
            // The swap had already made a match when it began, so it costs a move although it ends
            // here.
            if (matches.Count > 0) SpendPlayerMove();
            AbortSwap();
            yield break;
        }

        // A piece that has landed during the movement may complete a match with one of the swapped pieces, so search again.
        if (matches.Count == 0) FindMatchesOfBothPieces(matches);
        if (matches.Count == 0 && !IsSwapAllowedWithoutMatch())
        {
            // Undoes the exchange with the cells in reverse order. No move is spent on this path.
            ExchangeCells(partnerStartCell, draggedPieceStartCell);
            Audio.Play("wrongMatch");
            (draggedPieceStartCell, partnerStartCell, doesPartnerStayInPlace) = (partnerStartCell, draggedPieceStartCell, false);
            // Enumerating the same object again restarts AnimateMove from its beginning. It reads
            // the cell fields anew, and since these have just traded values, the pieces move back.
            foreach (var wait in moveAnimation) yield return wait;
            SnapPiecesToCells();
            manager.DragBlocked = false;
            // The board may have changed during both movements, so a piece can be part of a match
            // in its old cell.
            FindMatchesOfBothPieces(matches);
            if (matches.Count > 0) manager.FindMatches();
            yield break;
        }

        // From here on the move is paid for, even if the swap is aborted further down.
        SpendPlayerMove();
        manager.lastDraggedItem = draggedPiece;
        manager.lastSwitchedItem = partnerPiece;
        Item.BonusesAnimation(draggedPiece, partnerPiece);

        while (manager.StopFall || manager.GameStatus == GameState.Pause) yield return null;
        // The wait above can last any number of frames, so both pieces must be tested again before
        // their effects start.
        if (!IsPieceStillInSwap(draggedPiece) || !IsPieceStillInSwap(partnerPiece))
        {
            AbortSwap();
            yield break;
        }
        var beat = JuiceCombo24.BeginPair(draggedPiece, partnerPiece);
        while (beat is { Waiting: true }) yield return null;
        Item.usedItem = Item.usedItemSecond = null;
        // Without a beat the comparison is false and the swap goes on. Only a Commit that returns
        // false aborts it.
        if (beat?.Commit() == false)
        {
            AbortSwap();
            yield break;
        }
        if (beat != null) JuiceComboEcho.Play(draggedPiece, partnerPiece, partnerStartCell.Object.WorldPosition, holdTime: 0);

        // Both pieces must also allow combining. A time bomb or a spiral has CombinableWithBonus
        // set to false, so a pair with one of them takes the ordinary path.
        var isSpecialPair = JuiceCombo24.SupportsPair(draggedPiece, partnerPiece) && draggedPiece.CombinableWithBonus && partnerPiece.CombinableWithBonus;
        TriggerSwapEffects(matches, isSpecialPair);
        // An ordinary swap destroys its matched pieces here and waits for that before the board is
        // searched again. A special pair relies on the effects that TriggerSwapEffects has
        // started.
        if (!isSpecialPair)
        {
            if (matches.GetMatchedPieces() is { Count: > 0 } pieces) yield return new WaitWhileDestroyPipeline(pieces, new Delays(after: static () => null));
            manager.FindMatches();
        }
        draggedPiece.CheckAndChangeTypes();
    }

    /// <summary>
    /// Guards the steps that follow a wait: the piece must be active and still claimed by this
    /// swap.
    /// </summary>
    private bool IsPieceStillInSwap(Item piece) => piece.IsActive && piece.exitSwapOwner73 == this;

    private void FindMatchesOfBothPieces(ReusableMatchList matches)
    {
        if (IsPieceStillInSwap(draggedPiece)) draggedPiece.GetMatchesAround(matches);
        if (IsPieceStillInSwap(partnerPiece)) partnerPiece.GetMatchesAround(matches);
    }

    /// <summary>Ends the swap early, for example because one of the pieces was destroyed in the meantime.</summary>
    private void AbortSwap()
    {
        SnapPiecesToCells();
        Item.usedItem = Item.usedItemSecond = null;
        manager.FindMatches();
    }

    private void SnapPiecesToCells()
    {
        // The dragged piece belongs in the partner's start cell. After an undone swap this is its
        // old cell, because the fields have traded values.
        if (IsPieceStillInSwap(draggedPiece)) draggedPiece.SnapToCell(partnerStartCell);
        if (IsPieceStillInSwap(partnerPiece)) partnerPiece.SnapToCell(draggedPieceStartCell);
    }

    // ---- movement

    /// <summary>Swaps the two pieces in the board's data. The animation follows separately.</summary>
    /// <param name="startCell">The cell in which the dragged piece was.</param>
    /// <param name="targetCell">The cell to which the dragged piece moves.</param>
    private void ExchangeCells(Square startCell, Square targetCell)
    {
        // Each cell points to its piece and each piece to its cell. All four links must change
        // together, because other code, such as the checks after a fall, requires both directions
        // to agree.
        targetCell.Item = draggedPiece;
        startCell.Item = partnerPiece;
        partnerPiece.square = startCell;
        draggedPiece.square = targetCell;
    }

    private IEnumerable AnimateMove()
    {
        // The path runs between the cell centres, so the pieces' own positions at the start don't
        // matter.
        var (draggedStart, partnerStart) = (draggedPieceStartCell.Object.WorldPosition, partnerStartCell.Object.WorldPosition);
        var clock = World.Current.Clock;
        var startTime = clock.GameTime;
        var sortingOrder = draggedPiece.GetSpriteRenderer()?.OrderInLayer ?? 0;
        // Draws the dragged piece above its partner while they cross. The old order is restored
        // after the loop.
        draggedPiece.GetTopItemInterface()?.SetOrder(sortingOrder + Item.DraggedSortingOrderOffset);
        for (var progress = 0f; progress < 1;)
        {
            // After 0.1 seconds, progress is 0.5. Clamping makes the last step exactly 1, so the
            // pieces end precisely on their cells even after a long frame.
            progress = Math.Clamp((float)(clock.GameTime - startTime) * MoveProgressPerSecond, 0, 1);
            var easedProgress = Easings.InOutSine(progress);
            if (IsPieceStillInSwap(draggedPiece)) draggedPiece.Object.WorldPosition = Vector2.Lerp(draggedStart, partnerStart, easedProgress);
            if (!doesPartnerStayInPlace && IsPieceStillInSwap(partnerPiece))
                partnerPiece.Object.WorldPosition = Vector2.Lerp(partnerStart, draggedStart, easedProgress);
            yield return null;
        }
        if (!doesPartnerStayInPlace && IsPieceStillInSwap(partnerPiece)) partnerPiece.PlaySquashAnimation();
        if (!IsPieceStillInSwap(draggedPiece)) yield break;
        draggedPiece.GetTopItemInterface()?.SetOrder(sortingOrder);
        draggedPiece.PlaySquashAnimation();
    }

    // ---- result of the swap

    private bool IsSwapAllowedWithoutMatch()
    {
        // Two time bombs always need a real match. This test comes first, so an armed free move
        // can't override it.
        if (draggedPiece.ContainsBoth(ItemsTypes.TimeBomb, ItemsTypes.TimeBomb)) return false;
        var hasSpecialPiece = draggedPiece.currentType.IsBooster() || partnerPiece.currentType.IsBooster();
        // A booster next to a piece that refuses combinations, such as a spiral, also needs a
        // match, even with a free move.
        if (hasSpecialPiece && !(draggedPiece.CombinableWithBonus && partnerPiece.CombinableWithBonus)) return false;
        if (draggedPiece.IsSwitchBonus() || manager.IsFreeMoveBoosterArmed) return true;
        return !draggedPiece.NotContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.MULTICOLOR)
            && !draggedPiece.ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.INGREDIENT)
            && !draggedPiece.ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.SPIRAL);
    }

    private void SpendPlayerMove()
    {
        // An armed booster is used up in place of a move, and moveID stays the same.
        if (manager.IsFreeMoveBoosterArmed)
        {
            manager.ActivatedBoost = null;
            return;
        }
        manager.UseMoveOrSecond(LIMIT.MOVES);
        manager.moveID++;
    }

    private void TriggerSwapEffects(ReusableMatchList matches, bool isSpecialPair)
    {
        if (isSpecialPair && !draggedPiece.IsColorBombPair(partnerPiece) && draggedPiece.Combinable && partnerPiece.Combinable)
            draggedPiece.Object.Add<GameBlocker>();
        draggedPiece.RecordEffectChainStart(null);
        partnerPiece.RecordEffectChainStart(null);
        draggedPiece.Check(draggedPiece, partnerPiece);
        // Check can destroy pieces, so these must leave the list before the matches are assigned
        // and receive their special pieces.
        matches.RemoveDestroyedPieces();
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches) CombineManager.AssignSpecialPieceType(match, canChooseRandomPiece: !isSpecialPair);
    }
}
