namespace Tarnvik.LevelUi;

/// <summary>The cave above the board of an escape: a stair of cakes from the right up to a door, the hero on it, the syrup below.</summary>
internal sealed class EscapeView : Image
{
    /// <summary>How far up the hero's body the syrup may come, and from how near it frightens.</summary>
    private const float Chin = 36, Near = 6;

    private const int HurrySeconds = 15;

    /// <summary>What the player has to do.</summary>
    public static readonly string Task = $"با هر {EscapeRules.HeartsForStep} مهرهٔ قلبی یک پله بالا میپرد";

    private static readonly Point door = (56, 116);

    private readonly Image[] platforms = [.. Enumerable.Range(0, EscapeRules.Steps + 1).Select(static step => Platform(FeetOn(step)))];
    private readonly Bar[] bars = [.. Enumerable.Range(1, EscapeRules.Steps).Select(StepBar)];
    private readonly Label timerText = new("timerText", "", Type.Body with { Size = 27 }) { Offset = (0, -1) };
    private readonly Label hearts = new("txt_hearts", "", Type.Number with { Size = 30 }) { Offset = (-18, 0) };
    private readonly TimeRing ring = new() { Anchor = Anchor.Stretch };

    private readonly Label task = new("txt_task", Task, Type.Heading with { Size = 25 })
    {
        Anchor = Anchor.TopRight, Offset = (-128, 76),
    };

    private int shownSeconds = -1;

    public EscapeView(int character) : base("obj_fararZur", Skin.Window.Picture)
    {
        Anchor = Anchor.Top;
        Size = (716, 408);
        IsTarget = true;
        Hero = new EscapeHero(character, FeetOn(0));
        // The hearts fly to the level's goal, which sits unseen in the hero.
        Hero.Add(new Row("targets_level") { Size = (60, 60), Alpha = 0, Components = [new TargetGUIGroup()] });
        for (var step = 2; step < platforms.Length; step++) platforms[step].Alpha = 0;

        Add(new Cave
        {
            Anchor = Anchor.Stretch, Margin = new(22, 20, 22, 28),
            Children =
            [
                new Image("ground", "chapter_07") { Anchor = Anchor.Stretch, Covers = true, Color = Color.Hex("#7868AC") },
                Platform(door),
                new Image("point_pareshEND", "door") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.94f), Offset = door, Size = (104, 104) },
                .. platforms,
                Hero,
                Liquid,
                .. bars,
                new Element("timer") { Anchor = Anchor.TopRight, Offset = (-8, 8), Size = (112, 112), Children = [ring, timerText] },
                new Image("hearts", Skin.Tray.Picture)
                {
                    Anchor = Anchor.TopRight, Offset = (-128, 10), Size = (168, 64),
                    Children = [hearts, new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (-8, 0), Size = (52, 52) }],
                },
                task,
            ],
        });
        ShowHearts(0);
    }

    public EscapeHero Hero { get; }

    /// <summary>When the time is up it has just reached who stands on the last step but one.</summary>
    public RisingLiquidTimed Liquid { get; } = new(FeetOn(0).Y + 30, HitPoint(EscapeRules.Steps - 1)) { Anchor = Anchor.Stretch };

    public static float FearPoint(int step) => FeetOn(step).Y + Near;
    public static float HitPoint(int step) => FeetOn(step).Y - Chin;

    public void ShowTime(float left, float whole)
    {
        ring.Share = left / whole;
        var seconds = (int)MathF.Max(0, left);
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        timerText.WriteTime(seconds);
        if (seconds < HurrySeconds) ring.Parent!.Pulse(0.1f, 0.3f);
    }

    public void ShowHearts(int count)
    {
        hearts.Text = $"{count}/{EscapeRules.Hearts}";
        for (var i = 0; i < bars.Length; i++) bars[i].Value = Math.Clamp((float)count / EscapeRules.HeartsForStep - i, 0, 1);
    }

    /// <summary>The next cake is earned and appears in a flash; those that lie far behind go.</summary>
    public void Raise(int step)
    {
        var cake = platforms[step];
        var tweens = World.Current.Tweens;
        cake.Alpha = 1;
        cake.Pulse(0.3f, 0.4f);
        var light = cake.Add(new Image("light", "shine_rays")
        {
            Size = (190, 190), Color = Palette.Gold, Components = [new Turning()],
        });
        tweens.To(1.2f, t => light.Scale = new Vector2(float.SinPi(t)), light).Then(light.Destroy);
        if (step >= 2) tweens.To(0.5f, t => platforms[step - 2].Alpha = 1 - t, this);
    }

    public Tween JumpTo(int step)
    {
        // The first jump has shown what the line says, and the stair leads through it.
        bars[step - 1].Active = task.Active = false;
        return Hero.JumpTo(FeetOn(step));
    }

    public Tween JumpToDoor() => Hero.JumpTo(door);

    private static Point FeetOn(int step) => (614 - 91 * step, 320 - 39 * step);

    private static Image Platform(Point feet) => new("platform", "escape_platform")
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 14 / 96f), Offset = feet, Size = (96, 36),
    };

    private static Bar StepBar(int step) => new($"step_{step}", Skin.PinkBar)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0), Offset = FeetOn(step) + (-4, 32), Size = (84, 26),
        Children = [new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (16, 0), Size = (30, 30) }],
    };

    /// <summary>Cuts what stands in it to the round corners of the frame.</summary>
    private sealed class Cave() : Element("cave")
    {
        protected override void Paint(Painter painter) => painter.Clip(new(0, 0, Width, Height), radius: 34);
    }

    /// <summary>A dial whose red rim runs out.</summary>
    private sealed class TimeRing() : Element("circleRed_time")
    {
        private const int Corners = 48;

        private static readonly Color rim = Palette.OnViolet, red = Color.Hex("#F23A55");

        public float Share { get; set; } = 1;

        protected override void Paint(Painter painter)
        {
            var radius = Width / 2;
            painter.Rect(new(0, 0, Width, Height), rim, radius);
            painter.Rect(new(16, 16, Width - 16, Height - 16), Color.White, radius - 16);
            if (Share <= 0) return;

            Span<Vector2> arc = stackalloc Vector2[Corners + 1];
            for (var i = 0; i <= Corners; i++)
            {
                var (sin, cos) = float.SinCosPi(2 * Share * i / Corners);
                arc[i] = new Vector2(radius) - new Vector2(sin, cos) * (radius - 8.5f);
            }
            painter.Line(arc, closed: false, 9, red);
        }
    }
}
