using SkiaSharp;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Creates a board's cell backgrounds, walls, arrows and teleport markers, and the masks that hide new pieces outside the board.</summary>
internal static class BoardSprites
{
    private const int MarkerSortingOrder = 40;

    public static SpriteRenderer AddCellBackground(SceneObject cell, bool isLight) =>
        cell.Add(new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(isLight ? "cell_light" : "cell_dark") });

    public static void AddWall(Square cell, Vector2 side) =>
        AddMarkerSprite(cell.Object, "wall", "wall", side * cell.field!.squareWidth / 2, side.X != 0 ? 90 : 0);

    // ---- markers of exits and teleports

    /// <summary>The colours of teleport markers. Both ends of a teleport get the same colour.</summary>
    private static readonly Color[] teleportColors = [Color.FromHex("#7FE3FF"), Color.FromHex("#FFB060"), Color.FromHex("#B8F56A"), Color.FromHex("#FF9AD8")];

    /// <summary>
    /// Adds arrows at exits, and at the start and end of paths on which pieces don't fall downwards. Also adds the markers of teleports and spawners.
    /// </summary>
    public static void AddExitAndTeleportMarkers(FieldBoard board)
    {
        var hasExits = LevelManager.THIS.levelData?.GetTargetsByAction(CollectingTypes.ReachBottom).Any() == true
            || board.fieldData.mechanics.Exists(static mechanic => mechanic.definition is { mode: MechanicMode.FallingBird or MechanicMode.CagedFalling }
                or { fallsAfterRelease: true });
        var teleportCount = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            cell.CreateSpawnerSprite();
            if (cell.teleportDestination is { } exit)
            {
                var color = teleportColors[teleportCount++ % teleportColors.Length];
                AddTeleportMarker(cell, "teleport_in", 1, color);
                AddTeleportMarker(exit, "teleport_out", -1, color);
            }

            var hasUnusualDirection = cell.direction != Directions.Down;
            if (!hasExits && !hasUnusualDirection) continue;
            if (cell.IsCollectionExit69() && !cell.IsUndestroyable()) AddFallDirectionArrow(cell, 1);
            else if (hasUnusualDirection && cell.isEnterPoint && !cell.isSpawnerPoint) AddFallDirectionArrow(cell, -1);
        }
    }

    private static void AddFallDirectionArrow(Square cell, int directionSign) =>
        AddMarkerSprite(cell.Object, "arrow", "arrow", cell.direction * cell.field!.squareHeight * (directionSign * 0.6f), Directions.ToDegrees(cell.direction))
            .Scale = new Vector2(0.5f);

    private static void AddTeleportMarker(Square cell, string spriteName, int directionSign, Color color)
    {
        var markerPosition = cell.direction * cell.field!.squareHeight * (directionSign * 0.5f);
        var marker = AddMarkerSprite(cell.Object, "teleport", spriteName, markerPosition, Directions.ToDegrees(cell.direction) + 90);
        marker.Get<SpriteRenderer>()!.Color = color;
        cell.Object.GetOrAddComponent<TeleportDirector>().SetTeleport(marker, color);
    }

    private static SceneObject AddMarkerSprite(SceneObject parent, string name, string spriteName, Vector2 position, float angle)
    {
        var spriteObject = new SceneObject(name) { Position = position, Rotation = angle };
        spriteObject.Add(new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(spriteName), OrderInLayer = MarkerSortingOrder });
        return parent.Add(spriteObject);
    }

    /// <summary>Adds masks that hide new pieces, which start outside the board, until they are over a cell.</summary>
    public static void AddMasksForFallingPieces(FieldBoard board)
    {
        foreach (var (from, size) in BoardOutline.SplitIntoRectangles(
            (col, row) => IsVisibleCell(board, col, row), board.fieldData.maxCols, board.fieldData.maxRows))
        {
            var corner = board.firstSquarePosition + new Vector2((from.X - 0.5f) * board.squareWidth, (0.5f - from.Y) * board.squareHeight);
            var area = new SKRect(corner.X, corner.Y, corner.X + size.X * board.squareWidth, corner.Y - size.Y * board.squareHeight);
            board.GameField.Add(new Mask { Layer = Layers.MaskedNewPieces, Area = area });
        }
    }

    public static bool IsVisibleCell(FieldBoard board, int col, int row) =>
        // IsNone() is true for holes, but also for cells with a chocolate pot. The pot is visible, so check for layers (subSquares) too.
        board.GetSquare(col, row) is { } cell && (!cell.IsNone() || cell.subSquares.Count > 0);
}
