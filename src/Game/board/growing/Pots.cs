namespace Tarnvik.Board;

/// <summary>The pots of growing blocks and the draw that picks one of them in each turn.</summary>
public sealed class Pots(LevelManager manager)
{
    private readonly List<ChocoSpawner> all = [];
    private int lastKey;
    private int drawnInMove = -1;
    private ChocoSpawner? drawn;

    private IEnumerable<ChocoSpawner> OfBoard => all.Where(pot => pot.Exists() && pot.field == manager.field);

    /// <summary>A pot stands on the current board: growing blocks don't grow by themselves.</summary>
    public bool thrivingBlockMachine => OfBoard.Any();

    public string SubScribeChocoSpread(ChocoSpawner pot)
    {
        all.Add(pot);
        return $"{++lastKey}";
    }

    public void UnSubscribeChocoSpread(string key) => all.RemoveAll(pot => pot.SpawnerKey == key);

    /// <summary>Whether this pot's turn has come. The first that asks in a move makes the draw for all.</summary>
    public bool IsDrawn(ChocoSpawner pot)
    {
        if (drawnInMove != manager.moveID || !drawn.Exists()) GenerateRandom();
        return drawn == pot;
    }

    private void GenerateRandom()
    {
        drawnInMove = manager.moveID;
        ChocoSpawner[] live = [.. OfBoard];
        drawn = live.Length == 0 ? null : World.Current.Rules.Pick(live);
    }
}
