namespace Tarnvik.Forge;

/// <summary>The kinds of pieces on a simulated board. Unlike <see cref="ItemsTypes"/>, they distinguish cherries, pistachios and birds.</summary>
internal enum PieceKind : byte
{
    None, Plain, ColourBomb, Bear, Wrapped, VerticalStriped, HorizontalStriped, Liquorice, Cherry, Pistachio, TimeBomb, Bird,
}

/// <summary>A board with simplified rules and without animations, on which a level can be played thousands of times to grade it.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxLayersPerCell = 8, MaxRecolourRounds = 40;

    public readonly SimulatedBoardLayout Layout;
    public readonly RandomStream Random;
    private readonly SpecialMatchPatterns matchPatterns;
    private readonly int colourCount;

    public readonly PieceKind[] Pieces;

    /// <summary>The colour of each piece. -1 for pieces that can't be matched.</summary>
    public readonly int[] PieceColours;

    private readonly int[] bombTurnsLeft;

    /// <summary>True for pieces that give the player five more seconds when they are destroyed.</summary>
    private readonly bool[] hasTimeBonus;

    // The layers in each cell, from bottom to top. A layer that covers several cells is identified by its upper left cell.
    private readonly SquareTypes[] layers;
    private readonly int[] layerAreaUpperLeftCells, layerCounts;

    /// <summary>
    /// For each cell, whether a piece can enter it, and whether a piece can leave it. Both depend on the cell's layers and on the object in the cell.
    /// </summary>
    public readonly bool[] CanPieceEnter, CanPieceLeave;

    public readonly List<SimulatedBoardObject> BoardObjects = [];

    public readonly SimulatedBoardObject?[] TopObjectByCell;

    /// <summary>
    /// The cells with chocolate, oldest first. If no chocolate pot makes new chocolate, it grows from the oldest cell that has a normal piece beside it.
    /// </summary>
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
        bombTurnsLeft = new int[size];
        hasTimeBonus = new bool[size];
        layers = new SquareTypes[size * MaxLayersPerCell];
        layerAreaUpperLeftCells = new int[size * MaxLayersPerCell];
        layerCounts = new int[size];
        CanPieceEnter = new bool[size];
        CanPieceLeave = new bool[size];
        TopObjectByCell = new SimulatedBoardObject?[size];
        nextAllowedHitTimes = new float[size];
        hitIdThatUncoveredCell = new long[size];
        bearReservationEndTimes = new float[size];
        colourGroupCells = new int[size];
        colourGroupIds = new int[size];
        lastSpawnedPieceKindByCell = new Spawners[size];
        Array.Fill(PieceColours, -1);
        isTimeLimited = level.limitType == LIMIT.TIME;
        if (shouldFill) Build(level);
    }

    public SimulatedGoals Goals { get; }

    /// <summary>The number of moves that the player has made in this level, including those on earlier boards.</summary>
    public int MoveNumber { get; set; }

    public int Score { get; private set; }

    public int BonusSeconds { get; set; }

    private readonly bool isTimeLimited;

    private void Build(LevelData level)
    {
        foreach (var cell in Layout.ExistingCellIndexes) AddPresetLayers(cell, Layout.GetInitialCellContent(cell));
        foreach (var cell in Layout.ExistingCellIndexes) UpdateWhetherPiecesCanEnterOrLeave(cell);
        foreach (var placement in Layout.SourceBoard.mechanics.OrderBy(
            static mechanic => mechanic.definition!.mode == MechanicMode.CoverGrid ? mechanic.coverLayer : 0))
        {
            if (placement.definition!.mode == MechanicMode.FallingBird) Pieces[Layout.GetCellIndex((placement.column, placement.row))] = PieceKind.Bird;
            else BoardObjects.Add(new SimulatedBoardObject(this, placement, level.colorLimit));
        }
        SimulatedBoardObject.UnlockInitialLanterns(BoardObjects);
        FillEmptyCells();
        if (!level.enableMarmalade) return;
        foreach (var cell in PickPlainPieceCells(2)) Pieces[cell] = PieceKind.Bear;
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

    public SquareTypes GetTopLayer(int cell) => layerCounts[cell] == 0 ? SquareTypes.EmptySquare : layers[cell * MaxLayersPerCell + layerCounts[cell] - 1];

    public int GetLayerCount(int cell) => layerCounts[cell];

    public int CountLayers(int cell, SquareTypes kind)
    {
        var count = 0;
        for (var i = 0; i < layerCounts[cell]; i++)
        {
            if (layers[cell * MaxLayersPerCell + i] == kind) count++;
        }
        return count;
    }

    public bool HasLayer(int cell, SquareTypes kind) => CountLayers(cell, kind) > 0;

    public void AddLayer(int cell, SquareTypes kind, int upperLeftCell, bool atBottom = false)
    {
        if (layerCounts[cell] == MaxLayersPerCell) return;
        var firstLayerIndex = cell * MaxLayersPerCell;
        if (atBottom)
        {
            for (var i = layerCounts[cell]; i > 0; i--)
                (layers[firstLayerIndex + i],
                    layerAreaUpperLeftCells[firstLayerIndex + i]) = (layers[firstLayerIndex + i - 1], layerAreaUpperLeftCells[firstLayerIndex + i - 1]);
            (layers[firstLayerIndex], layerAreaUpperLeftCells[firstLayerIndex]) = (kind, upperLeftCell);
        }
        else (layers[firstLayerIndex + layerCounts[cell]], layerAreaUpperLeftCells[firstLayerIndex + layerCounts[cell]]) = (kind, upperLeftCell);
        layerCounts[cell]++;
        if (kind == SquareTypes.ThrivingBlock) chocolateCells.Add(cell);
        if (kind == SquareTypes.ChocoSpread) chocolatePotCells.Add(cell);
    }

    /// <summary>Removes the top layer of a cell and returns its kind. A layer that covers several cells is removed from all of them.</summary>
    private SquareTypes RemoveTopLayer(int cell)
    {
        var layerIndex = cell * MaxLayersPerCell + layerCounts[cell] - 1;
        var (kind, upperLeftCell) = (layers[layerIndex], layerAreaUpperLeftCells[layerIndex]);
        if (kind is not (SquareTypes.BigBlock or SquareTypes.Marshmallow)) RemoveLayer(cell, layerCounts[cell] - 1);
        else
        {
            foreach (var other in Layout.ExistingCellIndexes)
            {
                for (var i = layerCounts[other] - 1; i >= 0; i--)
                {
                    if (layers[other * MaxLayersPerCell + i] != kind || layerAreaUpperLeftCells[other * MaxLayersPerCell + i] != upperLeftCell) continue;
                    RemoveLayer(other, i);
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

    private void RemoveLayer(int cell, int layerIndex)
    {
        for (var i = cell * MaxLayersPerCell + layerIndex; i < cell * MaxLayersPerCell + layerCounts[cell] - 1; i++)
        {
            layers[i] = layers[i + 1];
            layerAreaUpperLeftCells[i] = layerAreaUpperLeftCells[i + 1];
        }
        layerCounts[cell]--;
        UpdateWhetherPiecesCanEnterOrLeave(cell);
    }

    /// <summary>Updates whether pieces can enter and leave this cell. Must be called after its layers or its object have changed.</summary>
    public void UpdateWhetherPiecesCanEnterOrLeave(int cell)
    {
        var top = GetTopLayer(cell);
        var isTaken = TopObjectByCell[cell] != null || !Layout.IsExistingCell[cell];
        var isOpen = top is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow;
        CanPieceLeave[cell] = !isTaken && isOpen;
        CanPieceEnter[cell] = !isTaken && (isOpen || top == SquareTypes.WireBlock && !HasSolidLayer(cell));
    }

    private bool HasSolidLayer(int cell)
    {
        for (var i = 0; i < layerCounts[cell]; i++)
        {
            var layer = layers[cell * MaxLayersPerCell + i];
            if (layer is SquareTypes.SolidBlock or SquareTypes.BigBlock or SquareTypes.ThrivingBlock or SquareTypes.UndestrBlock) return true;
        }
        return false;
    }

    /// <summary>True for holes and chocolate pots. No piece can ever enter these cells, so fruit that would fall into one is collected instead.</summary>
    public bool CanNeverHoldPiece(int cell) =>
        !Layout.IsExistingCell[cell] || (layerCounts[cell] > 0 && GetTopLayer(cell) == SquareTypes.ChocoSpread && TopObjectByCell[cell] == null);

    // ---- pieces

    public static bool CanBeMatched(PieceKind piece) =>
        piece is PieceKind.Plain or PieceKind.Bear or PieceKind.Wrapped or PieceKind.VerticalStriped or PieceKind.HorizontalStriped or PieceKind.TimeBomb;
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
        bombTurnsLeft[cell] = piece == PieceKind.TimeBomb ? Math.Max(turnsLeft, MinTurnsUntilBombExplodes) : 0;
        hasTimeBonus[cell] = false;
    }

    public const int MinTurnsUntilBombExplodes = 10;

    private void PutPresetPiece(int cell, ItemForEditor preset)
    {
        var piece = preset.Item == "Ingredient2" ? PieceKind.Pistachio : ToPieceKind(preset.ItemType);
        PutPiece(cell, piece, preset.Color >= 0 ? preset.Color : ChooseRandomColour(cell), Layout.SourceBoard.bombTimer);
    }

    /// <summary>Adds the piece that the level's file has for this cell, if any. Must be called when the cover over the cell is gone.</summary>
    public void RevealPresetPiece(int cell)
    {
        if (Pieces[cell] == PieceKind.None && CanPieceEnter[cell] && Layout.GetInitialCellContent(cell).item is { } preset) PutPresetPiece(cell, preset);
    }

    private List<int> PickPlainPieceCells(int maxCount)
    {
        List<int> cells = [.. Layout.ExistingCellIndexes.Where(cell => Pieces[cell] == PieceKind.Plain)];
        Random.Shuffle(cells);
        return cells.GetRange(0, Math.Min(maxCount, cells.Count));
    }

    // ---- the pieces at the start of a board

    private void FillEmptyCells()
    {
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (Pieces[cell] != PieceKind.None || !CanPieceEnter[cell]) continue;
            if (Layout.GetInitialCellContent(cell).item is { } preset) PutPresetPiece(cell, preset);
            else PutPiece(cell, !Layout.HasInitialFruit && CanPieceLeave[cell] ? ChoosePlainPieceOrFruit(cell) : PieceKind.Plain, ChooseRandomColour(cell));
            if (isTimeLimited && Pieces[cell] == PieceKind.Plain && Random.NextInRange(0, 5) == 1 && TimeBonusPieceCount < 2) hasTimeBonus[cell] = true;
        }
        RecolourMatches();
        for (var draw = 0; draw < MaxRecolourRounds && !HasPossibleMove(); draw++)
        {
            foreach (var cell in Layout.ExistingCellIndexes)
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

    private bool IsColourChosenRandomly(int cell) => Layout.GetInitialCellContent(cell).item is not { Color: >= 0 };

    private int TimeBonusPieceCount => hasTimeBonus.Count(static hasBonus => hasBonus);

    /// <summary>Returns a random colour that doesn't complete a line of three in this cell, or any colour if there is none.</summary>
    private int ChooseRandomColour(int cell, int excludedColour = -1)
    {
        var (choice, count) = (-1, 0);
        for (var colour = 0; colour < colourCount; colour++)
        {
            if (colour == excludedColour || CountConnectedPiecesInLine(cell, colour) > 1) continue;
            // The n-th suitable colour replaces the choice with a probability of 1/n. So all suitable colours have the same chance.
            if (Random.NextInRange(0, ++count) == 0) choice = colour;
        }
        return choice >= 0 ? choice : Random.NextInRange(0, colourCount);
    }

    private int CountConnectedPiecesInLine(int cell, int colour)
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
