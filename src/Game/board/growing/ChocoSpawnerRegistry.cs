namespace Tarnvik.Board;

/// <summary>Keeps a list of the spawners of growing blocks. Each turn, picks a random one to create a block.</summary>
public sealed class ChocoSpawnerRegistry(LevelManager manager)
{
    private readonly List<ChocoSpawner> spawners = [];
    private int lastSpawnerKey;
    private int spawnerChosenInMoveID = -1;
    private ChocoSpawner? chosenSpawner;

    private IEnumerable<ChocoSpawner> SpawnersOnCurrentBoard => spawners.Where(spawner => spawner.Exists() && spawner.field == manager.field);

    /// <summary>True if the current board has a spawner of growing blocks. The blocks then don't grow by themselves.</summary>
    public bool thrivingBlockMachine => SpawnersOnCurrentBoard.Any();

    public string SubScribeChocoSpread(ChocoSpawner spawner)
    {
        spawners.Add(spawner);
        return $"{++lastSpawnerKey}";
    }

    public void UnSubscribeChocoSpread(string key) => spawners.RemoveAll(spawner => spawner.SpawnerKey == key);

    /// <summary>True if this spawner may create a block in the current move. For each move, one spawner is chosen at random.</summary>
    public bool IsChosenThisMove(ChocoSpawner spawner)
    {
        if (spawnerChosenInMoveID != manager.moveID || !chosenSpawner.Exists()) GenerateRandom();
        return chosenSpawner == spawner;
    }

    private void GenerateRandom()
    {
        spawnerChosenInMoveID = manager.moveID;
        ChocoSpawner[] activeSpawners = [.. SpawnersOnCurrentBoard];
        chosenSpawner = activeSpawners.Length == 0 ? null : World.Current.GameplayRandom.PickItem(activeSpawners);
    }
}
