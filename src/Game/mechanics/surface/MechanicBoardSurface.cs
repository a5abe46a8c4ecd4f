using SkiaSharp;
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// The ground of a board as one rounded shape: a dark plate with a golden rim around each group of cells, lit from the upper left,
/// and all cells in one picture instead of one for each.
/// </summary>
public static class MechanicBoardSurface
{
    private const int Order = -20;
    private const float OuterRadius = 0.26f;
    private const float InnerRadius = 0.4f;

    private static readonly Color plate = Color.Hex("#1A2148");
    private static readonly Color edge = Color.Hex("#7A3A08");
    private static readonly Color litGold = Color.Hex("#FFEFBE"), shadedGold = Color.Hex("#EFA02C");

    /// <summary>From inside to outside, in cells; null is gold, which changes with the light.</summary>
    private static readonly (float Offset, Color? Color)[] rim =
    [
        (-0.25f, plate), (0.082f, plate), (0.092f, edge), (0.122f, edge), (0.132f, null), (0.19f, null),
        (0.2f, edge), (0.232f, edge), (0.244f, edge.WithAlpha(0)),
    ];

    private static readonly (float Offset, Color? Color)[] shadow =
        [(0.1f, Color.Hex("#1A103066")), (0.24f, Color.Hex("#1A10304D")), (0.36f, Color.Hex("#1A103000"))];

    public static void Build(FieldBoard board)
    {
        if (!World.Current.Stage.IsSeen) return;
        var loops = BoardOutline.Loops((col, row) => BoardArt.IsCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows);
        var ground = new Mesh();
        foreach (var loop in loops) AddBands(ground, loop, shadow, new Vector2(0, -0.07f));
        foreach (var cell in board.squaresArray)
        {
            if (BoardArt.IsCell(board, cell.col, cell.row)) AddCell(ground, cell, null);
        }
        foreach (var loop in loops) AddBands(ground, loop, rim, Vector2.Zero);

        var surface = new SceneObject("Unified board surface")
        {
            Position = board.firstSquarePosition + new Vector2(-board.squareWidth, board.squareHeight) / 2,
            Scale = new Vector2(board.squareWidth, board.squareHeight),
            Components = [new MeshRenderer { Mesh = ground, Order = Order }],
        };
        if (AddTiles(board) is { } tiles) surface.Add(tiles);
        board.GameField.Add(surface);
    }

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
        return new MeshRenderer { Mesh = tiles, Sheet = cells[0].mainRenderer!.Sprite!.Sheet, Order = Order + 1 };
    }

    private static void AddCell(Mesh mesh, Square cell, Sprite? picture)
    {
        var first = mesh.VertexCount;
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 1), new(1, 1), new(1, 0), new(0, 0)])
        {
            mesh.Add(new Vector2(cell.col, -cell.row - 1) + corner, picture?.Uv(corner) ?? default, picture == null ? plate : SKColors.White);
        }
        mesh.Quad(first, first + 1, first + 2, first + 3);
    }

    private static void AddBands(Mesh mesh, List<GridPos> loop, (float Offset, Color? Color)[] stops, Vector2 shift)
    {
        var line = BoardOutline.Round(loop, 0, OuterRadius, InnerRadius);
        var next = BoardOutline.Round(loop, 0.1f, OuterRadius, InnerRadius);
        var gold = line.Zip(next, static (point, outer) => GoldFacing(Vector2.Normalize(outer - point))).ToArray();
        var start = mesh.VertexCount;
        var count = line.Count;
        foreach (var (offset, color) in stops)
        {
            var points = BoardOutline.Round(loop, offset, OuterRadius, InnerRadius);
            for (var i = 0; i < count; i++) mesh.Add(points[i] + shift, color ?? gold[i]);
        }
        for (var band = 0; band < stops.Length - 1; band++)
        {
            for (var i = 0; i < count; i++)
            {
                var here = start + band * count + i;
                var beside = start + band * count + (i + 1) % count;
                mesh.Quad(here, beside, beside + count, here + count);
            }
        }
    }

    /// <param name="outwards">Where that part of the rim looks.</param>
    private static Color GoldFacing(Vector2 outwards) =>
        Color.Lerp(shadedGold, litGold, Math.Clamp(0.5f + 0.5f * outwards.Y - 0.35f * outwards.X, 0, 1));
}
