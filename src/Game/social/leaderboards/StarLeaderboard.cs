using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who has won the most stars, this week or ever.</summary>
internal sealed class StarLeaderboard : RankedList
{
    private const float HeaderHeight = 84;

    private readonly HSController scores;
    private readonly Element weekCountdown;
    private readonly Button thisWeekButton, allTimeButton;
    private bool showsThisWeek = true;
    private string lastWeekWinner = "", lastWeekOwnPlace = "";

    /// <param name="countdown">To the end of the week. It shows with that week's table.</param>
    public StarLeaderboard(HSController scores, Element countdown, Action<Element?> pin)
        : base("Scrol_Stars", "هنوز کسی ستارهای نگرفته است. اولین نفر باش!", pin)
    {
        this.scores = scores;
        this.weekCountdown = countdown;
        thisWeekButton = PeriodButton("btn_haftegi", "این هفته", () => SelectPeriod(ofWeek: true));
        allTimeButton = PeriodButton("btn_ever", "از آغاز", () => SelectPeriod(ofWeek: false));
        List.Margin = new(14, 6 + HeaderHeight, 14, 6);
        List.Add(new Row("choices") { Anchor = Anchor.Top, Offset = (0, 6 - HeaderHeight), Gap = 12, FromRight = true, Children = [thisWeekButton, allTimeButton] });
        // Until this week's table has been asked for, these read the one before it.
        scores.GetScores_haftegi_gozashte(best => lastWeekWinner = best is [var first, ..] ? first.Text(1) : "");
        scores.GetMyRank_haftegi_gozashte(own => lastWeekOwnPlace = own is [var mine, ..] ? mine.Text(0) : "");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        weekCountdown.Active = showsThisWeek;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        weekCountdown.Active = false;
    }

    protected override void FetchRows()
    {
        thisWeekButton.Show((showsThisWeek ? Skin.MyRow : Skin.Row).SpriteName);
        allTimeButton.Show((showsThisWeek ? Skin.Row : Skin.MyRow).SpriteName);
        var ofWeek = showsThisWeek;
        if (ofWeek)
        {
            scores.startGetScores_haftegi(ShowRows);
            scores.startGetMyRank_haftegi(ShowRank);
        }
        else
        {
            scores.startGetScores(ShowRows);
            scores.startGetMyRank(ShowRank);
        }

        // The player may have chosen the other table meanwhile.
        void ShowRows(ServerRecord[] records)
        {
            if (ofWeek != showsThisWeek) return;
            var rows = records.ParseValid(static record => new ListRow(ContestRow.HeightWithGap, Build(record, mine: false)));
            if (ofWeek && lastWeekWinner.Length > 0) rows.Insert(0, new ListRow(46, LastWeekLabel));
            List.Show(rows);
        }

        void ShowRank(ServerRecord[] records)
        {
            if (ofWeek == showsThisWeek) OwnRowFactory = records.ParseValid(static record => Build(record, mine: true)).LastOrDefault();
        }
    }

    private static Button PeriodButton(string name, string text, Action choose) =>
        new(name, Skin.Row with { TextStyle = TextStyles.Body with { Size = 27 }, ContentLift = 4 }, text) { Size = (230, 68), Clicked = { choose } };

    /// <summary>Rank, name, stars.</summary>
    private static Func<Element> Build(ServerRecord record, bool mine)
    {
        var (place, name, stars) = (record.Int(0), record.Text(1), record.Int(2));
        return () => ContestRow.Create(place, name, mine, nameWidth: 300).With(ContestRow.StarsBadge(stars, mine));
    }

    private Label LastWeekLabel()
    {
        var words = lastWeekOwnPlace == "1" ? "هفتهٔ پیش تو اول شدی!"
            : $"هفتهٔ پیش {UntrustedText.Sanitize(lastWeekWinner, 20)} اول شد" + (lastWeekOwnPlace.Length > 0 ? $" و تو نفر {lastWeekOwnPlace} شدی." : ".");
        return new Label("last_week", words, TextStyles.Secondary) { Size = (Element.Auto, 36), MinFontSize = 18 };
    }

    private void SelectPeriod(bool ofWeek)
    {
        if (ofWeek == showsThisWeek) return;
        showsThisWeek = weekCountdown.Active = ofWeek;
        OwnRowFactory = null;
        List.ShowWaiting();
        FetchRows();
    }
}
