namespace Tarnvik.Board;

/// <summary>
/// A layer that spreads: at the end of a move in which none of its kind was destroyed, one of them grows over a
/// neighbouring cell. Where a pot stands they leave the growing to it.
/// </summary>
public sealed class ThrivingBlock : Square
{
    private int lastMoveID = -1;

    /// <summary>The pot that made this block; null for blocks of the level's file.</summary>
    public ChocoSpawner? SourceSpawner { get; set; }

    protected override void OnEnabled() => LevelManager.OnTurnEnd += GrowBlockAtTurnEnd;

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= GrowBlockAtTurnEnd;
        base.OnDisabled();
        SourceSpawner?.SpawnedBlocks.Remove(this);
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || field == null || field != manager.field) return;
        field.GrowingBlocks.LastBlockDestroyedMoveID = manager.moveID;
    }

    private void GrowBlockAtTurnEnd()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || field == null || field != manager.field || manager.ChocoSpawnerRegistry.thrivingBlockMachine) return;
        if (lastMoveID == manager.moveID || GrowingBlocks.IsCoveredByMechanic(this)) return;
        lastMoveID = manager.moveID;
        var growingBlocks = field.GrowingBlocks;
        if (growingBlocks.LastBlockDestroyedMoveID == manager.moveID) return;
        if (growingBlocks.LastBlockGrownMoveID == manager.moveID) return;
        if (GrowingBlocks.GrowIntoNeighbourCell(mainSquare ?? this) != null) growingBlocks.LastBlockGrownMoveID = manager.moveID;
        manager.RestartHintSearch();
    }
}
