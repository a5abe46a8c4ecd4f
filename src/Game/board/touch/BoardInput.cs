/*
 * Turns pointer signals from InputHandler into piece drags, booster hits and the skipping of a win
 * celebration. MouseDown decides what a press does; if it starts a drag, draggedPiece carries it
 * through MouseMove to MouseUp, which ends it. A block cell without a piece can get a temporary
 * placeholder piece, so that the same drag code serves it too. The handlers receive signals from
 * SubscribeToPointer until UnsubscribeFromPointer.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the pointer does to the board: it drags a piece, spends the armed booster, or ends a celebration.</summary>
internal sealed class BoardInput(LevelManager manager)
{
    /// <summary>
    /// MouseUp clears both. A press can create a placeholder and then be turned down, so
    /// placeholderPiece may be set while draggedPiece is null, and each is handled separately.
    /// </summary>
    private Item? draggedPiece, placeholderPiece;

    public void SubscribeToPointer()
    {
        InputHandler.OnDown.Add(MouseDown);
        InputHandler.OnMove.Add(MouseMove);
        InputHandler.OnUp.Add(MouseUp);
        InputHandler.OnDownRight.Add(MouseDownRight);
    }

    public void UnsubscribeFromPointer()
    {
        InputHandler.OnDown.Remove(MouseDown);
        InputHandler.OnMove.Remove(MouseMove);
        InputHandler.OnUp.Remove(MouseUp);
        InputHandler.OnDownRight.Remove(MouseDownRight);
    }

    // ---- press, drag, release

    private void MouseDown(Vector2 place)
    {
        if (manager.PlayState.CanSkipCelebration) manager.skipWin = true;
        if (!manager.PlayState.CanMovePieces) return;

        var cell = manager.SquareAt(place);
        var piece = manager.ItemAt(place);
        var armed = manager.ActivatedBoost?.type ?? BoostType.None;
        // A mechanic takes the press if no piece was found there, or if one of these three
        // boosters is armed. With a piece and no booster, the press goes on to the piece.
        if (cell?.Mechanic is { } thing && (piece == null || armed is BoostType.Bomb or BoostType.FreeMove or BoostType.ExplodeArea))
        {
            if (armed == BoostType.None) thing.StartHitPulse();
            else cell.PlayDeniedFeedback();
            return;
        }
        if (piece == null)
        {
            if (cell == null) return;
            if (armed is BoostType.ExplodeArea or BoostType.Bomb)
            {
                if (manager.DragBlocked) return;
                if (BoostAnimation.IsLegacyCindral60(cell)) UseBooster(armed, cell);
                else cell.PlayDeniedFeedback();
                return;
            }
            // Kept in the field before the checks below, so that MouseUp can remove the
            // placeholder even if one of them ends the press.
            piece = placeholderPiece = CreatePlaceholder(cell);
            if (piece == null) return;
        }

        if (manager.DragBlocked) return;
        if (manager.GameStatus == GameState.Tutorial && !piece.tutorialUsableItem)
        {
            piece.PlaySquash();
            return;
        }
        // What they can't strike is dragged, and the booster waits.
        if (armed is BoostType.ExplodeArea or BoostType.Bomb && piece.currentType is not (ItemsTypes.MULTICOLOR or ItemsTypes.INGREDIENT))
        {
            UseBooster(armed, piece.square!);
            return;
        }
        // Raised before CanGoOut is tested, so a press on a piece that can't leave its cell raises
        // it as well.
        LevelManager.RaiseStartPlay();
        if (piece.square is not { } square || !square.CanGoOut())
        {
            piece.PlaySquash();
            return;
        }
        draggedPiece = piece;
        piece.deltaPos = Vector2.Zero;
        piece.StartDragging();
    }

    private void MouseMove(Vector2 place)
    {
        // What was pressed in time can't be swapped after it.
        if (!manager.PlayState.CanMovePieces) MouseUp(place);
        else if (draggedPiece.Exists()) draggedPiece.OnMouseMove(InputHandler.Instance.GetMouseDelta);
    }

    private void MouseUp(Vector2 place)
    {
        if (draggedPiece.Exists())
        {
            // Moves are checked again because MouseMove also ends a drag when they are no longer
            // allowed; that ending is silent.
            if (draggedPiece.dragThis && manager.PlayState.CanMovePieces) Audio.Play("touch");
            draggedPiece.dragThis = false;
        }
        draggedPiece = null;
        // If the cell holds another item by now, the placeholder is not destroyed here.
        if (placeholderPiece.Exists() && placeholderPiece.square?.Item == placeholderPiece) placeholderPiece.DestroyBehaviour();
        placeholderPiece = null;
    }

    /// <summary>Chooses the piece that the builder's keys change.</summary>
    private void MouseDownRight(Vector2 place)
    {
        if (manager is { GameStatus: GameState.Playing or GameState.Tutorial, DebugSettings.enableHotkeys: true })
        {
            manager.Object.GetOrAdd<ItemChangerTest>().item = manager.ItemAt(place);
        }
    }

    /// <summary>An invisible piece by which a blocker can be touched; it goes with the finger.</summary>
    private Item? CreatePlaceholder(Square cell)
    {
        if (!manager.AdditionalSettings.SelectableSolidBlock) return null;
        if (cell.type is not (SquareTypes.SolidBlock or SquareTypes.ThrivingBlock or SquareTypes.SpiralBlock)) return null;
        var piece = cell.GenItem(false, ItemsTypes.NONE);
        piece?.HideSprites(true);
        return piece;
    }

    private void UseBooster(BoostType kind, Square cell)
    {
        LevelManager.RaiseStartPlay();
        Audio.Play(kind == BoostType.Bomb ? "boostColorReplace" : "boostBomb");
        // Set before the animation starts, so that further presses on pieces are ignored while the
        // booster falls. BoostAnimation calls FindMatches after the hit.
        manager.DragBlocked = true;
        BoostAnimation.Play(kind, cell);
        manager.ActivatedBoost = null;
    }
}
