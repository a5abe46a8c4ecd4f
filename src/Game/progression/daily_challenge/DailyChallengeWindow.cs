/*
 * Builds the daily challenge window in one of two states, chosen by whether a prize is waiting.
 * Without one, it shows the goal, the progress just gained and the time left; with one, a button
 * that takes the prize, and confetti. The task passed in supplies the texts and pictures, while
 * progress, goal and prize are read from ruzane_chalesh, so the caller must pass the task to which
 * that state belongs. The values are read while building, so an open window does not follow later
 * changes to them.
 */
using System.Globalization;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Creates the window of the daily challenge, with the task and its prize. Shows the time that is left, or a button to take the prize.</summary>
internal static class DailyChallengeWindow
{
    public const string Title = "چالش روزانه";

    private const float ProgressRingCentreY = 290, ProgressRingSize = 400;

    /// <param name="gainedCount">The progress from the levels that the player has just played.</param>
    public static Window Build(DailyChallengeTask dailyTask, int gainedCount, Action onPrizeTaken)
    {
        var isWon = ruzane_chalesh.IsPrizeWaiting;
        var window = new Window("tozih_chalesh", Skin.WindowPanel)
        {
            Size = (ChallengeWindowWidth, 960), Offset = (0, 16),
            Children = [CreateRays(isWon), CreateProgressRing(dailyTask), CreateTaskPanel(dailyTask, isWon), CreateNarrowWindowTitle(Title)],
        };
        // Looks up BackKeyAction at the moment of the click, because it is replaced further down
        // when a prize is waiting. Passing its present value instead would let this button close
        // the window without giving the prize.
        window.Add(WindowParts.CreateCloseButton(() => window.BackKeyAction?.Invoke()));
        if (!isWon)
        {
            // Left out when the levels just played added nothing, so that no badge announces a
            // gain of 0.
            if (gainedCount > 0) window.Add(CreateProgressGainBadge(gainedCount).WithOffsetFromTopCentre(180, 134));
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

    /// <summary>
    /// This element begins 20 below the window's top edge, hence the 20 taken off: 270 in here is
    /// 290 in the window, the centre of the ring. The rays are larger than the space above that
    /// centre, so they have to be clipped.
    /// </summary>
    private static Element CreateRays(bool isWon) => new("light")
    {
        Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), ClipsContent = true,
        Children = [WindowParts.CreateLightRays((0, ProgressRingCentreY - 20), 820, isWon ? Palette.Gold.WithAlpha(0.5f) : Color.White.WithAlpha(0.2f))],
    };

    private static Element CreateProgressRing(DailyChallengeTask dailyTask)
    {
        var fill = UiFactory.CreateIcon("circleBarCH", "daily_ring_fill", ProgressRingSize);
        var progress = ruzane_chalesh.ProgressFraction;
        fill.FillOrigin = FillOrigin.Radial;
        // The ring starts empty and fills to the progress within 0.8 seconds. Both steps go
        // through ToRingFillAmount, so the start matches the first step of the animation and the
        // ring does not jump.
        fill.VisibleFraction = ChallengeProgressRing.ToRingFillAmount(0);
        fill.Animate(0.8f, t => fill.VisibleFraction = ChallengeProgressRing.ToRingFillAmount(progress * t)).WithEase(Easings.InOutQuad);
        // The children are listed from back to front: the band comes after the fill and the
        // picture, and the day's name after the band on which it is written.
        return new Element("ring")
        {
            Size = (ProgressRingSize, ProgressRingSize),
            Children =
            [
                UiFactory.CreateIcon("back", "daily_ring_back", ProgressRingSize),
                fill,
                UiFactory.CreateIcon("picture", dailyTask.SpriteName, 186).WithOffsetFromTopCentre(0, 184),
                UiFactory.CreateIcon("band", "daily_ring_band", ProgressRingSize),
                CreateFittedLabel("day", dailyTask.DayName, TextStyles.Title with { Color = Color.White, OutlineColor = Palette.OutlineOnBlue }, 220)
                    .WithOffsetFromTopCentre(0, 330),
            ],
        }.WithOffsetFromTopCentre(0, ProgressRingCentreY);
    }

    private static Image CreateTaskPanel(DailyChallengeTask dailyTask, bool isWon)
    {
        // The goal replaces {0} in the task's text, so a Saturday with a goal of 15 asks for 15
        // bombs. Once the challenge is won, praise takes the place of the task, while the count
        // bar and the prize below stay.
        var task = isWon ? "آفرین! چالش امروز را بردی" : string.Format(CultureInfo.InvariantCulture, dailyTask.TaskText, ruzane_chalesh.Goal);
        return new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 504), Size = (592, 328),
            Children =
            [
                CreateFittedLabel("task", task, TextStyles.BodyText with { FontSize = 36 }, 540).WithOffsetFromTopCentre(0, 54),
                CreateCountBar(ruzane_chalesh.Progress, ruzane_chalesh.Goal, (500, 52)).WithOffsetFromTopCentre(-16, 128),
                UiFactory.CreateIcon("picture", dailyTask.SpriteName, 84).WithOffsetFromTopCentre(234, 122),
                new Image("prize", Skin.GoalBackground.SpriteName)
                {
                    Size = (544, 124),
                    Children =
                    [
                        CreateFittedLabel("word", "جایزهٔ امروز", TextStyles.Heading, 190).WithOffsetFromTopCentre(164, 60),
                        UiFactory.CreateIcon("coins", "coins_pile_3", 124).WithOffsetFromTopCentre(-30, 60),
                        new Label("amount", $"{ruzane_chalesh.PrizeCoins}", TextStyles.LargeAmount with { FontSize = 70 }).WithOffsetFromTopCentre(-170, 64),
                    ],
                }.WithOffsetFromTopCentre(0, 242),
            ],
        };
    }

    private static Element CreateRemainingTimePanel()
    {
        // Starts out empty and is handed to the timer_chalesh component below. It needs its own
        // variable because the same label must be both a child of the panel and the one the timer
        // holds.
        var time = new Label("txt_Time_remaining", "", TextStyles.CounterNumber with { FontSize = 32 }).WithOffsetFromTopCentre(-112, 30);
        return new Element("time")
        {
            Size = (520, 60),
            Children =
            [
                new Image("plate", Skin.CounterBackground.SpriteName) { Size = (236, 58), ScalesBordersWithHeight = true }.WithOffsetFromTopCentre(-100, 30),
                time,
                UiFactory.CreateIcon("clock", "clock", 72).WithOffsetFromTopCentre(0, 28),
                CreateFittedLabel("word", "زمان باقیمانده", TextStyles.Heading with { FontSize = 28 }, 200).WithOffsetFromTopCentre(146, 30),
            ],
            Components = [new timer_chalesh(time)],
        }.WithOffsetFromTopCentre(0, 880);
    }
}
