using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>Creates the mesh for the frame of a shelf. The frame surrounds only the cells that haven't been removed.</summary>
internal static class ShelfFrameGeometry
{
    // Sizes and positions are fractions of a cell. Each bolt's position is measured from the nearest corner of its cell.
    private static readonly Vector2 upperRailThickness = new Vector2(18, 18) / 128, lowerRailThickness = new Vector2(18, 21) / 128;
    private static readonly Vector2 upperBoltPosition = new Vector2(12.4f, 13.4f) / 128, lowerBoltPosition = new Vector2(12.4f, 17.4f) / 128;
    private const float BoltRadius = 8.4f / 128;
    private const int BoltCircleSegmentCount = 12;

    /// <summary>Rebuilds the frame around the shelf's remaining cells.</summary>
    /// <param name="sprite">The frame of a shelf with a single cell.</param>
    /// <param name="hasCell">Returns whether the cell in this column and row still belongs to the shelf.</param>
    public static void BuildFrameMesh(Mesh mesh, Sprite sprite, GridPos shelfSize, Func<int, int, bool> hasCell, Vector2 upperLeftCorner, Vector2 cellSize)
    {
        mesh.Clear();
        var border = sprite.Border;
        float[] columnFractions = [0, border.Left / sprite.Size.X, 1 - border.Right / sprite.Size.X, 1];
        float[] rowFractions = [0, border.Top / sprite.Size.Y, 1 - border.Bottom / sprite.Size.Y, 1];
        for (var row = 0; row < shelfSize.Y; row++)
        {
            for (var column = 0; column < shelfSize.X; column++)
            {
                for (var part = 0; part < 9 && hasCell(column, row); part++) AddPart(column, row, part % 3, part / 3);
            }
        }

        bool IsCellOfShelf(int column, int row) => column >= 0 && row >= 0 && column < shelfSize.X && row < shelfSize.Y && hasCell(column, row);

        // The frame surrounds the whole shelf, not each cell. Each cell is drawn in 3 × 3 parts. Parts next to another cell show the image's middle instead of
        // the frame.
        void AddPart(int column, int row, int x, int y)
        {
            var position = new Vector2(column, row);
            var hasCellBeside = x != 1 && IsCellOfShelf(column + x - 1, row);
            var hasCellAboveOrBelow = y != 1 && IsCellOfShelf(column, row + y - 1);
            var fromX = hasCellBeside ? 1 : x;
            var fromY = hasCellAboveOrBelow ? 1 : y;
            Add(position, new(columnFractions[x], rowFractions[y]), new(columnFractions[x + 1], rowFractions[y + 1]), fromX, fromY);
            if (hasCellBeside && hasCellAboveOrBelow && !IsCellOfShelf(column + x - 1, row + y - 1)) AddInnerCorner(position, x, y);
        }

        // Adds an inner corner of the frame, for example where a shelf is L-shaped. A round bolt covers the point where two rails of the frame meet.
        void AddInnerCorner(Vector2 position, int x, int y)
        {
            var (railThickness, at) = y == 0 ? (upperRailThickness, upperBoltPosition) : (lowerRailThickness, lowerBoltPosition);
            var (left, right) = x == 0 ? (0f, railThickness.X) : (1 - railThickness.X, 1f);
            var (top, bottom) = y == 0 ? (0f, railThickness.Y) : (1 - railThickness.Y, 1f);
            Add(position, new(left, rowFractions[y]), new(right, rowFractions[y + 1]), 1, y);
            Add(position, new(columnFractions[x], top), new(columnFractions[x + 1], bottom), x, 1);

            var center = new Vector2(x == 0 ? at.X : 1 - at.X, y == 0 ? at.Y : 1 - at.Y);
            var first = AddVertex(position + center, center);
            for (var i = 0; i <= BoltCircleSegmentCount; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / BoltCircleSegmentCount);
                var point = center + new Vector2(cos, sin) * BoltRadius;
                var next = AddVertex(position + point, point);
                if (i > 0) mesh.AddTriangle(first, next - 1, next);
            }
        }

        // fromX and fromY select one of the image's 3 × 3 parts. The middle (1) is stretched over the whole shelf, because repeating it in each cell would
        // cause visible seams.
        void Add(Vector2 position, Vector2 from, Vector2 to, int fromX, int fromY)
        {
            var first = mesh.VertexCount;
            foreach (var at in (ReadOnlySpan<Vector2>)[from, new(to.X, from.Y), to, new(from.X, to.Y)])
            {
                var shelfFraction = (position + at) / new Vector2(shelfSize.X, shelfSize.Y);
                AddVertex(position + at, new Vector2(
                    fromX == 1 ? float.Lerp(columnFractions[1], columnFractions[2], shelfFraction.X) : at.X,
                    fromY == 1 ? float.Lerp(rowFractions[1], rowFractions[2], shelfFraction.Y) : at.Y));
            }
            mesh.AddQuad(first, first + 1, first + 2, first + 3);
        }

        // Both positions are measured from the upper left: "at" in cells of the shelf, "spriteFraction" as a fraction of the image.
        int AddVertex(Vector2 at, Vector2 spriteFraction) =>
            mesh.AddVertex(upperLeftCorner + new Vector2(at.X, -at.Y) * cellSize,
                sprite.GetTextureCoordinates(new Vector2(spriteFraction.X, 1 - spriteFraction.Y)), SKColors.White);
    }
}
