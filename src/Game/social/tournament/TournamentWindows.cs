using Tarnvik.MainPage;
using Tarnvik.Progression;
using static Tarnvik.Social.ContestWindowParts;
using static Tarnvik.Social.timer_turnoment_star;

namespace Tarnvik.Social;

/// <summary>Creates the tournament's windows that don't contain the standings, such as the announcement. Also creates parts for the other windows.</summary>
internal static class TournamentWindows
{
    public const string Title = "مسابقهٔ ستارهها", str_payan = "مسابقه تمام شد";

    /// <summary>Creates the header image of the tournament's windows. Its background is the landscape that the main page currently shows.</summary>
    public static Element CreateTournamentHeader()
    {
        var landImage = new Image(
            "land", StoryChapters.FindByNumber(GardenLandscape.Current.ChapterNumber)!.SpriteName)
        {
            Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 9), CropsToFill = true
        };
        var prizeHeader = CreatePrizeHeader("stage_land", "friend", CreateTrophyImage("tournament_big"));
        var header = new Element(
            "ground")
        { Anchor = prizeHeader.Anchor, Offset = prizeHeader.Offset, Size = prizeHeader.Size, Children = [landImage, prizeHeader] };
        prizeHeader.Offset = (0, 0);
        return header;
    }

    public static Image CreateRemainingTimeLabel() => CreateCountdown(static () => IsOver ? null : DeviceClock.GetSecondsUntil(End), str_payan);

    /// <summary>Creates the label that says that the tournament is over. The label doesn't change when the next tournament starts.</summary>
    public static Image CreateTournamentOverLabel() => CreateCountdown(static () => null, str_payan);

    public static Window CreateLockedWindow() => CreateContestMessageWindow("Panel_tozih_Active_Tur_setare", Title, CreateTournamentHeader(), "باشه",
        CreateTextPanel($"بعد از مرحله {Tournament.UnlockLevel} باز میشود",
            "با ۲۹ بازیکن دیگر مسابقه بده:\nستارهٔ بیشتر، جایزهٔ بزرگتر!"));

    public static Window CreateWindowBetweenTournaments() => CreateContestMessageWindow("panel_turnament_rest", Title, CreateTournamentHeader(), "باشه",
        CreateTextPanel("مسابقهٔ بعدی در راه است", "کمی نفس تازه کن.\nپس از شروع، مرحلههای تازه ستاره میآورند."),
        CreateCountdown(static () => DeviceClock.GetSecondsUntil(End + BreakSeconds) is > 0 and var left ? left : null, "بهزودی"));

    /// <param name="standings">Used to show how many stars win a prize. Null if the tournament has just begun and the opponents have few stars.</param>
    public static Window CreateAnnouncementWindow(userTur_struc[]? standings)
    {
        var textPanel = standings == null
            ? CreateTextPanel("مسابقه شروع شد!", HowToWinText)
            : CreateTextPanel("مسابقه داغ شده!",
                $"نفر اول {standings[0].emtiaz} ستاره دارد.\nالان با {standings[ContestPrize.LastRewardedRank - 1].emtiaz} ستاره به جایزه میرسی!");
        textPanel.Add(new Row("prizes")
        {
            Anchor = Anchor.Top, Offset = (0, 184), ChildSpacing = 22, IsRightToLeft = true,
            Children = [CreatePrizeColumn(1, "اول"), CreatePrizeColumn(2, "دوم"), CreatePrizeColumn(3, "سوم"), CreatePrizeColumn(4, "۴ تا ۱۰")],
        });
        var window = CreateContestMessageWindow(
            "panel_turnament_fardi_start", Title, CreateTournamentHeader(), "بزن بریم!", textPanel, CreateRemainingTimeLabel());
        window.Size = (688, ShortWindowHeight + 170);
        return window;
    }

    public static Image CreatePrizeBadge(ContestPrize prize, float size) => new("jayeze", prize.SpriteName)
    {
        Size = (size, size),
        Children =
        [
            new Label("amount", $"{prize.Coins + prize.Boosters}", TextStyles.Number with { FontSize = size * 0.25f, OutlineWidth = size * 0.03f })
            {
                Anchor = Anchor.At(0.5f, 90 / 128f), Pivot = (0.5f, 0.5f),
            },
        ],
    };

    private static Column CreatePrizeColumn(int rank, string text) => new($"place_{rank}")
    {
        Children = [CreatePrizeBadge(ContestPrize.GetPrizeForRank(rank)!, 116), new Label(text, TextStyles.BodyText with { FontSize = 25 })],
    };
}
