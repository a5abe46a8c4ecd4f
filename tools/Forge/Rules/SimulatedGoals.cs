namespace Tarnvik.Forge;

/// <summary>The goals of a level, and how much of each is left in a simulated game.</summary>
internal sealed class SimulatedGoals
{
    private sealed class PieceGoal(string name, int count)
    {
        public readonly string GoalName = name;
        public int Remaining = count;
    }

    /// <summary>For each colour of sweets, the name of its collection goal. The index is the number of the colour.</summary>
    public static readonly string[] ColourGoalNames = ["Hearts", "StarSweets", "Clovers", "Gems", "Drops", "Oranges"];

    private readonly LevelData level;

    /// <summary>
    /// Goals that require the player to collect pieces, such as 20 cherries. A level can have several boards, and pieces from all of them count.
    /// </summary>
    private readonly List<PieceGoal> pieceGoals = [];

    /// <summary>For each kind of layer that the player must remove, how many are left on each board.</summary>
    private readonly Dictionary<SquareTypes, int[]> remainingLayersByKind = [];

    private readonly Dictionary<string, int[]> remainingObjectsByGoalId = [];
    private int currentBoardIndex;

    public SimulatedGoals(LevelData level)
    {
        this.level = level;
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind))
            {
                if (kind == SquareTypes.JellyBlock) HasJellyGoal = true;
                else remainingLayersByKind[kind] = [.. level.fields.Select(field => CountLayers(field, kind))];
            }
            else if (goal.targetType == "Stars") RequiredStars = goal.count;
            else pieceGoals.Add(new PieceGoal(goal.targetType, goal.count));
        }
        foreach (var goal in MechanicGoals.Summarize(level)) remainingObjectsByGoalId[goal.Id] = [.. goal.CountsByField];
        HasGoalThatNeedsExit = pieceGoals.Exists(static goal => goal.GoalName is "Cherries" or "Pistachios")
            || level.fields.Exists(static field => field.mechanics.Exists(static mechanic => CanObjectFall(mechanic.definition!)));
        HasMarshmallowGoal = remainingLayersByKind.ContainsKey(SquareTypes.Marshmallow);
    }

    public bool HasJellyGoal { get; }
    public bool HasMarshmallowGoal { get; }

    /// <summary>True if a goal requires fruit, or if the level contains birds or large animals. All of these leave the board through an exit.</summary>
    public bool HasGoalThatNeedsExit { get; }

    /// <summary>The number of stars that the player must earn. 0 if the stars aren't a goal.</summary>
    public int RequiredStars { get; }

    public int EarnedStars { get; set; }

    /// <summary>The number of cells that the player must still cover with jelly.</summary>
    public int JellyToAddOnCurrentBoard { get; set; }

    public int JellyToAddOnLaterBoards { get; private set; }

    private static bool CanObjectFall(MechanicDefinition definition) =>
        definition.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling || definition.fallsAfterRelease;

    private static int CountLayers(FieldData field, SquareTypes kind) =>
        field.levelSquares.Sum(square => square.blocks.Count(layer => layer.squareType == kind && !layer.anotherSquare));

    public void SetCurrentBoard(int boardIndex)
    {
        currentBoardIndex = boardIndex;
        JellyToAddOnLaterBoards = HasJellyGoal ? level.fields.Skip(boardIndex + 1).Sum(CountJellyToAdd) : 0;
    }

    /// <summary>Returns the number of cells that still need jelly. Cells with iron blocks don't need any.</summary>
    public static int CountJellyToAdd(FieldData field) => field.levelSquares.Count(static cell =>
        cell.Exists && !cell.blocks.Exists(static layer => layer.squareType is SquareTypes.JellyBlock or SquareTypes.UndestrBlock));

    /// <summary>Sets how much of a goal is left. Used when a simulation starts from the current state of the real game.</summary>
    public void SetRemainingCount(string name, int remaining)
    {
        if (pieceGoals.Find(goal => goal.GoalName == name) is { } goal) goal.Remaining = remaining;
        else if (Enum.TryParse<SquareTypes>(name, out var kind) && remainingLayersByKind.TryGetValue(kind, out var counts))
        {
            // The given number only includes layers on the current board. The player has finished the earlier boards, so set their numbers to 0.
            Array.Clear(counts, 0, currentBoardIndex);
            counts[currentBoardIndex] = remaining;
        }
        else if (kind == SquareTypes.JellyBlock) JellyToAddOnCurrentBoard = remaining;
    }

    public void SetRemainingCount(string id, Func<int, int> getRemainingOnBoard)
    {
        if (!remainingObjectsByGoalId.TryGetValue(id, out var counts)) return;
        for (var i = 0; i < counts.Length; i++) counts[i] = getRemainingOnBoard(i);
    }

    // ---- counting what the player has achieved

    public void OnPieceDestroyed(PieceKind piece, int colour)
    {
        foreach (var goal in pieceGoals)
        {
            if (goal.Remaining > 0 && DoesPieceCountForGoal(goal.GoalName, piece, colour)) goal.Remaining--;
        }
    }

    private static bool DoesPieceCountForGoal(string goalName, PieceKind piece, int colour) => goalName switch
    {
        "Striped" => SimulatedBoard.IsStripedPiece(piece),
        "Wrapped" => piece == PieceKind.Wrapped,
        "Bears" => piece == PieceKind.Bear,
        "ColourBombs" => piece == PieceKind.ColourBomb,
        "Liquorice" => piece == PieceKind.Liquorice,
        "TimeBombs" => piece == PieceKind.TimeBomb,
        "Cherries" or "Pistachios" => false,
        _ => SimulatedBoard.CanBeMatched(piece) && colour >= 0 && ColourGoalNames[colour] == goalName,
    };

    public void OnLayerDestroyed(SquareTypes kind)
    {
        if (remainingLayersByKind.TryGetValue(kind, out var remaining) && remaining[currentBoardIndex] > 0) remaining[currentBoardIndex]--;
    }

    public void OnLayerAdded(SquareTypes kind)
    {
        if (remainingLayersByKind.TryGetValue(kind, out var remaining)) remaining[currentBoardIndex]++;
    }

    public void ReduceObjectGoal(string goalId, int amount)
    {
        if (remainingObjectsByGoalId.TryGetValue(goalId, out var remaining)) remaining[currentBoardIndex] = Math.Max(0, remaining[currentBoardIndex] - amount);
    }

    /// <summary>Counts a fruit or a bird that has reached an exit. Returns false if no goal needs the fruit, in which case it stays on the board.</summary>
    public bool TryCollectAtExit(PieceKind piece)
    {
        if (piece == PieceKind.Bird)
        {
            foreach (var (id, remaining) in remainingObjectsByGoalId)
            {
                if (id.Contains("nightingale")) remaining[currentBoardIndex] = Math.Max(0, remaining[currentBoardIndex] - 1);
            }
            return true;
        }
        if (FindFruitGoal(piece) is not { Remaining: > 0 } goal) return false;
        goal.Remaining--;
        return true;
    }

    private PieceGoal? FindFruitGoal(PieceKind piece) => pieceGoals.Find(goal => goal.GoalName == (piece == PieceKind.Cherry ? "Cherries" : "Pistachios"));

    // ---- what the goals still need

    public bool HasUnmetGoal(PieceKind piece, int colour)
    {
        foreach (var goal in pieceGoals)
        {
            if (goal.Remaining > 0 && DoesPieceCountForGoal(goal.GoalName, piece, colour)) return true;
        }
        return false;
    }

    public bool HasUnmetGoal(SquareTypes kind) => remainingLayersByKind.TryGetValue(kind, out var remaining) && remaining[currentBoardIndex] > 0;
    public bool HasUnmetGoal(string goalId) => remainingObjectsByGoalId.TryGetValue(goalId, out var remaining) && remaining[currentBoardIndex] > 0;

    // ---- new fruit

    /// <summary>Decides whether a new piece is a fruit or a normal piece. If few moves are left, fruit is more likely.</summary>
    public PieceKind ChooseFruitOrPlainPiece(SimulatedBoard board)
    {
        if (level is { generateIngredientOnlyFromSpawner: true, SpawnerExits: true }) return PieceKind.Plain;
        var openGoals = pieceGoals.FindAll(
            goal => goal.GoalName is "Cherries" or "Pistachios" && goal.Remaining > CountFruitOnBoard(board, goal) + CountInitialFruitOnLaterBoards(goal));
        if (openGoals.Count == 0) return PieceKind.Plain;
        var chosenGoal = board.Random.PickItem(openGoals);
        if (board.Random.NextInRange(0, Math.Max(0, level.limit - board.MoveNumber) / 3) != 0
            || CountFruitOnBoard(board, chosenGoal) >= MaxFruitOfSameKindOnBoard) return PieceKind.Plain;
        return GetFruitPieceKind(chosenGoal);
    }

    private const int MaxFruitOfSameKindOnBoard = 3;

    public PieceKind ChooseFruitFromSpawner(SimulatedBoard board, bool allowsCherries, bool allowsPistachios)
    {
        var possibleGoals = pieceGoals.FindAll(goal => goal.GoalName == "Cherries" && allowsCherries || goal.GoalName == "Pistachios" && allowsPistachios);
        if (possibleGoals.Count == 0) return PieceKind.Plain;
        var chosenGoal = board.Random.PickItem(possibleGoals);
        return chosenGoal.Remaining > CountFruitOnBoard(board, chosenGoal) + CountInitialFruitOnLaterBoards(chosenGoal)
            ? GetFruitPieceKind(chosenGoal)
            : PieceKind.Plain;
    }

    private static PieceKind GetFruitPieceKind(PieceGoal goal) => goal.GoalName == "Cherries" ? PieceKind.Cherry : PieceKind.Pistachio;

    private int CountInitialFruitOnLaterBoards(PieceGoal goal) => level.fields.Skip(currentBoardIndex + 1).SelectMany(static later => later.levelSquares)
        .Count(square => HasInitialFruitForGoal(square, goal));

    private static bool HasInitialFruitForGoal(SquareBlocks square, PieceGoal goal) =>
        square.item is { ItemType: ItemsTypes.INGREDIENT } presetPiece && presetPiece.Item == "Ingredient2" == (goal.GoalName == "Pistachios");

    private static int CountFruitOnBoard(SimulatedBoard board, PieceGoal goal)
    {
        var (piece, count) = (GetFruitPieceKind(goal), 0);
        foreach (var cell in board.Layout.ExistingCellIndexes)
        {
            if (board.Pieces[cell] == piece
                || (board.TopObjectByCell[cell] is { IsCover: true } && HasInitialFruitForGoal(board.Layout.GetInitialCellContent(cell), goal)))
                count++;
        }
        return count;
    }

    /// <summary>How much is left of each goal, except the goal to earn stars. The goals are always in the same order.</summary>
    public int[] RemainingCountsByGoal => [
        .. pieceGoals.Select(static goal => goal.Remaining), .. RemainingLayerAndObjectCounts.Select(static remaining => remaining.Sum()),
        JellyToAddOnCurrentBoard + JellyToAddOnLaterBoards];

    /// <summary>How many layers or objects the player must still remove: one array for each goal, with one number for each board.</summary>
    private IEnumerable<int[]> RemainingLayerAndObjectCounts => remainingLayersByKind.Values.Concat(remainingObjectsByGoalId.Values);

    // ---- whether the goals are met

    public bool AreAllGoalsMet => AreCurrentBoardGoalsMet && JellyToAddOnLaterBoards == 0
        && RemainingLayerAndObjectCounts.All(static remaining => remaining.Sum() == 0) && pieceGoals.TrueForAll(static goal => goal.Remaining == 0);

    public bool AreCurrentBoardGoalsMet => IsCurrentBoardCleared && EarnedStars >= RequiredStars;

    private bool IsCurrentBoardCleared => JellyToAddOnCurrentBoard == 0 && RemainingLayerAndObjectCounts.All(remaining => remaining[currentBoardIndex] == 0);

    /// <summary>True if the current board is cleared and no remaining goal needs its pieces.</summary>
    public bool CanOpenNextBoard(SimulatedBoard board) => IsCurrentBoardCleared && pieceGoals.TrueForAll(goal => goal.Remaining == 0 || goal.GoalName switch
    {
        "Cherries" or "Pistachios" => (board.Layout.HasInitialFruit && !board.Pieces.Any(static piece => piece is PieceKind.Cherry or PieceKind.Pistachio))
            || goal.Remaining <= CountInitialFruitOnLaterBoards(goal),
        "Striped" or "Wrapped" or "Bears" or "ColourBombs" => false,
        _ => board.Layout.SourceBoard.switchSublevelNoMatch && HasTooFewPiecesLeft(board, goal),
    });

    /// <summary>True if the remaining pieces can't contribute to the goal any more. Only valid if no new pieces fall onto the board.</summary>
    private static bool HasTooFewPiecesLeft(SimulatedBoard board, PieceGoal goal)
    {
        int[] goalPieceCells = [.. board.Layout.ExistingCellIndexes.Where(
            cell => DoesPieceCountForGoal(goal.GoalName, board.Pieces[cell], board.PieceColours[cell]))];
        return goalPieceCells.Length == 0
            || (goalPieceCells.Length < MatchFinder.MinLineLength && goalPieceCells.All(cell => board.Pieces[cell] == PieceKind.Plain)
                && !board.Pieces.Any(SimulatedBoard.IsSpecialPiece));
    }
}
