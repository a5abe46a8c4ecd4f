using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One board of a running level: it builds its cells, fills them, removes the first matches and answers queries.</summary>
public partial class FieldBoard : Component
{
    /// <summary>Of most boards. What holds something for each of them has room from the start.</summary>
    public const int TypicalCellCount = 81;

    /// <summary>Of a cell, in units of the world: a board is moved, but never scaled.</summary>
    public float squareWidth { get; } = 1.2f;
    public float squareHeight { get; } = 1.2f;

    /// <summary>Where the upper left cell lies: a board of nine columns has its middle on the level's axis.</summary>
    public Vector2 firstSquarePosition { get; } = new(-3.9f, 4.8f);

    /// <summary>Row by row from the top: index = row × columns + column.</summary>
    public Square[] squaresArray = [];
    public required FieldData fieldData;

    /// <summary>Parent of the cells.</summary>
    public SceneObject GameField { get; private set; } = null!;
    private SceneObject? pivot;
    private int enterPoints;

    /// <summary>
    /// Nothing comes in here, and no bear will find anything to strike any more. As long as another one flies to its target or
    /// a piece still burns, that may leave something behind.
    /// </summary>
    internal bool HasNothingLeftToDestroy => enterPoints == 0 && !Array.Exists(squaresArray, static cell =>
        cell.GetMarmaladeTarget.Exists() || cell.Item is { Explodable: true } and not ItemMarmalade { destroying: true });

    /// <summary>The level's file itself places ingredients on this board.</summary>
    public bool IngredientsByEditor { get; private set; }
    public IColorGenerator? colorGenerator { get; private set; }

    /// <summary>What the growing blocks of this board did last.</summary>
    internal GrowingBlocks GrowingBlocks { get; } = new();

    internal Lightning Lightning { get; private set; } = null!;

    // ---- cells

    /// <param name="safe">Takes the nearest cell for a place outside the board.</param>
    public Square? GetSquare(int col, int row, bool safe = false)
    {
        var (cols, rows) = (fieldData.maxCols, fieldData.maxRows);
        if (safe) (col, row) = (Math.Clamp(col, 0, cols - 1), Math.Clamp(row, 0, rows - 1));
        else if ((uint)col >= (uint)cols || (uint)row >= (uint)rows) return null;
        var index = row * cols + col;
        return index < squaresArray.Length ? squaresArray[index] : null;
    }

    public Square? GetSquare(Vector2 gridPosition) => GetSquare((int)MathF.Round(gridPosition.X), (int)MathF.Round(gridPosition.Y));

    /// <summary>The cell or hole at a place of the world; null beside the board.</summary>
    public Square? GetSquareAtWorldPosition(Vector2 worldPosition) =>
        squaresArray.Length == 0 ? null : GetSquare((worldPosition - squaresArray[0].Object.WorldPosition) / new Vector2(squareWidth, -squareHeight));

    public Square[] GetSquares() => squaresArray;

    public int CountSquaresByType(SquareTypes type) => squaresArray.Count(cell => cell.type == type);

    public List<Square> GetBottomRow() => [.. squaresArray.Skip((fieldData.maxRows - 1) * fieldData.maxCols)];

    /// <summary>The cells inside a rectangle of the grid.</summary>
    public List<Square> GetFieldSeqment(GridPos from, GridPos size) =>
        [.. squaresArray.Where(cell => cell.col >= from.X && cell.col < from.X + size.X && cell.row >= from.Y && cell.row < from.Y + size.Y)];

    public List<TargetComponent> GetTargetObjects() => Object.GetAllInChildren<TargetComponent>();

    // ---- pieces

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

    /// <summary>Different plain pieces drawn at random; fewer when the board has fewer.</summary>
    public List<Item> GetRandomItems(int count)
    {
        var items = GetItems(onlySimple: true, nonDestroying: true);
        World.Current.GameplayRandom.Shuffle(items);
        return items.GetRange(0, Math.Min(count, items.Count));
    }

    /// <summary>The special pieces.</summary>
    public List<Item> GetAllExtaItems() =>
        GetItems().FindAll(static piece => piece.currentType != ItemsTypes.NONE && (piece.Combinable || piece is ItemMulticolor));

    /// <summary>Pieces that can't go anywhere.</summary>
    public List<Item> GetLonelyItemsOrCage() => [.. squaresArray.Where(HasTrappedPiece).Select(static cell => cell.Item!)];

    private static bool HasTrappedPiece(Square cell) => cell.Item != null && (!cell.CanGoOut() || cell.GetAllNeghborsCross().Count == 0);

    /// <summary>The blast of a wrapped bomb under the standard rules: three by three cells.</summary>
    public void DestroyItemsAround(Square square, Item item1)
    {
        foreach (var piece in LevelManager.THIS.GetItemsAround9(square))
        {
            if (piece.Combinable || piece.Explodable) piece.DestroyItem(showScore: true, destroyer: item1);
        }
        var hit = item1.GetMechanicPowerUpHit();
        foreach (var cell in LevelManager.THIS.GetSquaresAroundSquare(square)) cell.DestroyBlock(false, hit);
    }

    // ---- ways

    /// <summary>Appends the cells after <paramref name="startSquare"/> up to <paramref name="destSquare"/>, if a way leads there.</summary>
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

    /// <summary>Upstream to where pieces enter, or to the first cell of the stream.</summary>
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

    // ---- places

    public Vector2 GetPosition() => pivot?.WorldPosition ?? Vector2.Zero;

    public Vector2 GetCenter()
    {
        var (min, max) = GetFieldRect();
        return (min + max) / 2;
    }

    /// <summary>Lower left and upper right of the cells' places.</summary>
    public (Vector2 Min, Vector2 Max) GetFieldRect()
    {
        if (squaresArray.Length == 0) return default;
        var (first, last) = (squaresArray[0].Object.WorldPosition, squaresArray[^1].Object.WorldPosition);
        return (Vector2.Min(first, last), Vector2.Max(first, last));
    }

    /// <summary>Moves the board up or down until its middle lies at this height.</summary>
    public void SetPosY(float y) => Object.WorldPosition += new Vector2(0, y - GetPosition().Y);
}
