/*
 * Runs a swap demonstration from the opening of a level until the first move. Each frame, Update
 * checks that the attempt is still the same, waits while the board is busy, gets a swap from the
 * subclass through FindSwap, and places the hand and caption with SwipeLessonLayout. While the
 * component is enabled, automatic hints and the booster row are hidden; OnDisabled brings both
 * back and removes the overlay.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Base class of lessons in which a hand demonstrates a swap. The lesson ends with the player's first move.</summary>
public abstract class SwipeLesson : Component, IUpdate
{
    private const int CanvasOrder = 10;

    private readonly Image hand = new("SwipeHand", "hint_hand") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f) };
    private readonly Label captionLabel = new("HintText", "", TextStyles.Heading)
    {
        Anchor = Anchor.Stretch, Margin = new(24, 4, 24, 8), WrapsLines = true, MinFontSize = 14,
    };

    /// <summary>The row of boosters. The lesson hides it to make space for the text, because players don't need boosters before the first move.</summary>
    private readonly Element? boosterRow =
        (LevelManager.THIS.orientationGameCameraHandle as OrientationGameCameraHandle)?.bottomPanel?.Find("Boosters") as Element;

    private readonly Element? settingsButton = LevelManager.THIS.btn_setting_gamPlay as Element;
    /// <summary>
    /// Remembered from the construction of the lesson, so that Update can tell when another attempt
    /// has replaced it.
    /// </summary>
    private readonly LevelAttempt? attempt = LevelAttempt.Current;
    private Image caption = null!;
    private Canvas? overlay;
    private bool wasSwapDemonstrated;

    /// <summary>The swap that the hand demonstrates. Null while the board is busy, because the pieces may change and require another swap.</summary>
    private (Square From, Square To)? demonstratedSwap;

    private protected abstract string Caption { get; }

    /// <summary>Returns the two cells whose pieces the player should swap. Null if the board offers no such swap.</summary>
    private protected abstract (Square From, Square To)? FindSwap(FieldBoard board);

    /// <summary>
    /// Runs once, just after the first successful FindSwap and before the overlay exists. A swap
    /// found later, after the board was busy, isn't reported here.
    /// </summary>
    private protected virtual void OnFirstShown(Square from, Square to) { }

    public void Update()
    {
        if (attempt is not { IsStillCurrent: true, Manager: { moveID: 0, CurrentSubLevel: 1 } manager, Board: var board })
        {
            Destroy();
            return;
        }
        if (!manager.AllowedPlayerActions.CanMovePieces || manager.DragBlocked || manager.findMatchesStarted)
        {
            if (overlay != null) overlay.Active = false;
            demonstratedSwap = null;
            // Before the first demonstration, these statuses only make the lesson wait, so it
            // isn't lost if it was added before play began. Afterwards they mean that the level
            // was left or ended.
            if (wasSwapDemonstrated && manager.GameStatus is GameState.Map or GameState.GameOver or GameState.PreWinAnimations or GameState.Win) Destroy();
            return;
        }
        // Searches only when no swap is remembered, so FindSwap doesn't scan the board in each
        // frame. If it finds none, the lesson ends below.
        demonstratedSwap ??= FindSwap(board);
        if (demonstratedSwap is not var (from, to) || Camera.Main is not { } camera)
        {
            Destroy();
            return;
        }
        if (!wasSwapDemonstrated) OnFirstShown(from, to);
        wasSwapDemonstrated = true;
        overlay ??= CreateOverlay();
        overlay.Active = true;
        var bottomRow = board.GetBottomRow();
        var boardBottom = (bottomRow[0].Object.WorldPosition + bottomRow[^1].Object.WorldPosition) / 2;
        // Repeated in each frame, because the hand moves with the clock and the camera or window
        // may change.
        PositionOverlay(camera, from, to, boardBottom);
    }

    private Canvas CreateOverlay()
    {
        captionLabel.Text = Caption;
        caption = new Image("Caption", "tooltip") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Children = [captionLabel] };
        // The canvas belongs to the scene, not to the board's object, so OnDisabled has to destroy
        // it. It isn't touchable, which lets the player drag the pieces beneath it.
        return World.Current.Scenes.Add(
            new Canvas($"{GetType().Name}UI", Layers.InFrontOfPanels, CanvasOrder) { IsTouchable = false, Children = [caption, hand] });
    }

    private void PositionOverlay(Camera camera, Square from, Square to, Vector2 boardBottom)
    {
        var pixels = Screen.Current.SizeInPixels;
        var safeInsets = Screen.Current.SafeAreaInsets;
        // Negative if the window is narrower than the space between the pillars; the safe inset
        // then wins below. With pillars 800 pixels apart in a window of 1000, each border is 100.
        var sideBorderWidth = (pixels.X - SideDecorations.WidthBetweenPillarsInLevel * Screen.Current.PixelsPerUnit) / 2;
        var (left, right) = (MathF.Max(safeInsets.Left, sideBorderWidth), MathF.Max(safeInsets.Right, sideBorderWidth));
        var layout = SwipeLessonLayout.Calculate(
            camera.WorldToScreen(from.Object.WorldPosition), camera.WorldToScreen(to.Object.WorldPosition), camera.WorldToScreen(boardBottom),
            new SkiaSharp.SKRect(left, safeInsets.Top, pixels.X - right, pixels.Y - safeInsets.Bottom), settingsButton?.ScreenBounds ?? default,
            World.Current.Clock.RealTime);
        // The layout is in window pixels, but the canvas has its own units: at 2 pixels per unit,
        // a hand of 84 pixels gets size 42.
        var unit = overlay!.PixelsPerUnit;
        hand.Offset = overlay.FromScreen(layout.HandPosition);
        hand.Size = (layout.HandSize / unit, layout.HandSize / unit);
        caption.Offset = overlay.FromScreen(layout.CaptionPosition);
        caption.Size = layout.CaptionSize / unit;
        captionLabel.Style = TextStyles.Heading with { FontSize = layout.FontSize / unit };
    }

    protected override void OnEnabled()
    {
        SetHintsHidden(true);
        SetBoostersVisible(false);
    }

    private void SetBoostersVisible(bool isVisible)
    {
        if (!boosterRow.Exists()) return;
        boosterRow.Alpha = isVisible ? 1 : 0;
        boosterRow.IsTouchable = isVisible;
    }

    private static void SetHintsHidden(bool isHidden)
    {
        if (AI.THIS is { } hints) hints.AreHintsHidden = isHidden;
    }

    protected override void OnDisabled()
    {
        SetHintsHidden(false);
        SetBoostersVisible(true);
        overlay?.Destroy();
        overlay = null;
    }
}
