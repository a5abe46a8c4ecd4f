namespace Tarnvik.Board;

/// <summary>
/// A pot that spawns growing blocks, which spread over the board cell by cell. After each turn that destroys no growing block, one random pot creates a block.
/// </summary>
public sealed class ChocoSpawner : Square
{
    private int lastMoveID = -1;

    /// <summary>Identifies this spawner. No other spawner in the same level gets the same key, even after this one is destroyed.</summary>
    public string SpawnerKey { get; private set; } = "";

    /// <summary>The growing blocks that this spawner has created and that still exist, oldest first.</summary>
    internal List<ThrivingBlock> SpawnedBlocks { get; } = [];

    /// <summary>The cell of the growing block that this spawner created last, or last tried to grow from. Null before the first block.</summary>
    public Square? NeghborSquare { get; private set; }

    protected override void OnEnabled()
    {
        if (mainRenderer != null) mainRenderer.OrderInLayer = 5;
        NeghborSquare = null;
        if (LevelManager.THIS.NullIfDestroyed() is { } manager) SpawnerKey = manager.ChocoSpawnerRegistry.SubScribeChocoSpread(this);
        LevelManager.OnTurnEnd += GrowBlockAtTurnEnd;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= GrowBlockAtTurnEnd;
        base.OnDisabled();
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager) return;
        manager.ChocoSpawnerRegistry.UnSubscribeChocoSpread(SpawnerKey);
        if (field != null) field.GrowingBlocks.LastMoveIDWithBlockDestruction = manager.moveID;
    }

    private void GrowBlockAtTurnEnd()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || field == null || field != manager.field) return;
        if (!manager.ChocoSpawnerRegistry.IsChosenToSpawnThisMove(this) || lastMoveID == manager.moveID || BlockGrowth.IsLayerCoveredByObject(this)) return;
        lastMoveID = manager.moveID;
        if (field.GrowingBlocks.LastMoveIDWithBlockDestruction == manager.moveID) return;

        if (BlockGrowth.GrowIntoNeighbourCell(FindCellToGrowFrom()) is not { } block) return;
        block.SourceSpawner = this;
        SpawnedBlocks.Add(block);
        NeghborSquare = block.mainSquare;
    }

    private Square FindCellToGrowFrom()
    {
        if (NeghborSquare == null || SpawnedBlocks.Count == 0) return mainSquare ?? this;
        if (SpawnedBlocks.FindLast(HasSpaceToGrow) is { } last) return NeghborSquare = last.mainSquare!;
        Log.Info("Got Null");
        return NeghborSquare;
    }

    private static bool HasSpaceToGrow(ThrivingBlock block) =>
        block.mainSquare!.GetAllNeghborsCross().Exists(static cell => BlockGrowth.CanGrowOverPiece(cell.Item));
}
