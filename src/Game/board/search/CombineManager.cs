using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds the matches of a board and the special pieces they earn.</summary>
public sealed class CombineManager
{
    /// <summary>What one search needs. Each piece that lands asks for one, and most find nothing.</summary>
    private sealed record SearchBuffers(MatchFinder MatchFinder, List<GridPos> Cells);

    private static readonly WorldLocal<SearchBuffers> searchBuffers = new(static () => new SearchBuffers(new MatchFinder(), []));

    /// <summary>All matches of the board.</summary>
    /// <param name="field">The board.</param>
    /// <param name="prioritiseItem">Tell only this special piece; every other match is a plain one.</param>
    public List<Combine> GetCombines(FieldBoard field, ItemsTypes prioritiseItem = ItemsTypes.NONE) =>
        ReadColors(field).FindMatches(prioritiseItem).ConvertAll(shape => new Combine().Set(field, shape.SpecialType, shape.Cells));

    /// <param name="field">The board.</param>
    /// <param name="allFoundCombines">Gets every match too.</param>
    /// <param name="prioritiseItem">Tell only this special piece.</param>
    public List<Combine> GetCombines(FieldBoard field, List<Combine> allFoundCombines, ItemsTypes prioritiseItem = ItemsTypes.NONE)
    {
        var found = GetCombines(field, prioritiseItem);
        allFoundCombines.AddRange(found);
        return found;
    }

    /// <summary>The matches as lists; with <paramref name="setNextItemType"/> one piece of each is told what it will become.</summary>
    public List<List<Item>> GetCombinedItems(FieldBoard field, bool setNextItemType = false)
    {
        var combines = GetCombines(field);
        if (setNextItemType)
        {
            foreach (var combine in combines) SetNextType(combine);
        }
        return combines.ConvertAll(static combine => combine.items);
    }

    /// <summary>Adds the matches among connected pieces of one colour.</summary>
    public static void CheckCombines(List<Item> group, PooledMatches found)
    {
        if (group.Count < MatchFinder.MinLineLength || group[0].square?.field is not { } field) return;
        var (shapes, cells) = searchBuffers.Value;
        cells.Clear();
        foreach (var piece in group) cells.Add(piece.square!.GridPosition);
        found.Board = field;
        shapes.FindMatches(cells, found);
        if (LevelManager.THIS.DebugSettings.BonusCombinesShowLog) MatchLog.LogSpecialMatches(cells);
    }

    /// <summary>The special piece is born where the player's hand was, else anywhere in the group.</summary>
    /// <param name="combine">The group.</param>
    /// <param name="burns">Else its pieces stay as they are, and only what the hand has moved may leave something behind.</param>
    public static void SetNextType(Combine combine, bool burns = true)
    {
        if (combine.nextType == ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        var heir = Among(manager.lastDraggedItem) ?? Among(manager.lastSwitchedItem);
        if (heir == null && burns && combine.items.FindAll(CanBecomeSpecial) is { Count: > 0 } heirs) heir = World.Current.GameRandom.Pick(heirs);
        if (heir != null) heir.NextType = combine.nextType;

        // The swap may have set it off already: then it leaves the other piece in its place.
        Item? Among(Item? piece) => piece != null && combine.items.Contains(piece) && IsFreeForSpecial(piece) ? piece : null;
    }

    /// <summary>The special piece is born in the first piece of the group that can become one.</summary>
    public static void SetNextTypeOfFirst(Combine combine)
    {
        if (combine.nextType != ItemsTypes.NONE && combine.items.Find(CanBecomeSpecial) is { } heir) heir.NextType = combine.nextType;
    }

    /// <summary>
    /// Those that will really go: another match may have taken some of them while a swap was on its way,
    /// and for a caged one the cage takes the hit.
    /// </summary>
    private static bool CanBecomeSpecial(Item piece) => !piece.destroying && IsFreeForSpecial(piece);

    private static bool IsFreeForSpecial(Item piece) => piece is { IsActive: true, NextType: ItemsTypes.NONE }
        && piece.square is { type: not SquareTypes.WireBlock } cell && cell.Item == piece;

    /// <summary>Both pieces continue one line.</summary>
    public static bool CheckColor(Item? item, Item? nextItem) =>
        CanMatch(item) && CanMatch(nextItem) && item!.color == nextItem!.color;

    /// <summary>The board's colours as they are now; pieces on their way count as nothing.</summary>
    public static ColorGrid ReadColors(FieldBoard field)
    {
        var grid = new ColorGrid(field.fieldData.maxCols, field.fieldData.maxRows);
        foreach (var square in field.squaresArray)
        {
            GridPos cell = (square.col, square.row);
            if (CanMatch(square.Item) && !square.Item!.falling && !square.Item.destroying) grid[cell] = square.Item.color;
            foreach (var way in square.directionRestriction) grid.AddWall(cell, cell + Directions.ToGridStep(way));
        }
        return grid;
    }

    private static bool CanMatch(Item? item) => item.Exists() && item.Combinable;
}
