/*
 * Holds one board of a level in flat arrays indexed by cell number, and sets it up for play. Build
 * stacks the layers of each cell, lays the objects over them, and only then fills the free cells
 * with pieces, because In and Out depend on both layers and objects. These two arrays are a cache:
 * Refresh works them out from the top layer and from Standing, so a change to either needs a
 * Refresh of that cell. QuickObject writes to Standing and calls back here when it gives cells
 * free. Random choices come from the one stream handed to the constructor, so the order of the
 * draws is part of the result.
 */
namespace Tarnvik.Forge;

/// <summary>What lies in a cell. Fruits and birds are told apart from each other, unlike the game's kinds.</summary>
internal enum Piece : byte
{
    /// <summary>
    /// The order matters: IsSpecial takes the range from ColourBomb to Lying, so a new kind put
    /// between them counts as special.
    /// </summary>
    None, Plain, ColourBomb, Bear, Wrapped, Upright, Lying, Liquorice, Cherry, Pistachio, TimeBomb, Bird,
}

/// <summary>
/// The rules of the board without its time: what a swap does is settled at once. Made for playing a level thousands of times;
/// a test holds it against the game itself.
/// </summary>
internal sealed partial class QuickBoard
{
    /// <summary>
    /// MostLayers is also the stride of the layer arrays: layer i of a cell lies at cell * 8 + i.
    /// MostDraws bounds the search for a first filling that has a move.
    /// </summary>
    private const int MostLayers = 8, MostDraws = 40;

    public readonly Ground Ground;
    public readonly RandomStream Random;
    private readonly Shapes shapes;
    private readonly int colours;

    public readonly Piece[] Pieces;

    /// <summary>The colour of each piece; -1 for what never matches.</summary>
    public readonly int[] Colours;

    /// <summary>Turns left of the time bombs.</summary>
    private readonly int[] fuses;

    /// <summary>Pieces that carry five seconds.</summary>
    private readonly bool[] bonus;

    // The layers of each cell, the lowest first.
    private readonly SquareTypes[] layers;
    /// <summary>
    /// The anchor is the cell a layer belongs to, by which TakeTop finds the other parts of a block
    /// that spans several cells. Entries at or above depth are leftovers and mean nothing.
    /// </summary>
    private readonly int[] anchors, depth;

    /// <summary>May pieces come in, and go out? What the top layer and the object on the cell answer.</summary>
    public readonly bool[] In, Out;

    public readonly List<QuickObject> Objects = [];

    /// <summary>The uppermost object on each cell.</summary>
    public readonly QuickObject?[] Standing;

    /// <summary>Chocolate, the oldest first: the order in which it tries to grow.</summary>
    private readonly List<int> chocolate = [];

    /// <summary>
    /// Cells that got a ChocoSpread layer, in the order in which AddLayer laid them.
    /// </summary>
    private readonly List<int> pots = [];

    public QuickBoard(Ground ground, LevelData level, RandomStream random, QuickGoals goals, bool filled = true)
    {
        Ground = ground;
        Random = random;
        Goals = goals;
        colours = level.colorLimit;
        shapes = ground.Shapes;
        var size = ground.Size;
        Pieces = new Piece[size];
        Colours = new int[size];
        fuses = new int[size];
        bonus = new bool[size];
        layers = new SquareTypes[size * MostLayers];
        anchors = new int[size * MostLayers];
        depth = new int[size];
        In = new bool[size];
        Out = new bool[size];
        Standing = new QuickObject?[size];
        hitAgain = new float[size];
        revealed = new long[size];
        claimed = new float[size];
        group = new int[size];
        groupOf = new int[size];
        lastDrop = new Spawners[size];
        // Zero is a real colour, so a cell without a piece needs -1, or InLine would count it as a
        // neighbour of colour 0.
        Array.Fill(Colours, -1);
        timed = level.limitType == LIMIT.TIME;
        // Without the filling the board has no layers, objects or pieces, and In and Out are false
        // everywhere until Refresh is called.
        if (filled) Build(level);
    }

    public QuickGoals Goals { get; }

    /// <summary>The moves made on this level.</summary>
    public int Move { get; set; }

    public int Score { get; private set; }

    /// <summary>Seconds that pieces have granted.</summary>
    public int Granted { get; set; }

    private readonly bool timed;

    private void Build(LevelData level)
    {
        // AddLayer doesn't refresh, so the cells are refreshed once all layers lie.
        foreach (var cell in Ground.Cells) Lay(cell, Ground.Record(cell));
        foreach (var cell in Ground.Cells) Refresh(cell);
        // Each object notes what stands on its cells when it is made, so covers must come after
        // the things they hide, the lower cover first. The sort is stable and keeps the level's
        // order among equals.
        foreach (var placement in Ground.Data.mechanics.OrderBy(static one => one.definition!.mode == MechanicMode.CoverGrid ? one.coverLayer : 0))
        {
            // A falling bird is a piece from the start and has no object. Fill passes over its
            // cell, as it is no longer empty.
            if (placement.definition!.mode == MechanicMode.FallingBird) Pieces[Ground.At((placement.column, placement.row))] = Piece.Bird;
            else Objects.Add(new QuickObject(this, placement, level.colorLimit));
        }
        QuickObject.OpenFirstLanterns(Objects);
        Fill();
        if (!level.enableMarmalade) return;
        // Only the kind changes, so the bears keep the colours that Fill has settled and no new
        // match arises.
        foreach (var cell in Plain(2)) Pieces[cell] = Piece.Bear;
    }

    /// <summary>
    /// Liquorice is written as a layer in the level but becomes a piece here. A part of a larger
    /// block gets the cell of its origin as anchor, any other layer its own cell.
    /// </summary>
    private void Lay(int cell, SquareBlocks record)
    {
        foreach (var layer in record.blocks)
        {
            switch (layer.squareType)
            {
                case SquareTypes.NONE or SquareTypes.EmptySquare:
                    break;
                case SquareTypes.SpiralBlock:
                    Pieces[cell] = Piece.Liquorice;
                    break;
                default:
                    AddLayer(cell, layer.squareType, layer.anotherSquare ? Ground.At(layer.originalPos) : cell);
                    break;
            }
        }
    }

    // ---- layers

    public SquareTypes Top(int cell) => depth[cell] == 0 ? SquareTypes.EmptySquare : layers[cell * MostLayers + depth[cell] - 1];

    public int Depth(int cell) => depth[cell];

    public int Count(int cell, SquareTypes kind)
    {
        var count = 0;
        for (var i = 0; i < depth[cell]; i++)
        {
            if (layers[cell * MostLayers + i] == kind) count++;
        }
        return count;
    }

    public bool Has(int cell, SquareTypes kind) => Count(cell, kind) > 0;

    /// <summary>
    /// A cell with eight layers takes no more, and the lists stay as they are. The caller has to
    /// refresh the cell.
    /// </summary>
    public void AddLayer(int cell, SquareTypes kind, int anchor, bool below = false)
    {
        if (depth[cell] == MostLayers) return;
        var at = cell * MostLayers;
        if (below)
        {
            // From the top down, so that nothing is overwritten: with three layers, 2 goes to 3, 1
            // to 2 and 0 to 1, and place 0 is free for the new one.
            for (var i = depth[cell]; i > 0; i--) (layers[at + i], anchors[at + i]) = (layers[at + i - 1], anchors[at + i - 1]);
            (layers[at], anchors[at]) = (kind, anchor);
        }
        else (layers[at + depth[cell]], anchors[at + depth[cell]]) = (kind, anchor);
        depth[cell]++;
        if (kind == SquareTypes.ThrivingBlock) chocolate.Add(cell);
        if (kind == SquareTypes.ChocoSpread) pots.Add(cell);
    }

    /// <summary>Takes the top layer away, from all cells over which it lies.</summary>
    private SquareTypes TakeTop(int cell)
    {
        // The cell must have at least one layer, otherwise this index points outside its own
        // range.
        var at = cell * MostLayers + depth[cell] - 1;
        var (kind, anchor) = (layers[at], anchors[at]);
        if (kind is not (SquareTypes.BigBlock or SquareTypes.Marshmallow)) Take(cell, depth[cell] - 1);
        else
        {
            // In each other cell the part need not be on top, so the whole stack is searched for
            // the same kind and anchor, and at most one layer is taken per cell.
            foreach (var other in Ground.Cells)
            {
                for (var i = depth[other] - 1; i >= 0; i--)
                {
                    if (layers[other * MostLayers + i] != kind || anchors[other * MostLayers + i] != anchor) continue;
                    Take(other, i);
                    break;
                }
            }
        }
        if (kind == SquareTypes.ThrivingBlock)
        {
            chocolate.Remove(cell);
            chocolateBitten = true;
        }
        return kind;
    }

    private void Take(int cell, int index)
    {
        // Closes the gap: of three layers with index 0 taken, 1 moves to 0 and 2 to 1. The anchors
        // have to move along with their layers.
        for (var i = cell * MostLayers + index; i < cell * MostLayers + depth[cell] - 1; i++)
        {
            layers[i] = layers[i + 1];
            anchors[i] = anchors[i + 1];
        }
        depth[cell]--;
        Refresh(cell);
    }

    /// <summary>Reads anew what the top of the cell lets through.</summary>
    public void Refresh(int cell)
    {
        var top = Top(cell);
        var isTaken = Standing[cell] != null || !Ground.Exists[cell];
        var isOpen = top is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow;
        Out[cell] = !isTaken && isOpen;
        // Wire on top lets a piece in but not out, and only if no solid layer lies anywhere below
        // it. An object on the cell closes both ways.
        In[cell] = !isTaken && (isOpen || top == SquareTypes.WireBlock && !HasSolid(cell));
    }

    private bool HasSolid(int cell)
    {
        for (var i = 0; i < depth[cell]; i++)
        {
            var layer = layers[cell * MostLayers + i];
            if (layer is SquareTypes.SolidBlock or SquareTypes.BigBlock or SquareTypes.ThrivingBlock or SquareTypes.UndestrBlock) return true;
        }
        return false;
    }

    /// <summary>A hole for all that falls: a pot of chocolate fills its cell for good.</summary>
    public bool IsHole(int cell) => !Ground.Exists[cell] || (depth[cell] > 0 && Top(cell) == SquareTypes.ChocoSpread && Standing[cell] == null);

    // ---- pieces

    public static bool Matches(Piece piece) => piece is Piece.Plain or Piece.Bear or Piece.Wrapped or Piece.Upright or Piece.Lying or Piece.TimeBomb;
    public static bool IsSpecial(Piece piece) => piece is >= Piece.ColourBomb and <= Piece.Lying;
    public static bool IsStriped(Piece piece) => piece is Piece.Upright or Piece.Lying;
    private static bool Burns(Piece piece) => piece is not (Piece.None or Piece.Cherry or Piece.Pistachio or Piece.Bird);

    public static Piece Of(ItemsTypes kind) => kind switch
    {
        ItemsTypes.NONE => Piece.Plain,
        ItemsTypes.MULTICOLOR => Piece.ColourBomb,
        ItemsTypes.MARMALADE => Piece.Bear,
        ItemsTypes.PACKAGE => Piece.Wrapped,
        ItemsTypes.VERTICAL_STRIPED => Piece.Upright,
        ItemsTypes.HORIZONTAL_STRIPED => Piece.Lying,
        ItemsTypes.SPIRAL => Piece.Liquorice,
        ItemsTypes.TimeBomb => Piece.TimeBomb,
        _ => Piece.Cherry,
    };

    /// <summary>
    /// Resets everything a cell knows of its piece, so no fuse or bonus is left over from the one
    /// before. A colour given for a piece that never matches is dropped. A fuse of 6 becomes 10,
    /// one of 15 stays.
    /// </summary>
    public void Put(int cell, Piece piece, int colour, int fuse = 0)
    {
        Pieces[cell] = piece;
        Colours[cell] = Matches(piece) ? colour : -1;
        fuses[cell] = piece == Piece.TimeBomb ? Math.Max(fuse, ShortestFuse) : 0;
        bonus[cell] = false;
    }

    public const int ShortestFuse = 10;

    private void PutPreset(int cell, ItemForEditor preset)
    {
        // Of turns every ingredient into a cherry, so the pistachio has to be told by its name
        // first.
        var piece = preset.Item == "Ingredient2" ? Piece.Pistachio : Of(preset.ItemType);
        // A negative colour in the preset means one by chance, and only then is a number drawn.
        Put(cell, piece, preset.Color >= 0 ? preset.Color : Draw(cell), Ground.Data.bombTimer);
    }

    /// <summary>What the level's file puts under a cover appears with the cell.</summary>
    public void ShowPreset(int cell)
    {
        if (Pieces[cell] == Piece.None && In[cell] && Ground.Record(cell).item is { } preset) PutPreset(cell, preset);
    }

    /// <summary>Some of the plain pieces, by chance.</summary>
    private List<int> Plain(int most)
    {
        // Gives fewer cells than asked for when there aren't enough plain pieces.
        List<int> cells = [.. Ground.Cells.Where(cell => Pieces[cell] == Piece.Plain)];
        Random.Shuffle(cells);
        return cells.GetRange(0, Math.Min(most, cells.Count));
    }

    // ---- the first filling

    private void Fill()
    {
        foreach (var cell in Ground.Cells)
        {
            if (Pieces[cell] != Piece.None || !In[cell]) continue;
            // A fruit may come by chance only where it can get out again, so not under wire. The
            // colour is drawn for a fruit as well, and Put drops it.
            if (Ground.Record(cell).item is { } preset) PutPreset(cell, preset);
            else Put(cell, !Ground.HasLaidFruit && Out[cell] ? PlainOrFruit(cell) : Piece.Plain, Draw(cell));
            // One plain piece in five, up to two on the board. The number is drawn before the
            // bonuses are counted, so the stream moves on even when there are two already.
            if (timed && Pieces[cell] == Piece.Plain && Random.Range(0, 5) == 1 && Bonuses < 2) bonus[cell] = true;
        }
        // Presets and later neighbours can still form lines that Draw could not foresee, so
        // matches are cleared before moves are looked for.
        RemoveMatches();
        for (var draw = 0; draw < MostDraws && !HasMove(); draw++)
        {
            foreach (var cell in Ground.Cells)
            {
                // Colours fixed by the level stay. After 40 vain tries the board is left without a
                // move, and QuickGame.Begin shuffles it.
                if (Pieces[cell] == Piece.Plain && IsByChance(cell)) Colours[cell] = Draw(cell);
            }
            RemoveMatches();
        }
    }

    private void RemoveMatches()
    {
        // A new colour can complete another match, hence the rounds; the limit ends the loop where
        // presets leave no way out.
        for (var round = 0; round < 60; round++)
        {
            var found = FindMatches();
            if (found.Count == 0) break;
            foreach (var match in found)
            {
                var byChance = Array.FindAll(match.Cells, IsByChance);
                // One cell per match is recoloured, one with a preset colour only if the match has
                // no other.
                var cell = Random.Pick(byChance.Length > 0 ? byChance : match.Cells);
                Colours[cell] = Draw(cell);
            }
        }
    }

    private bool IsByChance(int cell) => Ground.Record(cell).item is not { Color: >= 0 };

    private int Bonuses => bonus.Count(static one => one);

    /// <summary>A colour that doesn't complete a line at once, as long as there is one.</summary>
    private int Draw(int cell, int shunned = -1)
    {
        // Counts the fitting colours as it goes: the first is taken for certain, the second
        // replaces it one time in two, the third one time in three, so each of three ends with a
        // third.
        var (choice, count) = (-1, 0);
        for (var colour = 0; colour < colours; colour++)
        {
            // Two equal neighbours in a row and the cell itself would make three.
            if (colour == shunned || InLine(cell, colour) > 1) continue;
            // Each with the same chance, without a list.
            if (Random.Range(0, ++count) == 0) choice = colour;
        }
        // When no colour fits, any will do, even the shunned one.
        return choice >= 0 ? choice : Random.Range(0, colours);
    }

    /// <summary>
    /// The equal neighbours in the longer of the two directions, without the cell itself. One on
    /// each side gives 2, just like two on one side; a closed edge ends the run.
    /// </summary>
    private int InLine(int cell, int colour)
    {
        int Run(int side)
        {
            if (!Ground.Open[cell][side]) return 0;
            var first = cell + Ground.Steps[side];
            if (Colours[first] != colour) return 0;
            return Ground.Open[first][side] && Colours[first + Ground.Steps[side]] == colour ? 2 : 1;
        }
        return Math.Max(Run(0) + Run(1), Run(2) + Run(3));
    }
}
