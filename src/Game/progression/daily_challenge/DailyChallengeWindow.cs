using System.Globalization;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>The window of the daily challenge: the day's task with its time, or its prize.</summary>
internal static class DailyChallengeWindow
{
    public const string Title = "چالش روزانه";

    private const float RingY = 290, RingSize = 400;

    /// <param name="gain">What the last levels have brought.</param>
    public static Window Build(DailyTask kind, int gain, Action takePrize)
    {
        var won = ruzane_chalesh.IsPrizeWaiting;
        var window = new Window("tozih_chalesh", Skin.WindowPanel)
        {
            Size = (WindowWidth, 960), Offset = (0, 16),
            Children = [CreateRays(won), CreateProgressRing(kind), CreateTaskPanel(kind, won), ShortRibbon(Title)],
        };
        window.Add(MenuParts.CloseButton(() => window.Back?.Invoke()));
        if (!won)
        {
            if (gain > 0) window.Add(CreateGainBadge(gain).FromTop(180, 134));
            window.Add(TimeLeft());
            return window;
        }
        var prize = MenuParts.MainButton("btn_daryaft_jayeze", "دریافت جایزه", takePrize);
        prize.Label.Style = prize.Label.Style with { Size = 54 };
        prize.Clicked.Add(window.Close);
        // Whichever way the player leaves, the prize is theirs.
        window.Back = prize.Press;
        window.Add(prize);
        window.Add(new Confetti("particle_Win"));
        return window;
    }

    private static Element CreateRays(bool won) => new("light")
    {
        Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), Clips = true,
        Children = [MenuParts.Rays((0, RingY - 20), 820, won ? Palette.Gold.WithAlpha(0.5f) : Color.White.WithAlpha(0.2f))],
    };

    private static Element CreateProgressRing(DailyTask kind)
    {
        var fill = UiParts.Icon("circleBarCH", "daily_ring_fill", RingSize);
        var share = ruzane_chalesh.ProgressFraction;
        fill.FillFrom = FillFrom.Round;
        fill.Fill = ChallengeProgressRing.ToFillAmount(0);
        fill.Animate(0.8f, t => fill.Fill = ChallengeProgressRing.ToFillAmount(share * t)).WithEase(Eases.InOutQuad);
        return new Element("ring")
        {
            Size = (RingSize, RingSize),
            Children =
            [
                UiParts.Icon("back", "daily_ring_back", RingSize),
                fill,
                UiParts.Icon("picture", kind.SpriteName, 186).FromTop(0, 184),
                UiParts.Icon("band", "daily_ring_band", RingSize),
                CreateFittedLabel("day", kind.DayName, TextStyles.Title with { Color = Color.White, OutlineColor = Palette.OnBlue }, 220).FromTop(0, 330),
            ],
        }.FromTop(0, RingY);
    }

    private static Image CreateTaskPanel(DailyTask kind, bool won)
    {
        var task = won ? "آفرین! چالش امروز را بردی" : string.Format(CultureInfo.InvariantCulture, kind.TaskText, ruzane_chalesh.Goal);
        return new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 504), Size = (592, 328),
            Children =
            [
                CreateFittedLabel("task", task, TextStyles.Body with { Size = 36 }, 540).FromTop(0, 54),
                CountBar(ruzane_chalesh.Progress, ruzane_chalesh.Goal, (500, 52)).FromTop(-16, 128),
                UiParts.Icon("picture", kind.SpriteName, 84).FromTop(234, 122),
                new Image("prize", Skin.Tray.SpriteName)
                {
                    Size = (544, 124),
                    Children =
                    [
                        CreateFittedLabel("word", "جایزهٔ امروز", TextStyles.Heading, 190).FromTop(164, 60),
                        UiParts.Icon("coins", "coins_pile_3", 124).FromTop(-30, 60),
                        new Label("amount", $"{ruzane_chalesh.PrizeCoins}", TextStyles.Amount with { Size = 70 }).FromTop(-170, 64),
                    ],
                }.FromTop(0, 242),
            ],
        };
    }

    private static Element TimeLeft()
    {
        var time = new Label("txt_Time_remaining", "", TextStyles.Counter with { Size = 32 }).FromTop(-112, 30);
        return new Element("time")
        {
            Size = (520, 60),
            Children =
            [
                new Image("plate", Skin.Pill.SpriteName) { Size = (236, 58), ScalesWithHeight = true }.FromTop(-100, 30),
                time,
                UiParts.Icon("clock", "clock", 72).FromTop(0, 28),
                CreateFittedLabel("word", "زمان باقیمانده", TextStyles.Heading with { Size = 28 }, 200).FromTop(146, 30),
            ],
            Components = [new timer_chalesh(time)],
        }.FromTop(0, 880);
    }
}
