namespace Tarnvik.Forge;

/// <summary>Finds out what a level contains: its objects and obstacles, its goals, and the shapes of its boards.</summary>
internal static class LevelContentInspector
{
    /// <summary>Returns the names of all objects, obstacles and special rules in this level.</summary>
    public static HashSet<string> GetFeatureNames(LevelData level)
    {
        HashSet<string> featureNames = [.. level.fields.SelectMany(ListFeatureNames), .. level.targets.Select(static goal => goal.targetType switch
        {
            "Cherries" => "cherry",
            "Pistachios" => "pistachio",
            _ => "",
        })];
        if (level.limitType == LIMIT.TIME) featureNames.Add("clock");
        if (level.fields.Count > 1) featureNames.Add("boards");
        if (IsPlayedUntilMovesRunOut(level)) featureNames.Add("feast");
        featureNames.Remove("");
        return featureNames;
    }

    public static bool IsPlayedUntilMovesRunOut(LevelData level) => level.targets.Exists(static goal => goal.NotFinishUntilMoveOut);

    public static bool HasFruitSpawner(FieldData board) => board.levelSquares.SelectMany(ListFeatureNames).Contains("fruit chute");

    /// <summary>True if the boards contain obstacles, time bombs or objects such as vases. Sugar, jelly and marshmallow don't count as obstacles.</summary>
    public static bool HasObstacles(LevelData level) => level.fields.Exists(static board => board.mechanics.Count > 0 || HasTimeBombs(board)
        || board.levelSquares.SelectMany(ListFeatureNames)
            .Any(static featureName => featureName is "wire" or "biscuit" or "chocolate" or "pot" or "iron" or "liquorice"
            or "baklava" or "stubborn chute"));

    public static bool HasTimeBombs(FieldData board) => Array.Exists(board.levelSquares, static square => square.item?.ItemType == ItemsTypes.TimeBomb
        || square.spawners.Exists(static spawner => spawner.SpawnersType == Spawners.TimeBomb || spawner.SpawnersType_2 == Spawners.TimeBomb));

    /// <summary>
    /// True if the goals require more fruit than the boards have at the start, and the missing fruit falls at random instead of only from spawners.
    /// </summary>
    public static bool HasRandomFruitDrops(LevelData level) =>
        !level.generateIngredientOnlyFromSpawner
        && level.targets.Where(static goal => goal.targetType is "Cherries" or "Pistachios").Sum(static goal => goal.count)
        > level.fields.Sum(static board => board.levelSquares.Count(static square => square.item?.ItemType == ItemsTypes.INGREDIENT));

    public static bool HasNoRefill(FieldData board) => !Array.Exists(board.levelSquares, static square => square.enterSquare);

    public static List<string> GetGoalNames(LevelData level) =>
        [.. MechanicGoals.Summarize(level).Select(static goal => goal.Definition.name), .. level.targets.Select(static goal => goal.targetType)];

    /// <summary>Returns a text that is the same for all boards whose shapes look alike to players.</summary>
    public static string GetBoardShapeKey(FieldData board)
    {
        // If all pieces of a board fall in the same direction, this direction doesn't change how the board looks. So only include the directions if there are
        // several.
        var hasSeveralDirections = GetFallDirections(board).Count > 1;
        return $"{board.maxCols} {string.Join(' ', board.levelSquares.Select(GetCellKey))}";

        string GetCellKey(SquareBlocks cell)
        {
            if (!cell.Exists) return "#";
            var direction = hasSeveralDirections ? $"{cell.direction}" : "";
            var walls = string.Concat(cell.separatorIndexes.Select(static wall => wall ? 1 : 0));
            return direction + (cell.isEnterTeleport ? "door" : "") + walls;
        }
    }

    private static HashSet<Vector2> GetFallDirections(FieldData board) => [.. FallPaths.GetCellsExceptHoles(board).Select(cell => board[cell].direction)];

    private static IEnumerable<string> ListFeatureNames(FieldData board)
    {
        var fallDirections = GetFallDirections(board);
        if (fallDirections.Contains(Directions.Left) || fallDirections.Contains(Directions.Right)) yield return "wind";
        if (fallDirections.Contains(Directions.Up)) yield return "rising";
        if (board.switchSublevelNoMatch) yield return "oneway";
        if (board.mechanics.Exists(static mechanic => mechanic.coverLayer > 1)) yield return "nested cloths";
        foreach (var featureName in board.mechanics.Select(static mechanic => mechanic.definition!.name)
            .Concat(board.levelSquares.SelectMany(ListFeatureNames))) yield return featureName;
    }

    private static IEnumerable<string> ListFeatureNames(SquareBlocks square)
    {
        if (square.isEnterTeleport) yield return "teleports";
        if (square.separatorIndexes.Contains(true)) yield return "walls";
        yield return square.item?.ItemType switch { ItemsTypes.SPIRAL => "liquorice", ItemsTypes.TimeBomb => "bomb", _ => "" };
        foreach (var spawner in square.spawners)
        {
            yield return spawner.SpawnersType switch
            {
                Spawners.Ingredient => "fruit chute",
                Spawners.SpiralBlock or Spawners.TimeBomb => "stubborn chute",
                _ => "generous chute",
            };
        }
        foreach (var layer in square.blocks)
        {
            yield return layer.squareType switch
            {
                SquareTypes.SugarSquare => "sugar",
                SquareTypes.JellyBlock => "jelly",
                SquareTypes.WireBlock => "wire",
                SquareTypes.SolidBlock => "biscuit",
                SquareTypes.ThrivingBlock => "chocolate",
                SquareTypes.ChocoSpread => "pot",
                SquareTypes.UndestrBlock => "iron",
                SquareTypes.SpiralBlock => "liquorice",
                SquareTypes.BigBlock => "baklava",
                SquareTypes.Marshmallow => "marshmallow",
                _ => "",
            };
        }
    }
}
