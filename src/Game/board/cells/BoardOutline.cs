namespace Tarnvik.Board;

/// <summary>Calculates the outlines of a board's cells, in units of one cell. Outer outlines run clockwise, those of holes anticlockwise.</summary>
public static class BoardOutline
{
    private const int SegmentsPerCorner = 8;

    private readonly record struct Edge(GridPos From, GridPos To)
    {
        public GridPos Direction => new(To.X - From.X, To.Y - From.Y);
    }

    /// <summary>Finds the outlines around each group of connected cells and around the holes in it. Returns the corner points of each outline.</summary>
    /// <param name="joinAtCorners">If true, cells that touch only at a corner share one outline. If false, their outlines are separate.</param>
    public static List<List<GridPos>> TraceOutlines(Func<int, int, bool> isCell, int cols, int rows, bool joinAtCorners)
    {
        var edges = new List<Edge>();
        for (var row = 0; row < rows; row++)
        {
            for (var col = 0; col < cols; col++)
            {
                if (!isCell(col, row)) continue;
                var (left, right, top, bottom) = (col, col + 1, -row, -row - 1);
                if (row == 0 || !isCell(col, row - 1)) edges.Add(new((left, top), (right, top)));
                if (col == cols - 1 || !isCell(col + 1, row)) edges.Add(new((right, top), (right, bottom)));
                if (row == rows - 1 || !isCell(col, row + 1)) edges.Add(new((right, bottom), (left, bottom)));
                if (col == 0 || !isCell(col - 1, row)) edges.Add(new((left, bottom), (left, top)));
            }
        }

        var outlines = new List<List<GridPos>>();
        while (edges.Count > 0) outlines.Add(TraceOutline(edges, joinAtCorners));
        return outlines;
    }

    private static List<GridPos> TraceOutline(List<Edge> edges, bool joinAtCorners)
    {
        var corners = new List<GridPos>();
        var edge = edges[^1];
        edges.RemoveAt(edges.Count - 1);
        var first = edge;
        while (edge.To != first.From)
        {
            var previousEdge = edge;
            // Where two cells touch only at a corner, the outline can turn left or right. A left turn joins the cells' outlines, and a right turn keeps them
            // separate.
            var next = edges.Where(candidate => candidate.From == previousEdge.To)
                .MaxBy(candidate => CrossProduct(previousEdge.Direction, candidate.Direction) * (joinAtCorners ? 1 : -1));
            edges.Remove(next);
            if (next.Direction != edge.Direction) corners.Add(next.From);
            edge = next;
        }
        if (edge.Direction != first.Direction) corners.Add(first.From);
        return corners;
    }

    /// <summary>Moves an outline outwards by <paramref name="offset"/> and rounds its corners.</summary>
    /// <param name="radius">The radius of corners that point outwards, before the outline is moved.</param>
    /// <param name="innerRadius">The radius of corners that point inwards. Must be larger than any offset.</param>
    /// <returns>The points of the new outline. Their number doesn't depend on <paramref name="offset"/>, so two outlines can be connected point by
    /// point.</returns>
    public static List<Vector2> RoundCorners(List<GridPos> corners, float offset, float radius, float innerRadius)
    {
        var points = new List<Vector2>(corners.Count * (SegmentsPerCorner + 1));
        for (var i = 0; i < corners.Count; i++)
        {
            var corner = ToVector(corners[i]);
            var from = Vector2.Normalize(corner - ToVector(corners[(i + corners.Count - 1) % corners.Count]));
            var to = Vector2.Normalize(ToVector(corners[(i + 1) % corners.Count]) - corner);
            var pointsOutwards = from.X * to.Y - from.Y * to.X < 0;
            // At corners that point outwards, the centre of the arc lies inside the cells. At other corners, the centre lies outside.
            var signedRadius = pointsOutwards ? radius : -innerRadius;
            var centre = corner - from * MathF.Abs(signedRadius) - GetLeftNormal(from) * signedRadius;
            for (var step = 0; step <= SegmentsPerCorner; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / SegmentsPerCorner);
                points.Add(centre + (GetLeftNormal(from) * cos + GetLeftNormal(to) * sin) * (signedRadius + offset));
            }
        }
        return points;
    }

    /// <summary>Splits the cells into a few rectangles that don't overlap. Returns the upper left cell of each rectangle, and its size in cells.</summary>
    public static List<(GridPos From, GridPos Size)> SplitIntoRectangles(Func<int, int, bool> isCell, int cols, int rows)
    {
        var rectangles = new List<(GridPos From, GridPos Size)>();
        for (var row = 0; row < rows; row++)
        {
            for (var col = 0; col < cols; col++)
            {
                if (!isCell(col, row)) continue;
                var from = col;
                while (col + 1 < cols && isCell(col + 1, row)) col++;
                var width = col - from + 1;
                var above = rectangles.FindIndex(
                    rectangle => rectangle.From.X == from && rectangle.Size.X == width && rectangle.From.Y + rectangle.Size.Y == row);
                if (above < 0) rectangles.Add(((from, row), (width, 1)));
                else rectangles[above] = (rectangles[above].From, rectangles[above].Size + (0, 1));
            }
        }
        return rectangles;
    }

    private static Vector2 GetLeftNormal(Vector2 direction) => new(-direction.Y, direction.X);
    private static Vector2 ToVector(GridPos gridPosition) => new(gridPosition.X, gridPosition.Y);
    private static int CrossProduct(GridPos a, GridPos b) => a.X * b.Y - a.Y * b.X;
}
