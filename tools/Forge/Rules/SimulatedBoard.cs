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
    private const int MaxLayers = 8, MaxRecolourRounds = 40;

    public readonly SimulatedBoardLayout Layout;
    public readonly RandomStream Random;
    private readonly SimulatedMatchPatterns matchPatterns;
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
    private readonly int[] layerAnchorCells, layerCounts;

    /// <summary>May pieces come in, and go out? What the top layer and the object on the cell answer.</summary>
    public readonly bool[] CanPieceEnter, CanPieceLeave;

    public readonly List<SimulatedBoardObject> BoardObjects = [];

    /// <summary>The uppermost object on each cell.</summary>
    public readonly SimulatedBoardObject?[] TopObjectByCell;

    /// <summary>Chocolate, the oldest first: the order in which it tries to grow.</summary>
    private readonly List<int> chocolateCells = [];

    private readonly List<int> chocolatePotCells = [];

    public SimulatedBoard(SimulatedBoardLayout layout, LevelData level, RandomStream random, SimulatedGoals goals, bool shouldFill = true)
    {
        Layout = layout;
        Random = random;
        Goals = goals;
        colourCount = level.colorLimit;
        matchPatterns = layout.MatchPatterns;
        var size = layout.CellArraySize;
        Pieces = new PieceKind[size];
        PieceColours = new int[size];
        bombTurns = new int[size];
        hasTimeBonus = new bool[size];
        layers = new SquareTypes[size * MaxLayers];
        layerAnchorCells = new int[size * MaxLayers];
        layerCounts = new int[size];
        CanPieceEnter = new bool[size];
        CanPieceLeave = new bool[size];
        TopObjectByCell = new SimulatedBoardObject?[size];
        nextAllowedHitTimes = new float[size];
        revealingHitIds = new long[size];
        bearTargetReservedUntil = new float[size];
        colourGroupCells = new int[size];
        colourGroupIds = new int[size];
        lastSpawnedKinds = new Spawners[size];
        Array.Fill(PieceColours, -1);
        isTimeLimited = level.limitType == LIMIT.TIME;
        if (shouldFill) Build(level);
    }

    public SimulatedGoals Goals { get; }

    /// <summary>The moves made on this level.</summary>
    public int MoveNumber { get; set; }

    public int Score { get; private set; }

    /// <summary>Seconds that pieces have granted.</summary>
    public int BonusSeconds { get; set; }

    private readonly bool isTimeLimited;

    private void Build(LevelData level)
    {
        foreach (var cell in Layout.CellIndexes) AddPresetLayers(cell, Layout.GetCellData(cell));
        foreach (var cell in Layout.CellIndexes) UpdateCellAccess(cell);
        foreach (var placement in Layout.SourceBoard.mechanics.OrderBy(static mechanic => mechanic.definition!.mode == MechanicMode.CoverGrid ? mechanic.coverLayer : 0))
        {
            if (placement.definition!.mode == MechanicMode.FallingBird) Pieces[Layout.GetCellIndex((placement.column, placement.row))] = PieceKind.Bird;
            else BoardObjects.Add(new SimulatedBoardObject(this, placement, level.colorLimit));
        }
        SimulatedBoardObject.UnlockFirstLanterns(BoardObjects);
        FillEmptyCells();
        if (!level.enableMarmalade) return;
        foreach (var cell in PickPlainPieces(2)) Pieces[cell] = PieceKind.Bear;
    }

    private void AddPresetLayers(int cell, SquareBlocks cellData)
    {
        foreach (var layer in cellData.blocks)
        {
            switch (layer.squareType)
            {
                case SquareTypes.NONE or SquareTypes.EmptySquare:
                    break;
                case SquareTypes.SpiralBlock:
                    Pieces[cell] = PieceKind.Liquorice;
                    break;
                default:
                    AddLayer(cell, layer.squareType, layer.anotherSquare ? Layout.GetCellIndex(layer.originalPos) : cell);
                    break;
            }
        }
    }

    // ---- layers

    public SquareTypes GetTopLayer(int cell) => layerCounts[cell] == 0 ? SquareTypes.EmptySquare : layers[cell * MaxLayers + layerCounts[cell] - 1];

    public int GetLayerCount(int cell) => layerCounts[cell];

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

    public void AddLayer(int cell, SquareTypes kind, int anchorCell, bool atBottom = false)
    {
        if (layerCounts[cell] == MaxLayers) return;
        var firstLayerIndex = cell * MaxLayers;
        if (atBottom)
        {
            for (var i = layerCounts[cell]; i > 0; i--) (layers[firstLayerIndex + i], layerAnchorCells[firstLayerIndex + i]) = (layers[firstLayerIndex + i - 1], layerAnchorCells[firstLayerIndex + i - 1]);
            (layers[firstLayerIndex], layerAnchorCells[firstLayerIndex]) = (kind, anchorCell);
        }
        else (layers[firstLayerIndex + layerCounts[cell]], layerAnchorCells[firstLayerIndex + layerCounts[cell]]) = (kind, anchorCell);
        layerCounts[cell]++;
        if (kind == SquareTypes.ThrivingBlock) chocolateCells.Add(cell);
        if (kind == SquareTypes.ChocoSpread) chocolatePotCells.Add(cell);
    }

    /// <summary>Takes the top layer away, from all cells over which it lies.</summary>
    private SquareTypes RemoveTopLayer(int cell)
    {
        var layerIndex = cell * MaxLayers + layerCounts[cell] - 1;
        var (kind, anchorCell) = (layers[layerIndex], layerAnchorCells[layerIndex]);
        if (kind is not (SquareTypes.BigBlock or SquareTypes.Marshmallow)) Extract(cell, layerCounts[cell] - 1);
        else
        {
            foreach (var other in Layout.CellIndexes)
            {
                for (var i = layerCounts[other] - 1; i >= 0; i--)
                {
                    if (layers[other * MaxLayers + i] != kind || layerAnchorCells[other * MaxLayers + i] != anchorCell) continue;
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

    private void Extract(int cell, int layerIndex)
    {
        for (var i = cell * MaxLayers + layerIndex; i < cell * MaxLayers + layerCounts[cell] - 1; i++)
        {
            layers[i] = layers[i + 1];
            layerAnchorCells[i] = layerAnchorCells[i + 1];
        }
        layerCounts[cell]--;
        UpdateCellAccess(cell);
    }

    /// <summary>Reads anew what the top of the cell lets through.</summary>
    public void UpdateCellAccess(int cell)
    {
        var top = GetTopLayer(cell);
        var isTaken = TopObjectByCell[cell] != null || !Layout.IsCell[cell];
        var isOpen = top is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow;
        CanPieceLeave[cell] = !isTaken && isOpen;
        CanPieceEnter[cell] = !isTaken && (isOpen || top == SquareTypes.WireBlock && !HasSolidLayer(cell));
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
    public bool IsHole(int cell) => !Layout.IsCell[cell] || (layerCounts[cell] > 0 && GetTopLayer(cell) == SquareTypes.ChocoSpread && TopObjectByCell[cell] == null);

    // ---- pieces

    public static bool CanBeMatched(PieceKind piece) => piece is PieceKind.Plain or PieceKind.Bear or PieceKind.Wrapped or PieceKind.VerticalStriped or PieceKind.HorizontalStriped or PieceKind.TimeBomb;
    public static bool IsSpecialPiece(PieceKind piece) => piece is >= PieceKind.ColourBomb and <= PieceKind.HorizontalStriped;
    public static bool IsStripedPiece(PieceKind piece) => piece is PieceKind.VerticalStriped or PieceKind.HorizontalStriped;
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

    public void PutPiece(int cell, PieceKind piece, int colour, int turnsLeft = 0)
    {
        Pieces[cell] = piece;
        PieceColours[cell] = CanBeMatched(piece) ? colour : -1;
        bombTurns[cell] = piece == PieceKind.TimeBomb ? Math.Max(turnsLeft, MinBombTurns) : 0;
        hasTimeBonus[cell] = false;
    }

    public const int MinBombTurns = 10;

    private void PutPresetPiece(int cell, ItemForEditor preset)
    {
        var piece = preset.Item == "Ingredient2" ? PieceKind.Pistachio : ToPieceKind(preset.ItemType);
        PutPiece(cell, piece, preset.Color >= 0 ? preset.Color : ChooseRandomColour(cell), Layout.SourceBoard.bombTimer);
    }

    /// <summary>What the level's file puts under a cover appears with the cell.</summary>
    public void RevealPresetPiece(int cell)
    {
        if (Pieces[cell] == PieceKind.None && CanPieceEnter[cell] && Layout.GetCellData(cell).item is { } preset) PutPresetPiece(cell, preset);
    }

    /// <summary>Some of the plain pieces, by chance.</summary>
    private List<int> PickPlainPieces(int maxCount)
    {
        List<int> cells = [.. Layout.CellIndexes.Where(cell => Pieces[cell] == PieceKind.Plain)];
        Random.Shuffle(cells);
        return cells.GetRange(0, Math.Min(maxCount, cells.Count));
    }

    // ---- the first filling

    private void FillEmptyCells()
    {
        foreach (var cell in Layout.CellIndexes)
        {
            if (Pieces[cell] != PieceKind.None || !CanPieceEnter[cell]) continue;
            if (Layout.GetCellData(cell).item is { } preset) PutPresetPiece(cell, preset);
            else PutPiece(cell, !Layout.HasPresetFruit && CanPieceLeave[cell] ? ChoosePlainPieceOrFruit(cell) : PieceKind.Plain, ChooseRandomColour(cell));
            if (isTimeLimited && Pieces[cell] == PieceKind.Plain && Random.NextInRange(0, 5) == 1 && TimeBonusPieceCount < 2) hasTimeBonus[cell] = true;
        }
        RecolourMatches();
        for (var draw = 0; draw < MaxRecolourRounds && !HasPossibleMove(); draw++)
        {
            foreach (var cell in Layout.CellIndexes)
            {
                if (Pieces[cell] == PieceKind.Plain && IsColourChosenRandomly(cell)) PieceColours[cell] = ChooseRandomColour(cell);
            }
            RecolourMatches();
        }
    }

    private void RecolourMatches()
    {
        for (var round = 0; round < 60; round++)
        {
            var matches = FindMatches();
            if (matches.Count == 0) break;
            foreach (var match in matches)
            {
                var randomlyColouredCells = Array.FindAll(match.Cells, IsColourChosenRandomly);
                var cell = Random.PickItem(randomlyColouredCells.Length > 0 ? randomlyColouredCells : match.Cells);
                PieceColours[cell] = ChooseRandomColour(cell);
            }
        }
    }

    private bool IsColourChosenRandomly(int cell) => Layout.GetCellData(cell).item is not { Color: >= 0 };

    private int TimeBonusPieceCount => hasTimeBonus.Count(static bonu => bonu);

    /// <summary>A colour that doesn't complete a line at once, as long as there is one.</summary>
    private int ChooseRandomColour(int cell, int excludedColour = -1)
    {
        var (choice, count) = (-1, 0);
        for (var colour = 0; colour < colourCount; colour++)
        {
            if (colour == excludedColour || CountColourInLine(cell, colour) > 1) continue;
            // Each with the same chance, without a list.
            if (Random.NextInRange(0, ++count) == 0) choice = colour;
        }
        return choice >= 0 ? choice : Random.NextInRange(0, colourCount);
    }

    private int CountColourInLine(int cell, int colour)
    {
        int CountTowards(int side)
        {
            if (!Layout.IsSideOpenByCell[cell][side]) return 0;
            var first = cell + Layout.NeighbourIndexOffsets[side];
            if (PieceColours[first] != colour) return 0;
            return Layout.IsSideOpenByCell[first][side] && PieceColours[first + Layout.NeighbourIndexOffsets[side]] == colour ? 2 : 1;
        }
        return Math.Max(CountTowards(0) + CountTowards(1), CountTowards(2) + CountTowards(3));
    }
}
