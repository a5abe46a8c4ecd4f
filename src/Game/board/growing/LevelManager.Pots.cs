namespace Tarnvik.Board;

/// <summary>The pots of growing blocks and the draw that picks one of them in each turn.</summary>
public sealed partial class LevelManager
{
    private readonly List<ChocoSpawner> pots = [];
    private int lastPotKey;
    private int potsDrawnMove = -1;
    private ChocoSpawner? drawnPot;

    /// <summary>A pot stands on the current board: growing blocks don't grow by themselves.</summary>
    public bool thrivingBlockMachine => PotsOfBoard().Any();

    public string SubScribeChocoSpread(ChocoSpawner pot)
    {
        pots.Add(pot);
        return $"{++lastPotKey}";
    }

    public void UnSubscribeChocoSpread(string key) => pots.RemoveAll(pot => pot.SpawnerKey == key);

    /// <summary>Whether this pot's turn has come. The first that asks in a move makes the draw for all.</summary>
    internal bool IsDrawn(ChocoSpawner pot)
    {
        if (potsDrawnMove != moveID || !drawnPot.Exists()) GenerateRandom();
        return drawnPot == pot;
    }

    public void GenerateRandom()
    {
        potsDrawnMove = moveID;
        ChocoSpawner[] live = [.. PotsOfBoard()];
        drawnPot = live.Length == 0 ? null : World.Current.Rules.Pick(live);
    }

    private IEnumerable<ChocoSpawner> PotsOfBoard() => pots.Where(pot => pot.Exists() && pot.field == field);
}
