/*
 * Derives names for what a level contains from its boards, cells and goals, and answers yes-or-no
 * questions about them. FeaturesOf collects the names of a whole level: it runs the board overload
 * of FeaturesOn, which in turn runs the cell overload for each square. HasFruitSpawner and
 * IsObstructed compare the same names as plain strings, so a name changed in FeaturesOn has to
 * change there too. OutlineKeyOf stands apart and builds a text by which two boards can be
 * compared. Nothing here changes the level.
 */
namespace Tarnvik.Forge;

/// <summary>What a level holds and asks for, by the names that the road uses.</summary>
internal static class LevelContents
{
    /// <summary>Everything in it that a player has to have met.</summary>
    public static HashSet<string> FeaturesOf(LevelData level)
    {
        // The set drops repeats, so sugar on two boards counts once. A fruit goal adds its name
        // even if no such fruit lies on a board.
        HashSet<string> things = [.. level.fields.SelectMany(FeaturesOn), .. level.targets.Select(static goal => goal.targetType switch
        {
            "Cherries" => "cherry",
            "Pistachios" => "pistachio",
            _ => "",
        })];
        if (level.limitType == LIMIT.TIME) things.Add("clock");
        if (level.fields.Count > 1) things.Add("boards");
        if (IsPlayedToLimit(level)) things.Add("feast");
        // The empty name stands for "nothing to tell" in the switches above and in FeaturesOn. It
        // is taken out once here, so they needn't filter it.
        things.Remove("");
        return things;
    }

    public static bool IsPlayedToLimit(LevelData level) => level.targets.Exists(static goal => goal.NotFinishUntilMoveOut);

    /// <summary>
    /// Asks the cells directly, not the board overload, so the name of a mechanic can't be mistaken
    /// for a chute.
    /// </summary>
    public static bool HasFruitSpawner(FieldData board) => board.levelSquares.SelectMany(FeaturesOn).Contains("fruit chute");

    /// <summary>Something on its boards stops sweets or has to be broken.</summary>
    public static bool IsObstructed(LevelData level) => level.fields.Exists(static board => board.mechanics.Count > 0 || HasBombs(board)
        || board.levelSquares.SelectMany(FeaturesOn).Any(static thing => thing is "wire" or "biscuit" or "chocolate" or "pot" or "iron" or "liquorice"
            or "baklava" or "stubborn chute"));

    /// <summary>Time bombs lie there, or come.</summary>
    public static bool HasBombs(FieldData board) => Array.Exists(board.levelSquares, static square => square.item?.ItemType == ItemsTypes.TimeBomb
        || square.spawners.Exists(static chute => chute.SpawnersType == Spawners.TimeBomb || chute.SpawnersType_2 == Spawners.TimeBomb));

    /// <summary>More fruit is wanted than lies on the boards, and it comes by chance.</summary>
    public static bool DropsRandomFruit(LevelData level) =>
        !level.generateIngredientOnlyFromSpawner
        && level.targets.Where(static goal => goal.targetType is "Cherries" or "Pistachios").Sum(static goal => goal.count)
        > level.fields.Sum(static board => board.levelSquares.Count(static square => square.item?.ItemType == ItemsTypes.INGREDIENT));

    /// <summary>No new pieces come in.</summary>
    public static bool HasNoRefill(FieldData board) => !Array.Exists(board.levelSquares, static square => square.enterSquare);

    /// <summary>The goals, those of objects first.</summary>
    public static List<string> GoalNamesOf(LevelData level) =>
        [.. MechanicGoals.Summarize(level).Select(static goal => goal.Definition.name), .. level.targets.Select(static goal => goal.targetType)];

    /// <summary>Tells boards apart as the eye does: by cells, walls, doors and bends, but not by the way the whole board flows.</summary>
    public static string OutlineKeyOf(FieldData board)
    {
        // If all cells flow the same way, the direction stays out of the key, so a board that
        // flows down and its twin that flows left get the same key. With two or more directions,
        // each existing cell carries its own.
        var bends = FlowDirectionsOf(board).Count > 1;
        // The cells come as one flat list, so the width has to lead: twelve plain cells in three
        // columns would otherwise read like twelve in four.
        return $"{board.maxCols} {string.Join(' ', board.levelSquares.Select(OfCell))}";

        // On a board without bends, a cell whose wall flags are false, true, false, false gives
        // "0100", and "door0100" if it is the entrance of a teleport.
        string OfCell(SquareBlocks cell)
        {
            // Returns before direction, door and walls are read, so values left in a hole can't
            // make two equal outlines differ.
            if (!cell.Exists) return "#";
            var flow = bends ? $"{cell.direction}" : "";
            var walls = string.Concat(cell.separatorIndexes.Select(static wall => wall ? 1 : 0));
            return flow + (cell.isEnterTeleport ? "door" : "") + walls;
        }
    }

    /// <summary>
    /// Being a set, its count is the number of different directions. A board without existing cells
    /// gives an empty set, which counts as no bends.
    /// </summary>
    private static HashSet<Vector2> FlowDirectionsOf(FieldData board) => [.. FallPaths.ExistingCells(board).Select(cell => board[cell].direction)];

    /// <summary>
    /// Names may repeat or be empty, so callers have to put them in a set or look for a certain
    /// name.
    /// </summary>
    private static IEnumerable<string> FeaturesOn(FieldData board)
    {
        var flows = FlowDirectionsOf(board);
        // Left and right share one name, and flow straight down gets none. A board with cells that
        // flow left and cells that flow up gives both "wind" and "rising".
        if (flows.Contains(Directions.Left) || flows.Contains(Directions.Right)) yield return "wind";
        if (flows.Contains(Directions.Up)) yield return "rising";
        if (board.switchSublevelNoMatch) yield return "oneway";
        if (board.mechanics.Exists(static one => one.coverLayer > 1)) yield return "nested cloths";
        // Each mechanic must have a definition by now, since its name is read without a check.
        foreach (var thing in board.mechanics.Select(static one => one.definition!.name).Concat(board.levelSquares.SelectMany(FeaturesOn))) yield return thing;
    }

    private static IEnumerable<string> FeaturesOn(SquareBlocks square)
    {
        if (square.isEnterTeleport) yield return "teleports";
        if (square.separatorIndexes.Contains(true)) yield return "walls";
        // A square without an item falls to the last case as well, because null matches none of
        // the named types.
        yield return square.item?.ItemType switch { ItemsTypes.SPIRAL => "liquorice", ItemsTypes.TimeBomb => "bomb", _ => "" };
        foreach (var chute in square.spawners)
        {
            // A spawner type that isn't listed counts as generous, which IsObstructed doesn't
            // treat as an obstacle; a stubborn one it does.
            yield return chute.SpawnersType switch
            {
                Spawners.Ingredient => "fruit chute",
                Spawners.SpiralBlock or Spawners.TimeBomb => "stubborn chute",
                _ => "generous chute",
            };
        }
        foreach (var layer in square.blocks)
        {
            // Each layer is named by itself, so sugar and wire on one square give both names.
            // Liquorice can come from here or from the item above. A layer type without a case
            // gives the empty name and so stays out of FeaturesOf until it is added.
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
