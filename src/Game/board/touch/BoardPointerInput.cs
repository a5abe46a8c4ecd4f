using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Handles touches and mouse clicks on the board: drags pieces, uses the chosen booster, and skips the celebration of a win.</summary>
internal sealed class BoardPointerInput(LevelManager manager)
{
    private Item? draggedPiece, invisiblePieceOnBlock;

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

    // ---- pressing, dragging and releasing a piece

    private void MouseDown(Vector2 worldPosition)
    {
        if (manager.AllowedPlayerActions.CanSkipCelebration) manager.skipWin = true;
        if (!manager.AllowedPlayerActions.CanMovePieces) return;

        var cell = manager.GetSquareAt(worldPosition);
        var piece = manager.GetItemAt(worldPosition);
        var armedBooster = manager.ActivatedBoost?.type ?? BoostType.None;
        if (cell?.Mechanic is { } mechanic && (piece == null || armedBooster is BoostType.Bomb or BoostType.FreeMove or BoostType.ExplodeArea))
        {
            if (armedBooster == BoostType.None) mechanic.StartHitPulseAnimation();
            else cell.ShakeAsNotHittable();
            return;
        }
        if (piece == null)
        {
            if (cell == null) return;
            if (armedBooster is BoostType.ExplodeArea or BoostType.Bomb)
            {
                if (manager.DragBlocked) return;
                if (BoostAnimation.IsLegacyCindral60(cell)) UseBooster(armedBooster, cell);
                else cell.ShakeAsNotHittable();
                return;
            }
            piece = invisiblePieceOnBlock = CreateInvisiblePieceOnBlock(cell);
            if (piece == null) return;
        }

        if (manager.DragBlocked) return;
        if (manager.GameStatus == GameState.Tutorial && !piece.tutorialUsableItem)
        {
            piece.PlaySquashAnimation();
            return;
        }
        // These boosters can't be used on colour bombs or ingredients. Touching such a piece starts a drag instead.
        if (armedBooster is BoostType.ExplodeArea or BoostType.Bomb && piece.currentType is not (ItemsTypes.MULTICOLOR or ItemsTypes.INGREDIENT))
        {
            UseBooster(armedBooster, piece.square!);
            return;
        }
        LevelManager.RaisePlayStarted();
        if (piece.square is not { } square || !square.CanGoOut())
        {
            piece.PlaySquashAnimation();
            return;
        }
        draggedPiece = piece;
        piece.deltaPos = Vector2.Zero;
        piece.StartDragging();
    }

    private void MouseMove(Vector2 worldPosition)
    {
        // End the drag if the player may no longer move pieces, for example because the time has run out.
        if (!manager.AllowedPlayerActions.CanMovePieces) MouseUp(worldPosition);
        else if (draggedPiece.Exists()) draggedPiece.OnMouseMove(InputHandler.Instance.GetMouseDelta);
    }

    private void MouseUp(Vector2 worldPosition)
    {
        if (draggedPiece.Exists())
        {
            if (draggedPiece.dragThis && manager.AllowedPlayerActions.CanMovePieces) Audio.Play("touch");
            draggedPiece.dragThis = false;
        }
        draggedPiece = null;
        if (invisiblePieceOnBlock.Exists() && invisiblePieceOnBlock.square?.Item == invisiblePieceOnBlock) invisiblePieceOnBlock.DestroyBehaviour();
        invisiblePieceOnBlock = null;
    }

    /// <summary>For testing: a right click chooses a piece. The number keys then change the type of this piece.</summary>
    private void MouseDownRight(Vector2 worldPosition)
    {
        if (manager is { GameStatus: GameState.Playing or GameState.Tutorial, DebugSettings.enableHotkeys: true })
        {
            manager.Object.GetOrAddComponent<ItemChangerTest>().item = manager.GetItemAt(worldPosition);
        }
    }

    /// <summary>Creates an invisible piece in a cell with a block, so that the player can touch the block. The piece is removed when the touch ends.</summary>
    private Item? CreateInvisiblePieceOnBlock(Square cell)
    {
        if (!manager.AdditionalSettings.SelectableSolidBlock) return null;
        if (cell.type is not (SquareTypes.SolidBlock or SquareTypes.ThrivingBlock or SquareTypes.SpiralBlock)) return null;
        var piece = cell.GenItem(false, ItemsTypes.NONE);
        piece?.HideSprites(true);
        return piece;
    }

    private void UseBooster(BoostType kind, Square cell)
    {
        // The board unlocks three seconds after a booster, even if pieces are still falling. The tapped piece could then leave its cell before the next booster
        // hits it.
        if (manager.findMatchesStarted) return;
        LevelManager.RaisePlayStarted();
        Audio.Play(kind == BoostType.Bomb ? "boostColorReplace" : "boostBomb");
        manager.DragBlocked = true;
        BoostAnimation.Play(kind, cell);
        manager.ActivatedBoost = null;
    }
}
