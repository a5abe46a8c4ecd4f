using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The neighbours and walls of a cell, and the path on which pieces fall through it.</summary>
public partial class Square
{
    public Vector2 direction = Directions.Down;

    /// <summary>True if new pieces enter the board at this cell.</summary>
    public bool isEnterPoint;

    /// <summary>The first cell of the path on which pieces fall to this cell. New pieces usually enter the board in that first cell.</summary>
    public Square? enterSquare { get; private set; }

    /// <summary>The next cell in the direction of the fall, or the exit of this cell's teleport. Can be a hole. Null at a wall or the board's edge.</summary>
    public Square? nextSquare { get; private set; }
    public GridPos teleportDestinationCoord { get; init; } = GridPos.None;
    public Square? teleportDestination { get; private set; }
    public Square? teleportOrigin { get; private set; }

    /// <summary>The directions in which a wall stops pieces from leaving this cell.</summary>
    public List<Vector2> directionRestriction { get; } = [];

    /// <summary>The path of falling pieces that contains this cell. The last cell that pieces reach comes first in the list.</summary>
    public List<Square> sequence { get; private set; } = [];

    /// <summary>The number of cells that come after this one on the path of falling pieces. 0 for the cell where the path ends.</summary>
    public int orderInSequence { get; private set; }

    /// <summary>The cells from which pieces fall towards this cell, nearest first.</summary>
    public Square[] sequenceBeforeThisSquare { get; private set; } = [];

    /// <summary>
    /// Neighbouring cells whose pieces fall in the same direction, including this cell. On boards with several fall directions, these pieces move slightly from
    /// time to time to show the player their direction.
    /// </summary>
    public List<Square> squaresGroup { get; set; } = [];

    /// <summary>True if new pieces can fall to this cell when no obstacle is in the way.</summary>
    public bool linkedEnterSquare { get; private set; }

    public bool IsBottom() => orderInSequence == 0;

    // Check for an empty list first: this method is called very often, and most cells have no wall.
    public bool IsDirectionRestricted(Vector2 dir) => directionRestriction.Count > 0 && directionRestriction.Contains(dir);

    public Vector2 GetReverseDirection() => Directions.IsHorizontalOrVertical(direction) ? -direction : Directions.Up;

    // ---- neighbours

    // Each of these methods returns null if there is no neighbour, or if a wall stands between the cells.
    public Square? GetNeighborBottom() => GetNeighbour(Directions.Down);
    public Square? GetNeighborTop() => GetNeighbour(Directions.Up);
    public Square? GetNeighborLeft() => GetNeighbour(Directions.Left);
    public Square? GetNeighborRight() => GetNeighbour(Directions.Right);

    internal Square? GetNeighbour(Vector2 dir) => IsDirectionRestricted(dir) ? null : GetNeighbourIgnoringWalls(dir);

    private Square? GetNeighbourIgnoringWalls(Vector2 dir)
    {
        var offset = Directions.ToGridOffset(dir);
        return field?.GetSquare(col + offset.X, row + offset.Y);
    }

    /// <summary>Returns the cells below, above, left and right of this one. Leaves out cells behind a wall.</summary>
    public List<Square> GetAllNeghborsCross()
    {
        var neighbours = new List<Square>(4);
        if (GetNeighborBottom() is { } bottom) neighbours.Add(bottom);
        if (GetNeighborTop() is { } top) neighbours.Add(top);
        if (GetNeighborLeft() is { } left) neighbours.Add(left);
        if (GetNeighborRight() is { } right) neighbours.Add(right);
        return neighbours;
    }

    // ---- cells from which pieces fall towards this one

    /// <summary>Returns the cell from which pieces fall into this one. Null if there is none.</summary>
    public Square? GetPreviousSquare()
    {
        if (teleportOrigin != null) return teleportOrigin;
        return GetIfFallingTowards(GetNeighborBottom(), Directions.Up)
            ?? GetIfFallingTowards(GetNeighborTop(), Directions.Down)
            ?? GetIfFallingTowards(GetNeighborLeft(), Directions.Right)
            ?? GetIfFallingTowards(GetNeighborRight(), Directions.Left);
    }

    // Pieces in a cell with a teleport leave through the teleport, so they don't fall into the next cell.
    private static Square? GetIfFallingTowards(Square? neighbour, Vector2 towards) =>
        neighbour != null && neighbour.direction == towards && neighbour.teleportDestinationCoord == GridPos.None ? neighbour : null;

    /// <summary>Returns the nearest piece that can fall towards this cell. Null if there is none, or if an obstacle is in the way.</summary>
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

    // ---- cells to which pieces fall from this one

    /// <summary>Returns the farthest free cell to which a piece can fall from this cell.</summary>
    public Square GetNextSquareRecursively(Square origin)
    {
        var cell = this;
        for (var steps = field?.squaresArray.Length ?? 0; steps > 0; steps--)
        {
            if (cell.nextSquare is not { } next || next.IsNone() || next.item != null || !next.CanGoInto()) break;
            var isTeleport = Math.Abs(next.col - cell.col) + Math.Abs(next.row - cell.row) >= 2;
            // End the fall at the teleport, so that the player sees the piece go in.
            if (isTeleport && origin.orderInSequence - next.orderInSequence >= 2) break;
            cell = next;
        }
        return cell;
    }
}
