using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>Shows a lesson: darkens everything except one control, and points at it with a hand. A press anywhere or Escape closes the lesson.</summary>
internal sealed class LessonSpotlight : Canvas
{
    private const float CutoutPadding = 14, SmallControlWidth = 180, FadeSeconds = 0.18f, MinShownSeconds = 0.5f;

    private static readonly Color shadeColor = Palette.DarkBackdrop.WithAlpha(0.66f);

    /// <summary>
    /// Closed lessons fade out on this canvas. The canvas is behind all windows, so that a fading lesson doesn't cover a newly opened window.
    /// </summary>
    private readonly Canvas fadingLessonsLayer = new("past", Layers.Windows, -1);

    private Action? onClosed;
    private LessonOverlay? currentOverlay;

    public LessonSpotlight() : base("Panel_Sorting", Layers.Windows, 3) => Add(fadingLessonsLayer);

    public bool IsLessonShown => currentOverlay != null;

    public static Image CreatePointingHand()
    {
        var hand = UiFactory.CreateIcon("finger_tap", 110);
        hand.IsTouchable = false;
        hand.Animate(0.5f, progress => hand.Position = new Vector2(14, -14) * progress).WithEase(Easings.InOutSine).Repeat(0, reversesEverySecondRun: true)
            .UseRealTime();
        return hand;
    }

    /// <param name="speakerSpriteName">The image of the character who says the text.</param>
    /// <param name="pausesGame">If true, the game is paused and the player can only press the explained control. If false, all controls work as usual.</param>
    /// <param name="pointedPart">The part of the control at which the hand points. Null to point at the whole control.</param>
    public void Show(string name, Element control, string text, string speakerSpriteName, bool pausesGame, Action? closedCallback = null,
        Element? pointedPart = null)
    {
        Cancel();
        onClosed = closedCallback;
        var overlay = currentOverlay = new LessonOverlay(name, control) { BlocksTouches = pausesGame, BackKeyAction = Close, Alpha = 0 };
        var hand = CreatePointingHand();
        var bubble = UiFactory.CreatePanelImage(Skin.InnerPanel, 620, 170, "lesson").PopIn()
            .WithChildren(UiFactory.CreateIcon(speakerSpriteName, 190).At(530, 60),
                UiFactory.CreateWrappedLabel(text, TextStyles.BodyText, 410, 140).At(230, 84));
        bubble.IsTouchable = false;
        if (pausesGame) overlay.ComponentsStoppedOnClose.Add(new TimeFreeze("lesson"));
        overlay.Add(new FrameAction(() =>
        {
            if (!control.IsActiveInHierarchy) return;
            var area = overlay.Area;
            if (pointedPart == null) PointHandAtArea(hand, area, overlay);
            else MoveHandTo(hand, overlay.FromScreen(pointedPart.ScreenCentre));
            bubble.WithOffsetFromTopCentre(0, area.MidY > overlay.Height / 2 ? area.Top - 120 : area.Bottom + 150);
        }));
        overlay.ComponentsStoppedOnClose.Add(new LessonCloser(this, control));
        Add(overlay.WithChildren(bubble, hand));
        overlay.Animate(FadeSeconds, progress => overlay.Alpha = progress).UseRealTime();
        Audio.Play("notice");
        Screen.Current.IgnoreEscapeBriefly();
    }

    private static void MoveHandTo(Image hand, Point target) => hand.At(target.X + 34, target.Y + 44);

    /// <summary>Places the hand on a large control, but beside a small one. On a small control, the hand would hide the caption.</summary>
    private static void PointHandAtArea(Image hand, SKRect area, LessonOverlay overlay)
    {
        var isSmall = area.Width < SmallControlWidth;
        var pointsFromRight = !isSmall || area.MidX < overlay.Width / 2;
        hand.Scale = new Vector2(pointsFromRight ? 1 : -1, 1);
        if (isSmall) hand.At(area.MidX + (pointsFromRight ? 1 : -1) * (area.Width / 2 + 18), area.MidY);
        else hand.At(area.MidX + 34, MathF.Min(area.MidY + 44, overlay.Height - 60));
    }

    /// <summary>Closes the lesson without calling the callback that was passed to <see cref="Show"/>.</summary>
    public void Cancel()
    {
        onClosed = null;
        if (currentOverlay == null) return;
        fadingLessonsLayer.Add(currentOverlay);
        currentOverlay.FadeOutAndDestroy();
        currentOverlay = null;
    }

    private void Close()
    {
        var closedCallback = onClosed;
        Cancel();
        closedCallback?.Invoke();
    }

    private sealed class LessonCloser(LessonSpotlight spotlight, Element highlightedControl) : Component, IUpdate
    {
        private readonly double startTime = World.Current.Clock.RealTime;
        private bool hasClosingPressStarted;

        public void Update()
        {
            var input = World.Current.Input;
            // At first, ignore presses outside the control, because the player may have pressed before noticing the lesson.
            hasClosingPressStarted |= input.WasPointerPressed()
                && (World.Current.Clock.RealTime - startTime >= MinShownSeconds || highlightedControl.Contains(input.PointerPosition));
            if (hasClosingPressStarted && !input.IsPointerHeld() || !highlightedControl.IsActiveInHierarchy) spotlight.Close();
        }
    }

    private sealed class LessonOverlay : Element
    {
        private readonly Sprite cutoutCornerSprite = World.Current.Assets.GetSprite("lesson_hole");
        private readonly Element highlightedControl;
        private SKRectI cutoutBounds;

        public LessonOverlay(string name, Element highlightedControl) : base(name)
        {
            this.highlightedControl = highlightedControl;
            Anchor = Anchor.StretchToAppWindow;
            Add(ComponentsStoppedOnClose);
        }

        /// <summary>Contains the components that must stop as soon as the lesson is closed, while its image still fades out.</summary>
        public SceneObject ComponentsStoppedOnClose { get; } = new("manners");

        /// <summary>Fades the lesson out instead of removing it at once. Otherwise, the page would briefly flash if a window opens at the same time.</summary>
        public void FadeOutAndDestroy()
        {
            ComponentsStoppedOnClose.Destroy();
            BackKeyAction = null;
            BlocksTouches = IsTouchable = false;
            this.CancelTweens();
            var from = Alpha;
            this.Animate(FadeSeconds, progress => Alpha = from * (1 - progress)).UseRealTime().OnCompleted(Destroy);
        }

        public SKRect Area
        {
            get
            {
                var (from, to) = GetCutoutCorners();
                return new SKRect(FromScreen(from).X, FromScreen(from).Y, FromScreen(to).X, FromScreen(to).Y);
            }
        }

        public override bool Contains(Point pixel) => !highlightedControl.ScreenBounds.Contains(pixel.X, pixel.Y);

        protected override void Paint(Painter painter)
        {
            var cutoutArea = Area;
            painter.DrawRect(new SKRect(0, 0, Width, cutoutArea.Top), shadeColor);
            painter.DrawRect(new SKRect(0, cutoutArea.Bottom, Width, Height), shadeColor);
            painter.DrawRect(new SKRect(0, cutoutArea.Top, cutoutArea.Left, cutoutArea.Bottom), shadeColor);
            painter.DrawRect(new SKRect(cutoutArea.Right, cutoutArea.Top, Width, cutoutArea.Bottom), shadeColor);
            painter.DrawNineSliceSprite(cutoutCornerSprite, cutoutArea, shadeColor, 0.8f);
        }

        /// <summary>
        /// Returns the corners of the bright area. They are rounded to whole pixels, so that no thin lines appear between the parts of the dark area.
        /// </summary>
        private (Point From, Point To) GetCutoutCorners()
        {
            if (highlightedControl.IsActiveInHierarchy)
                cutoutBounds = SKRectI.Round(SKRect.Inflate(highlightedControl.ScreenBounds, CutoutPadding, CutoutPadding));
            return ((cutoutBounds.Left, cutoutBounds.Top), (cutoutBounds.Right, cutoutBounds.Bottom));
        }
    }
}
