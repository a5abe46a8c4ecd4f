namespace Tarnvik.Board;

/// <summary>The pots of growing blocks and the draw that picks one of them in each turn.</summary>
public sealed class ChocoSpawners(LevelManager manager)
{
    private readonly List<ChocoSpawner> spawners = [];
    private int lastKey;
    private int chosenInMove = -1;
    private ChocoSpawner? chosenSpawner;

    private IEnumerable<ChocoSpawner> OnCurrentBoard => spawners.Where(pot => pot.Exists() && pot.field == manager.field);

    /// <summary>A pot stands on the current board: growing blocks don't grow by themselves.</summary>
    public bool thrivingBlockMachine => OnCurrentBoard.Any();

    public string SubScribeChocoSpread(ChocoSpawner pot)
    {
        spawners.Add(pot);
        return $"{++lastKey}";
    }

    public void UnSubscribeChocoSpread(string key) => spawners.RemoveAll(pot => pot.SpawnerKey == key);

    /// <summary>Whether this pot's turn has come. The first that asks in a move makes the draw for all.</summary>
    public bool IsChosenThisMove(ChocoSpawner pot)
    {
        if (chosenInMove != manager.moveID || !chosenSpawner.Exists()) GenerateRandom();
        return chosenSpawner == pot;
    }

    private void GenerateRandom()
    {
        chosenInMove = manager.moveID;
        ChocoSpawner[] live = [.. OnCurrentBoard];
        chosenSpawner = live.Length == 0 ? null : World.Current.GameRandom.Pick(live);
    }
}
