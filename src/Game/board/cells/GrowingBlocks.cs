using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A layer of a cell that only stands there.</summary>
public sealed class SubSquare : Square;

/// <summary>What the growing blocks of one board did, by the number of the move.</summary>
internal sealed class BlockGrowth
{
    public int DestroyedMove = -1;
    public int CreatedMove = -1;

    /// <summary>
    /// Grows a block over the first plain piece around <paramref name="centre"/>; null when there is none.
    /// The piece leaves quietly: nothing falls into its place.
    /// </summary>
    public static ThrivingBlock? Grow(Square centre)
    {
        var cell = centre.GetAllNeghborsCross().Find(static cell => cell.type == SquareTypes.EmptySquare && cell.CanGoInto() && IsPlain(cell.Item));
        if (cell?.Item is not { } piece) return null;
        cell.CreateObstacle(SquareTypes.ThrivingBlock, 1);
        cell.Item = null;
        piece.square = null;
        ObjectPooler.Instance.PutBack(piece.Object);
        return cell.GetSubSquare() as ThrivingBlock;
    }

    /// <summary>Under a cover nothing can be hit, and so nothing grows from there.</summary>
    public static bool IsCovered(Square layer) => (layer.mainSquare ?? layer).Mechanic != null;

    public static bool IsPlain(Item? piece) => piece is
    {
        currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE, falling: false, needFall: false, destroying: false, ExitSwapPending73: false,
    };
}

/// <summary>
/// A layer that spreads: at the end of a move in which none of its kind was destroyed, one of them grows over a
/// neighbouring cell. Where a pot stands they leave the growing to it.
/// </summary>
public sealed class ThrivingBlock : Square
{
    private int lastMoveID = -1;

    /// <summary>The pot that made this block; null for blocks of the level's file.</summary>
    public ChocoSpawner? Pot { get; set; }

    protected override void OnEnabled() => LevelManager.OnTurnEnd += TurnEnd;

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= TurnEnd;
        base.OnDisabled();
        Pot?.Blocks.Remove(this);
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field) return;
        field.Growth.DestroyedMove = manager.moveID;
    }

    private void TurnEnd()
    {
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field || manager.thrivingBlockMachine) return;
        if (lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
        lastMoveID = manager.moveID;
        var growth = field.Growth;
        if (growth.DestroyedMove == manager.moveID) return;
        if (growth.CreatedMove == manager.moveID) return;
        if (BlockGrowth.Grow(mainSquare ?? this) != null) growth.CreatedMove = manager.moveID;
        manager.RestartHintSearch();
    }
}

/// <summary>A pot from which growing blocks spread. Of all pots of a board one acts in each turn.</summary>
public sealed class ChocoSpawner : Square
{
    private int lastMoveID = -1;

    /// <summary>Unlike that of any other pot of the level, also of those that are gone.</summary>
    public string SpawnerKey { get; private set; } = "";

    /// <summary>The blocks that this pot made, the oldest first.</summary>
    internal List<ThrivingBlock> Blocks { get; } = [];

    /// <summary>The cell around which it grew last; null before the first time.</summary>
    public Square? NeghborSquare { get; private set; }

    protected override void OnEnabled()
    {
        if (mainRenderer != null) mainRenderer.Order = 5;
        NeghborSquare = null;
        if (LevelManager.THIS.Live() is { } manager) SpawnerKey = manager.SubScribeChocoSpread(this);
        LevelManager.OnTurnEnd += TurnEnd;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= TurnEnd;
        base.OnDisabled();
        if (LevelManager.THIS.Live() is not { } manager) return;
        manager.UnSubscribeChocoSpread(SpawnerKey);
        if (field != null) field.Growth.DestroyedMove = manager.moveID;
    }

    private void TurnEnd()
    {
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field) return;
        if (!manager.IsDrawn(this) || lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
        lastMoveID = manager.moveID;
        if (field.Growth.DestroyedMove == manager.moveID) return;

        if (BlockGrowth.Grow(Centre()) is not { } block) return;
        block.Pot = this;
        Blocks.Add(block);
        NeghborSquare = block.mainSquare;
    }

    private Square Centre()
    {
        if (NeghborSquare == null || Blocks.Count == 0) return mainSquare ?? this;
        if (Blocks.FindLast(HasRoomToGrow) is { } last) return NeghborSquare = last.mainSquare!;
        Log.Info("Got Null");
        return NeghborSquare;
    }

    private static bool HasRoomToGrow(ThrivingBlock block) =>
        block.mainSquare!.GetAllNeghborsCross().Exists(static cell => BlockGrowth.IsPlain(cell.Item));
}
