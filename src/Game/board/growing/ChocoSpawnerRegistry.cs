namespace Tarnvik.Board;

/// <summary>The pots of growing blocks and the draw that picks one of them in each turn.</summary>
public sealed class ChocoSpawnerRegistry(LevelManager manager)
{
    private readonly List<ChocoSpawner> spawners = [];
    private int lastSpawnerKey;
    private int lastChoiceMoveID = -1;
    private ChocoSpawner? chosenSpawner;

    private IEnumerable<ChocoSpawner> SpawnersOnCurrentBoard => spawners.Where(spawner => spawner.Exists() && spawner.field == manager.field);

    /// <summary>A pot stands on the current board: growing blocks don't grow by themselves.</summary>
    public bool thrivingBlockMachine => SpawnersOnCurrentBoard.Any();

    public string SubScribeChocoSpread(ChocoSpawner spawner)
    {
        spawners.Add(spawner);
        return $"{++lastSpawnerKey}";
    }

    public void UnSubscribeChocoSpread(string key) => spawners.RemoveAll(spawner => spawner.SpawnerKey == key);

    /// <summary>Whether this pot's turn has come. The first that asks in a move makes the draw for all.</summary>
    public bool IsChosenThisMove(ChocoSpawner spawner)
    {
        if (lastChoiceMoveID != manager.moveID || !chosenSpawner.Exists()) GenerateRandom();
        return chosenSpawner == spawner;
    }

    private void GenerateRandom()
    {
        lastChoiceMoveID = manager.moveID;
        ChocoSpawner[] activeSpawners = [.. SpawnersOnCurrentBoard];
        chosenSpawner = activeSpawners.Length == 0 ? null : World.Current.GameplayRandom.PickItem(activeSpawners);
    }
}
