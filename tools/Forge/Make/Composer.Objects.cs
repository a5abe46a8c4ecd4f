/*
 * Places things that need a block of cells: baklava and marshmallows through PlaceBig, and
 * mechanics through PlaceObjects. Both ask ChooseRoom for upper left corners and then write to the
 * board themselves. ChooseRoom reads taken but changes only its own copy, so the callers decide
 * which cells stay claimed. For mechanics, IsSound also tries a corner on the real board before it
 * is accepted.
 */
namespace Tarnvik.Forge;

/// <summary>What stands on several cells, or wants room around it.</summary>
internal sealed partial class Composer
{
    private void PlaceBig(Ingredient thing)
    {
        var kind = thing.Name == "baklava" ? SquareTypes.BigBlock : SquareTypes.Marshmallow;
        var layers = int.Parse(thing.Word("layers") ?? (kind == SquareTypes.BigBlock ? "2" : "1"));
        foreach (var corner in ChooseRoom(thing, (2, 2), Less(Math.Max(1, thing.Number)), cell => board[cell].blocks.Count == 1 && board[cell].item == null && board[cell].spawners.Count == 0 && !IsLinked(board[cell])))
        {
            // A layer adds one block to all four cells. They share originalPos, and anotherSquare
            // marks the three that aren't the corner.
            for (var layer = 0; layer < layers; layer++)
            {
                foreach (var cell in Footprint(corner, (2, 2)))
                    board[cell].blocks.Add(new SquareTypeLayer { squareType = kind, size = (2, 2), anotherSquare = cell != corner, originalPos = corner });
            }
            foreach (var cell in Footprint(corner, (2, 2)))
            {
                // Marshmallow cells get sugar and stay unclaimed, so pieces can still stand there.
                // Baklava cells are closed to later things.
                if (kind == SquareTypes.Marshmallow) board[cell].blocks.Add(new SquareTypeLayer { squareType = SquareTypes.SugarSquare });
                else taken.Add(cell);
            }
        }
        AddGoal(kind.ToString());
        if (kind == SquareTypes.Marshmallow && thing.Words.Contains("sugar")) AddGoal("SugarSquare");
    }

    /// <summary>
    /// Goes row by row from the upper left: corner (3,4) with size (2,2) gives (3,4), (4,4), (3,5),
    /// (4,5).
    /// </summary>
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
        // A copy, so that reservations made during the search don't leak into taken.
        var blocked = new HashSet<GridPos>(taken);
        var close = thing.Words.Contains("close");
        bool HasRoom(GridPos corner) => Footprint(corner, size).All(cell => board.Contains(cell) && board[cell].Exists && !blocked.Contains(cell) && fits(cell));
        // The mean rank of the footprint, or null if one of its cells has no rank. Two mouths
        // under a 2x2 object add 3 / 4 = 0.75.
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
        // In mirrored pairs with room between them, if that is possible.
        foreach (var (gap, even) in close ? new[] { (0, true), (0, false) } : [(1, true), (0, true), (1, false), (0, false)])
        {
            // A later pass only fills what earlier ones left open, giving up pairs or the gap. The
            // break below ends one pass, and the following ones then stop at their first corner.
            foreach (var corner in ranked)
            {
                if (chosen.Count >= number) break;
                if (!IsFree(corner, gap) || suits?.Invoke(corner) == false) continue;
                // Subtracts the width because corners are on the left: with 9 columns and width 2,
                // corner 1 mirrors to 6, so columns 1-2 match 6-7.
                GridPos mirror = (board.maxCols - size.X - corner.X, corner.Y);
                var paired = even && region.IsMirrored && mirror != corner && number - chosen.Count >= 2;
                // When an even number is wanted and one place is left, an off-axis corner would
                // stand without a partner. It has to wait for the passes that don't insist on
                // pairs.
                if (even && region.IsMirrored && mirror != corner && !paired && number > 1 && number % 2 == 0) continue;
                // The odd one stands on the axis, when there is an axis for its size.
                if (region.IsMirrored && mirror != corner && number - chosen.Count == 1 && (board.maxCols - size.X) % 2 == 0 && ranked.Exists(one => one.X * 2 == board.maxCols - size.X && IsFree(one, gap))) continue;
                if (paired && (Overlap(corner, mirror, gap) || !IsFree(mirror, gap) || suits?.Invoke(mirror) == false)) continue;
                Take(corner);
                if (paired) Take(mirror);
            }
        }
        // Only finding nothing is an error. Callers may get fewer corners than they asked for.
        if (chosen.Count == 0) throw new FormatException($"there is no room for {thing.Name}@{thing.Place}");
        return chosen;

        bool IsFree(GridPos corner, int gap) => HasRoom(corner) && chosen.TrueForAll(other => !Overlap(corner, other, gap));
        // With gap 1 and width 2, corners 1 and 4 in the same row are far enough apart, because
        // column 3 stays free. Corners 1 and 3 aren't.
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
        // Builds a new placement at each call, for measuring, testing and the final one. It reads
        // index, which therefore may only go up after a placement was added; with 4 colours,
        // "colours" gives 0, 1, 2, 3, 0.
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
        // Measured on a trial placement, so that a "size" word such as "2x3" is respected.
        var size = Make(default).Size;
        Predicate<GridPos> fits = cover ? cell => MechanicValidation.CanCover(board[cell]) : cell => MechanicValidation.CanPlaceOn(board[cell]);
        // Cloth may lie over claimed cells. This is harmless to other things only because OrderOf
        // puts names that start with "cover" last, so a definition with CoverGrid needs such a
        // name.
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
        // The placement must be on the board while ValidateField looks at it, and is taken off
        // again whatever the result. Errors that come from elsewhere on the board count against it
        // too.
        board.mechanics.Add(made);
        var sound = MechanicValidation.ValidateField(board, recipe.Colours).Count == 0;
        board.mechanics.Remove(made);
        // What falls, at once or after its release, needs a free way down from its upper left
        // cell.
        var falls = made.definition!.mode is MechanicMode.FallingBird or MechanicMode.CagedFalling || made.definition.fallsAfterRelease;
        return sound && (!falls || HasWayOut((made.column, made.row)));
    }
}
