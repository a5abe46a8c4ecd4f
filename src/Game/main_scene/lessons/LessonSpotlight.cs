using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>
/// Shades everything but one control, points at it, and says a few words. The next press anywhere ends it, as does the back key, but none
/// that was on its way to something else when the lesson came.
/// </summary>
internal sealed class LessonSpotlight : Canvas
{
    private const float CutoutPadding = 14, SmallControlWidth = 180, FadeSeconds = 0.18f, MinShownSeconds = 0.5f;

    private static readonly Color shadeColor = Palette.DarkBackdrop.WithAlpha(0.66f);

    /// <summary>What is over fades under the window that its last press has opened.</summary>
    private readonly Canvas fadingLayer = new("past", Layers.Windows, -1);

    private Action? onClosed;
    private Cutout? cutout;

    public LessonSpotlight() : base("Panel_Sorting", Layers.Windows, 3) => Add(fadingLayer);

    public bool IsShown => cutout != null;

    public static Image CreateHand()
    {
        var hand = UiParts.CreateIcon("finger_tap", 110);
        hand.IsTouchable = false;
        hand.Animate(0.5f, progress => hand.Position = new Vector2(14, -14) * progress).WithEase(Eases.InOutSine).Repeat(0, reversesEverySecondRun: true)
            .UseRealTime();
        return hand;
    }

    /// <param name="pausesGame">The game stands still, and only the control can be reached; else a press also does what it always does.</param>
    /// <param name="speakerSpriteName">The picture of who speaks.</param>
    /// <param name="pointedPart">What the hand points at, where the control has several parts.</param>
    public void Show(string name, Element control, string text, string speakerSpriteName, bool pausesGame, Action? closedCallback = null, Element? pointedPart = null)
    {
        Cancel();
        onClosed = closedCallback;
        var cutoutElement = cutout = new Cutout(name, control) { BlocksTouches = pausesGame, BackKeyAction = Close, Alpha = 0 };
        var hand = CreateHand();
        var bubble = UiParts.CreatePanelImage(Skin.InnerPanel, 620, 170, "lesson").PopIn()
            .WithChildren(UiParts.CreateIcon(speakerSpriteName, 190).At(530, 60), UiParts.CreateWrappedLabel(text, TextStyles.BodyText, 410, 140).At(230, 84));
        bubble.IsTouchable = false;
        if (pausesGame) cutoutElement.BehaviourContainer.Add(new TimeFreeze("lesson"));
        cutoutElement.Add(new FrameAction(() =>
        {
            if (!control.IsActiveInHierarchy) return;
            var area = cutoutElement.Area;
            if (pointedPart == null) PointHandAtArea(hand, area, cutoutElement);
            else MoveHandTo(hand, cutoutElement.FromScreen(pointedPart.ScreenCentre));
            bubble.WithCentreFromTop(0, area.MidY > cutoutElement.Height / 2 ? area.Top - 120 : area.Bottom + 150);
        }));
        cutoutElement.BehaviourContainer.Add(new ClosingPressDetector(this, control));
        Add(cutoutElement.WithChildren(bubble, hand));
        cutoutElement.Animate(FadeSeconds, progress => cutoutElement.Alpha = progress).UseRealTime();
        Audio.Play("notice");
        Screen.Current.IgnoreEscapeBriefly();
    }

    private static void MoveHandTo(Image hand, Point target) => hand.At(target.X + 34, target.Y + 44);

    /// <summary>The hand lies over a large control, and beside a small one, whose caption it would hide.</summary>
    private static void PointHandAtArea(Image hand, SKRect area, Cutout cutoutElement)
    {
        var isSmall = area.Width < SmallControlWidth;
        var pointsFromRight = !isSmall || area.MidX < cutoutElement.Width / 2;
        hand.Scale = new Vector2(pointsFromRight ? 1 : -1, 1);
        if (isSmall) hand.At(area.MidX + (pointsFromRight ? 1 : -1) * (area.Width / 2 + 18), area.MidY);
        else hand.At(area.MidX + 34, MathF.Min(area.MidY + 44, cutoutElement.Height - 60));
    }

    /// <summary>Takes the lesson away without what was to follow it.</summary>
    public void Cancel()
    {
        onClosed = null;
        if (cutout == null) return;
        fadingLayer.Add(cutout);
        cutout.FadeOutAndDestroy();
        cutout = null;
    }

    private void Close()
    {
        var closedCallback = onClosed;
        Cancel();
        closedCallback?.Invoke();
    }

    private sealed class ClosingPressDetector(LessonSpotlight spotlight, Element control) : Component, IUpdate
    {
        private readonly double startTime = World.Current.Clock.RealTime;
        private bool wasPressed;

        public void Update()
        {
            var input = World.Current.Input;
            wasPressed |= input.WasPointerPressed() && (World.Current.Clock.RealTime - startTime >= MinShownSeconds || control.Contains(input.PointerPosition));
            if (wasPressed && !input.IsPointerHeld() || !control.IsActiveInHierarchy) spotlight.Close();
        }
    }

    private sealed class Cutout : Element
    {
        private readonly Sprite cornerSprite = World.Current.Assets.GetSprite("lesson_hole");
        private readonly Element control;
        private SKRectI cutoutPixels;

        public Cutout(string name, Element control) : base(name)
        {
            this.control = control;
            Anchor = Anchor.WholeAppWindow;
            Add(BehaviourContainer);
        }

        /// <summary>What the lesson does besides being seen: it ends before the picture has gone.</summary>
        public SceneObject BehaviourContainer { get; } = new("manners");

        /// <summary>Fades, as the press that ends a lesson often opens a window, which darkens the page in its turn.</summary>
        public void FadeOutAndDestroy()
        {
            BehaviourContainer.Destroy();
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
                var (from, to) = GetCornerPixels();
                return new SKRect(FromScreen(from).X, FromScreen(from).Y, FromScreen(to).X, FromScreen(to).Y);
            }
        }

        public override bool Contains(Point pixel) => !control.ScreenBounds.Contains(pixel.X, pixel.Y);

        protected override void Paint(Painter painter)
        {
            var cutoutArea = Area;
            painter.DrawRect(new SKRect(0, 0, Width, cutoutArea.Top), shadeColor);
            painter.DrawRect(new SKRect(0, cutoutArea.Bottom, Width, Height), shadeColor);
            painter.DrawRect(new SKRect(0, cutoutArea.Top, cutoutArea.Left, cutoutArea.Bottom), shadeColor);
            painter.DrawRect(new SKRect(cutoutArea.Right, cutoutArea.Top, Width, cutoutArea.Bottom), shadeColor);
            painter.DrawNineSliceSprite(cornerSprite, cutoutArea, shadeColor, 0.8f);
        }

        /// <summary>In whole pixels, or the five pieces of the shade would show their seams.</summary>
        private (Point From, Point To) GetCornerPixels()
        {
            if (control.IsActiveInHierarchy) cutoutPixels = SKRectI.Round(SKRect.Inflate(control.ScreenBounds, CutoutPadding, CutoutPadding));
            return ((cutoutPixels.Left, cutoutPixels.Top), (cutoutPixels.Right, cutoutPixels.Bottom));
        }
    }
}
