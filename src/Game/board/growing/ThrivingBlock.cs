namespace Tarnvik.Board;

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
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field || manager.Pots.thrivingBlockMachine) return;
        if (lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
        lastMoveID = manager.moveID;
        var growth = field.Growth;
        if (growth.DestroyedMove == manager.moveID) return;
        if (growth.CreatedMove == manager.moveID) return;
        if (BlockGrowth.Grow(mainSquare ?? this) != null) growth.CreatedMove = manager.moveID;
        manager.RestartHintSearch();
    }
}
