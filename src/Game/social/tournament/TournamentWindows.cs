using Tarnvik.MainPage;
using Tarnvik.Progression;
using static Tarnvik.Social.ContestWindowParts;
using static Tarnvik.Social.timer_turnoment_star;

namespace Tarnvik.Social;

/// <summary>The tournament's windows for a player who has no stars in it.</summary>
internal static class TournamentWindows
{
    public const string Title = "مسابقهٔ ستارهها", str_payan = "مسابقه تمام شد";

    /// <summary>It is held in the land where the garden lies.</summary>
    public static Element Stage()
    {
        var land = new Image("land", Chapters.FromNumber(GardenLand.Current.Number)!.SpriteName) { Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 9), CropsToFill = true };
        var dais = PrizeStage("stage_land", "friend", TrophyImage("tournament_big"));
        var stage = new Element("ground") { Anchor = dais.Anchor, Offset = dais.Offset, Size = dais.Size, Children = [land, dais] };
        dais.Offset = (0, 0);
        return stage;
    }

    public static Image RunningCountdown() => Countdown(static () => IsOver ? null : DeviceClock.Until(End), str_payan);

    /// <summary>Also when the next has begun.</summary>
    public static Image EndedCountdown() => Countdown(static () => null, str_payan);

    public static Window TournamentLocked() => MessageWindow("Panel_tozih_Active_Tur_setare", Title, Stage(), "باشه",
        TextPanel($"بعد از مرحله {Tournament.UnlockLevel} باز میشود",
            "با ۲۹ بازیکن دیگر مسابقه بده:\nستارهٔ بیشتر، جایزهٔ بزرگتر!"));

    public static Window NextTournamentSoon() => MessageWindow("panel_turnament_rest", Title, Stage(), "باشه",
        TextPanel("مسابقهٔ بعدی در راه است", "کمی نفس تازه کن.\nپس از شروع، مرحلههای تازه ستاره میآورند."),
        Countdown(static () => DeviceClock.Until(End + BreakSeconds) is > 0 and var left ? left : null, "بهزودی"));

    /// <param name="table">Null when it has only just begun: the others, too, have hardly a star.</param>
    public static Window TournamentStarted(userTur_struc[]? table)
    {
        var words = table == null
            ? TextPanel("مسابقه شروع شد!", HowToWinText)
            : TextPanel("مسابقه داغ شده!",
                $"نفر اول {table[0].emtiaz} ستاره دارد.\nالان با {table[Prize.LastPlace - 1].emtiaz} ستاره به جایزه میرسی!");
        words.Add(new Row("prizes")
        {
            Anchor = Anchor.Top, Offset = (0, 184), Gap = 22, FromRight = true,
            Children = [PrizeColumn(1, "اول"), PrizeColumn(2, "دوم"), PrizeColumn(3, "سوم"), PrizeColumn(4, "۴ تا ۱۰")],
        });
        var window = MessageWindow("panel_turnament_fardi_start", Title, Stage(), "بزن بریم!", words, RunningCountdown());
        window.Size = (688, ShortHeight + 170);
        return window;
    }

    /// <summary>A prize with its amount on the box.</summary>
    public static Image PrizeBadge(Prize prize, float side) => new("jayeze", prize.Picture)
    {
        Size = (side, side),
        Children =
        [
            new Label("amount", $"{prize.Coins + prize.Boosters}", TextStyles.Number with { Size = side * 0.25f, Outline = side * 0.03f })
            {
                Anchor = Anchor.At(0.5f, 90 / 128f), Pivot = (0.5f, 0.5f),
            },
        ],
    };

    private static Column PrizeColumn(int place, string text) => new($"place_{place}")
    {
        Children = [PrizeBadge(Prize.Of(place)!, 116), new Label(text, TextStyles.Body with { Size = 25 })],
    };
}
