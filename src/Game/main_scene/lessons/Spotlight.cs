using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>
/// Shades everything but one control, points at it, and says a few words. The next press anywhere ends it, as does the back key, but none
/// that was on its way to something else when the lesson came.
/// </summary>
internal sealed class Spotlight : Canvas
{
    private const float Rim = 14, SmallControl = 180, FadeSeconds = 0.18f, SightSeconds = 0.5f;

    private static readonly Color shade = Palette.Night.WithAlpha(0.66f);

    /// <summary>What is over fades under the window that its last press has opened.</summary>
    private readonly Canvas past = new("past", Layers.Windows, -1);

    private Action? closed;
    private Hole? lesson;

    public Spotlight() : base("Panel_Sorting", Layers.Windows, 3) => Add(past);

    public bool IsShown => lesson != null;

    public static Image Hand()
    {
        var hand = Parts.Icon("finger_tap", 110);
        hand.Touchable = false;
        hand.Animate(0.5f, share => hand.Position = new Vector2(14, -14) * share).With(Eases.InOutSine).Repeat(0, pingPong: true)
            .InRealTime();
        return hand;
    }

    /// <param name="holds">The game stands still, and only the control can be reached; else a press also does what it always does.</param>
    /// <param name="teacher">The picture of who speaks.</param>
    /// <param name="part">What the hand points at, where the control has several parts.</param>
    public void Show(string name, Element control, string words, string teacher, bool holds, Action? then = null, Element? part = null)
    {
        Drop();
        closed = then;
        var hole = lesson = new Hole(name, control) { IsTarget = holds, Back = Close, Alpha = 0 };
        var hand = Hand();
        var bubble = Parts.Box(Skin.Inner, 620, 170, "lesson").Popping()
            .With(Parts.Icon(teacher, 190).At(530, 60), Parts.Lines(words, Type.Body, 410, 140).At(230, 84));
        bubble.Touchable = false;
        if (holds) hole.Manners.Add(new Freeze("lesson"));
        hole.Add(new EachFrame(() =>
        {
            if (!control.ActiveInHierarchy) return;
            var area = hole.Area;
            if (part == null) Point(hand, area, hole);
            else PointAt(hand, hole.FromScreen(part.ScreenCentre));
            bubble.FromTop(0, area.MidY > hole.Height / 2 ? area.Top - 120 : area.Bottom + 150);
        }));
        hole.Manners.Add(new Ending(this, control));
        Add(hole.With(bubble, hand));
        hole.Animate(FadeSeconds, share => hole.Alpha = share).InRealTime();
        Audio.Play("notice");
        Screen.Current.HoldEscape();
    }

    private static void PointAt(Image hand, Point middle) => hand.At(middle.X + 34, middle.Y + 44);

    /// <summary>The hand lies over a large control, and beside a small one, whose caption it would hide.</summary>
    private static void Point(Image hand, SKRect area, Hole hole)
    {
        var isSmall = area.Width < SmallControl;
        var fromRight = !isSmall || area.MidX < hole.Width / 2;
        hand.Scale = new Vector2(fromRight ? 1 : -1, 1);
        if (isSmall) hand.At(area.MidX + (fromRight ? 1 : -1) * (area.Width / 2 + 18), area.MidY);
        else hand.At(area.MidX + 34, MathF.Min(area.MidY + 44, hole.Height - 60));
    }

    /// <summary>Takes the lesson away without what was to follow it.</summary>
    public void Drop()
    {
        closed = null;
        if (lesson == null) return;
        past.Add(lesson);
        lesson.Leave();
        lesson = null;
    }

    private void Close()
    {
        var then = closed;
        Drop();
        then?.Invoke();
    }

    private sealed class Ending(Spotlight spotlight, Element control) : Component, IUpdate
    {
        private readonly double since = World.Current.Clock.RealTime;
        private bool pressed;

        public void Update()
        {
            var input = World.Current.Input;
            pressed |= input.Pressed() && (World.Current.Clock.RealTime - since >= SightSeconds || control.Contains(input.Pointer));
            if (pressed && !input.Held() || !control.ActiveInHierarchy) spotlight.Close();
        }
    }

    private sealed class Hole : Element
    {
        private readonly Sprite corners = World.Current.Assets.Sprite("lesson_hole");
        private readonly Element control;
        private SKRectI around;

        public Hole(string name, Element control) : base(name)
        {
            this.control = control;
            Anchor = Anchor.Window;
            Add(Manners);
        }

        /// <summary>What the lesson does besides being seen: it ends before the picture has gone.</summary>
        public SceneObject Manners { get; } = new("manners");

        /// <summary>Fades, as the press that ends a lesson often opens a window, which darkens the page in its turn.</summary>
        public void Leave()
        {
            Manners.Destroy();
            Back = null;
            IsTarget = Touchable = false;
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
            painter.Rect(new SKRect(0, 0, Width, hole.Top), shade);
            painter.Rect(new SKRect(0, hole.Bottom, Width, Height), shade);
            painter.Rect(new SKRect(0, hole.Top, hole.Left, hole.Bottom), shade);
            painter.Rect(new SKRect(hole.Right, hole.Top, Width, hole.Bottom), shade);
            painter.Sliced(corners, hole, shade, 0.8f);
        }

        /// <summary>In whole pixels, or the five pieces of the shade would show their seams.</summary>
        private (Point From, Point To) Corners()
        {
            if (control.ActiveInHierarchy) around = SKRectI.Round(SKRect.Inflate(control.ScreenArea, Rim, Rim));
            return ((around.Left, around.Top), (around.Right, around.Bottom));
        }
    }
}
