using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds the matches of a board and the special pieces they earn.</summary>
public sealed class CombineManager
{
    /// <summary>What one search needs. Each piece that lands asks for one, and most find nothing.</summary>
    private sealed record SearchBuffers(MatchFinder MatchFinder, List<GridPos> Cells);

    private static readonly PerWorldValue<SearchBuffers> searchBuffers = new(static () => new SearchBuffers(new MatchFinder(), []));

    /// <summary>All matches of the board.</summary>
    /// <param name="field">The board.</param>
    /// <param name="prioritiseItem">Tell only this special piece; every other match is a plain one.</param>
    public List<Combine> GetCombines(FieldBoard field, ItemsTypes prioritiseItem = ItemsTypes.NONE) =>
        ReadPieceColors(field).FindMatches(prioritiseItem).ConvertAll(shape => new Combine().Set(field, shape.EarnedSpecialType, shape.Cells));

    /// <param name="field">The board.</param>
    /// <param name="allFoundCombines">Gets every match too.</param>
    /// <param name="prioritiseItem">Tell only this special piece.</param>
    public List<Combine> GetCombines(FieldBoard field, List<Combine> allFoundCombines, ItemsTypes prioritiseItem = ItemsTypes.NONE)
    {
        var matches = GetCombines(field, prioritiseItem);
        allFoundCombines.AddRange(matches);
        return matches;
    }

    /// <summary>The matches as lists; with <paramref name="setNextItemType"/> one piece of each is told what it will become.</summary>
    public List<List<Item>> GetCombinedItems(FieldBoard field, bool setNextItemType = false)
    {
        var combines = GetCombines(field);
        if (setNextItemType)
        {
            foreach (var combine in combines) AssignSpecialPieceType(combine);
        }
        return combines.ConvertAll(static combine => combine.items);
    }

    /// <summary>Adds the matches among connected pieces of one colour.</summary>
    public static void CheckCombines(List<Item> group, PooledMatches matches)
    {
        if (group.Count < MatchFinder.MinLineLength || group[0].square?.field is not { } field) return;
        var (matchFinder, cells) = searchBuffers.Value;
        cells.Clear();
        foreach (var piece in group) cells.Add(piece.square!.GridPosition);
        matches.Board = field;
        matchFinder.FindMatches(cells, matches);
        if (LevelManager.THIS.DebugSettings.BonusCombinesShowLog) SpecialMatchLog.LogSpecialMatches(cells);
    }

    /// <summary>The special piece is born where the player's hand was, else anywhere in the group.</summary>
    /// <param name="combine">The group.</param>
    /// <param name="isBeingDestroyed">Else its pieces stay as they are, and only what the hand has moved may leave something behind.</param>
    public static void AssignSpecialPieceType(Combine combine, bool isBeingDestroyed = true)
    {
        if (combine.nextType == ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        var newSpecialPiece = GetIfInMatch(manager.lastDraggedItem) ?? GetIfInMatch(manager.lastSwitchedItem);
        if (newSpecialPiece == null && isBeingDestroyed && combine.items.FindAll(CanBecomeSpecial) is { Count: > 0 } candidates) newSpecialPiece = World.Current.GameplayRandom.PickItem(candidates);
        if (newSpecialPiece != null) newSpecialPiece.NextType = combine.nextType;

        // The swap may have set it off already: then it leaves the other piece in its place.
        Item? GetIfInMatch(Item? piece) => piece != null && combine.items.Contains(piece) && CanTakeSpecialType(piece) ? piece : null;
    }

    /// <summary>The special piece is born in the first piece of the group that can become one.</summary>
    public static void AssignSpecialTypeToFirstPiece(Combine combine)
    {
        if (combine.nextType != ItemsTypes.NONE && combine.items.Find(CanBecomeSpecial) is { } newSpecialPiece) newSpecialPiece.NextType = combine.nextType;
    }

    /// <summary>
    /// Those that will really go: another match may have taken some of them while a swap was on its way,
    /// and for a caged one the cage takes the hit.
    /// </summary>
    private static bool CanBecomeSpecial(Item piece) => !piece.destroying && CanTakeSpecialType(piece);

    private static bool CanTakeSpecialType(Item piece) => piece is { IsActive: true, NextType: ItemsTypes.NONE }
        && piece.square is { type: not SquareTypes.WireBlock } cell && cell.Item == piece;

    /// <summary>Both pieces continue one line.</summary>
    public static bool CheckColor(Item? item, Item? nextItem) =>
        CanMatch(item) && CanMatch(nextItem) && item!.color == nextItem!.color;

    /// <summary>The board's colours as they are now; pieces on their way count as nothing.</summary>
    public static PieceColorGrid ReadPieceColors(FieldBoard field)
    {
        var grid = new PieceColorGrid(field.fieldData.maxCols, field.fieldData.maxRows);
        foreach (var square in field.squaresArray)
        {
            GridPos cell = (square.col, square.row);
            if (CanMatch(square.Item) && !square.Item!.falling && !square.Item.destroying) grid[cell] = square.Item.color;
            foreach (var direction in square.directionRestriction) grid.AddWall(cell, cell + Directions.ToGridOffset(direction));
        }
        return grid;
    }

    private static bool CanMatch(Item? item) => item.Exists() && item.Combinable;
}
