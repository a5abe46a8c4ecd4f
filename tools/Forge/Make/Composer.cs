namespace Tarnvik.Forge;

/// <summary>Lays a recipe out as a level. What has room in several places is placed by chance, the same way on both sides of the figure.</summary>
internal sealed partial class Composer(Figures figures, Recipe recipe, int attempt)
{
    private static readonly Dictionary<string, string> colourGoals = new()
    {
        ["hearts"] = "Hearts", ["stars"] = "StarSweets", ["clovers"] = "Clovers", ["gems"] = "Gems", ["drops"] = "Drops", ["oranges"] = "Oranges",
        ["striped"] = "Striped", ["wrapped"] = "Wrapped", ["bears"] = "Bears", ["bombs"] = "ColourBombs", ["liquorices"] = "Liquorice", ["points"] = "Stars",
    };

    private readonly RandomStream random = new((ulong)(recipe.Level * 1000 + attempt));
    private readonly LevelData level = new() { levelNum = recipe.Level, colorLimit = recipe.Colours, limit = 30, star1 = 1000, star2 = 2000, star3 = 3000 };

    private FieldData board = new();
    private Region region = null!;
    private HashSet<GridPos> taken = [];

    /// <summary>How full the level is: goals that have no number of their own are scaled by it.</summary>
    public float Amount { get; init; } = 1;

    public LevelData Compose()
    {
        foreach (var made in recipe.Boards) Lay(made);
        return level;
    }

    private void Lay(BoardRecipe made)
    {
        var figure = figures[made.Figure.Split(':')[0]];
        var flow = made.Figure.Split(':') is [_, var turned] ? turned[0] : '.';
        string[] rows = [.. figure.Rows.Select(row => row.Replace('.', flow).Replace('v', flow == '.' ? 'v' : flow))];
        board = LevelText.Parse($"moves 1\n\nboard\ncells\n{string.Join('\n', rows)}\n\n{string.Join('\n', figure.Walls)}\n", recipe.Level).fields[0];
        region = new Region(board);
        taken = [];
        level.fields.Add(board);

        // First what needs most room. Cloth comes last, for it lies over the rest.
        foreach (var thing in made.Things.OrderBy(OrderOf)) Place(thing);
        board.layers = board.levelSquares.Max(static square => square.blocks.Count);
    }

    private static int OrderOf(Ingredient thing) =>
        thing.Name.StartsWith("cover", StringComparison.Ordinal) ? 9 : thing.Name == "laid" ? 8 : thing.Name.StartsWith("chute", StringComparison.Ordinal) ? 0
        : thing.Name is "marshmallow" or "baklava" ? 2 : layerKinds.ContainsKey(thing.Name) ? 4
        : pieceKinds.ContainsKey(thing.Name) ? thing.Place.Length > 0 ? 3 : 5 : 1;

    private void Place(Ingredient thing)
    {
        if (colourGoals.TryGetValue(thing.Name, out var goal)) AddGoal(goal, thing.Words.Length > 0 ? Less(int.Parse(thing.Words[0])) : Scaled(40));
        else if (thing.Name == "jellyall") AddGoal("JellyBlock");
        else if (thing.Name == "bears!") level.enableMarmalade = true;
        else if (thing.Name == "seconds") (level.limitType, level.limit) = (LIMIT.TIME, 90);
        else if (thing.Name == "oneway") (board.noRegenLevel, board.switchSublevelNoMatch) = (true, true);
        else if (thing.Name == "feast") return;
        else if (thing.Name == "moves") level.limit = thing.Number;
        else if (thing.Name == "fuse") board.bombTimer = thing.Number;
        else if (thing.Name == "laid") LayPieces();
        else if (thing.Name.StartsWith("chute", StringComparison.Ordinal)) AddChute(thing);
        else if (layerKinds.TryGetValue(thing.Name, out var layer)) PlaceLayers(thing, layer.Kind, layer.Layers);
        else if (thing.Name is "marshmallow" or "baklava") PlaceBig(thing);
        else if (pieceKinds.TryGetValue(thing.Name, out var piece)) PlacePieces(thing, piece.Kind, piece.Template);
        else PlaceObjects(thing);
    }

    private readonly bool feast = recipe.Boards.Any(static board => board.Things.Any(static thing => thing.Name == "feast"));

    /// <summary>Something was scaled by the amount.</summary>
    public bool Scales { get; private set; }

    private int Scaled(int number)
    {
        Scales = true;
        return Math.Max(1, (int)MathF.Round(number * Amount));
    }

    /// <summary>A number of the recipe: fewer when the level takes too long, but never more.</summary>
    private int Less(int number)
    {
        if (Amount >= 1) return number;
        var less = Math.Max(1, (int)MathF.Round(number * Amount));
        // What stands in pairs goes in pairs.
        return number % 2 == 0 && less % 2 == 1 ? less + 1 : less;
    }

    private void AddGoal(string kind, int count = 0)
    {
        if (level.targets.Find(one => one.targetType == kind) is { } known) known.count += count;
        else level.targets.Add(new TargetObject { targetType = kind, count = count, NotFinishUntilMoveOut = feast });
    }
}
