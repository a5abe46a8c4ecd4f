/*
 * Builds the daily challenge window in one of two forms, chosen once from whether a prize waits at
 * that moment. Both forms share the light, ring, task field and close button. The unwon form adds
 * the recent gain and a countdown, while the won form adds a prize button and confetti, and sends
 * every way out through that button. Progress, goal and prize are read from ruzane_chalesh during
 * the build, so an open window keeps those values; only the countdown goes on reading it, through
 * timer_chalesh.
 */
using System.Globalization;
using static Tarnvik.Progression.ChallengeParts;

namespace Tarnvik.Progression;

/// <summary>The window of the daily challenge: the day's task with its time, or its prize.</summary>
internal static class DailyWindow
{
    public const string Title = "چالش روزانه";

    private const float RingY = 290, RingSide = 400;

    /// <param name="gain">What the last levels have brought.</param>
    public static Window Build(DailyKind kind, int gain, Action takePrize)
    {
        var won = ruzane_chalesh.PrizeWaits;
        var window = new Window("tozih_chalesh", Skin.Window)
        {
            Size = (WindowWidth, 960), Offset = (0, 16),
            Children = [Light(won), Ring(kind), Field(kind, won), ShortRibbon(Title)],
        };
        // Back is looked up at the moment of the click, so the close button follows the
        // replacement made below for a won challenge. Passing the current value of Back here would
        // skip the prize.
        window.Add(MenuParts.CloseButton(() => window.Back?.Invoke()));
        if (!won)
        {
            // A gain of zero or less adds no label. A won window ignores the gain altogether.
            if (gain > 0) window.Add(Gain(gain).FromTop(180, 134));
            window.Add(TimeLeft());
            return window;
        }
        var prize = MenuParts.MainButton("btn_daryaft_jayeze", "دریافت جایزه", takePrize);
        prize.Label.Style = prize.Label.Style with { Size = 54 };
        // Back becomes this button's press below, so the button must also close the window.
        prize.Click.Add(window.Close);
        // Whichever way the player leaves, the prize is theirs.
        window.Back = prize.Press;
        window.Add(prize);
        window.Add(new Confetti("particle_Win"));
        return window;
    }

    /// <summary>
    /// The 20 taken from RingY makes up for the top margin: 270 inside this element is 290 in the
    /// window, level with the ring.
    /// </summary>
    private static Element Light(bool won) => new("light")
    {
        Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), Clips = true,
        Children = [MenuParts.Rays((0, RingY - 20), 820, won ? Palette.Gold.WithAlpha(0.5f) : Color.White.WithAlpha(0.2f))],
    };

    private static Element Ring(DailyKind kind)
    {
        var fill = Parts.Icon("circleBarCH", "daily_ring_fill", RingSide);
        // Read once, so the animation runs towards a fixed end. With a share of 0.5, the fill is
        // cut at 0.25 when t is 0.5.
        var share = ruzane_chalesh.Share;
        fill.FillFrom = FillFrom.Round;
        fill.Fill = ChallengeRing.Cut(0);
        fill.Animate(0.8f, t => fill.Fill = ChallengeRing.Cut(share * t)).With(Eases.InOutQuad);
        return new Element("ring")
        {
            Size = (RingSide, RingSide),
            Children =
            [
                Parts.Icon("back", "daily_ring_back", RingSide),
                fill,
                Parts.Icon("picture", kind.Picture, 186).FromTop(0, 184),
                Parts.Icon("band", "daily_ring_band", RingSide),
                Line("day", kind.DayName, Type.Title with { Color = Color.White, OutlineColor = Palette.OnBlue }, 220).FromTop(0, 330),
            ],
        }.FromTop(0, RingY);
    }

    private static Image Field(DailyKind kind, bool won)
    {
        // The goal replaces {0} in the task's text, so any other brace there must be doubled or
        // Format throws.
        var task = won ? "آفرین! چالش امروز را بردی" : string.Format(CultureInfo.InvariantCulture, kind.Task, ruzane_chalesh.Goal);
        return new Image("field", Skin.Inner.Picture)
        {
            Anchor = Anchor.Top, Offset = (0, 504), Size = (592, 328),
            Children =
            [
                Line("task", task, Type.Body with { Size = 36 }, 540).FromTop(0, 54),
                CountBar(ruzane_chalesh.Progress, ruzane_chalesh.Goal, (500, 52)).FromTop(-16, 128),
                Parts.Icon("picture", kind.Picture, 84).FromTop(234, 122),
                new Image("prize", Skin.Tray.Picture)
                {
                    Size = (544, 124),
                    Children =
                    [
                        Line("word", "جایزهٔ امروز", Type.Heading, 190).FromTop(164, 60),
                        Parts.Icon("coins", "coins_pile_3", 124).FromTop(-30, 60),
                        new Label("amount", $"{ruzane_chalesh.Prize}", Type.Amount with { Size = 70 }).FromTop(-170, 64),
                    ],
                }.FromTop(0, 242),
            ],
        };
    }

    private static Element TimeLeft()
    {
        // Starts empty because timer_chalesh writes the time once enabled, for example 60 seconds
        // at 23:59:00, and 0 once the day has changed without a new challenge.
        var time = new Label("txt_Time_remaining", "", Type.Counter with { Size = 32 }).FromTop(-112, 30);
        return new Element("time")
        {
            Size = (520, 60),
            Children =
            [
                new Image("plate", Skin.Pill.Picture) { Size = (236, 58), KeepsHeight = true }.FromTop(-100, 30),
                time,
                Parts.Icon("clock", "clock", 72).FromTop(0, 28),
                Line("word", "زمان باقیمانده", Type.Heading with { Size = 28 }, 200).FromTop(146, 30),
            ],
            Components = [new timer_chalesh(time)],
        }.FromTop(0, 880);
    }
}
