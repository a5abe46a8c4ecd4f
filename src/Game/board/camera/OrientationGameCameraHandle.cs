using SkiaSharp;
using Area = Tarnvik.Board.BoardCameraFit.Area;

namespace Tarnvik.Board;

/// <summary>Keeps the board as large as the panels above and below it allow, whatever the size of the window.</summary>
public sealed class OrientationGameCameraHandle : Component, IBoardCamera, ILateUpdate
{
    private const float CameraFollowSpeed = 16;

    /// <summary>A lone panel as wide as this share of the picture stands above or below the board, not beside it.</summary>
    private const float MinWidePanelWidthRatio = 0.6f;

    /// <summary>Boards that are not fitted are shown within these sizes, unless a part of them would be hidden.</summary>
    private const float MinUnfittedCameraSize = 3, MaxUnfittedCameraSize = 5;

    /// <summary>So many cells a chute sticks out of the board's frame.</summary>
    private const float SpawnerHeightInCells = 0.45f;

    public Element? topPanel { get; private set; }
    public Element? bottomPanel { get; private set; }

    /// <summary>When set and shown, the board fills this instead of what the panels leave.</summary>
    public Element? boardViewport { get; init; }

    public Vector2 offsetFieldPosition { get; init; }
    public bool fitBoardToSafeArea { get; init; } = true;

    /// <summary>Room for the board's frame, as shares of the free width.</summary>
    public float sideMarginRatio { get; init; } = 0.038f;
    public float hudGapRatio { get; init; } = 0.03f;

    /// <summary>The board stays clear of these panels.</summary>
    public void SetPanels(Element panelAbove, Element? panelBelow) => (topPanel, bottomPanel) = (panelAbove, panelBelow);

    private (FieldBoard? Board, Point Screen, Border Safe, SKRect Pixels) lastCameraFitInput;
    private (float Size, Vector2 Position) targetCameraView;
    private bool hasCameraReachedTarget;

    public (float Size, Vector2 Position) GetCameraParameters()
    {
        if (TryGetBoardFit(out var size, out var position)) return (size, position);
        return (Get<Camera>()?.HalfHeight ?? MaxUnfittedCameraSize, Object.WorldPosition);
    }

    /// <summary>The camera's size and place for the current board; false without a board or without room for it.</summary>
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
            size = MathF.Max(fit.Size, Math.Clamp(worldSize.Y / 2 + 1.5f, MinUnfittedCameraSize, MaxUnfittedCameraSize));
            offset *= size / fit.Size;
        }
        position = (low + high) / 2 + offset - shift;
        return true;
    }

    /// <summary>The outer edges of the board's cells, and of the chutes that stand over them.</summary>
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
        var safeArea = new Area(screen.SafeInsets.Left, screen.SafeInsets.Bottom,
            screen.PixelSize.X - screen.SafeInsets.Left - screen.SafeInsets.Right, screen.PixelSize.Y - screen.SafeInsets.Top - screen.SafeInsets.Bottom);
        var freeArea = safeArea.Width < 1 || safeArea.Height < 1 ? viewport : BoardCameraFit.Intersect(viewport, safeArea);
        // A wide window has posts beside the picture.
        var openingWidth = MathF.Min(freeArea.Width, SideBorders.WidthBetweenPostsInLevel * screen.PixelsPerUnit);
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

    private static Area ToArea(SKRect area) => new(area.Left, Screen.Current.PixelSize.Y - area.Bottom, area.Width, area.Height);

    /// <summary>Follows a change of the window at once, everything else smoothly.</summary>
    public void LateUpdate()
    {
        if (!fitBoardToSafeArea || LevelManager.THIS.NullIfDestroyed() is not { levelLoaded: true, IsCameraMoving: false } manager) return;
        if (manager.GameStatus is not (GameState.Playing or GameState.Tutorial)) return;
        var camera = Get<Camera>()!;
        var fitInput = (manager.field, Screen.Current.PixelSize, Screen.Current.SafeInsets, camera.PixelRect);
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
        hasCameraReachedTarget = MathF.Abs(camera.HalfHeight - targetCameraView.Size) < 1e-4f && Vector2.DistanceSquared(Object.WorldPosition, targetCameraView.Position) < 1e-8f;
    }
}
