using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// A hand shows a swap and a line says why, until the player has made a move. It sits on the board that it is about, and
/// hides while the board is busy or a window is open.
/// </summary>
public abstract class SwipeLesson : Component, IUpdate
{
    private const int Order = 10;

    private readonly Image hand = new("SwipeHand", "hint_hand") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f) };
    private readonly Label words = new("HintText", "", Type.Heading)
    {
        Anchor = Anchor.Stretch, Margin = new(24, 4, 24, 8), Wraps = true, SmallestSize = 14,
    };

    /// <summary>Nobody needs boosters before the first move: they leave the room to the lesson.</summary>
    private readonly Element? boosters =
        (LevelManager.THIS.orientationGameCameraHandle as OrientationGameCameraHandle)?.bottomPanel?.Find("Boosters") as Element;

    private readonly Element? gear = LevelManager.THIS.btn_setting_gamPlay as Element;
    private readonly LevelAttempt? attempt = LevelAttempt.Current;
    private Image caption = null!;
    private Canvas? overlay;
    private bool seenPlay;

    /// <summary>Sought again whenever the board has been busy.</summary>
    private (Square From, Square To)? shown;

    private protected abstract string Caption { get; }

    /// <summary>The swap to show; null when the board doesn't offer it any more.</summary>
    private protected abstract (Square From, Square To)? Find(FieldBoard board);

    /// <summary>The swap is shown for the first time.</summary>
    private protected virtual void Begin(Square from, Square to) { }

    public void Update()
    {
        if (attempt is not { IsCurrent: true, Manager: { moveID: 0, CurrentSubLevel: 1 } manager, Board: var board })
        {
            Destroy();
            return;
        }
        if (!manager.Now.MayMove || manager.DragBlocked || manager.findMatchesStarted)
        {
            if (overlay != null) overlay.Active = false;
            shown = null;
            if (seenPlay && manager.GameStatus is GameState.Map or GameState.GameOver or GameState.PreWinAnimations or GameState.Win) Destroy();
            return;
        }
        shown ??= Find(board);
        if (shown is not var (from, to) || Camera.Main is not { } camera)
        {
            Destroy();
            return;
        }
        if (!seenPlay) Begin(from, to);
        seenPlay = true;
        overlay ??= MakeOverlay();
        overlay.Active = true;
        var lowest = board.GetBottomRow();
        var foot = (lowest[0].Object.WorldPosition + lowest[^1].Object.WorldPosition) / 2;
        Place(camera, from, to, foot);
    }

    private Canvas MakeOverlay()
    {
        words.Text = Caption;
        caption = new Image("Caption", "tooltip") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Children = [words] };
        return World.Current.Scenes.Add(new Canvas($"{GetType().Name}UI", Layers.Ui, Order) { Touchable = false, Children = [caption, hand] });
    }

    private void Place(Camera camera, Square from, Square to, Vector2 foot)
    {
        var pixels = Screen.Current.Pixels;
        var safe = Screen.Current.Safe;
        var post = (pixels.X - Sides.Wide * Screen.Current.Factor) / 2;
        var (left, right) = (MathF.Max(safe.Left, post), MathF.Max(safe.Right, post));
        var layout = SwipeLayout.Of(
            camera.ToScreen(from.Object.WorldPosition), camera.ToScreen(to.Object.WorldPosition), camera.ToScreen(foot),
            new SkiaSharp.SKRect(left, safe.Top, pixels.X - right, pixels.Y - safe.Bottom), gear?.ScreenArea ?? default,
            World.Current.Clock.RealTime);
        var unit = overlay!.Factor;
        hand.Offset = overlay.FromScreen(layout.Hand);
        hand.Size = (layout.HandSize / unit, layout.HandSize / unit);
        caption.Offset = overlay.FromScreen(layout.Caption);
        caption.Size = layout.CaptionSize / unit;
        words.Style = Type.Heading with { Size = layout.FontSize / unit };
    }

    protected override void OnEnabled()
    {
        Silence(true);
        ShowBoosters(false);
    }

    private void ShowBoosters(bool shown)
    {
        if (!boosters.Exists()) return;
        boosters.Alpha = shown ? 1 : 0;
        boosters.Touchable = shown;
    }

    private static void Silence(bool silent)
    {
        if (AI.THIS is { } hints) hints.IsSilent = silent;
    }

    protected override void OnDisabled()
    {
        Silence(false);
        ShowBoosters(true);
        overlay?.Destroy();
        overlay = null;
    }
}
