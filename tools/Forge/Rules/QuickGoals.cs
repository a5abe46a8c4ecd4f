namespace Tarnvik.Forge;

/// <summary>What a level asks for, and how much of it is left.</summary>
internal sealed class QuickGoals
{
    private sealed class Goal(string name, int count)
    {
        public readonly string Name = name;
        public int Count = count;
    }

    /// <summary>The goals that ask for a colour, in the order of the colours.</summary>
    public static readonly string[] Colours = ["Hearts", "StarSweets", "Clovers", "Gems", "Drops", "Oranges"];

    private readonly LevelData level;

    /// <summary>Those that count down whatever board is played.</summary>
    private readonly List<Goal> counted = [];

    /// <summary>Layers that lie on the boards, by board.</summary>
    private readonly Dictionary<SquareTypes, int[]> layers = [];

    private readonly Dictionary<string, int[]> objects = [];
    private int board;

    public QuickGoals(LevelData level)
    {
        this.level = level;
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind))
            {
                if (kind == SquareTypes.JellyBlock) Jelly = true;
                else layers[kind] = [.. level.fields.Select(field => CountOf(field, kind))];
            }
            else if (goal.targetType == "Stars") Stars = goal.count;
            else counted.Add(new Goal(goal.targetType, goal.count));
        }
        foreach (var goal in MechanicGoals.Summarize(level)) objects[goal.Id] = [.. goal.CountsByField];
        Falling = counted.Exists(static goal => goal.Name is "Cherries" or "Pistachios")
            || level.fields.Exists(static field => field.mechanics.Exists(static one => Falls(one.definition!)));
        Marshmallows = layers.ContainsKey(SquareTypes.Marshmallow);
    }

    public bool Jelly { get; }
    public bool Marshmallows { get; }

    /// <summary>Something has to leave through an exit.</summary>
    public bool Falling { get; }

    /// <summary>The stars to earn; 0 when they are no goal.</summary>
    public int Stars { get; }

    public int StarsEarned { get; set; }

    /// <summary>Cells that jelly doesn't cover yet on the board that is played, and on those to come.</summary>
    public int Bare { get; set; }

    public int BareLater { get; private set; }

    private static bool Falls(MechanicDefinition thing) =>
        thing.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling || thing.fallsAfterRelease;

    private static int CountOf(FieldData field, SquareTypes kind) =>
        field.levelSquares.Sum(square => square.blocks.Count(layer => layer.squareType == kind && !layer.anotherSquare));

    public void GoTo(int next)
    {
        board = next;
        BareLater = Jelly ? level.fields.Skip(next + 1).Sum(BareCells) : 0;
    }

    /// <summary>Those that the level's file has not laid jelly on, and that can carry it.</summary>
    public static int BareCells(FieldData field) => field.levelSquares.Count(static cell =>
        cell.Exists && !cell.blocks.Exists(static layer => layer.squareType is SquareTypes.JellyBlock or SquareTypes.UndestrBlock));

    /// <summary>For boards that are read from the game, which counts layers on the board that is played only.</summary>
    public void Set(string name, int left)
    {
        if (counted.Find(goal => goal.Name == name) is { } goal) goal.Count = left;
        else if (Enum.TryParse<SquareTypes>(name, out var kind) && layers.TryGetValue(kind, out var counts))
        {
            Array.Clear(counts, 0, board);
            counts[board] = left;
        }
        else if (kind == SquareTypes.JellyBlock) Bare = left;
    }

    public void Set(string id, Func<int, int> leftOnBoard)
    {
        if (!objects.TryGetValue(id, out var counts)) return;
        for (var i = 0; i < counts.Length; i++) counts[i] = leftOnBoard(i);
    }

    // ---- what counts

    public void Burst(Piece piece, int colour)
    {
        foreach (var goal in counted)
        {
            if (goal.Count > 0 && Counts(goal.Name, piece, colour)) goal.Count--;
        }
    }

    private static bool Counts(string goal, Piece piece, int colour) => goal switch
    {
        "Striped" => QuickBoard.IsStriped(piece),
        "Wrapped" => piece == Piece.Wrapped,
        "Bears" => piece == Piece.Bear,
        "ColourBombs" => piece == Piece.ColourBomb,
        "Liquorice" => piece == Piece.Liquorice,
        "TimeBombs" => piece == Piece.TimeBomb,
        "Cherries" or "Pistachios" => false,
        _ => QuickBoard.Matches(piece) && colour >= 0 && Colours[colour] == goal,
    };

    public void Broke(SquareTypes kind)
    {
        if (layers.TryGetValue(kind, out var left) && left[board] > 0) left[board]--;
    }

    public void Grew(SquareTypes kind)
    {
        if (layers.TryGetValue(kind, out var left)) left[board]++;
    }

    public void Advance(string id, int amount)
    {
        if (objects.TryGetValue(id, out var left)) left[board] = Math.Max(0, left[board] - amount);
    }

    /// <summary>A fruit or a bird stands at an exit; false when it has to stay.</summary>
    public bool Left(Piece piece)
    {
        if (piece == Piece.Bird)
        {
            foreach (var (id, left) in objects)
            {
                if (id.Contains("nightingale")) left[board] = Math.Max(0, left[board] - 1);
            }
            return true;
        }
        if (Fruit(piece) is not { Count: > 0 } goal) return false;
        goal.Count--;
        return true;
    }

    private Goal? Fruit(Piece piece) => counted.Find(goal => goal.Name == (piece == Piece.Cherry ? "Cherries" : "Pistachios"));

    // ---- what is wanted

    public bool Wants(Piece piece, int colour)
    {
        foreach (var goal in counted)
        {
            if (goal.Count > 0 && Counts(goal.Name, piece, colour)) return true;
        }
        return false;
    }

    public bool Wants(SquareTypes kind) => layers.TryGetValue(kind, out var left) && left[board] > 0;
    public bool Wants(string id) => objects.TryGetValue(id, out var left) && left[board] > 0;

    // ---- fruits to come

    /// <summary>Now and then a fruit comes instead of a plain piece, the more often the fewer moves are left.</summary>
    public Piece DropByChance(QuickBoard on)
    {
        if (level is { generateIngredientOnlyFromSpawner: true, SpawnerExits: true }) return Piece.Plain;
        var open = counted.FindAll(goal => goal.Name is "Cherries" or "Pistachios" && goal.Count > Underway(on, goal) + ToCome(goal));
        if (open.Count == 0) return Piece.Plain;
        var wanted = on.Random.Pick(open);
        if (on.Random.Range(0, Math.Max(0, level.limit - on.Move) / 3) != 0 || Underway(on, wanted) >= MostAtOnce) return Piece.Plain;
        return PieceOf(wanted);
    }

    private const int MostAtOnce = 3;

    public Piece DropFrom(QuickBoard on, bool cherries, bool pistachios)
    {
        var wanted = counted.FindAll(goal => goal.Name == "Cherries" && cherries || goal.Name == "Pistachios" && pistachios);
        if (wanted.Count == 0) return Piece.Plain;
        var one = on.Random.Pick(wanted);
        return one.Count > Underway(on, one) + ToCome(one) ? PieceOf(one) : Piece.Plain;
    }

    private static Piece PieceOf(Goal goal) => goal.Name == "Cherries" ? Piece.Cherry : Piece.Pistachio;

    private int ToCome(Goal goal) => level.fields.Skip(board + 1).SelectMany(static later => later.levelSquares)
        .Count(square => IsLaid(square, goal));

    private static bool IsLaid(SquareBlocks square, Goal goal) =>
        square.item is { ItemType: ItemsTypes.INGREDIENT } laid && laid.Item == "Ingredient2" == (goal.Name == "Pistachios");

    private static int Underway(QuickBoard on, Goal goal)
    {
        var (piece, count) = (PieceOf(goal), 0);
        foreach (var cell in on.Ground.Cells)
        {
            if (on.Pieces[cell] == piece || (on.Standing[cell] is { IsCover: true } && IsLaid(on.Ground.Record(cell), goal))) count++;
        }
        return count;
    }

    /// <summary>How much is left of each goal.</summary>
    public int[] LeftOfEach => [.. counted.Select(static goal => goal.Count), .. OnBoards.Select(static left => left.Sum()), Bare + BareLater];

    /// <summary>What is left to break on each board, of all layers and objects.</summary>
    private IEnumerable<int[]> OnBoards => layers.Values.Concat(objects.Values);

    // ---- when it is enough

    public bool IsMet => IsBoardDone && BareLater == 0
        && OnBoards.All(static left => left.Sum() == 0) && counted.TrueForAll(static goal => goal.Count == 0);

    /// <summary>Nothing is left to do on the board that is played.</summary>
    public bool IsBoardDone => IsBoardClear && StarsEarned >= Stars;

    private bool IsBoardClear => Bare == 0 && OnBoards.All(left => left[board] == 0);

    /// <summary>The level goes on to its next board.</summary>
    public bool MayGoOn(QuickBoard on) => IsBoardClear && counted.TrueForAll(goal => goal.Count == 0 || goal.Name switch
    {
        "Cherries" or "Pistachios" => (on.Ground.HasLaidFruit && !on.Pieces.Any(static piece => piece is Piece.Cherry or Piece.Pistachio))
            || goal.Count <= ToCome(goal),
        "Striped" or "Wrapped" or "Bears" or "ColourBombs" => false,
        _ => on.Ground.Data.switchSublevelNoMatch && IsSpent(on, goal),
    });

    /// <summary>Nothing comes in, and what is left of it can neither match nor be struck.</summary>
    private static bool IsSpent(QuickBoard on, Goal goal)
    {
        int[] wanted = [.. on.Ground.Cells.Where(cell => Counts(goal.Name, on.Pieces[cell], on.Colours[cell]))];
        return wanted.Length == 0
            || (wanted.Length < MatchShapes.Line && wanted.All(cell => on.Pieces[cell] == Piece.Plain) && !on.Pieces.Any(QuickBoard.IsSpecial));
    }
}
