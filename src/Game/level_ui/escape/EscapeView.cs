namespace Tarnvik.LevelUi;

/// <summary>The cave above the board of an escape: a stair of cakes from the right up to a door, the hero on it, the syrup below.</summary>
internal sealed class EscapeView : Image
{
    /// <summary>How far up the hero's body the syrup may come, and from how near it frightens.</summary>
    private const float CatchHeight = 36, FearDistance = 6;

    private const int TimeWarningSeconds = 15;

    /// <summary>What the player has to do.</summary>
    public static readonly string TaskText = $"با هر {EscapeRules.HeartsPerStep} مهرهٔ قلبی یک پله بالا میپرد";

    private static readonly Point doorPosition = (56, 116);

    private readonly Image[] platforms = [.. Enumerable.Range(0, EscapeRules.StepCount + 1).Select(static step => Platform(StepPosition(step)))];
    private readonly ProgressBar[] stepBars = [.. Enumerable.Range(1, EscapeRules.StepCount).Select(StepBar)];
    private readonly Label timerText = new("timerText", "", TextStyles.Body with { Size = 27 }) { Offset = (0, -1) };
    private readonly Label heartsLabel = new("txt_hearts", "", TextStyles.Number with { Size = 30 }) { Offset = (-18, 0) };
    private readonly TimeRing timeRing = new() { Anchor = Anchor.Stretch };

    private readonly Label taskLabel = new("txt_task", TaskText, TextStyles.Heading with { Size = 25 })
    {
        Anchor = Anchor.TopRight, Offset = (-128, 76),
    };

    private int shownSeconds = -1;

    public EscapeView(int character) : base("obj_fararZur", Skin.WindowPanel.SpriteName)
    {
        Anchor = Anchor.Top;
        Size = (716, 408);
        BlocksTouches = true;
        Hero = new EscapeHero(character, StepPosition(0));
        // The hearts fly to the level's goal, which sits unseen in the hero.
        Hero.Add(new Row("targets_level") { Size = (60, 60), Alpha = 0, Components = [new TargetGUIGroup()] });
        for (var step = 2; step < platforms.Length; step++) platforms[step].Alpha = 0;

        Add(new RoundedClip
        {
            Anchor = Anchor.Stretch, Margin = new(22, 20, 22, 28),
            Children =
            [
                new Image("ground", "chapter_07") { Anchor = Anchor.Stretch, CropsToFill = true, Color = Color.Hex("#7868AC") },
                Platform(doorPosition),
                new Image("point_pareshEND", "door") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.94f), Offset = doorPosition, Size = (104, 104) },
                .. platforms,
                Hero,
                Liquid,
                .. stepBars,
                new Element("timer") { Anchor = Anchor.TopRight, Offset = (-8, 8), Size = (112, 112), Children = [timeRing, timerText] },
                new Image("hearts", Skin.Tray.SpriteName)
                {
                    Anchor = Anchor.TopRight, Offset = (-128, 10), Size = (168, 64),
                    Children = [heartsLabel, new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (-8, 0), Size = (52, 52) }],
                },
                taskLabel,
            ],
        });
        ShowHearts(0);
    }

    public EscapeHero Hero { get; }

    /// <summary>When the time is up it has just reached who stands on the last step but one.</summary>
    public RisingLiquidTimed Liquid { get; } = new(StepPosition(0).Y + 30, CatchY(EscapeRules.StepCount - 1)) { Anchor = Anchor.Stretch };

    public static float FearY(int step) => StepPosition(step).Y + FearDistance;
    public static float CatchY(int step) => StepPosition(step).Y - CatchHeight;

    public void ShowTime(float left, float whole)
    {
        timeRing.RemainingFraction = left / whole;
        var seconds = (int)MathF.Max(0, left);
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        timerText.WriteTime(seconds);
        if (seconds < TimeWarningSeconds) timeRing.Parent!.Pulse(0.1f, 0.3f);
    }

    public void ShowHearts(int count)
    {
        heartsLabel.Text = $"{count}/{EscapeRules.HeartsToEscape}";
        for (var i = 0; i < stepBars.Length; i++) stepBars[i].Value = Math.Clamp((float)count / EscapeRules.HeartsPerStep - i, 0, 1);
    }

    /// <summary>The next cake is earned and appears in a flash; those that lie far behind go.</summary>
    public void ShowPlatform(int step)
    {
        var cake = platforms[step];
        var tweens = World.Current.Tweens;
        cake.Alpha = 1;
        cake.Pulse(0.3f, 0.4f);
        var light = cake.Add(new Image("light", "shine_rays")
        {
            Size = (190, 190), Color = Palette.Gold, Components = [new SpinAnimation()],
        });
        tweens.Start(1.2f, t => light.Scale = new Vector2(float.SinPi(t)), light).Then(light.Destroy);
        if (step >= 2) tweens.Start(0.5f, t => platforms[step - 2].Alpha = 1 - t, this);
    }

    public Tween JumpTo(int step)
    {
        // The first jump has shown what the line says, and the stair leads through it.
        stepBars[step - 1].Active = taskLabel.Active = false;
        return Hero.JumpTo(StepPosition(step));
    }

    public Tween JumpToDoor() => Hero.JumpTo(doorPosition);

    private static Point StepPosition(int step) => (614 - 91 * step, 320 - 39 * step);

    private static Image Platform(Point feet) => new("platform", "escape_platform")
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 14 / 96f), Offset = feet, Size = (96, 36),
    };

    private static ProgressBar StepBar(int step) => new($"step_{step}", Skin.PinkBar)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0), Offset = StepPosition(step) + (-4, 32), Size = (84, 26),
        Children = [new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (16, 0), Size = (30, 30) }],
    };

    /// <summary>Cuts what stands in it to the round corners of the frame.</summary>
    private sealed class RoundedClip() : Element("cave")
    {
        protected override void Paint(Painter painter) => painter.Clip(new(0, 0, Width, Height), radius: 34);
    }

    /// <summary>A dial whose red rim runs out.</summary>
    private sealed class TimeRing() : Element("circleRed_time")
    {
        private const int SegmentCount = 48;

        private static readonly Color rimColor = Palette.OnViolet, arcColor = Color.Hex("#F23A55");

        public float RemainingFraction { get; set; } = 1;

        protected override void Paint(Painter painter)
        {
            var radius = Width / 2;
            painter.Rect(new(0, 0, Width, Height), rimColor, radius);
            painter.Rect(new(16, 16, Width - 16, Height - 16), Color.White, radius - 16);
            if (RemainingFraction <= 0) return;

            Span<Vector2> arc = stackalloc Vector2[SegmentCount + 1];
            for (var i = 0; i <= SegmentCount; i++)
            {
                var (sin, cos) = float.SinCosPi(2 * RemainingFraction * i / SegmentCount);
                arc[i] = new Vector2(radius) - new Vector2(sin, cos) * (radius - 8.5f);
            }
            painter.Line(arc, closed: false, 9, arcColor);
        }
    }
}
