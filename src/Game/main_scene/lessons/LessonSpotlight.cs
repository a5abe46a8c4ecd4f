using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>
/// Shades everything but one control, points at it, and says a few words. The next press anywhere ends it, as does the back key, but none
/// that was on its way to something else when the lesson came.
/// </summary>
internal sealed class LessonSpotlight : Canvas
{
    private const float CutoutPadding = 14, SmallControlWidth = 180, FadeSeconds = 0.18f, MinShownSeconds = 0.5f;

    private static readonly Color shadeColor = Palette.Night.WithAlpha(0.66f);

    /// <summary>What is over fades under the window that its last press has opened.</summary>
    private readonly Canvas fadingLayer = new("past", Layers.Windows, -1);

    private Action? onClosed;
    private Cutout? cutout;

    public LessonSpotlight() : base("Panel_Sorting", Layers.Windows, 3) => Add(fadingLayer);

    public bool IsShown => cutout != null;

    public static Image Hand()
    {
        var hand = UiParts.Icon("finger_tap", 110);
        hand.Touchable = false;
        hand.Animate(0.5f, share => hand.Position = new Vector2(14, -14) * share).WithEase(Eases.InOutSine).Repeat(0, pingPong: true)
            .InRealTime();
        return hand;
    }

    /// <param name="holds">The game stands still, and only the control can be reached; else a press also does what it always does.</param>
    /// <param name="teacher">The picture of who speaks.</param>
    /// <param name="part">What the hand points at, where the control has several parts.</param>
    public void Show(string name, Element control, string words, string teacher, bool holds, Action? then = null, Element? part = null)
    {
        Cancel();
        onClosed = then;
        var hole = cutout = new Cutout(name, control) { BlocksTouches = holds, Back = Close, Alpha = 0 };
        var hand = Hand();
        var bubble = UiParts.Box(Skin.InnerPanel, 620, 170, "lesson").PopIn()
            .With(UiParts.Icon(teacher, 190).At(530, 60), UiParts.WrappedLabel(words, TextStyles.Body, 410, 140).At(230, 84));
        bubble.Touchable = false;
        if (holds) hole.Behaviours.Add(new TimeFreeze("lesson"));
        hole.Add(new EachFrame(() =>
        {
            if (!control.ActiveInHierarchy) return;
            var area = hole.Area;
            if (part == null) PointHandAtArea(hand, area, hole);
            else MoveHandTo(hand, hole.FromScreen(part.ScreenCentre));
            bubble.FromTop(0, area.MidY > hole.Height / 2 ? area.Top - 120 : area.Bottom + 150);
        }));
        hole.Behaviours.Add(new CloseOnPress(this, control));
        Add(hole.With(bubble, hand));
        hole.Animate(FadeSeconds, share => hole.Alpha = share).InRealTime();
        Audio.Play("notice");
        Screen.Current.IgnoreEscapeBriefly();
    }

    private static void MoveHandTo(Image hand, Point middle) => hand.At(middle.X + 34, middle.Y + 44);

    /// <summary>The hand lies over a large control, and beside a small one, whose caption it would hide.</summary>
    private static void PointHandAtArea(Image hand, SKRect area, Cutout hole)
    {
        var isSmall = area.Width < SmallControlWidth;
        var fromRight = !isSmall || area.MidX < hole.Width / 2;
        hand.Scale = new Vector2(fromRight ? 1 : -1, 1);
        if (isSmall) hand.At(area.MidX + (fromRight ? 1 : -1) * (area.Width / 2 + 18), area.MidY);
        else hand.At(area.MidX + 34, MathF.Min(area.MidY + 44, hole.Height - 60));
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
        var then = onClosed;
        Cancel();
        then?.Invoke();
    }

    private sealed class CloseOnPress(LessonSpotlight spotlight, Element control) : Component, IUpdate
    {
        private readonly double startTime = World.Current.Clock.RealTime;
        private bool wasPressed;

        public void Update()
        {
            var input = World.Current.Input;
            wasPressed |= input.PointerPressed() && (World.Current.Clock.RealTime - startTime >= MinShownSeconds || control.Contains(input.Pointer));
            if (wasPressed && !input.PointerHeld() || !control.ActiveInHierarchy) spotlight.Close();
        }
    }

    private sealed class Cutout : Element
    {
        private readonly Sprite cornerSprite = World.Current.Assets.Sprite("lesson_hole");
        private readonly Element control;
        private SKRectI cutoutPixels;

        public Cutout(string name, Element control) : base(name)
        {
            this.control = control;
            Anchor = Anchor.Window;
            Add(Behaviours);
        }

        /// <summary>What the lesson does besides being seen: it ends before the picture has gone.</summary>
        public SceneObject Behaviours { get; } = new("manners");

        /// <summary>Fades, as the press that ends a lesson often opens a window, which darkens the page in its turn.</summary>
        public void FadeOutAndDestroy()
        {
            Behaviours.Destroy();
            Back = null;
            BlocksTouches = Touchable = false;
            this.StopMotion();
            var from = Alpha;
            this.Animate(FadeSeconds, share => Alpha = from * (1 - share)).InRealTime().Then(Destroy);
        }

        public SKRect Area
        {
            get
            {
                var (from, to) = Corners();
                return new SKRect(FromScreen(from).X, FromScreen(from).Y, FromScreen(to).X, FromScreen(to).Y);
            }
        }

        public override bool Contains(Point pixel) => !control.ScreenArea.Contains(pixel.X, pixel.Y);

        protected override void Paint(Painter painter)
        {
            var hole = Area;
            painter.Rect(new SKRect(0, 0, Width, hole.Top), shadeColor);
            painter.Rect(new SKRect(0, hole.Bottom, Width, Height), shadeColor);
            painter.Rect(new SKRect(0, hole.Top, hole.Left, hole.Bottom), shadeColor);
            painter.Rect(new SKRect(hole.Right, hole.Top, Width, hole.Bottom), shadeColor);
            painter.SlicedSprite(cornerSprite, hole, shadeColor, 0.8f);
        }

        /// <summary>In whole pixels, or the five pieces of the shade would show their seams.</summary>
        private (Point From, Point To) Corners()
        {
            if (control.ActiveInHierarchy) cutoutPixels = SKRectI.Round(SKRect.Inflate(control.ScreenArea, CutoutPadding, CutoutPadding));
            return ((cutoutPixels.Left, cutoutPixels.Top), (cutoutPixels.Right, cutoutPixels.Bottom));
        }
    }
}
