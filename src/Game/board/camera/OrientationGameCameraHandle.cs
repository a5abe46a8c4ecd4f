using SkiaSharp;
using Area = Tarnvik.Board.BoardCameraFit.Area;

namespace Tarnvik.Board;

/// <summary>Keeps the board as large as the panels above and below it allow, whatever the size of the window.</summary>
public sealed class OrientationGameCameraHandle : Component, IBoardCamera, ILateUpdate
{
    private const float FollowSpeed = 16;

    /// <summary>A lone panel as wide as this share of the picture stands above or below the board, not beside it.</summary>
    private const float WidePanelRatio = 0.6f;

    /// <summary>Boards that are not fitted are shown within these sizes, unless a part of them would be hidden.</summary>
    private const float MinUnfittedSize = 3, MaxUnfittedSize = 5;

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
    public void SetPanels(Element top, Element? bottom) => (topPanel, bottomPanel) = (top, bottom);

    private (FieldBoard? Board, Point Screen, Border Safe, SKRect Pixels) lastFitInput;
    private (float Size, Vector2 Position) targetView;
    private bool hasReachedTarget;

    public (float Size, Vector2 Position) GetCameraParameters()
    {
        if (TryGetBoardFit(out var size, out var position)) return (size, position);
        return (Get<Camera>()?.Size ?? MaxUnfittedSize, Object.WorldPosition);
    }

    /// <summary>The camera's size and place for the current board; false without a board or without room for it.</summary>
    public bool TryGetBoardFit(out float size, out Vector2 position)
    {
        size = 0;
        position = default;
        if (Get<Camera>() is not { } camera || LevelManager.THIS.Live()?.field is not { squaresArray.Length: > 0 } board) return false;
        if (BoardBounds(board) is not var (low, high)) return false;
        var world = high - low;
        var viewport = ToArea(camera.PixelRect);
        if (viewport.Width < 1 || viewport.Height < 1) return false;
        var free = FindFreeArea(viewport);
        if (!BoardCameraFit.TryFit(world.X, world.Y, camera.Aspect, viewport, free, sideMarginRatio, hudGapRatio, out var fit)) return false;

        var shift = Vector2.Clamp(offsetFieldPosition, -new Vector2(fit.SlackX, fit.SlackY), new Vector2(fit.SlackX, fit.SlackY));
        var offset = new Vector2(fit.OffsetX, fit.OffsetY);
        size = fit.Size;
        if (!fitBoardToSafeArea || board.fieldData.scrollLevel)
        {
            size = MathF.Max(fit.Size, Math.Clamp(world.Y / 2 + 1.5f, MinUnfittedSize, MaxUnfittedSize));
            offset *= size / fit.Size;
        }
        position = (low + high) / 2 + offset - shift;
        return true;
    }

    /// <summary>The outer edges of the board's cells, and of the chutes that stand over them.</summary>
    private static (Vector2 Low, Vector2 High)? BoardBounds(FieldBoard board)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            var place = cell.Object.WorldPosition;
            var chute = cell.isSpawnerPoint ? place - cell.direction * board.squareHeight * SpawnerHeightInCells : place;
            (low, high) = (Vector2.Min(low, Vector2.Min(place, chute)), Vector2.Max(high, Vector2.Max(place, chute)));
        }
        if (low.X > high.X) return null;
        var half = new Vector2(board.squareWidth, board.squareHeight) * Vector2.Abs(board.Object.WorldScale) / 2;
        return (low - half, high + half);
    }

    private Area FindFreeArea(Area viewport)
    {
        var screen = Screen.Current;
        var safe = new Area(screen.SafeInsets.Left, screen.SafeInsets.Bottom,
            screen.PixelSize.X - screen.SafeInsets.Left - screen.SafeInsets.Right, screen.PixelSize.Y - screen.SafeInsets.Top - screen.SafeInsets.Bottom);
        var free = safe.Width < 1 || safe.Height < 1 ? viewport : BoardCameraFit.Intersect(viewport, safe);
        // A wide window has posts beside the picture.
        var between = MathF.Min(free.Width, SideBorders.LevelOpeningWidth * screen.PixelsPerUnit);
        free = free with { X = free.Centre.X - between / 2, Width = between };
        if (PanelArea(boardViewport) is { } own) return BoardCameraFit.Intersect(free, own);

        var (first, second) = (PanelArea(topPanel), PanelArea(bottomPanel));
        var vertical = ArePanelsAboveAndBelow(viewport, first, second);
        if (first is { } top) free = BoardCameraFit.ReservePanel(vertical, free, viewport, top);
        if (second is { } bottom) free = BoardCameraFit.ReservePanel(vertical, free, viewport, bottom);
        return free;
    }

    private static bool ArePanelsAboveAndBelow(Area viewport, Area? first, Area? second)
    {
        if (first is { } a && second is { } b)
        {
            var apart = Vector2.Abs(a.Centre - b.Centre) / new Vector2(viewport.Width, viewport.Height);
            return apart.Y >= apart.X;
        }
        return viewport.Height >= viewport.Width || (first ?? second)?.Width >= viewport.Width * WidePanelRatio;
    }

    private static Area? PanelArea(Element? panel) =>
        panel is { ActiveInHierarchy: true } && ToArea(panel.ScreenArea) is { Width: > 0, Height: > 0 } area ? area : null;

    private static Area ToArea(SKRect area) => new(area.Left, Screen.Current.PixelSize.Y - area.Bottom, area.Width, area.Height);

    /// <summary>Follows a change of the window at once, everything else smoothly.</summary>
    public void LateUpdate()
    {
        if (!fitBoardToSafeArea || LevelManager.THIS.Live() is not { levelLoaded: true, IsCameraMoving: false } manager) return;
        if (manager.GameStatus is not (GameState.Playing or GameState.Tutorial)) return;
        var camera = Get<Camera>()!;
        var now = (manager.field, Screen.Current.PixelSize, Screen.Current.SafeInsets, camera.PixelRect);
        if (now != lastFitInput)
        {
            var blends = now.field != lastFitInput.Board;
            lastFitInput = now;
            if (!TryGetBoardFit(out targetView.Size, out targetView.Position)) return;
            hasReachedTarget = false;
            if (!blends) MoveCamera(camera, 1);
        }
        if (!hasReachedTarget) MoveCamera(camera, Math.Clamp((float)World.Current.Clock.RealDeltaTime * FollowSpeed, 0, 1));
    }

    private void MoveCamera(Camera camera, float share)
    {
        camera.Size = float.Lerp(camera.Size, targetView.Size, share);
        Object.WorldPosition = Vector2.Lerp(Object.WorldPosition, targetView.Position, share);
        hasReachedTarget = MathF.Abs(camera.Size - targetView.Size) < 1e-4f && Vector2.DistanceSquared(Object.WorldPosition, targetView.Position) < 1e-8f;
    }
}
