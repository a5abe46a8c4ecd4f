namespace Tarnvik.Board;

/// <summary>A pot from which growing blocks spread. Of all pots of a board one acts in each turn.</summary>
public sealed class ChocoSpawner : Square
{
    private int lastMoveID = -1;

    /// <summary>Unlike that of any other pot of the level, also of those that are gone.</summary>
    public string SpawnerKey { get; private set; } = "";

    /// <summary>The blocks that this pot made, the oldest first.</summary>
    internal List<ThrivingBlock> SpawnedBlocks { get; } = [];

    /// <summary>The cell around which it grew last; null before the first time.</summary>
    public Square? NeghborSquare { get; private set; }

    protected override void OnEnabled()
    {
        if (mainRenderer != null) mainRenderer.Order = 5;
        NeghborSquare = null;
        if (LevelManager.THIS.Live() is { } manager) SpawnerKey = manager.ChocoSpawners.SubScribeChocoSpread(this);
        LevelManager.OnTurnEnd += GrowAtTurnEnd;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= GrowAtTurnEnd;
        base.OnDisabled();
        if (LevelManager.THIS.Live() is not { } manager) return;
        manager.ChocoSpawners.UnSubscribeChocoSpread(SpawnerKey);
        if (field != null) field.BlockGrowth.LastDestructionMove = manager.moveID;
    }

    private void GrowAtTurnEnd()
    {
        if (LevelManager.THIS.Live() is not { } manager || field == null || field != manager.field) return;
        if (!manager.ChocoSpawners.IsChosenThisMove(this) || lastMoveID == manager.moveID || BlockGrowth.IsCovered(this)) return;
        lastMoveID = manager.moveID;
        if (field.BlockGrowth.LastDestructionMove == manager.moveID) return;

        if (BlockGrowth.Grow(FindGrowthCentre()) is not { } block) return;
        block.SourceSpawner = this;
        SpawnedBlocks.Add(block);
        NeghborSquare = block.mainSquare;
    }

    private Square FindGrowthCentre()
    {
        if (NeghborSquare == null || SpawnedBlocks.Count == 0) return mainSquare ?? this;
        if (SpawnedBlocks.FindLast(HasRoomToGrow) is { } last) return NeghborSquare = last.mainSquare!;
        Log.Info("Got Null");
        return NeghborSquare;
    }

    private static bool HasRoomToGrow(ThrivingBlock block) =>
        block.mainSquare!.GetAllNeghborsCross().Exists(static cell => BlockGrowth.IsPlainPiece(cell.Item));
}
