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

    protected override void OnEnabled() => LevelManager.OnTurnEnd += GrowAtTurnEnd;

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= GrowAtTurnEnd;
        base.OnDisabled();
        SourceSpawner?.SpawnedBlocks.Remove(this);
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field) return;
        field.BlockGrowth.LastDestructionMove = manager.moveID;
    }

    private void GrowAtTurnEnd()
    {
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field || manager.ChocoSpawners.thrivingBlockMachine) return;
        if (lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
        lastMoveID = manager.moveID;
        var growth = field.BlockGrowth;
        if (growth.LastDestructionMove == manager.moveID) return;
        if (growth.LastGrowthMove == manager.moveID) return;
        if (BlockGrowth.Grow(mainSquare ?? this) != null) growth.LastGrowthMove = manager.moveID;
        manager.RestartHintSearch();
    }
}
