/*
 * Builds the fixed scenery of a board: cell backgrounds, walls, signs, spawners, masks and the
 * frame. AddSigns walks the cells once and hangs arrows, teleport signs and spawners on the cells'
 * own objects, while AddMasks and AddFrame put their results on board.GameField. Those two share
 * IsCell, so the masks and the frame follow the same set of cells. All placing reads the board's
 * square sizes or firstSquarePosition at the time of the call, so the board's layout must be set
 * beforehand.
 */
using SkiaSharp;

namespace Tarnvik.Board;

/// <summary>What is seen of a board besides its layers and pieces.</summary>
internal static class BoardArt
{
    private const int FrameOrder = -20;
    private const int SignOrder = 40;

    public static SpriteRenderer AddCell(SceneObject cell, bool light) =>
        cell.Add(new SpriteRenderer { Sprite = World.Current.Assets.Sprite(light ? "cell_light" : "cell_dark") });

    /// <summary>A wall on one side of a cell.</summary>
    public static void AddWall(Square cell, Vector2 side) =>
        Add(cell.Object, "wall", "wall", side * cell.field!.squareWidth / 2, side.X != 0 ? 90 : 0, SignOrder);

    // ---- signs

    /// <summary>The two ends of a teleport have the same colour.</summary>
    private static readonly Color[] pairColors = [Color.Hex("#7FE3FF"), Color.Hex("#FFB060"), Color.Hex("#B8F56A"), Color.Hex("#FF9AD8")];

    /// <summary>Arrows at exits and turned entrances, teleports, spawners.</summary>
    public static void AddSigns(FieldBoard board)
    {
        // Without level data this is false. If true, cells that point down are also checked for an
        // exit arrow below.
        var hasExits = LevelManager.THIS.levelData?.GetTargetsByAction(CollectingTypes.ReachBottom).Any() == true;
        var teleports = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            if (cell.isSpawnerPoint && cell.isEnterPoint) cell.Spawner = Disperser.Create(cell);
            if (cell.teleportDestination is { } exit)
            {
                // Colours repeat after the list ends: with four colours, the fifth teleport gets
                // index 4 % 4 = 0, the first colour again.
                var color = pairColors[teleports++ % pairColors.Length];
                AddTeleport(cell, "teleport_in", 1, color);
                AddTeleport(exit, "teleport_out", -1, color);
            }

            var turned = cell.direction != Directions.Down;
            if (!hasExits && !turned) continue;
            // An exit takes precedence, so a turned cell that is both exit and entrance gets one
            // arrow. The next branch tests turned again, because cells that point down also get
            // here when the level has exits.
            if (cell.IsCollectionExit69() && !cell.IsUndestroyable()) AddArrow(cell, 1);
            else if (turned && cell.isEnterPoint && !cell.isSpawnerPoint) AddArrow(cell, -1);
        }
    }

    /// <summary>
    /// The arrow lies 0.62 of a cell from the centre, just past the edge at 0.5: ahead of the cell
    /// if end is 1, behind it if -1. It points the same way in both cases.
    /// </summary>
    private static void AddArrow(Square cell, int end) =>
        Add(cell.Object, "arrow", "arrow", cell.direction * cell.field!.squareHeight * (end * 0.62f), Directions.Angle(cell.direction), SignOrder)
            .Scale = new Vector2(0.35f);

    private static void AddTeleport(Square cell, string sprite, int end, Color color)
    {
        // For a cell that points down, end 1 gives the middle of the lower edge and -1 the middle
        // of the upper edge.
        var place = cell.direction * cell.field!.squareHeight * (end * 0.5f);
        var sign = Add(cell.Object, "teleport", sprite, place, Directions.Angle(cell.direction) + 90, SignOrder);
        sign.Get<SpriteRenderer>()!.Color = color;
        // A cell can be the exit of one teleport and the entrance of another, so an existing
        // director is reused for the second sign.
        cell.Object.GetOrAdd<TeleportDirector>().SetTeleport(sign, color);
    }

    private static SceneObject Add(SceneObject parent, string name, string sprite, Vector2 place, float angle, int order)
    {
        var thing = new SceneObject(name) { Position = place, Rotation = angle };
        thing.Add(new SpriteRenderer { Sprite = World.Current.Assets.Sprite(sprite), Order = order });
        return parent.Add(thing);
    }

    /// <summary>New pieces wait above the board and are seen only where it has cells.</summary>
    public static void AddMasks(FieldBoard board)
    {
        foreach (var (from, size) in BoardOutline.Rectangles((col, row) => IsCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows))
        {
            // Moves half a cell from the centre of the first cell to an upper left corner. With
            // square size 1 and the first cell at (0, 0), a rectangle from (2, 1) of size (3, 2)
            // starts at (1.5, -0.5) and ends at (4.5, -2.5). As y points up, the top value is the
            // larger one.
            var corner = board.firstSquarePosition + new Vector2((from.X - 0.5f) * board.squareWidth, (0.5f - from.Y) * board.squareHeight);
            var area = new SKRect(corner.X, corner.Y, corner.X + size.X * board.squareWidth, corner.Y - size.Y * board.squareHeight);
            board.GameField.Add(new Mask { Layer = Layers.ItemMask, Area = area });
        }
    }

    // A pot lets nothing through, but its cell is there.
    private static bool IsCell(FieldBoard board, int col, int row) => board.GetSquare(col, row) is { } cell && (!cell.IsNone() || cell.subSquares.Count > 0);

    // ---- the frame

    /// <summary>From inside to outside, in cell units: the dark plate, a golden rim, and a soft end.</summary>
    private static readonly (float Offset, Color Color)[] rim =
    [
        (-0.25f, Color.Hex("#141B40")), (0.075f, Color.Hex("#0D1330")), (0.085f, Color.Hex("#7A3A08")), (0.1f, Color.Hex("#7A3A08")),
        (0.11f, Color.Hex("#C97A0E")), (0.13f, Color.Hex("#FFCB3E")), (0.155f, Color.Hex("#FFF3B0")), (0.18f, Color.Hex("#FFCB3E")),
        (0.205f, Color.Hex("#C97A0E")), (0.215f, Color.Hex("#7A3A08")), (0.235f, Color.Hex("#7A3A08")), (0.248f, Color.Hex("#7A3A0800")),
    ];

    /// <summary>
    /// The last two hex digits are the opacity, which falls to 0 at the outermost stop so that the
    /// shadow fades out.
    /// </summary>
    private static readonly (float Offset, Color Color)[] shadow = [(0.1f, Color.Hex("#1A103066")), (0.24f, Color.Hex("#1A10304D")), (0.36f, Color.Hex("#1A103000"))];

    /// <summary>
    /// Must stay larger than 0.25, because the innermost rim stop moves the outline inwards by that
    /// much and leaves an arc of only 0.01.
    /// </summary>
    private const float OuterRadius = 0.26f;
    /// <summary>
    /// Must stay larger than the largest offset, 0.36 in shadow, or the arcs at inward corners
    /// would turn inside out.
    /// </summary>
    private const float InnerRadius = 0.4f;

    public static void AddFrame(FieldBoard board)
    {
        var loops = BoardOutline.Loops((col, row) => IsCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows);
        var plate = new Mesh();
        foreach (var loop in loops) AddBands(plate, loop, shadow, new Vector2(0, -0.07f));
        foreach (var cell in board.squaresArray)
        {
            if (IsCell(board, cell.col, cell.row)) AddTile(plate, new Vector2(cell.col, -cell.row), rim[0].Color);
        }
        // The rim comes after the tiles to cover their square corners, which reach about 0.11
        // beyond the rounded outline (0.26 × √2 - 0.26).
        foreach (var loop in loops) AddBands(plate, loop, rim, Vector2.Zero);

        // The mesh is in cell units with its origin at the upper left corner of the first cell,
        // hence the shift by half a cell and the scale.
        var frame = new SceneObject("frame")
        {
            Position = board.firstSquarePosition + new Vector2(-board.squareWidth, board.squareHeight) / 2,
            Scale = new Vector2(board.squareWidth, board.squareHeight),
        };
        frame.Add(new MeshRenderer { Mesh = plate, Order = FrameOrder });
        board.GameField.Add(frame);
    }

    private static void AddTile(Mesh mesh, Vector2 corner, SKColor color)
    {
        var first = mesh.Add(corner, color);
        mesh.Add(corner + new Vector2(1, 0), color);
        mesh.Add(corner + new Vector2(1, -1), color);
        mesh.Add(corner + new Vector2(0, -1), color);
        mesh.Quad(first, first + 1, first + 2, first + 3);
    }

    /// <summary>
    /// Adds one ring of points per stop, then joins neighbouring rings with quads, so colours blend
    /// from stop to stop.
    /// </summary>
    private static void AddBands(Mesh mesh, List<GridPos> loop, (float Offset, Color Color)[] stops, Vector2 shift)
    {
        var start = mesh.VertexCount;
        var count = 0;
        foreach (var (offset, color) in stops)
        {
            var points = BoardOutline.Round(loop, offset, OuterRadius, InnerRadius);
            // The number of points doesn't depend on the offset, so the last count holds for each
            // ring.
            count = points.Count;
            foreach (var point in points) mesh.Add(point + shift, color);
        }
        for (var band = 0; band < stops.Length - 1; band++)
        {
            for (var i = 0; i < count; i++)
            {
                // The remainder closes the ring. With 36 points, band 1 and i = 35, the quad joins
                // points 71 and 36 to 72 and 107, counted from start.
                var (here, next) = (start + band * count + i, start + band * count + (i + 1) % count);
                mesh.Quad(here, next, next + count, here + count);
            }
        }
    }
}
