namespace Tarnvik.Forge;

/// <summary>What a level asks for, and how much of it is left.</summary>
internal sealed class SimulatedGoals
{
    private sealed class Goal(string name, int count)
    {
        public readonly string Name = name;
        public int Remaining = count;
    }

    /// <summary>The goals that ask for a colour, in the order of the colours.</summary>
    public static readonly string[] ColourGoalNames = ["Hearts", "StarSweets", "Clovers", "Gems", "Drops", "Oranges"];

    private readonly LevelData level;

    /// <summary>Those that count down whatever board is played.</summary>
    private readonly List<Goal> countedGoals = [];

    /// <summary>Layers that lie on the boards, by board.</summary>
    private readonly Dictionary<SquareTypes, int[]> remainingLayers = [];

    private readonly Dictionary<string, int[]> remainingObjects = [];
    private int boardIndex;

    public SimulatedGoals(LevelData level)
    {
        this.level = level;
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind))
            {
                if (kind == SquareTypes.JellyBlock) HasJellyGoal = true;
                else remainingLayers[kind] = [.. level.fields.Select(field => CountLayers(field, kind))];
            }
            else if (goal.targetType == "Stars") RequiredStars = goal.count;
            else countedGoals.Add(new Goal(goal.targetType, goal.count));
        }
        foreach (var goal in MechanicGoals.Summarize(level)) remainingObjects[goal.Id] = [.. goal.CountsByField];
        HasFallingGoal = countedGoals.Exists(static goal => goal.Name is "Cherries" or "Pistachios")
            || level.fields.Exists(static field => field.mechanics.Exists(static one => CanFall(one.definition!)));
        HasMarshmallowGoal = remainingLayers.ContainsKey(SquareTypes.Marshmallow);
    }

    public bool HasJellyGoal { get; }
    public bool HasMarshmallowGoal { get; }

    /// <summary>Something has to leave through an exit.</summary>
    public bool HasFallingGoal { get; }

    /// <summary>The stars to earn; 0 when they are no goal.</summary>
    public int RequiredStars { get; }

    public int StarsEarned { get; set; }

    /// <summary>Cells that jelly doesn't cover yet on the board that is played, and on those to come.</summary>
    public int CellsWithoutJelly { get; set; }

    public int LaterCellsWithoutJelly { get; private set; }

    private static bool CanFall(MechanicDefinition thing) =>
        thing.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling || thing.fallsAfterRelease;

    private static int CountLayers(FieldData field, SquareTypes kind) =>
        field.levelSquares.Sum(square => square.blocks.Count(layer => layer.squareType == kind && !layer.anotherSquare));

    public void StartBoard(int next)
    {
        boardIndex = next;
        LaterCellsWithoutJelly = HasJellyGoal ? level.fields.Skip(next + 1).Sum(CountCellsWithoutJelly) : 0;
    }

    /// <summary>Those that the level's file has not laid jelly on, and that can carry it.</summary>
    public static int CountCellsWithoutJelly(FieldData field) => field.levelSquares.Count(static cell =>
        cell.Exists && !cell.blocks.Exists(static layer => layer.squareType is SquareTypes.JellyBlock or SquareTypes.UndestrBlock));

    /// <summary>For boards that are read from the game, which counts layers on the board that is played only.</summary>
    public void SetRemaining(string name, int left)
    {
        if (countedGoals.Find(goal => goal.Name == name) is { } goal) goal.Remaining = left;
        else if (Enum.TryParse<SquareTypes>(name, out var kind) && remainingLayers.TryGetValue(kind, out var counts))
        {
            Array.Clear(counts, 0, boardIndex);
            counts[boardIndex] = left;
        }
        else if (kind == SquareTypes.JellyBlock) CellsWithoutJelly = left;
    }

    public void SetRemaining(string id, Func<int, int> leftOnBoard)
    {
        if (!remainingObjects.TryGetValue(id, out var counts)) return;
        for (var i = 0; i < counts.Length; i++) counts[i] = leftOnBoard(i);
    }

    // ---- what counts

    public void OnPieceDestroyed(PieceKind piece, int colour)
    {
        foreach (var goal in countedGoals)
        {
            if (goal.Remaining > 0 && CountsTowards(goal.Name, piece, colour)) goal.Remaining--;
        }
    }

    private static bool CountsTowards(string goal, PieceKind piece, int colour) => goal switch
    {
        "Striped" => SimulatedBoard.IsStriped(piece),
        "Wrapped" => piece == PieceKind.Wrapped,
        "Bears" => piece == PieceKind.Bear,
        "ColourBombs" => piece == PieceKind.ColourBomb,
        "Liquorice" => piece == PieceKind.Liquorice,
        "TimeBombs" => piece == PieceKind.TimeBomb,
        "Cherries" or "Pistachios" => false,
        _ => SimulatedBoard.CanMatch(piece) && colour >= 0 && ColourGoalNames[colour] == goal,
    };

    public void OnLayerDestroyed(SquareTypes kind)
    {
        if (remainingLayers.TryGetValue(kind, out var left) && left[boardIndex] > 0) left[boardIndex]--;
    }

    public void OnLayerGrown(SquareTypes kind)
    {
        if (remainingLayers.TryGetValue(kind, out var left)) left[boardIndex]++;
    }

    public void ReduceObjectGoal(string id, int amount)
    {
        if (remainingObjects.TryGetValue(id, out var left)) left[boardIndex] = Math.Max(0, left[boardIndex] - amount);
    }

    /// <summary>A fruit or a bird stands at an exit; false when it has to stay.</summary>
    public bool TryCollectAtExit(PieceKind piece)
    {
        if (piece == PieceKind.Bird)
        {
            foreach (var (id, left) in remainingObjects)
            {
                if (id.Contains("nightingale")) left[boardIndex] = Math.Max(0, left[boardIndex] - 1);
            }
            return true;
        }
        if (FruitGoalFor(piece) is not { Remaining: > 0 } goal) return false;
        goal.Remaining--;
        return true;
    }

    private Goal? FruitGoalFor(PieceKind piece) => countedGoals.Find(goal => goal.Name == (piece == PieceKind.Cherry ? "Cherries" : "Pistachios"));

    // ---- what is wanted

    public bool IsNeeded(PieceKind piece, int colour)
    {
        foreach (var goal in countedGoals)
        {
            if (goal.Remaining > 0 && CountsTowards(goal.Name, piece, colour)) return true;
        }
        return false;
    }

    public bool IsNeeded(SquareTypes kind) => remainingLayers.TryGetValue(kind, out var left) && left[boardIndex] > 0;
    public bool IsNeeded(string id) => remainingObjects.TryGetValue(id, out var left) && left[boardIndex] > 0;

    // ---- fruits to come

    /// <summary>Now and then a fruit comes instead of a plain piece, the more often the fewer moves are left.</summary>
    public PieceKind DrawRandomFruit(SimulatedBoard on)
    {
        if (level is { generateIngredientOnlyFromSpawner: true, SpawnerExits: true }) return PieceKind.Plain;
        var open = countedGoals.FindAll(goal => goal.Name is "Cherries" or "Pistachios" && goal.Remaining > CountFruitOnBoard(on, goal) + CountLaterPresetFruit(goal));
        if (open.Count == 0) return PieceKind.Plain;
        var wanted = on.Random.Pick(open);
        if (on.Random.Range(0, Math.Max(0, level.limit - on.MoveNumber) / 3) != 0 || CountFruitOnBoard(on, wanted) >= MaxFruitOnBoard) return PieceKind.Plain;
        return FruitPieceOf(wanted);
    }

    private const int MaxFruitOnBoard = 3;

    public PieceKind DrawSpawnedFruit(SimulatedBoard on, bool cherries, bool pistachios)
    {
        var wanted = countedGoals.FindAll(goal => goal.Name == "Cherries" && cherries || goal.Name == "Pistachios" && pistachios);
        if (wanted.Count == 0) return PieceKind.Plain;
        var one = on.Random.Pick(wanted);
        return one.Remaining > CountFruitOnBoard(on, one) + CountLaterPresetFruit(one) ? FruitPieceOf(one) : PieceKind.Plain;
    }

    private static PieceKind FruitPieceOf(Goal goal) => goal.Name == "Cherries" ? PieceKind.Cherry : PieceKind.Pistachio;

    private int CountLaterPresetFruit(Goal goal) => level.fields.Skip(boardIndex + 1).SelectMany(static later => later.levelSquares)
        .Count(square => IsPresetFruit(square, goal));

    private static bool IsPresetFruit(SquareBlocks square, Goal goal) =>
        square.item is { ItemType: ItemsTypes.INGREDIENT } laid && laid.Item == "Ingredient2" == (goal.Name == "Pistachios");

    private static int CountFruitOnBoard(SimulatedBoard on, Goal goal)
    {
        var (piece, count) = (FruitPieceOf(goal), 0);
        foreach (var cell in on.Layout.Cells)
        {
            if (on.Pieces[cell] == piece || (on.TopObjects[cell] is { IsCover: true } && IsPresetFruit(on.Layout.DataOf(cell), goal))) count++;
        }
        return count;
    }

    /// <summary>How much is left of each goal.</summary>
    public int[] RemainingCounts => [.. countedGoals.Select(static goal => goal.Remaining), .. RemainingByBoard.Select(static left => left.Sum()), CellsWithoutJelly + LaterCellsWithoutJelly];

    /// <summary>What is left to break on each board, of all layers and objects.</summary>
    private IEnumerable<int[]> RemainingByBoard => remainingLayers.Values.Concat(remainingObjects.Values);

    // ---- when it is enough

    public bool IsMet => IsBoardDone && LaterCellsWithoutJelly == 0
        && RemainingByBoard.All(static left => left.Sum() == 0) && countedGoals.TrueForAll(static goal => goal.Remaining == 0);

    /// <summary>Nothing is left to do on the board that is played.</summary>
    public bool IsBoardDone => IsBoardClear && StarsEarned >= RequiredStars;

    private bool IsBoardClear => CellsWithoutJelly == 0 && RemainingByBoard.All(left => left[boardIndex] == 0);

    /// <summary>The level goes on to its next board.</summary>
    public bool CanOpenNextBoard(SimulatedBoard on) => IsBoardClear && countedGoals.TrueForAll(goal => goal.Remaining == 0 || goal.Name switch
    {
        "Cherries" or "Pistachios" => (on.Layout.HasPresetFruit && !on.Pieces.Any(static piece => piece is PieceKind.Cherry or PieceKind.Pistachio))
            || goal.Remaining <= CountLaterPresetFruit(goal),
        "Striped" or "Wrapped" or "Bears" or "ColourBombs" => false,
        _ => on.Layout.SourceData.switchSublevelNoMatch && CanNoLongerProgress(on, goal),
    });

    /// <summary>Nothing comes in, and what is left of it can neither match nor be struck.</summary>
    private static bool CanNoLongerProgress(SimulatedBoard on, Goal goal)
    {
        int[] wanted = [.. on.Layout.Cells.Where(cell => CountsTowards(goal.Name, on.Pieces[cell], on.PieceColours[cell]))];
        return wanted.Length == 0
            || (wanted.Length < MatchFinder.MinLineLength && wanted.All(cell => on.Pieces[cell] == PieceKind.Plain) && !on.Pieces.Any(SimulatedBoard.IsSpecial));
    }
}
