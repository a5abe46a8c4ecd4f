using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    private const int BoosterOrder = 4;

    private Item? held, placeholder;

    /// <summary>The player doesn't want to see the whole celebration.</summary>
    public bool skipWin;

    // ---- what lies under a point

    /// <summary>The cell under a place of the world; null beside the board.</summary>
    public Square? SquareAt(Vector2 place) => field?.SquareAt(place);

    /// <summary>The piece under a place of the world.</summary>
    public Item? ItemAt(Vector2 place) => SquareAt(place)?.Item is { IsActive: true } piece ? piece : null;

    // ---- press, drag, release

    public void MouseDown(Vector2 place)
    {
        if (Now.MaySkip) skipWin = true;
        if (!Now.MayMove) return;

        var cell = SquareAt(place);
        var piece = ItemAt(place);
        var armed = ActivatedBoost?.type ?? BoostType.None;
        if (cell?.Mechanic != null && (piece == null || armed is BoostType.Bomb or BoostType.FreeMove or BoostType.ExplodeArea)) return;
        if (piece == null)
        {
            if (cell == null) return;
            if (armed is BoostType.ExplodeArea or BoostType.Bomb)
            {
                if (!DragBlocked && !tutorialTime && BoostAnimation.IsLegacyCindral60(cell)) PlayBooster(armed, cell);
                return;
            }
            piece = placeholder = PlaceholderIn(cell);
            if (piece == null) return;
        }

        lastTouchedItem = piece;
        if (tutorialTime && !piece.tutorialUsableItem || DragBlocked) return;
        RaiseStartPlay();
        tutorialTime = false;
        if (armed is BoostType.ExplodeArea or BoostType.Bomb && piece.currentType is not (ItemsTypes.MULTICOLOR or ItemsTypes.INGREDIENT))
        {
            PlayBooster(armed, piece.square!);
            return;
        }
        if (piece.square is not { } square || !square.CanGoOut()) return;
        held = piece;
        piece.deltaPos = Vector2.Zero;
        piece.StartDragging();
    }

    public void MouseMove(Vector2 place)
    {
        // What was pressed in time can't be swapped after it.
        if (!Now.MayMove) MouseUp(place);
        else if (held.Exists()) held.OnMouseMove(InputHandler.Instance.GetMouseDelta);
    }

    public void MouseUp(Vector2 place)
    {
        if (held.Exists()) held.dragThis = false;
        held = null;
        if (placeholder.Exists() && placeholder.square?.Item == placeholder) placeholder.DestroyBehaviour();
        placeholder = null;
    }

    /// <summary>Chooses the piece that the builder's keys change.</summary>
    public void MouseDownRight(Vector2 place)
    {
        if (GameStatus is GameState.Playing or GameState.Tutorial && DebugSettings.enableHotkeys)
        {
            Object.GetOrAdd<ItemChangerTest>().item = ItemAt(place);
        }
    }

    /// <summary>An invisible piece by which a blocker can be touched; it goes with the finger.</summary>
    private Item? PlaceholderIn(Square cell)
    {
        if (!AdditionalSettings.SelectableSolidBlock) return null;
        if (cell.type is not (SquareTypes.SolidBlock or SquareTypes.ThrivingBlock or SquareTypes.SpiralBlock)) return null;
        var piece = cell.GenItem(false, ItemsTypes.NONE);
        piece?.HideSprites(true);
        return piece;
    }

    private void PlayBooster(BoostType kind, Square cell)
    {
        RaiseStartPlay();
        var sounds = SoundBase.Instance;
        sounds.PlayOneShot(kind == BoostType.Bomb ? sounds.boostColorReplace : sounds.boostBomb);
        DragBlocked = true;
        BoostAnimation.Play(kind, cell, BoosterOrder);
        ActivatedBoost = null;
    }

    // ---- the touch block

    private const double LongestBlock = 10;
    private const float UnblockAfter = 3;

    private bool dragBlocked;
    private double blockTime;
    private Routine? resetBlockCourotine;

    /// <summary>Touches wait while the board resolves. A block that nobody lifts lifts itself.</summary>
    public bool DragBlocked
    {
        get
        {
            if (dragBlocked && blockTime > 0 && GameStatus == GameState.Playing && World.Current.Clock.Time - blockTime >= LongestBlock)
            {
                DragBlocked = false;
            }
            return dragBlocked;
        }
        set
        {
            if (!value) Item.usedItem = Item.usedItemSecond = null;
            dragBlocked = value;
            blockTime = World.Current.Clock.Time;
            resetBlockCourotine?.Stop();
            resetBlockCourotine = value ? Run(ResetBlock(moveID)) : null;
        }
    }

    /// <summary>Lifts the block when the same move still holds it after a while.</summary>
    public IEnumerator ResetBlock(int moveID)
    {
        yield return Wait.Seconds(UnblockAfter);
        if (this.moveID != moveID || !dragBlocked) yield break;
        dragBlocked = false;
        Item.usedItem = Item.usedItemSecond = null;
    }
}
