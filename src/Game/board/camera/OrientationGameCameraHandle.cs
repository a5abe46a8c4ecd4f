using SkiaSharp;
using Area = Tarnvik.Board.BoardCameraFit.Area;

namespace Tarnvik.Board;

/// <summary>Adjusts the camera so that the board is as large as the panels around it allow, whatever the size of the app window.</summary>
public sealed class OrientationGameCameraHandle : Component, IBoardCamera, ILateUpdate
{
    private const float CameraFollowSpeed = 16;

    /// <summary>
    /// Used on a wide screen with only one panel. If the panel covers at least this fraction of the width, the board is placed above or below the panel,
    /// otherwise beside the panel.
    /// </summary>
    private const float MinWidePanelWidthRatio = 0.6f;

    /// <summary>The range of the camera size (half the visible height) for boards that needn't fill the screen.</summary>
    private const float MinUnfittedCameraSize = 3, MaxUnfittedCameraSize = 5;

    /// <summary>
    /// Some cells have a spawner, which drops certain pieces into the cell. At the edge of the board, a spawner extends this far beyond the edge.
    /// </summary>
    private const float SpawnerHeightInCells = 0.45f;

    public Element? topPanel { get; private set; }
    public Element? bottomPanel { get; private set; }

    /// <summary>If this element is set and visible, the board fills it. Otherwise, the board fills the space that the panels leave.</summary>
    public Element? boardViewport { get; init; }

    public Vector2 offsetFieldPosition { get; init; }
    public bool fitBoardToSafeArea { get; init; } = true;

    /// <summary>
    /// The margin left and right of the board, as a fraction of the screen width available for the board. Leaves space for the board's frame.
    /// </summary>
    public float sideMarginRatio { get; init; } = 0.038f;
    /// <summary>The margin above and below the board. The value is a fraction of the available width, not of the height.</summary>
    public float hudGapRatio { get; init; } = 0.03f;

    /// <summary>Sets the panels that the board must not overlap.</summary>
    public void SetPanels(Element panelAbove, Element? panelBelow) => (topPanel, bottomPanel) = (panelAbove, panelBelow);

    private (FieldBoard? Board, Point Screen, Border Safe, SKRect Pixels) lastCameraFitInput;
    private (float Size, Vector2 Position) targetCameraView;
    private bool hasCameraReachedTarget;

    public (float Size, Vector2 Position) GetCameraParameters()
    {
        if (TryGetBoardFit(out var size, out var position)) return (size, position);
        return (Get<Camera>()?.HalfHeight ?? MaxUnfittedCameraSize, Object.WorldPosition);
    }

    /// <summary>
    /// Calculates the camera's size (half the visible height) and position for the current board. Returns false if there is no board or no space for it.
    /// </summary>
    public bool TryGetBoardFit(out float size, out Vector2 position)
    {
        size = 0;
        position = default;
        if (Get<Camera>() is not { } camera || LevelManager.THIS.NullIfDestroyed()?.field is not { squaresArray.Length: > 0 } board) return false;
        if (GetBoardBounds(board) is not var (low, high)) return false;
        var worldSize = high - low;
        var viewport = ToArea(camera.PixelRect);
        if (viewport.Width < 1 || viewport.Height < 1) return false;
        var freeArea = FindFreeScreenArea(viewport);
        if (!BoardCameraFit.TryFit(worldSize.X, worldSize.Y, camera.AspectRatio, viewport, freeArea, sideMarginRatio, hudGapRatio, out var fit)) return false;

        var shift = Vector2.Clamp(offsetFieldPosition, -new Vector2(fit.SlackX, fit.SlackY), new Vector2(fit.SlackX, fit.SlackY));
        var offset = new Vector2(fit.OffsetX, fit.OffsetY);
        size = fit.Size;
        if (!fitBoardToSafeArea || board.fieldData.scrollLevel)
        {
            // Let the camera size exceed its maximum if a part of the board would be hidden otherwise.
            size = MathF.Max(fit.Size, Math.Clamp(worldSize.Y / 2 + 1.5f, MinUnfittedCameraSize, MaxUnfittedCameraSize));
            offset *= size / fit.Size;
        }
        position = (low + high) / 2 + offset - shift;
        return true;
    }

    /// <summary>Returns the outer edges of the board's cells and spawners, in world units. Null if the board has no cells.</summary>
    private static (Vector2 Low, Vector2 High)? GetBoardBounds(FieldBoard board)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            var cellPosition = cell.Object.WorldPosition;
            var spawnerPosition = cell.isSpawnerPoint ? cellPosition - cell.direction * board.squareHeight * SpawnerHeightInCells : cellPosition;
            (low, high) = (Vector2.Min(low, Vector2.Min(cellPosition, spawnerPosition)), Vector2.Max(high, Vector2.Max(cellPosition, spawnerPosition)));
        }
        if (low.X > high.X) return null;
        var halfCellSize = new Vector2(board.squareWidth, board.squareHeight) * Vector2.Abs(board.Object.WorldScale) / 2;
        return (low - halfCellSize, high + halfCellSize);
    }

    private Area FindFreeScreenArea(Area viewport)
    {
        var screen = Screen.Current;
        var safeArea = new Area(screen.SafeAreaInsets.Left, screen.SafeAreaInsets.Bottom,
            screen.SizeInPixels.X - screen.SafeAreaInsets.Left - screen.SafeAreaInsets.Right,
            screen.SizeInPixels.Y - screen.SafeAreaInsets.Top - screen.SafeAreaInsets.Bottom);
        var freeArea = safeArea.Width < 1 || safeArea.Height < 1 ? viewport : BoardCameraFit.Intersect(viewport, safeArea);
        // If the app window is wide, pillars are drawn on both sides of the level. The board must fit between them.
        var openingWidth = MathF.Min(freeArea.Width, SideDecorations.WidthBetweenPillarsInLevel * screen.PixelsPerUnit);
        freeArea = freeArea with { X = freeArea.Center.X - openingWidth / 2, Width = openingWidth };
        if (GetPanelArea(boardViewport) is { } boardArea) return BoardCameraFit.Intersect(freeArea, boardArea);

        var (first, second) = (GetPanelArea(topPanel), GetPanelArea(bottomPanel));
        var panelsAreAboveAndBelow = ArePanelsAboveAndBelow(viewport, first, second);
        if (first is { } top) freeArea = BoardCameraFit.ReservePanel(panelsAreAboveAndBelow, freeArea, viewport, top);
        if (second is { } bottom) freeArea = BoardCameraFit.ReservePanel(panelsAreAboveAndBelow, freeArea, viewport, bottom);
        return freeArea;
    }

    private static bool ArePanelsAboveAndBelow(Area viewport, Area? first, Area? second)
    {
        if (first is { } a && second is { } b)
        {
            var relativeDistance = Vector2.Abs(a.Center - b.Center) / new Vector2(viewport.Width, viewport.Height);
            return relativeDistance.Y >= relativeDistance.X;
        }
        return viewport.Height >= viewport.Width || (first ?? second)?.Width >= viewport.Width * MinWidePanelWidthRatio;
    }

    private static Area? GetPanelArea(Element? panel) =>
        panel is { IsActiveInHierarchy: true } && ToArea(panel.ScreenBounds) is { Width: > 0, Height: > 0 } area ? area : null;

    private static Area ToArea(SKRect area) => new(area.Left, Screen.Current.SizeInPixels.Y - area.Bottom, area.Width, area.Height);

    /// <summary>Updates the camera. It moves smoothly to a new board, but adjusts immediately if the size of the app window has changed.</summary>
    public void LateUpdate()
    {
        if (!fitBoardToSafeArea || LevelManager.THIS.NullIfDestroyed() is not { levelLoaded: true, IsCameraMoving: false } manager) return;
        if (manager.GameStatus is not (GameState.Playing or GameState.Tutorial)) return;
        var camera = Get<Camera>()!;
        var fitInput = (manager.field, Screen.Current.SizeInPixels, Screen.Current.SafeAreaInsets, camera.PixelRect);
        if (fitInput != lastCameraFitInput)
        {
            var isNewBoard = fitInput.field != lastCameraFitInput.Board;
            lastCameraFitInput = fitInput;
            if (!TryGetBoardFit(out targetCameraView.Size, out targetCameraView.Position)) return;
            hasCameraReachedTarget = false;
            if (!isNewBoard) MoveCameraTowardsTarget(camera, 1);
        }
        if (!hasCameraReachedTarget) MoveCameraTowardsTarget(camera, Math.Clamp((float)World.Current.Clock.RealDeltaTime * CameraFollowSpeed, 0, 1));
    }

    private void MoveCameraTowardsTarget(Camera camera, float fraction)
    {
        camera.HalfHeight = float.Lerp(camera.HalfHeight, targetCameraView.Size, fraction);
        Object.WorldPosition = Vector2.Lerp(Object.WorldPosition, targetCameraView.Position, fraction);
        hasCameraReachedTarget = MathF.Abs(camera.HalfHeight - targetCameraView.Size) < 1e-4f
            && Vector2.DistanceSquared(Object.WorldPosition, targetCameraView.Position) < 1e-8f;
    }
}
