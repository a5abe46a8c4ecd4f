namespace Tarnvik.Forge;

/// <summary>What lies in a cell. Fruits and birds are told apart from each other, unlike the game's kinds.</summary>
internal enum PieceKind : byte
{
    None, Plain, ColourBomb, Bear, Wrapped, VerticalStriped, HorizontalStriped, Liquorice, Cherry, Pistachio, TimeBomb, Bird,
}

/// <summary>
/// The rules of the board without its time: what a swap does is settled at once. Made for playing a level thousands of times;
/// a test holds it against the game itself.
/// </summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxLayers = 8, MaxRedraws = 40;

    public readonly BoardLayout Layout;
    public readonly RandomStream Random;
    private readonly MatchPatterns matchPatterns;
    private readonly int colourCount;

    public readonly PieceKind[] Pieces;

    /// <summary>The colour of each piece; -1 for what never matches.</summary>
    public readonly int[] PieceColours;

    /// <summary>Turns left of the time bombs.</summary>
    private readonly int[] bombTurns;

    /// <summary>Pieces that carry five seconds.</summary>
    private readonly bool[] hasTimeBonus;

    // The layers of each cell, the lowest first.
    private readonly SquareTypes[] layers;
    private readonly int[] layerAnchors, layerCounts;

    /// <summary>May pieces come in, and go out? What the top layer and the object on the cell answer.</summary>
    public readonly bool[] AcceptsPiece, ReleasesPiece;

    public readonly List<SimulatedObject> BoardObjects = [];

    /// <summary>The uppermost object on each cell.</summary>
    public readonly SimulatedObject?[] TopObjects;

    /// <summary>Chocolate, the oldest first: the order in which it tries to grow.</summary>
    private readonly List<int> chocolateCells = [];

    private readonly List<int> chocolatePots = [];

    public SimulatedBoard(BoardLayout ground, LevelData level, RandomStream random, SimulatedGoals goals, bool filled = true)
    {
        Layout = ground;
        Random = random;
        Goals = goals;
        colourCount = level.colorLimit;
        matchPatterns = ground.MatchPatterns;
        var size = ground.ArraySize;
        Pieces = new PieceKind[size];
        PieceColours = new int[size];
        bombTurns = new int[size];
        hasTimeBonus = new bool[size];
        layers = new SquareTypes[size * MaxLayers];
        layerAnchors = new int[size * MaxLayers];
        layerCounts = new int[size];
        AcceptsPiece = new bool[size];
        ReleasesPiece = new bool[size];
        TopObjects = new SimulatedObject?[size];
        nextHitTimes = new float[size];
        revealedByEvent = new long[size];
        targetReservedUntil = new float[size];
        groupCells = new int[size];
        groupIds = new int[size];
        lastSpawned = new Spawners[size];
        Array.Fill(PieceColours, -1);
        isTimed = level.limitType == LIMIT.TIME;
        if (filled) Build(level);
    }

    public SimulatedGoals Goals { get; }

    /// <summary>The moves made on this level.</summary>
    public int MoveNumber { get; set; }

    public int Score { get; private set; }

    /// <summary>Seconds that pieces have granted.</summary>
    public int GrantedSeconds { get; set; }

    private readonly bool isTimed;

    private void Build(LevelData level)
    {
        foreach (var cell in Layout.Cells) AddPresetLayers(cell, Layout.DataOf(cell));
        foreach (var cell in Layout.Cells) UpdateCellAccess(cell);
        foreach (var placement in Layout.SourceData.mechanics.OrderBy(static one => one.definition!.mode == MechanicMode.CoverGrid ? one.coverLayer : 0))
        {
            if (placement.definition!.mode == MechanicMode.FallingBird) Pieces[Layout.IndexOf((placement.column, placement.row))] = PieceKind.Bird;
            else BoardObjects.Add(new SimulatedObject(this, placement, level.colorLimit));
        }
        SimulatedObject.OpenFirstLanterns(BoardObjects);
        FillCells();
        if (!level.enableMarmalade) return;
        foreach (var cell in PickPlainPieces(2)) Pieces[cell] = PieceKind.Bear;
    }

    private void AddPresetLayers(int cell, SquareBlocks record)
    {
        foreach (var layer in record.blocks)
        {
            switch (layer.squareType)
            {
                case SquareTypes.NONE or SquareTypes.EmptySquare:
                    break;
                case SquareTypes.SpiralBlock:
                    Pieces[cell] = PieceKind.Liquorice;
                    break;
                default:
                    AddLayer(cell, layer.squareType, layer.anotherSquare ? Layout.IndexOf(layer.originalPos) : cell);
                    break;
            }
        }
    }

    // ---- layers

    public SquareTypes TopLayer(int cell) => layerCounts[cell] == 0 ? SquareTypes.EmptySquare : layers[cell * MaxLayers + layerCounts[cell] - 1];

    public int LayerCount(int cell) => layerCounts[cell];

    public int CountLayers(int cell, SquareTypes kind)
    {
        var count = 0;
        for (var i = 0; i < layerCounts[cell]; i++)
        {
            if (layers[cell * MaxLayers + i] == kind) count++;
        }
        return count;
    }

    public bool HasLayer(int cell, SquareTypes kind) => CountLayers(cell, kind) > 0;

    public void AddLayer(int cell, SquareTypes kind, int anchor, bool below = false)
    {
        if (layerCounts[cell] == MaxLayers) return;
        var at = cell * MaxLayers;
        if (below)
        {
            for (var i = layerCounts[cell]; i > 0; i--) (layers[at + i], layerAnchors[at + i]) = (layers[at + i - 1], layerAnchors[at + i - 1]);
            (layers[at], layerAnchors[at]) = (kind, anchor);
        }
        else (layers[at + layerCounts[cell]], layerAnchors[at + layerCounts[cell]]) = (kind, anchor);
        layerCounts[cell]++;
        if (kind == SquareTypes.ThrivingBlock) chocolateCells.Add(cell);
        if (kind == SquareTypes.ChocoSpread) chocolatePots.Add(cell);
    }

    /// <summary>Takes the top layer away, from all cells over which it lies.</summary>
    private SquareTypes RemoveTopLayer(int cell)
    {
        var at = cell * MaxLayers + layerCounts[cell] - 1;
        var (kind, anchor) = (layers[at], layerAnchors[at]);
        if (kind is not (SquareTypes.BigBlock or SquareTypes.Marshmallow)) Extract(cell, layerCounts[cell] - 1);
        else
        {
            foreach (var other in Layout.Cells)
            {
                for (var i = layerCounts[other] - 1; i >= 0; i--)
                {
                    if (layers[other * MaxLayers + i] != kind || layerAnchors[other * MaxLayers + i] != anchor) continue;
                    Extract(other, i);
                    break;
                }
            }
        }
        if (kind == SquareTypes.ThrivingBlock)
        {
            chocolateCells.Remove(cell);
            wasChocolateDestroyed = true;
        }
        return kind;
    }

    private void Extract(int cell, int index)
    {
        for (var i = cell * MaxLayers + index; i < cell * MaxLayers + layerCounts[cell] - 1; i++)
        {
            layers[i] = layers[i + 1];
            layerAnchors[i] = layerAnchors[i + 1];
        }
        layerCounts[cell]--;
        UpdateCellAccess(cell);
    }

    /// <summary>Reads anew what the top of the cell lets through.</summary>
    public void UpdateCellAccess(int cell)
    {
        var top = TopLayer(cell);
        var isTaken = TopObjects[cell] != null || !Layout.IsCell[cell];
        var isOpen = top is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow;
        ReleasesPiece[cell] = !isTaken && isOpen;
        AcceptsPiece[cell] = !isTaken && (isOpen || top == SquareTypes.WireBlock && !HasSolidLayer(cell));
    }

    private bool HasSolidLayer(int cell)
    {
        for (var i = 0; i < layerCounts[cell]; i++)
        {
            var layer = layers[cell * MaxLayers + i];
            if (layer is SquareTypes.SolidBlock or SquareTypes.BigBlock or SquareTypes.ThrivingBlock or SquareTypes.UndestrBlock) return true;
        }
        return false;
    }

    /// <summary>A hole for all that falls: a pot of chocolate fills its cell for good.</summary>
    public bool IsHole(int cell) => !Layout.IsCell[cell] || (layerCounts[cell] > 0 && TopLayer(cell) == SquareTypes.ChocoSpread && TopObjects[cell] == null);

    // ---- pieces

    public static bool CanMatch(PieceKind piece) => piece is PieceKind.Plain or PieceKind.Bear or PieceKind.Wrapped or PieceKind.VerticalStriped or PieceKind.HorizontalStriped or PieceKind.TimeBomb;
    public static bool IsSpecial(PieceKind piece) => piece is >= PieceKind.ColourBomb and <= PieceKind.HorizontalStriped;
    public static bool IsStriped(PieceKind piece) => piece is PieceKind.VerticalStriped or PieceKind.HorizontalStriped;
    private static bool IsDestructible(PieceKind piece) => piece is not (PieceKind.None or PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird);

    public static PieceKind ToPieceKind(ItemsTypes kind) => kind switch
    {
        ItemsTypes.NONE => PieceKind.Plain,
        ItemsTypes.MULTICOLOR => PieceKind.ColourBomb,
        ItemsTypes.MARMALADE => PieceKind.Bear,
        ItemsTypes.PACKAGE => PieceKind.Wrapped,
        ItemsTypes.VERTICAL_STRIPED => PieceKind.VerticalStriped,
        ItemsTypes.HORIZONTAL_STRIPED => PieceKind.HorizontalStriped,
        ItemsTypes.SPIRAL => PieceKind.Liquorice,
        ItemsTypes.TimeBomb => PieceKind.TimeBomb,
        _ => PieceKind.Cherry,
    };

    public void PutPiece(int cell, PieceKind piece, int colour, int fuse = 0)
    {
        Pieces[cell] = piece;
        PieceColours[cell] = CanMatch(piece) ? colour : -1;
        bombTurns[cell] = piece == PieceKind.TimeBomb ? Math.Max(fuse, MinBombTurns) : 0;
        hasTimeBonus[cell] = false;
    }

    public const int MinBombTurns = 10;

    private void PutPresetPiece(int cell, ItemForEditor preset)
    {
        var piece = preset.Item == "Ingredient2" ? PieceKind.Pistachio : ToPieceKind(preset.ItemType);
        PutPiece(cell, piece, preset.Color >= 0 ? preset.Color : DrawColour(cell), Layout.SourceData.bombTimer);
    }

    /// <summary>What the level's file puts under a cover appears with the cell.</summary>
    public void RevealPresetPiece(int cell)
    {
        if (Pieces[cell] == PieceKind.None && AcceptsPiece[cell] && Layout.DataOf(cell).item is { } preset) PutPresetPiece(cell, preset);
    }

    /// <summary>Some of the plain pieces, by chance.</summary>
    private List<int> PickPlainPieces(int most)
    {
        List<int> cells = [.. Layout.Cells.Where(cell => Pieces[cell] == PieceKind.Plain)];
        Random.Shuffle(cells);
        return cells.GetRange(0, Math.Min(most, cells.Count));
    }

    // ---- the first filling

    private void FillCells()
    {
        foreach (var cell in Layout.Cells)
        {
            if (Pieces[cell] != PieceKind.None || !AcceptsPiece[cell]) continue;
            if (Layout.DataOf(cell).item is { } preset) PutPresetPiece(cell, preset);
            else PutPiece(cell, !Layout.HasPresetFruit && ReleasesPiece[cell] ? DrawPlainOrFruit(cell) : PieceKind.Plain, DrawColour(cell));
            if (isTimed && Pieces[cell] == PieceKind.Plain && Random.Range(0, 5) == 1 && TimeBonusCount < 2) hasTimeBonus[cell] = true;
        }
        RecolourMatches();
        for (var draw = 0; draw < MaxRedraws && !HasMove(); draw++)
        {
            foreach (var cell in Layout.Cells)
            {
                if (Pieces[cell] == PieceKind.Plain && HasRandomColour(cell)) PieceColours[cell] = DrawColour(cell);
            }
            RecolourMatches();
        }
    }

    private void RecolourMatches()
    {
        for (var round = 0; round < 60; round++)
        {
            var found = FindMatches();
            if (found.Count == 0) break;
            foreach (var match in found)
            {
                var byChance = Array.FindAll(match.Cells, HasRandomColour);
                var cell = Random.Pick(byChance.Length > 0 ? byChance : match.Cells);
                PieceColours[cell] = DrawColour(cell);
            }
        }
    }

    private bool HasRandomColour(int cell) => Layout.DataOf(cell).item is not { Color: >= 0 };

    private int TimeBonusCount => hasTimeBonus.Count(static one => one);

    /// <summary>A colour that doesn't complete a line at once, as long as there is one.</summary>
    private int DrawColour(int cell, int shunned = -1)
    {
        var (choice, count) = (-1, 0);
        for (var colour = 0; colour < colourCount; colour++)
        {
            if (colour == shunned || CountInLine(cell, colour) > 1) continue;
            // Each with the same chance, without a list.
            if (Random.Range(0, ++count) == 0) choice = colour;
        }
        return choice >= 0 ? choice : Random.Range(0, colourCount);
    }

    private int CountInLine(int cell, int colour)
    {
        int Run(int side)
        {
            if (!Layout.OpenSides[cell][side]) return 0;
            var first = cell + Layout.SideOffsets[side];
            if (PieceColours[first] != colour) return 0;
            return Layout.OpenSides[first][side] && PieceColours[first + Layout.SideOffsets[side]] == colour ? 2 : 1;
        }
        return Math.Max(Run(0) + Run(1), Run(2) + Run(3));
    }
}
