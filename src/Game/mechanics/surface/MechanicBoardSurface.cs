using SkiaSharp;
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// The ground of a board as one rounded shape: a dark plate in a golden frame, a mauve rim around each group of cells, both lit from
/// the upper left, and all cells in one picture instead of one for each.
/// </summary>
public static class MechanicBoardSurface
{
    private const int SortingOrder = -20;

    /// <summary>Of the corners that point outwards: the same for all, so that frame and rim keep their distance there.</summary>
    private const float OuterCornerRadius = 0.14f;

    /// <summary>Half the way in which one colour becomes the next: a mesh has hard steps otherwise.</summary>
    private const float HalfBlendWidth = 0.005f;

    /// <param name="Offset">From the edge of the cells outwards, in cells.</param>
    private readonly record struct ColorStop(float Offset, Color ShadedColor, Color LitColor)
    {
        public ColorStop(float offset, Color color) : this(offset, color, color)
        {
        }
    }

    /// <summary>Bands of colour that follow the edge of the cells.</summary>
    /// <param name="LightDirection">How much brighter they are where they look to the right, and upwards.</param>
    /// <param name="InnerRadius">Of the corners that point inwards.</param>
    private sealed record BorderStyle(Vector2 LightDirection, float InnerRadius, params ColorStop[] Stops)
    {
        public List<Vector2> OutlineAt(List<GridPos> loop, float offset) => BoardOutline.RoundCorners(loop, offset, OuterCornerRadius, InnerRadius);

        /// <param name="outwards">Where that part of the border looks.</param>
        public float BrightnessTowards(Vector2 outwards) => Math.Clamp(0.5f + Vector2.Dot(LightDirection, outwards), 0, 1);
    }

    private static readonly Color plateColor = Color.Hex("#1A2148");
    private static readonly Color edgeColor = Color.Hex("#7A3A08");
    private static readonly Color litGoldColor = Color.Hex("#FFEFBE"), shadedGoldColor = Color.Hex("#EFA02C");

    private static readonly BorderStyle frameStyle = new(
        new(-0.35f, 0.5f), 0.4f,
        new(-0.25f, plateColor), new(0.082f, plateColor), new(0.092f, edgeColor), new(0.122f, edgeColor),
        new(0.132f, shadedGoldColor, litGoldColor), new(0.19f, shadedGoldColor, litGoldColor), new(0.2f, edgeColor), new(0.232f, edgeColor), new(0.244f, edgeColor.WithAlpha(0)));

    private static readonly BorderStyle shadowStyle = frameStyle with
    {
        Stops = [new(0.1f, Color.Hex("#1A103066")), new(0.24f, Color.Hex("#1A10304D")), new(0.36f, Color.Hex("#1A103000"))],
    };

    private static readonly BorderStyle rimStyle = new(
        new(-0.12f, 0.3f), OuterCornerRadius,
        [
            new(-0.06f - HalfBlendWidth, Color.Hex("#73607700")),
            .. CreateBand(-0.06f, -0.044f, Color.Hex("#736077"), Color.Hex("#958196")),
            .. CreateBand(-0.044f, -0.025f, Color.Hex("#574759"), Color.Hex("#574759")),
            .. CreateBand(-0.025f, 0.032f, Color.Hex("#625165"), Color.Hex("#8F7B91")),
            .. CreateBand(0.032f, 0.045f, Color.Hex("#4D414F"), Color.Hex("#4D414F")),
            new(0.045f + HalfBlendWidth, Color.Hex("#4D414F00")),
        ]);

    private static ColorStop[] CreateBand(float from, float to, Color shaded, Color lit) => [new(from + HalfBlendWidth, shaded, lit), new(to - HalfBlendWidth, shaded, lit)];

    public static void Build(FieldBoard board)
    {
        if (!World.Current.Stage.HasGraphics) return;
        // Two frames have no room beside each other where cells only touch at a corner: one goes round both, and the rims keep them apart.
        var framed = TraceOutlines(board, joined: true);
        var ground = new Mesh();
        foreach (var loop in framed) AddBorder(ground, loop, shadowStyle, new Vector2(0, -0.07f));
        foreach (var cell in board.squaresArray)
        {
            if (BoardSprites.IsCell(board, cell.col, cell.row)) AddCell(ground, cell, null);
        }
        foreach (var loop in framed) AddBorder(ground, loop, frameStyle);
        var line = new Mesh();
        foreach (var loop in TraceOutlines(board, joined: false)) AddBorder(line, loop, rimStyle);

        var surface = new SceneObject("Unified board surface")
        {
            Position = board.firstSquarePosition + new Vector2(-board.squareWidth, board.squareHeight) / 2,
            Scale = new Vector2(board.squareWidth, board.squareHeight),
            Components = [new MeshRenderer { Mesh = ground, Order = SortingOrder }, new MeshRenderer { Mesh = line, Order = SortingOrder + 2 }],
        };
        if (AddTiles(board) is { } tiles) surface.Add(tiles);
        board.GameField.Add(surface);
    }

    private static List<List<GridPos>> TraceOutlines(FieldBoard board, bool joined) =>
        BoardOutline.TraceOutlines((col, row) => BoardSprites.IsCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows, joined);

    /// <summary>The pictures of the cells in one mesh; their own renderers rest.</summary>
    private static MeshRenderer? AddTiles(FieldBoard board)
    {
        Square[] cells = [.. board.squaresArray.Where(static cell => cell.mainRenderer is { Enabled: true, Sprite.Sheet: not null })];
        if (cells.Length == 0) return null;
        var tiles = new Mesh();
        foreach (var cell in cells)
        {
            AddCell(tiles, cell, cell.mainRenderer!.Sprite);
            cell.mainRenderer.Enabled = false;
        }
        return new MeshRenderer { Mesh = tiles, Sheet = cells[0].mainRenderer!.Sprite!.Sheet, Order = SortingOrder + 1 };
    }

    private static void AddCell(Mesh mesh, Square cell, Sprite? picture)
    {
        var first = mesh.VertexCount;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 1), new(1, 1), new(1, 0), new(0, 0)])
        {
            mesh.Add(new Vector2(cell.col, -cell.row - 1) + corner, picture?.Uv(corner) ?? default, picture == null ? plateColor : SKColors.White);
        }
        mesh.Quad(first, first + 1, first + 2, first + 3);
    }

    private static void AddBorder(Mesh mesh, List<GridPos> loop, BorderStyle border, Vector2 shift = default)
    {
        var light = border.OutlineAt(loop, 0).Zip(border.OutlineAt(loop, 0.1f), (point, outer) => border.BrightnessTowards(Vector2.Normalize(outer - point))).ToArray();
        var start = mesh.VertexCount;
        var count = light.Length;
        foreach (var stop in border.Stops)
        {
            var points = border.OutlineAt(loop, stop.Offset);
            for (var i = 0; i < count; i++) mesh.Add(points[i] + shift, Color.Lerp(stop.ShadedColor, stop.LitColor, light[i]));
        }
        for (var band = 0; band < border.Stops.Length - 1; band++)
        {
            for (var i = 0; i < count; i++)
            {
                var here = start + band * count + i;
                var beside = start + band * count + (i + 1) % count;
                mesh.Quad(here, beside, beside + count, here + count);
            }
        }
    }
}
