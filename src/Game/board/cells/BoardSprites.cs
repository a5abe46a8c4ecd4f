using SkiaSharp;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>What is seen of a board besides its layers and pieces.</summary>
internal static class BoardSprites
{
    private const int MarkerSortingOrder = 40;

    public static SpriteRenderer AddCellBackground(SceneObject cell, bool light) =>
        cell.Add(new SpriteRenderer { Sprite = World.Current.Assets.Sprite(light ? "cell_light" : "cell_dark") });

    /// <summary>A wall on one side of a cell.</summary>
    public static void AddWall(Square cell, Vector2 side) =>
        AddSprite(cell.Object, "wall", "wall", side * cell.field!.squareWidth / 2, side.X != 0 ? 90 : 0);

    // ---- signs

    /// <summary>The two ends of a teleport have the same colour.</summary>
    private static readonly Color[] teleportColors = [Color.Hex("#7FE3FF"), Color.Hex("#FFB060"), Color.Hex("#B8F56A"), Color.Hex("#FF9AD8")];

    /// <summary>Arrows at exits and turned entrances, teleports, spawners.</summary>
    public static void AddMarkers(FieldBoard board)
    {
        var hasExits = LevelManager.THIS.levelData?.GetTargetsByAction(CollectingTypes.ReachBottom).Any() == true
            || board.fieldData.mechanics.Exists(static one => one.definition is { mode: MechanicMode.FallingBird or MechanicMode.CagedFalling }
                or { fallsAfterRelease: true });
        var teleports = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            cell.CreateSpawnerSprite();
            if (cell.teleportDestination is { } exit)
            {
                var color = teleportColors[teleports++ % teleportColors.Length];
                AddTeleport(cell, "teleport_in", 1, color);
                AddTeleport(exit, "teleport_out", -1, color);
            }

            var turned = cell.direction != Directions.Down;
            if (!hasExits && !turned) continue;
            if (cell.IsCollectionExit69() && !cell.IsUndestroyable()) AddArrow(cell, 1);
            else if (turned && cell.isEnterPoint && !cell.isSpawnerPoint) AddArrow(cell, -1);
        }
    }

    private static void AddArrow(Square cell, int end) =>
        AddSprite(cell.Object, "arrow", "arrow", cell.direction * cell.field!.squareHeight * (end * 0.6f), Directions.ToDegrees(cell.direction))
            .Scale = new Vector2(0.5f);

    private static void AddTeleport(Square cell, string sprite, int end, Color color)
    {
        var place = cell.direction * cell.field!.squareHeight * (end * 0.5f);
        var sign = AddSprite(cell.Object, "teleport", sprite, place, Directions.ToDegrees(cell.direction) + 90);
        sign.Get<SpriteRenderer>()!.Color = color;
        cell.Object.GetOrAdd<TeleportDirector>().SetTeleport(sign, color);
    }

    private static SceneObject AddSprite(SceneObject parent, string name, string sprite, Vector2 place, float angle)
    {
        var thing = new SceneObject(name) { Position = place, Rotation = angle };
        thing.Add(new SpriteRenderer { Sprite = World.Current.Assets.Sprite(sprite), Order = MarkerSortingOrder });
        return parent.Add(thing);
    }

    /// <summary>New pieces wait above the board and are seen only where it has cells.</summary>
    public static void AddPieceMasks(FieldBoard board)
    {
        foreach (var (from, size) in BoardOutline.SplitIntoRectangles((col, row) => IsCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows))
        {
            var corner = board.firstSquarePosition + new Vector2((from.X - 0.5f) * board.squareWidth, (0.5f - from.Y) * board.squareHeight);
            var area = new SKRect(corner.X, corner.Y, corner.X + size.X * board.squareWidth, corner.Y - size.Y * board.squareHeight);
            board.GameField.Add(new Mask { Layer = Layers.ItemMask, Area = area });
        }
    }

    /// <summary>Something lies here. A pot lets nothing through, but its cell is there.</summary>
    public static bool IsCell(FieldBoard board, int col, int row) =>
        board.GetSquare(col, row) is { } cell && (!cell.IsNone() || cell.subSquares.Count > 0);
}
