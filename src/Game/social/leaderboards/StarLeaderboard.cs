/*
 * Shows which players have the most stars, with two buttons that switch between this week and all
 * time. The isShowingThisWeek field decides which pair of requests FetchLeaderboardRows sends, and
 * a response is dropped if it no longer matches that field. The constructor asks for last week's
 * winner and the player's rank in that week, which go into a label above this week's rows. Those
 * answers can come before or after the table, so showRowsAgain keeps a way to build the rows once
 * more.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

internal sealed class StarLeaderboard : Leaderboard
{
    private const float HeaderHeight = 84;

    private readonly HSController scoreClient;
    private readonly Element weekCountdown;
    private readonly Button thisWeekButton, allTimeButton;
    private bool isShowingThisWeek = true;
    private string lastWeekWinnerName = "", lastWeekOwnRank = "";
    /// <summary>
    /// Null until a table has arrived. Then it holds a call with that table's records and period,
    /// so after a switch it does nothing until the new table has replaced it.
    /// </summary>
    private Action? showRowsAgain;

    /// <param name="weekCountdown">Shows the time until the end of the week. It is visible only together with this week's table.</param>
    public StarLeaderboard(HSController scoreClient, Element weekCountdown, Action<Element?> pinRow)
        : base("Scrol_Stars", "هنوز کسی ستارهای نگرفته است. اولین نفر باش!", pinRow)
    {
        this.scoreClient = scoreClient;
        this.weekCountdown = weekCountdown;
        thisWeekButton = CreatePeriodButton("btn_haftegi", "این هفته", () => SelectPeriod(isThisWeek: true));
        allTimeButton = CreatePeriodButton("btn_ever", "از آغاز", () => SelectPeriod(isThisWeek: false));
        // The top margin of 6 + 84 = 90 leaves a strip for the two buttons, and their offset of 6
        // - 84 = -78 moves them up into it.
        RowList.Margin = new(14, 6 + HeaderHeight, 14, 6);
        RowList.Add(new Row("choices")
        {
            Anchor = Anchor.Top, Offset = (0, 6 - HeaderHeight), ChildSpacing = 12, IsRightToLeft = true, Children = [thisWeekButton, allTimeButton]
        });
        // Fetch last week's results before this week's table. After a request for this week's table, these two methods would return this week's results.
        // Their responses may still arrive later, so show the rows again.
        scoreClient.GetScores_haftegi_gozashte(topRecords =>
        {
            lastWeekWinnerName = topRecords is [var first, ..] ? first.ReadText(1) : "";
            showRowsAgain?.Invoke();
        });
        scoreClient.GetMyRank_haftegi_gozashte(ownRecords =>
        {
            lastWeekOwnRank = ownRecords is [var mine, ..] ? mine.ReadText(0) : "";
            showRowsAgain?.Invoke();
        });
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        weekCountdown.Active = isShowingThisWeek;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        weekCountdown.Active = false;
    }

    protected override void FetchLeaderboardRows()
    {
        thisWeekButton.ShowSprite((isShowingThisWeek ? Skin.HighlightedRow : Skin.Row).SpriteName);
        allTimeButton.ShowSprite((isShowingThisWeek ? Skin.Row : Skin.HighlightedRow).SpriteName);
        // The local functions capture this copy, while the field goes on changing with the
        // buttons. Comparing the two tells whether a response still belongs to the chosen table.
        var isThisWeek = isShowingThisWeek;
        if (isThisWeek)
        {
            scoreClient.startGetScores_haftegi(ShowRows, ShowFailure);
            scoreClient.startGetMyRank_haftegi(ShowRank);
        }
        else
        {
            scoreClient.startGetScores(ShowRows, ShowFailure);
            scoreClient.startGetMyRank(ShowRank);
        }

        // Ignore the response if the player has switched to the other table before it arrived.
        void ShowRows(ServerResponseRecord[] records)
        {
            if (isThisWeek != isShowingThisWeek) return;
            showRowsAgain = () => ShowRows(records);
            var rows = records.ParseValidRecords(static record => new ListRow(ContestRow.HeightWithGap, CreateRowFactory(record, isOwnRow: false)));
            // The rows are parsed anew on each call, so a repeat doesn't add a second label. A
            // table without valid records gets no label, which leaves the list empty.
            if (isThisWeek && rows.Count > 0 && lastWeekWinnerName.Length > 0) rows.Insert(0, new ListRow(46, CreateLastWeekLabel));
            RowList.Show(rows);
        }

        void ShowFailure()
        {
            if (isThisWeek == isShowingThisWeek) RowList.ShowFailure(ReloadRows);
        }

        void ShowRank(ServerResponseRecord[] records)
        {
            if (isThisWeek == isShowingThisWeek)
                PlayerRowFactory = records.ParseValidRecords(static record => CreateRowFactory(record, isOwnRow: true)).LastOrDefault();
        }
    }

    private static Button CreatePeriodButton(string name, string text, Action onClick) =>
        new(name, Skin.Row with { TextStyle = TextStyles.BodyText with { FontSize = 27 }, TextUpwardOffset = 4 }, text)
        {
            Size = (230, 68), OnClicked = { onClick }
        };

    private static Func<Element> CreateRowFactory(ServerResponseRecord record, bool isOwnRow)
    {
        var (rank, name, stars) = (record.ReadInt(0), record.ReadText(1), record.ReadInt(2));
        return () => ContestRow.Create(rank, name, isOwnRow, nameWidth: 300).WithChildren(ContestRow.CreateStarsBadge(stars, isOwnRow));
    }

    private Label CreateLastWeekLabel()
    {
        // A rank of "1" needs no winner's name. With a rank of "7" the text names the winner and
        // adds the player's place 7, and with an empty rank it ends after the winner.
        var text = lastWeekOwnRank == "1" ? "هفتهٔ پیش تو اول شدی!"
            : $"هفتهٔ پیش {PlayerWrittenTextFormatter.Sanitize(lastWeekWinnerName, 20)} اول شد"
                + (lastWeekOwnRank.Length > 0 ? $" و تو نفر {lastWeekOwnRank} شدی." : ".");
        return new Label("last_week", text, TextStyles.SecondaryText) { Size = (Element.AutoSize, 36), MinFontSize = 18 };
    }

    private void SelectPeriod(bool isThisWeek)
    {
        if (isThisWeek == isShowingThisWeek) return;
        // The field must change before ReloadRows, because FetchLeaderboardRows reads it to pick
        // the requests. The player's row is dropped at once, since it belongs to the table being
        // left.
        isShowingThisWeek = weekCountdown.Active = isThisWeek;
        ForgetPlayerRow();
        ReloadRows();
    }

    private void ReloadRows()
    {
        RowList.ShowLoading();
        FetchLeaderboardRows();
    }
}
