/*
 * Draws the escape scene and turns the state of the run into pictures: the clock, the heart count,
 * the steps and the hero's jumps. It decides no outcome itself; a controller calls its Show and
 * Move methods. The platforms, the progress bars, the hero's jumps and the syrup's limits share
 * GetStepPosition, so a change there moves them together. For each step, call ShowPlatform before
 * MoveHeroToStep, because platforms from step 2 on start out invisible.
 */
namespace Tarnvik.LevelUi;

/// <summary>The cave above the board, in which the hero climbs steps of cake to a door while syrup rises.</summary>
internal sealed class EscapeLevelView : Image
{
    /// <summary>The rising syrup scares the hero just before it reaches his feet. It catches him only when it has risen well above his feet.</summary>
    private const float DeadlyLiquidHeightAboveFeet = 36, ScaryLiquidDistance = 6;

    /// <summary>
    /// The timer pulses once for each displayed second below this number, so the first pulse comes
    /// at 14.
    /// </summary>
    private const int TimeWarningSeconds = 15;

    public static readonly string TaskText = $"با هر {EscapeLevelRules.HeartsPerStep} مهرهٔ قلبی یک پله بالا میپرد";

    /// <summary>
    /// The point for the hero's feet, up and to the left of the last step at (159, 125).
    /// </summary>
    private static readonly Point doorPosition = (56, 116);

    /// <summary>
    /// Holds the starting place at index 0, so that an index equals its step number. The progress
    /// bars have no entry for the start: the bar of step 1 is at index 0.
    /// </summary>
    private readonly Image[] platforms = [
        .. Enumerable.Range(0, EscapeLevelRules.StairStepCount + 1).Select(static step => CreatePlatform(GetStepPosition(step)))];
    private readonly ProgressBar[] stepProgressBars = [.. Enumerable.Range(1, EscapeLevelRules.StairStepCount).Select(CreateStepProgressBar)];
    private readonly Label timerText = new("timerText", "", TextStyles.BodyText with { FontSize = 27 }) { Offset = (0, -1) };
    private readonly Label heartsLabel = new("txt_hearts", "", TextStyles.Number with { FontSize = 30 }) { Offset = (-18, 0) };
    private readonly RemainingTimeRing timeRing = new() { Anchor = Anchor.Stretch };

    private readonly Label taskLabel = new("txt_task", TaskText, TextStyles.Heading with { FontSize = 25 })
    {
        Anchor = Anchor.TopRight, Offset = (-128, 76),
    };

    /// <summary>
    /// Starts at -1, which no clamped time can equal, so the first call to ShowRemainingTime fills
    /// in the text.
    /// </summary>
    private int displayedSecondsLeft = -1;

    public EscapeLevelView(int characterIndex) : base("obj_fararZur", Skin.WindowPanel.SpriteName)
    {
        Anchor = Anchor.Top;
        Size = (716, 408);
        BlocksTouches = true;
        Hero = new EscapeLevelHero(characterIndex, GetStepPosition(0));
        // Collected pieces fly to the level's goal icon. Put an invisible goal icon on the hero, so that the hearts fly to him.
        Hero.Add(new Row("targets_level") { Size = (60, 60), Alpha = 0, Components = [new TargetGUIGroup()] });
        // The starting place and step 1 are visible from the beginning. ShowPlatform reveals the
        // others one at a time.
        for (var step = 2; step < platforms.Length; step++) platforms[step].Alpha = 0;

        Add(new RoundedCornerClip
        {
            Anchor = Anchor.Stretch, Margin = new(22, 20, 22, 28),
            Children =
            [
                new Image("ground", "chapter_07") { Anchor = Anchor.Stretch, CropsToFill = true, Color = Color.FromHex("#7868AC") },
                CreatePlatform(doorPosition),
                new Image("point_pareshEND", "door") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.94f), Offset = doorPosition, Size = (104, 104) },
                .. platforms,
                Hero,
                RisingLiquid,
                .. stepProgressBars,
                new Element("timer") { Anchor = Anchor.TopRight, Offset = (-8, 8), Size = (112, 112), Children = [timeRing, timerText] },
                new Image("hearts", Skin.GoalBackground.SpriteName)
                {
                    Anchor = Anchor.TopRight, Offset = (-128, 10), Size = (168, 64),
                    Children = [heartsLabel, new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (-8, 0), Size = (52, 52) }],
                },
                taskLabel,
            ],
        });
        ShowHeartCount(0);
    }

    public EscapeLevelHero Hero { get; }

    /// <summary>The rising syrup. When the time is up, it catches a hero who hasn't reached the last step.</summary>
    public RisingLiquidTimed RisingLiquid { get; } = new(
        GetStepPosition(0).Y + 30, GetLiquidYThatCatchesHero(EscapeLevelRules.StairStepCount - 1))
    { Anchor = Anchor.Stretch };

    /// <summary>
    /// Y grows downwards, so the rising syrup reaches the larger value first. For step 1, with the
    /// feet at 281, it scares the hero at 287 and catches him at 245.
    /// </summary>
    public static float GetLiquidYThatScaresHero(int step) => GetStepPosition(step).Y + ScaryLiquidDistance;
    public static float GetLiquidYThatCatchesHero(int step) => GetStepPosition(step).Y - DeadlyLiquidHeightAboveFeet;

    public void ShowRemainingTime(float remainingSeconds, float totalSeconds)
    {
        timeRing.RemainingFraction = remainingSeconds / totalSeconds;
        // Drops the fraction, so 14.9 seconds show as 14, and keeps a time that has run slightly
        // below zero from showing as negative.
        var seconds = (int)MathF.Max(0, remainingSeconds);
        // The ring moves with every call, but the text and the pulse wait for a new whole second.
        // Without this return, the pulse would restart on every frame of the warning time.
        if (seconds == displayedSecondsLeft) return;
        displayedSecondsLeft = seconds;
        timerText.ShowTime(seconds);
        if (seconds < TimeWarningSeconds) timeRing.Parent!.Pulse(0.1f, 0.3f);
    }

    public void ShowHeartCount(int count)
    {
        heartsLabel.Text = $"{count}/{EscapeLevelRules.HeartsToEscape}";
        // Each bar takes its own ten hearts, and the surplus goes to the next. With 23 hearts, the
        // bars show 1, 1, 0.3, 0 and 0.
        for (var i = 0; i < stepProgressBars.Length; i++) stepProgressBars[i].Progress = Math.Clamp((float)count / EscapeLevelRules.HeartsPerStep - i, 0, 1);
    }

    /// <summary>Shows the next step with a flash of light, and hides the step that the hero has already left.</summary>
    public void ShowPlatform(int step)
    {
        var platform = platforms[step];
        var tweens = World.Current.Tweens;
        platform.Alpha = 1;
        platform.Pulse(0.3f, 0.4f);
        var light = platform.Add(new Image("light", "shine_rays")
        {
            Size = (190, 190), Color = Palette.Gold, Components = [new SpinAnimation()],
        });
        // The light grows to full size at the halfway point and shrinks back to nothing, so
        // removing it at the end causes no visible jump.
        tweens.Start(1.2f, t => light.Scale = new Vector2(float.SinPi(t)), light).OnCompleted(light.Destroy);
        // The hero still stands on step - 1 at this moment, so the platform before that one can
        // fade. Showing step 3 hides step 1; showing step 1 has nothing to hide.
        if (step >= 2) tweens.Start(0.5f, t => platforms[step - 2].Alpha = 1 - t, this);
    }

    public Tween MoveHeroToStep(int step)
    {
        // Hide the text that explains the task. The player knows the task by now, and the text would soon cover the climbing hero.
        stepProgressBars[step - 1].Active = taskLabel.Active = false;
        return Hero.JumpTo(GetStepPosition(step));
    }

    public Tween MoveHeroToDoor() => Hero.JumpTo(doorPosition);

    /// <summary>
    /// Gives the point for the hero's feet. Steps climb to the left: step 0 is at (614, 320) and
    /// step 5 at (159, 125).
    /// </summary>
    private static Point GetStepPosition(int step) => (614 - 91 * step, 320 - 39 * step);

    /// <summary>
    /// The pivot lies 5.25 units below the top edge of the image, so the feet stand slightly inside
    /// the platform and not on its very rim.
    /// </summary>
    private static Image CreatePlatform(Point feetPosition) => new("platform", "escape_platform")
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 14 / 96f), Offset = feetPosition, Size = (96, 36),
    };

    /// <summary>
    /// The platform ends 30.75 units below the feet, so an offset of 32 places the bar just beneath
    /// it.
    /// </summary>
    private static ProgressBar CreateStepProgressBar(int step) => new($"step_{step}", Skin.PinkBar)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0), Offset = GetStepPosition(step) + (-4, 32), Size = (84, 26),
        Children = [new Image("heart", "item_01") { Anchor = Anchor.Right, Offset = (16, 0), Size = (30, 30) }],
    };

    private sealed class RoundedCornerClip() : Element("cave")
    {
        protected override void Paint(Painter painter) => painter.Clip(new(0, 0, Width, Height), radius: 34);
    }

    private sealed class RemainingTimeRing() : Element("circleRed_time")
    {
        /// <summary>
        /// More segments make the arc smoother. The arc needs one point more than it has segments.
        /// </summary>
        private const int ArcSegmentCount = 48;

        private static readonly Color rimColor = Palette.OutlineOnViolet, arcColor = Color.FromHex("#F23A55");

        public float RemainingFraction { get; set; } = 1;

        protected override void Paint(Painter painter)
        {
            var radius = Width / 2;
            painter.DrawRect(new(0, 0, Width, Height), rimColor, radius);
            // Leaves a rim 16 wide. The arc, 9 wide and centred 8.5 from the outer edge, fits
            // inside it.
            painter.DrawRect(new(16, 16, Width - 16, Height - 16), Color.White, radius - 16);
            // The fraction arrives unclamped and can be negative at the end; then the rim stays
            // empty.
            if (RemainingFraction <= 0) return;

            Span<Vector2> arc = stackalloc Vector2[ArcSegmentCount + 1];
            for (var i = 0; i <= ArcSegmentCount; i++)
            {
                // The arc starts at the top and runs anticlockwise, because both sine and cosine
                // are subtracted from the centre. At a fraction of 0.25 it ends at the far left,
                // and it shrinks back towards the top as time passes.
                var (sin, cos) = float.SinCosPi(2 * RemainingFraction * i / ArcSegmentCount);
                arc[i] = new Vector2(radius) - new Vector2(sin, cos) * (radius - 8.5f);
            }
            painter.DrawLine(arc, isClosed: false, 9, arcColor);
        }
    }
}
