using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds the matches on a board, and chooses the pieces that become special pieces.</summary>
public sealed class CombineManager
{
    /// <summary>
    /// Objects that <see cref="CheckCombines"/> reuses, to avoid allocating memory. This search runs for each piece that lands, and usually finds nothing.
    /// </summary>
    private sealed record SearchBuffers(MatchFinder MatchFinder, List<GridPos> Cells);

    private static readonly PerWorldValue<SearchBuffers> searchBuffers = new(static () => new SearchBuffers(new MatchFinder(), []));

    /// <summary>Returns all matches on the board.</summary>
    /// <param name="prioritiseItem">If set, only special pieces of this type can be created. Other lines of three or more count as plain matches.</param>
    public List<Combine> GetCombines(FieldBoard field, ItemsTypes prioritiseItem = ItemsTypes.NONE) =>
        ReadPieceColors(field).FindMatches(prioritiseItem).ConvertAll(shape => new Combine().Set(field, shape.EarnedSpecialType, shape.Cells));

    /// <summary>Returns all matches on the board, and also adds them to <paramref name="allFoundCombines"/>.</summary>
    /// <param name="prioritiseItem">If set, only special pieces of this type can be created. Other lines of three or more count as plain matches.</param>
    public List<Combine> GetCombines(FieldBoard field, List<Combine> allFoundCombines, ItemsTypes prioritiseItem = ItemsTypes.NONE)
    {
        var matches = GetCombines(field, prioritiseItem);
        allFoundCombines.AddRange(matches);
        return matches;
    }

    /// <summary>
    /// Returns the pieces of each match. If <paramref name="setNextItemType"/> is true, also chooses the piece of each match that becomes a special piece.
    /// </summary>
    public List<List<Item>> GetCombinedItems(FieldBoard field, bool setNextItemType = false)
    {
        var combines = GetCombines(field);
        if (setNextItemType)
        {
            foreach (var combine in combines) AssignSpecialPieceType(combine);
        }
        return combines.ConvertAll(static combine => combine.items);
    }

    /// <summary>Finds the matches in a group of connected pieces with the same colour, and adds them to <paramref name="matches"/>.</summary>
    public static void CheckCombines(List<Item> group, ReusableMatchList matches)
    {
        if (group.Count < MatchFinder.MinLineLength || group[0].square?.field is not { } field) return;
        var (matchFinder, cells) = searchBuffers.Value;
        cells.Clear();
        foreach (var piece in group) cells.Add(piece.square!.GridPosition);
        matches.Board = field;
        matchFinder.FindMatches(cells, matches);
        if (LevelManager.THIS.DebugSettings.BonusCombinesShowLog) SpecialMatchLog.LogSpecialMatches(cells);
    }

    /// <summary>Chooses the piece of a match that becomes special: one that the player has just swapped, or else a random one.</summary>
    /// <param name="canChooseRandomPiece">If false, only a swapped piece can become special, not a random one.</param>
    public static void AssignSpecialPieceType(Combine combine, bool canChooseRandomPiece = true)
    {
        if (combine.nextType == ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        var newSpecialPiece = GetIfInMatch(manager.lastDraggedItem) ?? GetIfInMatch(manager.lastSwitchedItem);
        if (newSpecialPiece == null && canChooseRandomPiece && combine.items.FindAll(CanBecomeSpecial) is { Count: > 0 } candidates)
            newSpecialPiece = World.Current.GameplayRandom.PickItem(candidates);
        if (newSpecialPiece != null) newSpecialPiece.NextType = combine.nextType;

        // Returns null if the piece can't become special, for example because the swap has already destroyed it.
        Item? GetIfInMatch(Item? piece) => piece != null && combine.items.Contains(piece) && CanTakeSpecialType(piece) ? piece : null;
    }

    public static void AssignSpecialTypeToFirstPiece(Combine combine)
    {
        if (combine.nextType != ItemsTypes.NONE && combine.items.Find(CanBecomeSpecial) is { } newSpecialPiece) newSpecialPiece.NextType = combine.nextType;
    }

    // Exclude pieces that are being destroyed: during a swap, another match may already be destroying this piece.
    private static bool CanBecomeSpecial(Item piece) => !piece.destroying && CanTakeSpecialType(piece);

    // A match only damages the cage of a caged piece, so the piece itself can't become special.
    private static bool CanTakeSpecialType(Item piece) => piece is { IsActive: true, NextType: ItemsTypes.NONE }
        && piece.square is { type: not SquareTypes.WireBlock } cell && cell.Item == piece;

    public static bool CheckColor(Item? item, Item? nextItem) =>
        CanMatch(item) && CanMatch(nextItem) && item!.color == nextItem!.color;

    /// <summary>Returns the current colours and walls of the board. Pieces that are falling or being destroyed are left out.</summary>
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
