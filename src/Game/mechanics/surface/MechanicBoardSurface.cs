using SkiaSharp;
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// Draws the background of a board: a dark plate in a golden frame, with a rim around the cells. Uses a few large meshes instead of a sprite for each cell.
/// </summary>
public static class MechanicBoardSurface
{
    private const int SurfaceSortingOrder = -20;

    /// <summary>The radius of the board's rounded outer corners, in cells. The frame and the rim follow these corners, each at a constant distance.</summary>
    private const float OuterCornerRadius = 0.14f;

    /// <summary>Half the width of the transition between two colours, in cells. Without this transition, the edges between colours would look jagged.</summary>
    private const float HalfColorBlendWidth = 0.005f;

    /// <summary>One point in the colour gradient of a border: its distance from the cells, and its colours in the shade and in the light.</summary>
    /// <param name="OffsetFromCellEdge">In cells. Negative values are inside the cells.</param>
    private readonly record struct BorderColorStop(float OffsetFromCellEdge, Color ShadedColor, Color LitColor)
    {
        public BorderColorStop(float offset, Color color) : this(offset, color, color)
        {
        }
    }

    /// <summary>Describes a border that follows the edge of the cells. It consists of bands in different colours.</summary>
    /// <param name="LightDirection">The direction from which the light comes. A longer vector makes a stronger contrast between light and shade.</param>
    /// <param name="InnerCornerRadius">The radius of corners that point inwards, in cells.</param>
    private sealed record BoardBorderStyle(Vector2 LightDirection, float InnerCornerRadius, params BorderColorStop[] ColorStops)
    {
        public List<Vector2> GetOutlineAtOffset(List<GridPos> outline, float offset) =>
            BoardOutline.RoundCorners(outline, offset, OuterCornerRadius, InnerCornerRadius);

        /// <summary>Returns 0 for a fully shaded part of the border and 1 for a fully lit one.</summary>
        /// <param name="outwardDirection">The direction that this part of the border faces.</param>
        public float GetBorderBrightness(Vector2 outwardDirection) => Math.Clamp(0.5f + Vector2.Dot(LightDirection, outwardDirection), 0, 1);
    }

    private static readonly Color boardBackgroundColor = Color.FromHex("#1A2148");
    private static readonly Color frameEdgeColor = Color.FromHex("#7A3A08");
    private static readonly Color litFrameColor = Color.FromHex("#FFEFBE"), shadedFrameColor = Color.FromHex("#EFA02C");

    private static readonly BoardBorderStyle goldenFrameStyle = new(
        new(-0.35f, 0.5f), 0.4f,
        new(-0.25f, boardBackgroundColor), new(0.082f, boardBackgroundColor), new(0.092f, frameEdgeColor), new(0.122f, frameEdgeColor),
        new(0.132f, shadedFrameColor, litFrameColor), new(0.19f, shadedFrameColor, litFrameColor), new(0.2f, frameEdgeColor), new(0.232f, frameEdgeColor),
        new(0.244f, frameEdgeColor.WithAlpha(0)));

    private static readonly BoardBorderStyle frameShadowStyle = goldenFrameStyle with
    {
        ColorStops = [new(0.1f, Color.FromHex("#1A103066")), new(0.24f, Color.FromHex("#1A10304D")), new(0.36f, Color.FromHex("#1A103000"))],
    };

    private static readonly BoardBorderStyle cellRimStyle = new(
        new(-0.12f, 0.3f), OuterCornerRadius,
        [
            new(-0.06f - HalfColorBlendWidth, Color.FromHex("#73607700")),
            .. CreateColorBand(-0.06f, -0.044f, Color.FromHex("#736077"), Color.FromHex("#958196")),
            .. CreateColorBand(-0.044f, -0.025f, Color.FromHex("#574759"), Color.FromHex("#574759")),
            .. CreateColorBand(-0.025f, 0.032f, Color.FromHex("#625165"), Color.FromHex("#8F7B91")),
            .. CreateColorBand(0.032f, 0.045f, Color.FromHex("#4D414F"), Color.FromHex("#4D414F")),
            new(0.045f + HalfColorBlendWidth, Color.FromHex("#4D414F00")),
        ]);

    private static BorderColorStop[] CreateColorBand(
        float startOffset, float endOffset, Color shadedColor, Color litColor) => [
            new(startOffset + HalfColorBlendWidth, shadedColor, litColor), new(endOffset - HalfColorBlendWidth, shadedColor, litColor)];

    public static void Build(FieldBoard board)
    {
        if (!World.Current.WorldRenderer.CanShowVisualEffects) return;
        // Where two cells touch only at a corner, two frames would overlap. Draw a single frame around both cells instead.
        var frameOutlines = TraceCellOutlines(board, joinTouchingCorners: true);
        var backgroundMesh = new Mesh();
        foreach (var outline in frameOutlines) AddBorderToMesh(backgroundMesh, outline, frameShadowStyle, new Vector2(0, -0.07f));
        foreach (var cell in board.squaresArray)
        {
            if (BoardSprites.IsVisibleCell(board, cell.col, cell.row)) AddCellToMesh(backgroundMesh, cell, null);
        }
        foreach (var outline in frameOutlines) AddBorderToMesh(backgroundMesh, outline, goldenFrameStyle);
        var rimMesh = new Mesh();
        foreach (var outline in TraceCellOutlines(board, joinTouchingCorners: false)) AddBorderToMesh(rimMesh, outline, cellRimStyle);

        var surface = new SceneObject("Unified board surface")
        {
            Position = board.firstSquarePosition + new Vector2(-board.squareWidth, board.squareHeight) / 2,
            Scale = new Vector2(board.squareWidth, board.squareHeight),
            Components = [new MeshRenderer { Mesh = backgroundMesh, OrderInLayer = SurfaceSortingOrder },
                new MeshRenderer { Mesh = rimMesh, OrderInLayer = SurfaceSortingOrder + 2 }],
        };
        if (CreateCellImageRenderer(board) is { } tiles) surface.Add(tiles);
        board.GameField.Add(surface);
    }

    private static List<List<GridPos>> TraceCellOutlines(FieldBoard board, bool joinTouchingCorners) =>
        BoardOutline.TraceOutlines(
            (col, row) => BoardSprites.IsVisibleCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows, joinTouchingCorners);

    /// <summary>Combines the images of all cells into one mesh and turns off the cells' own renderers. Returns null if no cell has an image.</summary>
    private static MeshRenderer? CreateCellImageRenderer(FieldBoard board)
    {
        Square[] cells = [.. board.squaresArray.Where(static cell => cell.mainRenderer is { Enabled: true, Sprite.Sheet: not null })];
        if (cells.Length == 0) return null;
        var tileMesh = new Mesh();
        foreach (var cell in cells)
        {
            AddCellToMesh(tileMesh, cell, cell.mainRenderer!.Sprite);
            cell.mainRenderer.Enabled = false;
        }
        return new MeshRenderer { Mesh = tileMesh, Sheet = cells[0].mainRenderer!.Sprite!.Sheet, OrderInLayer = SurfaceSortingOrder + 1 };
    }

    private static void AddCellToMesh(Mesh mesh, Square cell, Sprite? sprite)
    {
        var firstVertex = mesh.VertexCount;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 1), new(1, 1), new(1, 0), new(0, 0)])
        {
            mesh.AddVertex(new Vector2(cell.col, -cell.row - 1) + corner, sprite?.GetTextureCoordinates(corner) ?? default,
                sprite == null ? boardBackgroundColor : SKColors.White);
        }
        mesh.AddQuad(firstVertex, firstVertex + 1, firstVertex + 2, firstVertex + 3);
    }

    private static void AddBorderToMesh(Mesh mesh, List<GridPos> outline, BoardBorderStyle style, Vector2 offset = default)
    {
        var brightness = style.GetOutlineAtOffset(outline, 0)
            .Zip(style.GetOutlineAtOffset(outline, 0.1f), (point, outer) => style.GetBorderBrightness(Vector2.Normalize(outer - point))).ToArray();
        var firstVertex = mesh.VertexCount;
        var count = brightness.Length;
        foreach (var colorStop in style.ColorStops)
        {
            var points = style.GetOutlineAtOffset(outline, colorStop.OffsetFromCellEdge);
            for (var i = 0; i < count; i++) mesh.AddVertex(points[i] + offset, Color.Lerp(colorStop.ShadedColor, colorStop.LitColor, brightness[i]));
        }
        for (var band = 0; band < style.ColorStops.Length - 1; band++)
        {
            for (var i = 0; i < count; i++)
            {
                var currentVertex = firstVertex + band * count + i;
                var nextVertex = firstVertex + band * count + (i + 1) % count;
                mesh.AddQuad(currentVertex, nextVertex, nextVertex + count, currentVertex + count);
            }
        }
    }
}
