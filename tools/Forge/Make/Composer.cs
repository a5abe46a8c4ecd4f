using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Forge;

/// <summary>Lays a recipe out as a level. What has room in several places is placed by chance, the same way on both sides of the figure.</summary>
internal sealed class Composer(Figures figures, Recipe recipe, int attempt)
{
    private static readonly Dictionary<string, string> colourGoals = new()
    {
        ["hearts"] = "Hearts", ["stars"] = "StarSweets", ["clovers"] = "Clovers", ["gems"] = "Gems", ["drops"] = "Drops", ["oranges"] = "Oranges",
        ["striped"] = "Striped", ["wrapped"] = "Wrapped", ["bears"] = "Bears", ["bombs"] = "ColourBombs", ["liquorices"] = "Liquorice", ["points"] = "Stars",
    };

    private static readonly Dictionary<string, (SquareTypes Kind, int Layers)> layerKinds = new()
    {
        ["sugar"] = (SquareTypes.SugarSquare, 1), ["sugar2"] = (SquareTypes.SugarSquare, 2), ["jelly"] = (SquareTypes.JellyBlock, 1),
        ["wire"] = (SquareTypes.WireBlock, 1), ["wire2"] = (SquareTypes.WireBlock, 2),
        ["biscuit"] = (SquareTypes.SolidBlock, 1), ["biscuit2"] = (SquareTypes.SolidBlock, 2), ["biscuit3"] = (SquareTypes.SolidBlock, 3),
        ["choc"] = (SquareTypes.ThrivingBlock, 1), ["pot"] = (SquareTypes.ChocoSpread, 1), ["iron"] = (SquareTypes.UndestrBlock, 1),
    };

    private static readonly Dictionary<string, (ItemsTypes Kind, string Template)> pieceKinds = new()
    {
        ["cherry"] = (ItemsTypes.INGREDIENT, "Ingredient1"), ["pistachio"] = (ItemsTypes.INGREDIENT, "Ingredient2"),
        ["bomb"] = (ItemsTypes.TimeBomb, ""), ["liquorice"] = (ItemsTypes.SPIRAL, ""),
        ["+upright"] = (ItemsTypes.VERTICAL_STRIPED, ""), ["+lying"] = (ItemsTypes.HORIZONTAL_STRIPED, ""),
        ["+wrapped"] = (ItemsTypes.PACKAGE, ""), ["+bear"] = (ItemsTypes.MARMALADE, ""), ["+colourbomb"] = (ItemsTypes.MULTICOLOR, ""),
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

    // ---- single cells

    /// <summary>The best cells of a region, in mirrored pairs where the figure is the same on both sides.</summary>
    private List<GridPos> Choose(string place, int number, Predicate<GridPos> fits)
    {
        var ranked = FallLinks.Cells(board).Where(cell => fits(cell)).Select(cell => (Cell: cell, Rank: region.Rank(place, cell))).Where(static one => one.Rank != null)
            .Select(one => (one.Cell, Rank: one.Rank!.Value + (region.IsMirrored ? Jitter(one.Cell.X <= region.Mirror(one.Cell).X ? one.Cell : region.Mirror(one.Cell)) : Jitter(one.Cell))))
            .OrderBy(static one => one.Rank).Select(static one => one.Cell).ToList();
        return number <= 0 || number >= ranked.Count ? ranked : place is "rim" or "seeds" or "ring" or "belt" or "checks" or "spread" or "all" ? Evenly(ranked, number) : ranked[..number];
    }

    /// <summary>The same for both cells of a mirrored pair, so that they are taken together.</summary>
    private float Jitter(GridPos cell) => attempt == 0 ? 0.0001f * (cell.X + 10 * cell.Y) : 0.6f * ((cell.X * 7919 + cell.Y * 104729 + attempt * 31337 + recipe.Level * 17) % 997) / 997f;

    /// <summary>Far from each other instead of in one heap.</summary>
    private List<GridPos> Evenly(List<GridPos> cells, int number)
    {
        var chosen = new List<GridPos>();
        while (chosen.Count < number)
        {
            var next = cells.Where(cell => !chosen.Contains(cell))
                .MaxBy(cell => (chosen.Count == 0 ? 0 : chosen.Min(other => Math.Abs(other.X - cell.X) + Math.Abs(other.Y - cell.Y))) - 0.01f * cells.IndexOf(cell));
            chosen.Add(next);
            if (region.IsMirrored && chosen.Count < number && !chosen.Contains(region.Mirror(next)) && cells.Contains(region.Mirror(next))) chosen.Add(region.Mirror(next));
        }
        return chosen;
    }

    private void PlaceLayers(Ingredient thing, SquareTypes kind, int layers)
    {
        var number = thing.Number == 0 ? 0 : kind == SquareTypes.SugarSquare && !Marks.IsRiddle(recipe.Level) ? Scaled(thing.Number) : kind == SquareTypes.JellyBlock ? thing.Number : Less(thing.Number);
        foreach (var cell in Choose(thing.Place, number, cell => !taken.Contains(cell) && Fits(kind, cell)))
        {
            for (var i = 0; i < layers; i++) board[cell].blocks.Add(new SquareTypeLayer { squareType = kind });
            if (kind is not (SquareTypes.SugarSquare or SquareTypes.JellyBlock)) taken.Add(cell);
        }
        if (thing.IsGoal && kind is not (SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) AddGoal(kind.ToString());
    }

    /// <summary>Sugar lies below what moves and below cages, everything else on free cells.</summary>
    private bool Fits(SquareTypes kind, GridPos cell)
    {
        var square = board[cell];
        if (square.spawners.Count > 0 && kind != SquareTypes.SugarSquare) return false;
        if (kind is SquareTypes.SugarSquare) return square.blocks.Count == 1 || square.blocks[^1].squareType == SquareTypes.Marshmallow;
        return square.item == null && square.blocks.Count == 1 && !IsLinked(square);
    }

    private static bool IsLinked(SquareBlocks square) =>
        square.isEnterTeleport || square.teleportCoordinatesLinked != GridPos.None || square.teleportCoordinatesLinkedBack != GridPos.None;

    private void PlacePieces(Ingredient thing, ItemsTypes kind, string template)
    {
        var place = thing.Place.Length > 0 ? thing.Place : kind == ItemsTypes.INGREDIENT ? "high" : "spread";
        var placed = 0;
        foreach (var cell in Choose(place, kind == ItemsTypes.SPIRAL ? Less(thing.Number) : Math.Max(1, thing.Number), cell => !taken.Contains(cell) && board[cell].item == null && CanHold(cell) && (kind != ItemsTypes.INGREDIENT || HasWayOut(cell))))
        {
            board[cell].item = new ItemForEditor { ItemType = kind, Item = template };
            placed++;
            taken.Add(cell);
        }
        if (kind == ItemsTypes.INGREDIENT && thing.IsGoal)
            AddGoal(template == "Ingredient1" ? "Cherries" : "Pistachios", placed + int.Parse(thing.Word("more") ?? "0"));
        if (kind == ItemsTypes.SPIRAL && thing.IsGoal) AddGoal("Liquorice", placed);
        if (kind == ItemsTypes.TimeBomb && board.bombTimer == 0) board.bombTimer = int.Parse(thing.Word("turns") ?? "14");
    }

    private bool CanHold(GridPos cell) => board[cell].blocks.TrueForAll(static layer => layer.squareType is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow);

    /// <summary>Nothing that never goes away stands between the cell and its exit.</summary>
    private bool HasWayOut(GridPos cell)
    {
        for (GridPos? next = cell; next is { } here; next = FallLinks.Next(board, here))
        {
            if (board[here].blocks.Exists(static layer => layer.squareType is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return false;
        }
        return true;
    }

    // ---- what covers several cells

    private void PlaceBig(Ingredient thing)
    {
        var kind = thing.Name == "baklava" ? SquareTypes.BigBlock : SquareTypes.Marshmallow;
        var layers = int.Parse(thing.Word("layers") ?? (kind == SquareTypes.BigBlock ? "2" : "1"));
        foreach (var corner in ChooseRoom(thing, (2, 2), Less(Math.Max(1, thing.Number)), cell => board[cell].blocks.Count == 1 && board[cell].item == null && board[cell].spawners.Count == 0 && !IsLinked(board[cell])))
        {
            for (var layer = 0; layer < layers; layer++)
            {
                foreach (var cell in Footprint(corner, (2, 2)))
                    board[cell].blocks.Add(new SquareTypeLayer { squareType = kind, size = (2, 2), anotherSquare = cell != corner, originalPos = corner });
            }
            foreach (var cell in Footprint(corner, (2, 2)))
            {
                if (kind == SquareTypes.Marshmallow) board[cell].blocks.Add(new SquareTypeLayer { squareType = SquareTypes.SugarSquare });
                else taken.Add(cell);
            }
        }
        AddGoal(kind.ToString());
        if (kind == SquareTypes.Marshmallow && thing.Words.Contains("sugar")) AddGoal("SugarSquare");
    }

    private static IEnumerable<GridPos> Footprint(GridPos corner, GridPos size)
    {
        for (var y = 0; y < size.Y; y++)
        {
            for (var x = 0; x < size.X; x++) yield return corner + (x, y);
        }
    }

    /// <summary>Upper left corners where something of that size has room, apart from each other and mirrored where the figure is.</summary>
    private List<GridPos> ChooseRoom(Ingredient thing, GridPos size, int number, Predicate<GridPos> fits, Predicate<GridPos>? suits = null)
    {
        var place = thing.Place.Length > 0 ? thing.Place : number == 1 ? "mid" : "quarters";
        var chosen = new List<GridPos>();
        var blocked = new HashSet<GridPos>(taken);
        var close = thing.Words.Contains("close");
        bool HasRoom(GridPos corner) => Footprint(corner, size).All(cell => board.Contains(cell) && board[cell].Exists && !blocked.Contains(cell) && fits(cell));
        float? RankOf(GridPos corner)
        {
            var sum = 0f;
            foreach (var cell in Footprint(corner, size))
            {
                if (region.Rank(place, cell) is not { } rank) return null;
                sum += rank;
                // Mouths stay free as far as possible.
                if (board[cell].enterSquare) sum += 1.5f;
            }
            return sum / (size.X * size.Y) + Jitter(corner);
        }
        var ranked = FallLinks.Cells(board).Select(corner => (Corner: corner, Rank: HasRoom(corner) ? RankOf(corner) : null)).Where(static one => one.Rank != null).OrderBy(static one => one.Rank).Select(static one => one.Corner).ToList();
        foreach (var gap in close ? new[] { 0 } : [1, 0])
        {
            foreach (var corner in ranked)
            {
                if (chosen.Count >= number) break;
                if (!IsFree(corner, gap) || suits?.Invoke(corner) == false) continue;
                GridPos mirror = (board.maxCols - size.X - corner.X, corner.Y);
                var paired = region.IsMirrored && mirror != corner && number - chosen.Count >= 2;
                if (region.IsMirrored && mirror != corner && !paired && number > 1 && number % 2 == 0) continue;
                // The odd one stands on the axis, when there is an axis for its size.
                if (region.IsMirrored && mirror != corner && number - chosen.Count == 1 && (board.maxCols - size.X) % 2 == 0 && ranked.Exists(one => one.X * 2 == board.maxCols - size.X && IsFree(one, gap))) continue;
                if (paired && (Overlap(corner, mirror, gap) || !IsFree(mirror, gap) || suits?.Invoke(mirror) == false)) continue;
                Take(corner);
                if (paired) Take(mirror);
            }
        }
        return chosen;

        bool IsFree(GridPos corner, int gap) => HasRoom(corner) && chosen.TrueForAll(other => !Overlap(corner, other, gap));
        bool Overlap(GridPos a, GridPos b, int gap) => Math.Abs(a.X - b.X) < size.X + gap && Math.Abs(a.Y - b.Y) < size.Y + gap;
        void Take(GridPos corner)
        {
            chosen.Add(corner);
            foreach (var cell in Footprint(corner, size)) blocked.Add(cell);
        }
    }

    private void PlaceObjects(Ingredient thing)
    {
        var definition = MechanicAssets.Definition(thing.Name) ?? throw new FormatException($"level {recipe.Level}: there is no {thing.Name}");
        var words = thing.Words;
        var cover = definition.mode == MechanicMode.CoverGrid;
        var index = 0;
        MechanicPlacement Make(GridPos corner)
        {
            var made = new MechanicPlacement { column = corner.X, row = corner.Y, definition = definition, countsAsTarget = thing.IsGoal };
            if (thing.Word("size")?.Split('x') is [var width, var height]) (made.widthOverride, made.heightOverride) = (int.Parse(width), int.Parse(height));
            if (thing.Word("hits") is { } hits) made.hitsOverride = int.Parse(hits);
            if (thing.Word("opens") is { } opens) made.blindDirectionOverride = int.Parse(opens);
            if (thing.Word("layer") is { } layer) made.coverLayer = int.Parse(layer);
            if (thing.Word("colour") is { } colour) made.colorOverride = int.Parse(colour);
            else if (thing.Words.Contains("colours")) made.colorOverride = index % recipe.Colours;
            return made;
        }
        var size = Make(default).Size;
        Predicate<GridPos> fits = cover ? cell => MechanicValidation.CanCover(board[cell]) : cell => MechanicValidation.CanPlaceOn(board[cell]);
        if (cover) taken = [];
        foreach (var corner in ChooseRoom(thing, size, Less(Math.Max(1, thing.Number)), fits, corner => IsSound(Make(corner))))
        {
            board.mechanics.Add(Make(corner));
            index++;
            if (cover) continue;
            foreach (var cell in Footprint(corner, size)) taken.Add(cell);
        }
    }

    private bool IsSound(MechanicPlacement made)
    {
        board.mechanics.Add(made);
        var sound = MechanicValidation.ValidateField(board, recipe.Colours).Count == 0;
        board.mechanics.Remove(made);
        var falls = made.definition!.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling || made.definition.fallsAfterRelease;
        return sound && (!falls || HasWayOut((made.column, made.row)));
    }

    // ---- chutes, and boards that are laid sweet by sweet

    private void AddChute(Ingredient thing)
    {
        var kind = thing.Words.FirstOrDefault() ?? "cherry";
        var chance = float.Parse(thing.Word("chance") ?? "0.12", System.Globalization.CultureInfo.InvariantCulture);
        foreach (var mouth in Choose(thing.Place.Length > 0 ? thing.Place : "mid", Math.Max(1, thing.Number), cell => board[cell].enterSquare && board[cell].spawners.Count == 0 && !IsLinked(board[cell])))
        {
            var chute = new SingleSpawn { position = mouth, SpawnPersentage = chance };
            (chute.SpawnersType, chute.SpawnersType_2) = kind switch
            {
                "upright" => (Spawners.VERTICAL_STRIPED, Spawners.None),
                "lying" => (Spawners.HORIZONTAL_STRIPED, Spawners.None),
                "striped" => (Spawners.VERTICAL_STRIPED, Spawners.HORIZONTAL_STRIPED),
                "bear" => (Spawners.MARMALADE, Spawners.None),
                "colourbomb" => (Spawners.MULTICOLOR, Spawners.None),
                "liquorice" => (Spawners.SpiralBlock, Spawners.None),
                "bomb" => (Spawners.TimeBomb, Spawners.None),
                _ => (Spawners.Ingredient, Spawners.None),
            };
            if (chute.SpawnersType_2 != Spawners.None) chute.SpawnPersentage_2 = chance;
            if (chute.SpawnersType == Spawners.Ingredient) chute.IngredentSpawner_01 = new IngredientSpawner { Ingredient_01 = kind != "pistachio", Ingredient_02 = kind != "cherry" };
            board[mouth].spawners.Add(chute);
            taken.Add(mouth);
        }
        var wanted = thing.Word("goal") is { } fruits ? Less(int.Parse(fruits)) : 0;
        if (wanted > 0 && kind != "pistachio") AddGoal("Cherries", kind == "both" ? (wanted + 1) / 2 : wanted);
        if (wanted > 0 && kind is "pistachio" or "both") AddGoal("Pistachios", kind == "both" ? wanted / 2 : wanted);
        if (kind == "bomb" && board.bombTimer == 0) board.bombTimer = 12;
    }

    /// <summary>Every sweet is set, so that a riddle begins the same way each time.</summary>
    private void LayPieces()
    {
        var plan = MatchFree.Make(board.maxCols, board.maxRows, recipe.Colours, random);
        foreach (var cell in FallLinks.Cells(board))
        {
            if (taken.Contains(cell) || !CanHold(cell)) continue;
            var colour = plan[cell.Y * board.maxCols + cell.X];
            if (board[cell].item is { } special) special.Color = special.ItemType is ItemsTypes.INGREDIENT or ItemsTypes.MULTICOLOR or ItemsTypes.SPIRAL ? -1 : colour;
            else board[cell].item = new ItemForEditor { Color = colour };
        }
    }
}
