/*
 * Puts a recipe's layers and single pieces on the cells of the current board. Place hands a thing
 * to PlaceLayers or PlacePieces; both get their cells from Choose, which ranks the cells that pass
 * a test, and both record goals through AddGoal. They share board, region and taken, which Lay
 * renews before it places anything on a board. Things arrive in the order of OrderOf, so the tests
 * here see what earlier things left behind.
 */
namespace Tarnvik.Forge;

/// <summary>Layers and pieces, which take one cell each.</summary>
internal sealed partial class Composer
{
    /// <summary>
    /// Layers is how many blocks of the kind are stacked on one cell. The keys also steer Place and
    /// OrderOf, so a new key here is routed to PlaceLayers without further changes.
    /// </summary>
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

    /// <summary>The best cells of a region, in mirrored pairs where the figure is the same on both sides.</summary>
    private List<GridPos> Choose(string place, int number, Predicate<GridPos> fits)
    {
        // A lower rank is better, and cells without a rank drop out. On a mirrored figure both
        // cells of a pair take the jitter of the left one: if (1,2) mirrors (7,2), both add 0.0021
        // on attempt 0.
        var ranked = FallLinks.Cells(board).Where(cell => fits(cell)).Select(cell => (Cell: cell, Rank: region.Rank(place, cell))).Where(static one => one.Rank != null)
            .Select(one => (one.Cell, Rank: one.Rank!.Value + (region.IsMirrored ? Jitter(one.Cell.X <= region.Mirror(one.Cell).X ? one.Cell : region.Mirror(one.Cell)) : Jitter(one.Cell))))
            .OrderBy(static one => one.Rank).Select(static one => one.Cell).ToList();
        // A number of 0 or less means every cell that fits, and too large a number gives what
        // there is.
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
            // The first pick is the best ranked cell, later ones the cell whose nearest chosen
            // neighbour is farthest away. The index costs 0.01 per place, so rank settles equal
            // distances. Choose only asks for fewer cells than there are, so candidates can't run
            // out.
            var next = cells.Where(cell => !chosen.Contains(cell))
                .MaxBy(cell => (chosen.Count == 0 ? 0 : chosen.Min(other => Math.Abs(other.X - cell.X) + Math.Abs(other.Y - cell.Y))) - 0.01f * cells.IndexOf(cell));
            chosen.Add(next);
            if (region.IsMirrored && chosen.Count < number && !chosen.Contains(region.Mirror(next)) && cells.Contains(region.Mirror(next))) chosen.Add(region.Mirror(next));
        }
        return chosen;
    }

    private void PlaceLayers(Ingredient thing, SquareTypes kind, int layers)
    {
        // Sugar follows Amount up and down outside riddles, jelly keeps its number, and the rest
        // can only shrink. With Amount 0.5, 10 sugar become 5, but 10 biscuits become 6, because
        // Less keeps an even number even.
        var number = thing.Number == 0 ? 0 : kind == SquareTypes.SugarSquare && !Marks.IsRiddle(recipe.Level) ? Scaled(thing.Number) : kind == SquareTypes.JellyBlock ? thing.Number : Less(thing.Number);
        foreach (var cell in Choose(thing.Place, number, cell => !taken.Contains(cell) && Fits(kind, cell)))
        {
            for (var i = 0; i < layers; i++) board[cell].blocks.Add(new SquareTypeLayer { squareType = kind });
            // Sugar and jelly leave the cell open, so that a piece can still be put on it later.
            if (kind is not (SquareTypes.SugarSquare or SquareTypes.JellyBlock)) taken.Add(cell);
        }
        if (thing.IsGoal && kind is not (SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) AddGoal(kind.ToString());
    }

    /// <summary>Sugar lies below what moves and below cages, everything else on free cells.</summary>
    private bool Fits(SquareTypes kind, GridPos cell)
    {
        var square = board[cell];
        // A cell with a spawner accepts sugar and no other layer.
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
        // Only fruit needs a way out, since it has to fall to an exit.
        foreach (var cell in Choose(place, kind == ItemsTypes.SPIRAL ? Less(thing.Number) : Math.Max(1, thing.Number), cell => !taken.Contains(cell) && board[cell].item == null && CanHold(cell) && (kind != ItemsTypes.INGREDIENT || HasWayOut(cell))))
        {
            board[cell].item = new ItemForEditor { ItemType = kind, Item = template };
            placed++;
            taken.Add(cell);
        }
        // The goal counts what was really placed, which may be less than the recipe asked for.
        // With 2 placed and "more=3" it is 5.
        if (kind == ItemsTypes.INGREDIENT && thing.IsGoal)
            AddGoal(template == "Ingredient1" ? "Cherries" : "Pistachios", placed + int.Parse(thing.Word("more") ?? "0"));
        if (kind == ItemsTypes.SPIRAL && thing.IsGoal) AddGoal("Liquorice", placed);
        // A "fuse" has been placed before this, so its number wins over the default.
        if (kind == ItemsTypes.TimeBomb && board.bombTimer == 0) board.bombTimer = int.Parse(thing.Word("turns") ?? "14");
    }

    private bool CanHold(GridPos cell) => board[cell].blocks.TrueForAll(static layer => layer.squareType is SquareTypes.EmptySquare or SquareTypes.SugarSquare or SquareTypes.JellyBlock or SquareTypes.Marshmallow);

    /// <summary>Nothing that never goes away stands between the cell and its exit.</summary>
    private bool HasWayOut(GridPos cell)
    {
        for (GridPos? next = cell; next is { } here; next = FallLinks.Next(board, here))
        {
            // The cell itself is checked too, then each cell that FallLinks.Next leads to until
            // there is none.
            if (board[here].blocks.Exists(static layer => layer.squareType is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return false;
        }
        return true;
    }
}
