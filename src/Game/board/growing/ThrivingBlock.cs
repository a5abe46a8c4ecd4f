namespace Tarnvik.Board;

/// <summary>A growing block: a layer that spreads over the board. One block is added after each move in which no growing block was destroyed.</summary>
public sealed class ThrivingBlock : Square
{
    private int lastMoveID = -1;

    /// <summary>The spawner that created this block. Null if the block comes from the level file or grew from another block.</summary>
    public ChocoSpawner? SourceSpawner { get; set; }

    protected override void OnEnabled() => LevelManager.OnTurnEnd += GrowBlockAtTurnEnd;

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= GrowBlockAtTurnEnd;
        base.OnDisabled();
        SourceSpawner?.SpawnedBlocks.Remove(this);
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || field == null || field != manager.field) return;
        field.GrowingBlocks.LastMoveIDWithBlockDestruction = manager.moveID;
    }

    private void GrowBlockAtTurnEnd()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || field == null || field != manager.field
            || manager.ChocoSpawnerRegistry.thrivingBlockMachine) return;
        if (lastMoveID == manager.moveID || BlockGrowth.IsLayerCoveredByObject(this)) return;
        lastMoveID = manager.moveID;
        var growingBlocks = field.GrowingBlocks;
        if (growingBlocks.LastMoveIDWithBlockDestruction == manager.moveID) return;
        if (growingBlocks.LastMoveIDWithBlockGrowth == manager.moveID) return;
        if (BlockGrowth.GrowIntoNeighbourCell(mainSquare ?? this) != null) growingBlocks.LastMoveIDWithBlockGrowth = manager.moveID;
        manager.RestartHintSearch();
    }
}
