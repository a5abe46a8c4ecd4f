using System.Globalization;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Creates the window of the daily challenge. It shows today's task and the time that is left, or the prize if the task is done.</summary>
internal static class DailyChallengeWindow
{
    public const string Title = "چالش روزانه";

    private const float RingY = 290, RingSize = 400;

    /// <param name="gainedCount">The progress from the levels that the player has just played.</param>
    public static Window Build(DailyChallengeTask dailyTask, int gainedCount, Action onPrizeTaken)
    {
        var isWon = ruzane_chalesh.IsPrizeWaiting;
        var window = new Window("tozih_chalesh", Skin.WindowPanel)
        {
            Size = (ChallengeWindowWidth, 960), Offset = (0, 16),
            Children = [CreateRays(isWon), CreateProgressRing(dailyTask), CreateTaskPanel(dailyTask, isWon), CreateNarrowWindowTitle(Title)],
        };
        window.Add(WindowParts.CreateCloseButton(() => window.BackKeyAction?.Invoke()));
        if (!isWon)
        {
            if (gainedCount > 0) window.Add(CreateProgressGainBadge(gainedCount).WithCentreFromTop(180, 134));
            window.Add(CreateRemainingTimePanel());
            return window;
        }
        var prize = WindowParts.CreateMainButton("btn_daryaft_jayeze", "دریافت جایزه", onPrizeTaken);
        prize.Label.Style = prize.Label.Style with { FontSize = 54 };
        prize.OnClicked.Add(window.Close);
        // The player also gets the prize when closing the window with the close button or Escape.
        window.BackKeyAction = prize.ClickIfUsable;
        window.Add(prize);
        window.Add(new Confetti("particle_Win"));
        return window;
    }

    private static Element CreateRays(bool isWon) => new("light")
    {
        Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), ClipsContent = true,
        Children = [WindowParts.CreateLightRays((0, RingY - 20), 820, isWon ? Palette.Gold.WithAlpha(0.5f) : Color.White.WithAlpha(0.2f))],
    };

    private static Element CreateProgressRing(DailyChallengeTask dailyTask)
    {
        var fill = UiParts.CreateIcon("circleBarCH", "daily_ring_fill", RingSize);
        var progress = ruzane_chalesh.ProgressFraction;
        fill.FillOrigin = FillOrigin.Radial;
        fill.VisibleFraction = ChallengeProgressRing.ToRingFillAmount(0);
        fill.Animate(0.8f, t => fill.VisibleFraction = ChallengeProgressRing.ToRingFillAmount(progress * t)).WithEase(Easings.InOutQuad);
        return new Element("ring")
        {
            Size = (RingSize, RingSize),
            Children =
            [
                UiParts.CreateIcon("back", "daily_ring_back", RingSize),
                fill,
                UiParts.CreateIcon("picture", dailyTask.SpriteName, 186).WithCentreFromTop(0, 184),
                UiParts.CreateIcon("band", "daily_ring_band", RingSize),
                CreateFittedLabel("day", dailyTask.DayName, TextStyles.Title with { Color = Color.White, OutlineColor = Palette.OutlineOnBlue }, 220)
                    .WithCentreFromTop(0, 330),
            ],
        }.WithCentreFromTop(0, RingY);
    }

    private static Image CreateTaskPanel(DailyChallengeTask dailyTask, bool isWon)
    {
        var task = isWon ? "آفرین! چالش امروز را بردی" : string.Format(CultureInfo.InvariantCulture, dailyTask.TaskText, ruzane_chalesh.Goal);
        return new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 504), Size = (592, 328),
            Children =
            [
                CreateFittedLabel("task", task, TextStyles.BodyText with { FontSize = 36 }, 540).WithCentreFromTop(0, 54),
                CreateCountBar(ruzane_chalesh.Progress, ruzane_chalesh.Goal, (500, 52)).WithCentreFromTop(-16, 128),
                UiParts.CreateIcon("picture", dailyTask.SpriteName, 84).WithCentreFromTop(234, 122),
                new Image("prize", Skin.GoalBackground.SpriteName)
                {
                    Size = (544, 124),
                    Children =
                    [
                        CreateFittedLabel("word", "جایزهٔ امروز", TextStyles.Heading, 190).WithCentreFromTop(164, 60),
                        UiParts.CreateIcon("coins", "coins_pile_3", 124).WithCentreFromTop(-30, 60),
                        new Label("amount", $"{ruzane_chalesh.PrizeCoins}", TextStyles.LargeAmount with { FontSize = 70 }).WithCentreFromTop(-170, 64),
                    ],
                }.WithCentreFromTop(0, 242),
            ],
        };
    }

    private static Element CreateRemainingTimePanel()
    {
        var time = new Label("txt_Time_remaining", "", TextStyles.CounterNumber with { FontSize = 32 }).WithCentreFromTop(-112, 30);
        return new Element("time")
        {
            Size = (520, 60),
            Children =
            [
                new Image("plate", Skin.CounterBackground.SpriteName) { Size = (236, 58), ScalesBordersWithHeight = true }.WithCentreFromTop(-100, 30),
                time,
                UiParts.CreateIcon("clock", "clock", 72).WithCentreFromTop(0, 28),
                CreateFittedLabel("word", "زمان باقیمانده", TextStyles.Heading with { FontSize = 28 }, 200).WithCentreFromTop(146, 30),
            ],
            Components = [new timer_chalesh(time)],
        }.WithCentreFromTop(0, 880);
    }
}
