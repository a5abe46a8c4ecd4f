/*
 * Lets the player drag pieces, use a booster or skip a win celebration by touching the board.
 * Listen connects the handlers to InputHandler's signals, and StopListening removes the same ones.
 * A press goes through the checks of MouseDown in order; if none ends it, its piece is stored in
 * held, which MouseMove drags and MouseUp lets go.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the pointer does to the board: it drags a piece, spends the armed booster, or ends a celebration.</summary>
internal sealed class BoardTouch(LevelManager manager)
{
    private Item? held, placeholder;

    public void Listen()
    {
        InputHandler.OnDown.Add(MouseDown);
        InputHandler.OnMove.Add(MouseMove);
        InputHandler.OnUp.Add(MouseUp);
        InputHandler.OnDownRight.Add(MouseDownRight);
    }

    public void StopListening()
    {
        InputHandler.OnDown.Remove(MouseDown);
        InputHandler.OnMove.Remove(MouseMove);
        InputHandler.OnUp.Remove(MouseUp);
        InputHandler.OnDownRight.Remove(MouseDownRight);
    }

    // ---- press, drag, release

    private void MouseDown(Vector2 place)
    {
        // Doesn't return: skipping and moving are separate permissions, and the same press may go
        // on to move a piece.
        if (manager.Now.MaySkip) manager.skipWin = true;
        if (!manager.Now.MayMove) return;

        var cell = manager.SquareAt(place);
        var piece = manager.ItemAt(place);
        var armed = manager.ActivatedBoost?.type ?? BoostType.None;
        if (cell?.Mechanic is { } thing && (piece == null || armed is BoostType.Bomb or BoostType.FreeMove or BoostType.ExplodeArea))
        {
            if (armed == BoostType.None) thing.GiveWay();
            else cell.Refuse();
            return;
        }
        if (piece == null)
        {
            if (cell == null) return;
            if (armed is BoostType.ExplodeArea or BoostType.Bomb)
            {
                // Comes before both outcomes, so a booster tap on a cell without a piece gets no
                // response at all while the board is blocked.
                if (manager.DragBlocked) return;
                if (BoostAnimation.IsLegacyCindral60(cell)) PlayBooster(armed, cell);
                else cell.Refuse();
                return;
            }
            piece = placeholder = PlaceholderIn(cell);
            if (piece == null) return;
        }

        // Presses on a mechanic were answered further up, even with DragBlocked set. From here on,
        // a blocked board ignores the press.
        if (manager.DragBlocked) return;
        if (manager.GameStatus == GameState.Tutorial && !piece.tutorialUsableItem)
        {
            piece.GiveWay();
            return;
        }
        // What they can't strike is dragged, and the booster waits.
        if (armed is BoostType.ExplodeArea or BoostType.Bomb && piece.currentType is not (ItemsTypes.MULTICOLOR or ItemsTypes.INGREDIENT))
        {
            // HitCells in BoostAnimation spares the same two types. Keep both lists equal, or a
            // tap could spend a Bomb on a piece that it leaves standing.
            PlayBooster(armed, piece.square!);
            return;
        }
        LevelManager.RaiseStartPlay();
        if (piece.square is not { } square || !square.CanGoOut())
        {
            piece.GiveWay();
            return;
        }
        held = piece;
        piece.deltaPos = Vector2.Zero;
        piece.StartDragging();
    }

    private void MouseMove(Vector2 place)
    {
        // What was pressed in time can't be swapped after it.
        if (!manager.Now.MayMove) MouseUp(place);
        else if (held.Exists()) held.OnMouseMove(InputHandler.Instance.GetMouseDelta);
    }

    /// <summary>
    /// Can run twice for one touch: MouseMove calls it when moves are no longer allowed, and the
    /// real release then finds both fields null.
    /// </summary>
    private void MouseUp(Vector2 place)
    {
        if (held.Exists())
        {
            if (held.dragThis && manager.Now.MayMove) Audio.Play("touch");
            held.dragThis = false;
        }
        held = null;
        // The placeholder is destroyed only while its cell still holds it, since the cell's item
        // may have changed during the touch.
        if (placeholder.Exists() && placeholder.square?.Item == placeholder) placeholder.DestroyBehaviour();
        placeholder = null;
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
    private Item? PlaceholderIn(Square cell)
    {
        if (!manager.AdditionalSettings.SelectableSolidBlock) return null;
        if (cell.type is not (SquareTypes.SolidBlock or SquareTypes.ThrivingBlock or SquareTypes.SpiralBlock)) return null;
        // If this gives null, so does the method, and MouseDown ends the press without a drag.
        var piece = cell.GenItem(false, ItemsTypes.NONE);
        piece?.HideSprites(true);
        return piece;
    }

    private void PlayBooster(BoostType kind, Square cell)
    {
        LevelManager.RaiseStartPlay();
        Audio.Play(kind == BoostType.Bomb ? "boostColorReplace" : "boostBomb");
        manager.DragBlocked = true;
        BoostAnimation.Play(kind, cell);
        // The falling booster got its type through kind, so clearing this doesn't affect it. The
        // next press finds no armed booster and counts as BoostType.None.
        manager.ActivatedBoost = null;
    }
}
