using Tarnvik.MainPage;
using Tarnvik.Progression;
using static Tarnvik.Social.ContestWindow;
using static Tarnvik.Social.timer_turnoment_star;

namespace Tarnvik.Social;

/// <summary>The tournament's windows for a player who has no stars in it.</summary>
internal static class TournamentWindows
{
    public const string Title = "مسابقهٔ ستارهها", str_payan = "مسابقه تمام شد";

    /// <summary>It is held in the land where the garden lies.</summary>
    public static Element Stage()
    {
        var land = new Image("land", Chapters.Of(Land.Worn.Number)!.Picture) { Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 9), Covers = true };
        var dais = Dais("stage_land", "friend", Trophy("tournament_big"));
        var stage = new Element("ground") { Anchor = dais.Anchor, Offset = dais.Offset, Size = dais.Size, Children = [land, dais] };
        dais.Offset = (0, 0);
        return stage;
    }

    public static Image TimeLeft() => Countdown(static () => IsOver ? null : DeviceClock.Until(End), str_payan);

    /// <summary>Also when the next has begun.</summary>
    public static Image TimeIsUp() => Countdown(static () => null, str_payan);

    public static Window Locked() => Notice("Panel_tozih_Active_Tur_setare", Title, Stage(), "باشه",
        Words($"بعد از مرحله {Tournament.FirstLevel} باز میشود",
            "با ۲۹ بازیکن دیگر مسابقه بده:\nستارهٔ بیشتر، جایزهٔ بزرگتر!"));

    public static Window Resting() => Notice("panel_turnament_rest", Title, Stage(), "باشه",
        Words("مسابقهٔ بعدی در راه است", "کمی نفس تازه کن.\nپس از شروع، مرحلههای تازه ستاره میآورند."),
        Countdown(static () => DeviceClock.Until(End + Rest) is > 0 and var left ? left : null, "بهزودی"));

    /// <param name="table">Null when it has only just begun: the others, too, have hardly a star.</param>
    public static Window Begun(userTur_struc[]? table)
    {
        var words = table == null
            ? Words("مسابقه شروع شد!", HowToWin)
            : Words("مسابقه داغ شده!",
                $"نفر اول {table[0].emtiaz} ستاره دارد.\nالان با {table[Prize.LastPlace - 1].emtiaz} ستاره به جایزه میرسی!");
        words.Add(new Row("prizes")
        {
            Anchor = Anchor.Top, Offset = (0, 184), Gap = 22, FromRight = true,
            Children = [Offer(1, "اول"), Offer(2, "دوم"), Offer(3, "سوم"), Offer(4, "۴ تا ۱۰")],
        });
        var window = Notice("panel_turnament_fardi_start", Title, Stage(), "بزن بریم!", words, TimeLeft());
        window.Size = (688, Short + 170);
        return window;
    }

    /// <summary>A prize with its amount on the box.</summary>
    public static Image Badge(Prize prize, float side) => new("jayeze", prize.Picture)
    {
        Size = (side, side),
        Children =
        [
            new Label("amount", $"{prize.Coins + prize.Boosters}", Type.Number with { Size = side * 0.25f, Outline = side * 0.03f })
            {
                Anchor = Anchor.At(0.5f, 90 / 128f), Pivot = (0.5f, 0.5f),
            },
        ],
    };

    private static Column Offer(int place, string text) => new($"place_{place}")
    {
        Children = [Badge(Prize.Of(place)!, 116), new Label(text, Type.Body with { Size = 25 })],
    };
}
