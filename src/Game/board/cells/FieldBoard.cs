using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One board of a running level. Creates the board's cells and starting pieces, and has methods to find cells and pieces.</summary>
public partial class FieldBoard : Component
{
    /// <summary>The number of cells of a 9 × 9 board, the most common size. Collections that may need an entry for each cell start at this capacity.</summary>
    public const int TypicalCellCount = 81;

    /// <summary>The width of a cell in world units. It is constant, since boards are moved but never scaled.</summary>
    public float squareWidth { get; } = 1.2f;
    public float squareHeight { get; } = 1.2f;

    /// <summary>The position of the upper left cell on the board. With this value, a board of nine columns is centred in the level.</summary>
    public Vector2 firstSquarePosition { get; } = new(-3.9f, 4.8f);

    /// <summary>The cells, row by row from the top.</summary>
    public Square[] squaresArray = [];
    public required FieldData fieldData;

    /// <summary>The parent object of all cells.</summary>
    public SceneObject GameField { get; private set; } = null!;
    private SceneObject? pivot;
    private int enterPoints;

    /// <summary>
    /// True if this board has no pieces left that can be destroyed, and gets no new pieces. Special pieces that fly to a target then stop searching for one.
    /// </summary>
    internal bool HasNothingLeftToDestroy => enterPoints == 0 && !Array.Exists(squaresArray, static cell =>
        // GetMarmaladeTarget is the special piece that is flying to this cell. Its hit may uncover something else to destroy.
        cell.GetMarmaladeTarget.Exists() || cell.Item is { Explodable: true } and not ItemMarmalade { destroying: true });

    /// <summary>True if the level file places ingredients on this board. Ingredients are fruits that must reach an exit.</summary>
    public bool IngredientsByEditor { get; private set; }
    public IColorGenerator? colorGenerator { get; private set; }

    /// <summary>
    /// Remembers in which moves growing blocks last spread and were last destroyed. They spread to another cell after each move that destroys none of them.
    /// </summary>
    internal BlockGrowth GrowingBlocks { get; } = new();

    internal Lightning Lightning { get; private set; } = null!;

    // ---- finding cells

    /// <param name="safe">If true, a position outside the board returns the nearest cell instead of null.</param>
    public Square? GetSquare(int col, int row, bool safe = false)
    {
        var (cols, rows) = (fieldData.maxCols, fieldData.maxRows);
        if (safe) (col, row) = (Math.Clamp(col, 0, cols - 1), Math.Clamp(row, 0, rows - 1));
        else if ((uint)col >= (uint)cols || (uint)row >= (uint)rows) return null;
        var index = row * cols + col;
        return index < squaresArray.Length ? squaresArray[index] : null;
    }

    public Square? GetSquare(Vector2 gridPosition) => GetSquare((int)MathF.Round(gridPosition.X), (int)MathF.Round(gridPosition.Y));

    /// <summary>Returns the cell or hole at a position in the world. Null if the position is outside the board.</summary>
    public Square? GetSquareAtWorldPosition(Vector2 worldPosition) =>
        squaresArray.Length == 0 ? null : GetSquare((worldPosition - squaresArray[0].Object.WorldPosition) / new Vector2(squareWidth, -squareHeight));

    public Square[] GetSquares() => squaresArray;

    public int CountSquaresByType(SquareTypes type) => squaresArray.Count(cell => cell.type == type);

    public List<Square> GetBottomRow() => [.. squaresArray.Skip((fieldData.maxRows - 1) * fieldData.maxCols)];

    public List<Square> GetFieldSeqment(GridPos from, GridPos size) =>
        [.. squaresArray.Where(cell => cell.col >= from.X && cell.col < from.X + size.X && cell.row >= from.Y && cell.row < from.Y + size.Y)];

    public List<TargetComponent> GetTargetObjects() => Object.GetAllComponents<TargetComponent>();

    // ---- finding pieces

    public bool HasPieceWhere(Predicate<Item> condition)
    {
        foreach (var cell in squaresArray)
        {
            if (cell.Item is { } piece && condition(piece)) return true;
        }
        return false;
    }

    public List<Item> GetItems(bool onlySimple = false, bool nonDestroying = false)
    {
        var items = new List<Item>(squaresArray.Length);
        GetItemsNonAlloc(items, onlySimple, nonDestroying);
        return items;
    }

    public void GetItemsNonAlloc(List<Item> results, bool onlySimple = false, bool nonDestroying = false)
    {
        results.Clear();
        foreach (var cell in squaresArray)
        {
            if (cell.Item is not { } piece || (nonDestroying && piece.destroying)) continue;
            if (!onlySimple || piece is { currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE }) results.Add(piece);
        }
    }

    public Item[] GetItemsByColor(int color) => [.. GetItems(nonDestroying: true).Where(piece => piece.color == color)];

    /// <summary>Chooses plain pieces at random, without repeats. Returns fewer than <paramref name="count"/> only if the board has fewer.</summary>
    public List<Item> GetRandomItems(int count)
    {
        var items = GetItems(onlySimple: true, nonDestroying: true);
        World.Current.GameplayRandom.Shuffle(items);
        return items.GetRange(0, Math.Min(count, items.Count));
    }

    /// <summary>Returns all special pieces, such as striped pieces and colour bombs, and also all time bombs.</summary>
    public List<Item> GetAllExtaItems() =>
        GetItems().FindAll(static piece => piece.currentType != ItemsTypes.NONE && (piece.Combinable || piece is ItemMulticolor));

    /// <summary>Returns the pieces that can't move, because their cell is blocked or has a wall or the board's edge on every side.</summary>
    public List<Item> GetLonelyItemsOrCage() => [.. squaresArray.Where(HasTrappedPiece).Select(static cell => cell.Item!)];

    private static bool HasTrappedPiece(Square cell) => cell.Item != null && (!cell.CanGoOut() || cell.GetAllNeghborsCross().Count == 0);

    /// <summary>Hits everything in the 3 × 3 cells around a piece. Only for tests: the game itself has more complex rules.</summary>
    public void DestroyItemsAround(Square square, Item item1)
    {
        foreach (var piece in LevelManager.THIS.GetItemsAround9(square))
        {
            if (piece.Combinable || piece.Explodable) piece.DestroyItem(showScore: true, destroyer: item1);
        }
        var hit = item1.GetMechanicPowerUpHit();
        foreach (var cell in LevelManager.THIS.GetSquaresAroundSquare(square)) cell.DestroyBlock(false, hit);
    }

    // ---- the way of falling pieces

    /// <summary>
    /// Adds to <paramref name="list"/> the cells through which a piece falls to <paramref name="destSquare"/>. Adds nothing if the piece can't get there.
    /// </summary>
    public List<Waypoint> GetWaypoints(Square? startSquare, Square? destSquare, List<Waypoint> list)
    {
        var first = list.Count;
        var cell = startSquare;
        for (var steps = squaresArray.Length; steps > 0 && cell != null && destSquare != null && cell != destSquare; steps--)
        {
            cell = cell.nextSquare;
            if (cell == null || (!cell.IsFree() && !cell.CanGoInto())) break;
            list.Add(new Waypoint(cell.Object.WorldPosition, cell));
            if (cell == destSquare) return list;
        }
        list.RemoveRange(first, list.Count - first);
        return list;
    }

    /// <summary>Finds the start of the path on which pieces fall to this cell. New pieces usually enter the board there.</summary>
    public Square GetEnterPoint(Square square)
    {
        for (var steps = squaresArray.Length; steps > 0; steps--)
        {
            if (square.isEnterPoint && !square.IsNone()) break;
            if (square.GetPreviousSquare() is not { } previous) break;
            square = previous;
        }
        return square;
    }

    // ---- positions

    public Vector2 GetPosition() => pivot?.WorldPosition ?? Vector2.Zero;

    public Vector2 GetCenter()
    {
        var (min, max) = GetFieldRect();
        return (min + max) / 2;
    }

    /// <summary>Returns the centres of the lower left and the upper right cell, in world units.</summary>
    public (Vector2 Min, Vector2 Max) GetFieldRect()
    {
        if (squaresArray.Length == 0) return default;
        var (first, last) = (squaresArray[0].Object.WorldPosition, squaresArray[^1].Object.WorldPosition);
        return (Vector2.Min(first, last), Vector2.Max(first, last));
    }

    /// <summary>Moves the board up or down, so that its centre is at this height, in world units.</summary>
    public void SetPosY(float y) => Object.WorldPosition += new Vector2(0, y - GetPosition().Y);
}
