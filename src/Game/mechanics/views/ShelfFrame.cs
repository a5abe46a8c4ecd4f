using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>The frame around the cells of a shelf. A shelf that gives its cells back one by one draws in around what is left.</summary>
internal static class ShelfFrame
{
    // Of all frames, in shares of a cell from the nearest corner.
    private static readonly Vector2 railThickness = new Vector2(18, 18) / 128, lowerRailThickness = new Vector2(18, 21) / 128;
    private static readonly Vector2 boltPosition = new Vector2(12.4f, 13.4f) / 128, lowerBoltPosition = new Vector2(12.4f, 17.4f) / 128;
    private const float BoltRadius = 8.4f / 128;
    private const int BoltSides = 12;

    /// <summary>Cuts the frame anew.</summary>
    /// <param name="picture">The frame of a shelf of one cell.</param>
    /// <param name="holds">The shelf still has the cell in this column and row.</param>
    /// <param name="corner">The upper left corner of the shelf.</param>
    public static void BuildMesh(Mesh mesh, Sprite picture, GridPos size, Func<int, int, bool> holds, Vector2 corner, Vector2 cell)
    {
        mesh.Clear();
        var border = picture.Border;
        float[] across = [0, border.Left / picture.Size.X, 1 - border.Right / picture.Size.X, 1];
        float[] down = [0, border.Top / picture.Size.Y, 1 - border.Bottom / picture.Size.Y, 1];
        for (var row = 0; row < size.Y; row++)
        {
            for (var column = 0; column < size.X; column++)
            {
                for (var part = 0; part < 9 && holds(column, row); part++) AddPart(column, row, part % 3, part / 3);
            }
        }

        bool Goes(int column, int row) => column >= 0 && row >= 0 && column < size.X && row < size.Y && holds(column, row);

        // One of the nine parts of a cell: rails only where the shelf ends.
        void AddPart(int column, int row, int x, int y)
        {
            var place = new Vector2(column, row);
            var beside = x != 1 && Goes(column + x - 1, row);
            var above = y != 1 && Goes(column, row + y - 1);
            var fromX = beside ? 1 : x;
            var fromY = above ? 1 : y;
            Add(place, new(across[x], down[y]), new(across[x + 1], down[y + 1]), fromX, fromY);
            if (beside && above && !Goes(column + x - 1, row + y - 1)) AddJoint(place, x, y);
        }

        // The frame turns a corner around a cell that is gone: its rails meet under a bolt.
        void AddJoint(Vector2 place, int x, int y)
        {
            var (thick, at) = y == 0 ? (railThickness, boltPosition) : (lowerRailThickness, lowerBoltPosition);
            var (left, right) = x == 0 ? (0f, thick.X) : (1 - thick.X, 1f);
            var (top, bottom) = y == 0 ? (0f, thick.Y) : (1 - thick.Y, 1f);
            Add(place, new(left, down[y]), new(right, down[y + 1]), 1, y);
            Add(place, new(across[x], top), new(across[x + 1], bottom), x, 1);

            var centre = new Vector2(x == 0 ? at.X : 1 - at.X, y == 0 ? at.Y : 1 - at.Y);
            var first = Vertex(place + centre, centre);
            for (var i = 0; i <= BoltSides; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / BoltSides);
                var point = centre + new Vector2(cos, sin) * BoltRadius;
                var next = Vertex(place + point, point);
                if (i > 0) mesh.Triangle(first, next - 1, next);
            }
        }

        // What is stretched (1) goes on from cell to cell, so that no seam is seen.
        void Add(Vector2 place, Vector2 from, Vector2 to, int fromX, int fromY)
        {
            var first = mesh.VertexCount;
            foreach (var at in (ReadOnlySpan<Vector2>)[from, new(to.X, from.Y), to, new(from.X, to.Y)])
            {
                var whole = (place + at) / new Vector2(size.X, size.Y);
                Vertex(place + at, new Vector2(
                    fromX == 1 ? float.Lerp(across[1], across[2], whole.X) : at.X,
                    fromY == 1 ? float.Lerp(down[1], down[2], whole.Y) : at.Y));
            }
            mesh.Quad(first, first + 1, first + 2, first + 3);
        }

        // Both from the upper left: the place on the shelf in cells, and the share of the picture.
        int Vertex(Vector2 at, Vector2 share) =>
            mesh.Add(corner + new Vector2(at.X, -at.Y) * cell, picture.Uv(new Vector2(share.X, 1 - share.Y)), SKColors.White);
    }
}
