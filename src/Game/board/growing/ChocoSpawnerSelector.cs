namespace Tarnvik.Board;

/// <summary>Keeps a list of the spawners of growing blocks. Each turn, picks a random one to create a block.</summary>
public sealed class ChocoSpawnerSelector(LevelManager manager)
{
    private readonly List<ChocoSpawner> spawners = [];
    private int lastSpawnerKey;
    private int moveIdOfLastChoice = -1;
    private ChocoSpawner? spawnerChosenForMove;

    private IEnumerable<ChocoSpawner> SpawnersOnCurrentBoard => spawners.Where(spawner => spawner.Exists() && spawner.field == manager.field);

    /// <summary>True if the current board has a spawner of growing blocks. On such a board, the blocks don't spread by themselves.</summary>
    public bool thrivingBlockMachine => SpawnersOnCurrentBoard.Any();

    public string SubScribeChocoSpread(ChocoSpawner spawner)
    {
        spawners.Add(spawner);
        return $"{++lastSpawnerKey}";
    }

    public void UnSubscribeChocoSpread(string key) => spawners.RemoveAll(spawner => spawner.SpawnerKey == key);

    /// <summary>True if this spawner may create a block in the current move. One random spawner is chosen for each move.</summary>
    public bool IsChosenToSpawnThisMove(ChocoSpawner spawner)
    {
        if (moveIdOfLastChoice != manager.moveID || !spawnerChosenForMove.Exists()) GenerateRandom();
        return spawnerChosenForMove == spawner;
    }

    private void GenerateRandom()
    {
        moveIdOfLastChoice = manager.moveID;
        ChocoSpawner[] activeSpawners = [.. SpawnersOnCurrentBoard];
        spawnerChosenForMove = activeSpawners.Length == 0 ? null : World.Current.GameplayRandom.PickItem(activeSpawners);
    }
}
