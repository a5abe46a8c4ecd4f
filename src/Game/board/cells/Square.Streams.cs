using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Neighbours, walls and the stream in which pieces reach and leave a cell.</summary>
public partial class Square
{
    public Vector2 direction = Directions.Down;

    /// <summary>New pieces enter the board here.</summary>
    public bool isEnterPoint;

    /// <summary>The enter point that feeds this cell.</summary>
    public Square? enterSquare { get; private set; }

    /// <summary>Where pieces fall to from here.</summary>
    public Square? nextSquare { get; private set; }
    public GridPos teleportDestinationCoord { get; init; } = GridPos.None;
    public Square? teleportDestination { get; private set; }
    public Square? teleportOrigin { get; private set; }

    /// <summary>Where pieces may not leave this cell to: walls.</summary>
    public List<Vector2> directionRestriction { get; } = [];

    /// <summary>The cells of one stream, the lowest first.</summary>
    public List<Square> sequence { get; private set; } = [];

    /// <summary>0 is the lowest cell of its stream.</summary>
    public int orderInSequence { get; private set; }

    /// <summary>The cells upstream of this one, nearest first.</summary>
    public Square[] sequenceBeforeThisSquare { get; private set; } = [];

    /// <summary>The cells whose pieces show together which way they fall.</summary>
    public List<Square> squaresGroup { get; set; } = [];

    /// <summary>An enter point feeds this cell, so that nothing needs to slide in from the side.</summary>
    public bool linkedEnterSquare { get; private set; }

    public bool IsBottom() => orderInSequence == 0;

    // Most cells have no wall, and this is asked all the time.
    public bool IsDirectionRestricted(Vector2 dir) => directionRestriction.Count > 0 && directionRestriction.Contains(dir);

    public Vector2 GetReverseDirection() => Directions.IsHorizontalOrVertical(direction) ? -direction : Directions.Up;

    // ---- neighbours

    // None where a wall stands between.
    public Square? GetNeighborBottom() => GetNeighbour(Directions.Down);
    public Square? GetNeighborTop() => GetNeighbour(Directions.Up);
    public Square? GetNeighborLeft() => GetNeighbour(Directions.Left);
    public Square? GetNeighborRight() => GetNeighbour(Directions.Right);

    /// <summary>The neighbour one step along an axis, unless a wall stands between.</summary>
    internal Square? GetNeighbour(Vector2 dir) => IsDirectionRestricted(dir) ? null : GetNeighbourIgnoringWalls(dir);

    private Square? GetNeighbourIgnoringWalls(Vector2 dir)
    {
        var offset = Directions.ToGridOffset(dir);
        return field?.GetSquare(col + offset.X, row + offset.Y);
    }

    /// <summary>Below, above, left and right, as far as they exist and no wall stands between.</summary>
    public List<Square> GetAllNeghborsCross()
    {
        var neighbours = new List<Square>(4);
        if (GetNeighborBottom() is { } bottom) neighbours.Add(bottom);
        if (GetNeighborTop() is { } top) neighbours.Add(top);
        if (GetNeighborLeft() is { } left) neighbours.Add(left);
        if (GetNeighborRight() is { } right) neighbours.Add(right);
        return neighbours;
    }

    // ---- upstream

    /// <summary>The cell from which pieces fall into this one.</summary>
    public Square? GetPreviousSquare()
    {
        if (teleportOrigin != null) return teleportOrigin;
        return GetIfFallingTowards(GetNeighborBottom(), Directions.Up)
            ?? GetIfFallingTowards(GetNeighborTop(), Directions.Down)
            ?? GetIfFallingTowards(GetNeighborLeft(), Directions.Right)
            ?? GetIfFallingTowards(GetNeighborRight(), Directions.Left);
    }

    // What flows into a teleport doesn't reach the cell below it.
    private static Square? GetIfFallingTowards(Square? neighbour, Vector2 towards) =>
        neighbour != null && neighbour.direction == towards && neighbour.teleportDestinationCoord == GridPos.None ? neighbour : null;

    /// <summary>The nearest piece upstream that can still come down.</summary>
    public Item? GetItemAbove()
    {
        if (sequenceBeforeThisSquare.Length == 0) return GetPreviousSquare()?.item;
        foreach (var cell in sequenceBeforeThisSquare)
        {
            if (cell.IsNone() || cell.IsObstacle()) return null;
            if (cell.item != null) return cell.item;
        }
        return null;
    }

    public bool IsItemAbove()
    {
        if (isEnterPoint) return false;
        foreach (var cell in sequenceBeforeThisSquare)
        {
            if (cell.IsNone() || cell.IsObstacle()) return false;
            if (cell.item != null) return true;
        }
        return false;
    }

    public bool IsHaveItemsAbove() => IsAnySquareAbove(static cell => cell.item != null);
    public bool IsHaveSolidAbove() => IsAnySquareAbove(static cell => cell.IsObstacle());
    public bool IsHaveFallingItemsAbove() => IsAnySquareAbove(static cell => cell.item is { falling: true } or { needFall: true });

    private bool IsAnySquareAbove(Predicate<Square> condition) => !isEnterPoint && Array.Exists(sequenceBeforeThisSquare, condition);

    // ---- downstream

    /// <summary>
    /// The farthest free cell that a piece reaches from here. A jump over cells, which is a teleport, is only taken from
    /// the cell right before it, so that the piece is seen to go in.
    /// </summary>
    public Square GetNextSquareRecursively(Square origin)
    {
        var cell = this;
        for (var steps = field?.squaresArray.Length ?? 0; steps > 0; steps--)
        {
            if (cell.nextSquare is not { } next || next.IsNone() || next.item != null || !next.CanGoInto()) break;
            var isTeleport = Math.Abs(next.col - cell.col) + Math.Abs(next.row - cell.row) >= 2;
            if (isTeleport && origin.orderInSequence - next.orderInSequence >= 2) break;
            cell = next;
        }
        return cell;
    }
}
