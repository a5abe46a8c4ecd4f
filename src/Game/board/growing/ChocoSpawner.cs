namespace Tarnvik.Board;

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
        if (LevelManager.THIS.Live() is { } manager) SpawnerKey = manager.Pots.SubScribeChocoSpread(this);
        LevelManager.OnTurnEnd += TurnEnd;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= TurnEnd;
        base.OnDisabled();
        if (LevelManager.THIS.Live() is not { } manager) return;
        manager.Pots.UnSubscribeChocoSpread(SpawnerKey);
        if (field != null) field.Growth.DestroyedMove = manager.moveID;
    }

    private void TurnEnd()
    {
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field) return;
        if (!manager.Pots.IsDrawn(this) || lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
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
