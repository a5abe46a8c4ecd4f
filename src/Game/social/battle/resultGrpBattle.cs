/*
 * Builds the battle window, then fills it in steps. The constructor puts the score rows and the
 * two member lists into the window and adds this component to it, so that OnStart requests the
 * total scores. When they arrive, the rows show the numbers and both lists receive the same
 * scores; a coroutine colours the badges a second later. Pressing a row changes the metric of both
 * lists. A failed score request is repeated when either list receives its members.
 */
using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The window of a group battle. It compares the groups' total scores and ranks their members.</summary>
internal sealed class resultGrpBattle : Component
{
    /// <summary>
    /// The rows' vertical positions follow from these two numbers, and the tabs below start at a
    /// fixed margin of 542. Change them together, or the rows and the tabs may overlap.
    /// </summary>
    private const float FirstScoreRowY = 298, ScoreRowSpacing = 78;

    private readonly MainPageController page;
    private readonly Contest battle;
    private readonly BattleResultPresenter resultPresenter;
    private readonly BattleScoreRow[] scoreRows;
    private readonly userLeaderBattleList ownMemberList, rivalMemberList;
    private readonly TabbedPanel groupTabs;
    private readonly TabbedPanel.Tab btn_myGrp;
    /// <summary>
    /// True only between a failed score request and the next attempt. While a request is pending or
    /// after it has succeeded, an arriving member list doesn't cause another one.
    /// </summary>
    private bool hasScoreRequestFailed;

    public resultGrpBattle(MainPageController page, PlayerMenu playerMenu, Contest battle, BattleResultPresenter resultPresenter)
    {
        this.page = page;
        this.battle = battle;
        this.resultPresenter = resultPresenter;
        ownMemberList = new(page.ServerClient, playerMenu, battle, isOwnSide: true) { OnMembersReceived = RetryFetchingScores };
        rivalMemberList = new(page.ServerClient, playerMenu, battle, isOwnSide: false) { OnMembersReceived = RetryFetchingScores };
        scoreRows = Array.ConvertAll(ContestMetric.AllMetrics, metric => new BattleScoreRow(metric, () => Show_UsersOfGrpBattle(metric)));
        // Kept in a field because pressing a score row selects this tab again.
        btn_myGrp = new("btn_myGrp", "گروه ما", ownMemberList.Build);
        groupTabs = new TabbedPanel("sides", btn_myGrp, new("btn_harif", "حریف", rivalMemberList.Build))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 542, 32, 28),
        };
        void ShowExplanation() => page.Windows.Open(BattleWindows.show_1_GrpBattle_disc(battle));
        var helpButton = UiFactory.CreateIconButton("btn_help", Skin.RoundBlueButton, "question", 74, ShowExplanation).WithCentreAt(Anchor.TopRight, (-32, 26));
        Window = CreateContestWindow("panel_GrpBattle", BattleWindows.Title, TallWindowHeight, BattleWindows.CreateBattleHeader(battle),
            [.. scoreRows, groupTabs, BattleWindows.CreateCountdownTo(battle.EndTime, "نبرد تمام شد"), helpButton]);
        // The caller only opens Window, so this component has to belong to it for its OnStart to
        // run and send the request.
        Window.Add(this);
    }

    public Window Window { get; }

    protected override void OnStart() => displayResultMyGrpBattle();

    private void displayResultMyGrpBattle()
    {
        // Cleared before sending, so that a second member list arriving during the retry doesn't
        // start the same request again.
        hasScoreRequestFailed = false;
        page.ServerClient.SendRequest(BattleScores.CreateFetchRequest(
            battle, set_resultGrpBattle) with
        { CancellationKey = this, Failed = () => hasScoreRequestFailed = true });
    }

    /// <summary>
    /// Repeats the request for the total scores if it has failed. Called when a member list has been received, because the connection then works again.
    /// </summary>
    private void RetryFetchingScores()
    {
        if (hasScoreRequestFailed && IsActive) displayResultMyGrpBattle();
    }

    private void set_resultGrpBattle(BattleScores scores)
    {
        // The response can arrive when this component is no longer active; its rows and lists are
        // then left alone.
        if (!IsActive) return;
        foreach (var row in scoreRows) row.ShowScores(scores);
        ownMemberList.ScoresOfBothGroups = rivalMemberList.ScoresOfBothGroups = scores;
        RunCoroutine(set_resultGrpBattle_color(scores));
    }

    /// <summary>
    /// Receives the scores as a parameter, so the colours match the numbers that were shown a
    /// second earlier.
    /// </summary>
    private IEnumerator set_resultGrpBattle_color(BattleScores scores)
    {
        yield return Wait.Seconds(1);
        foreach (var row in scoreRows) row.ShowLeadingGroup(scores);
        // Comes after the colouring, so the presenter is called only once the rows show who leads.
        resultPresenter.ShowResultToNonParticipant(battle, scores);
    }

    private void Show_UsersOfGrpBattle(ContestMetric meyar)
    {
        foreach (var row in scoreRows) row.HighlightIfSelected(meyar);
        // Both lists change, although only the own group's tab is brought to the front. The
        // rival's tab thus uses the same metric when the player switches to it.
        ownMemberList.metrix = rivalMemberList.metrix = meyar;
        groupTabs.SelectTab(btn_myGrp);
    }

    /// <summary>A row with one kind of score for both groups, such as their stars. The selected row is gold.</summary>
    private sealed class BattleScoreRow : Button
    {
        private readonly ContestMetric metric;
        private readonly Label scoreNameLabel, scoreExplanationLabel;
        private readonly GroupScoreBadge ownGroupScoreBadge = new("txt_My_metrix"), rivalGroupScoreBadge = new("txt_harif_metrix");

        public BattleScoreRow(ContestMetric metric, Action onSelect) : base($"btn_{metric.ServerParameterName}", Skin.Row)
        {
            this.metric = metric;
            Anchor = Anchor.Top;
            // The metric's number sets the row's place: 1 gives 298, 2 gives 298 + 78 = 376. The
            // numbers must start at 1 and have no gaps, or the rows leave holes.
            Offset = (0, FirstScoreRowY + ScoreRowSpacing * (metric.ServerNumber - 1));
            Size = (WindowContentWidth, 80);
            OnClicked.Add(onSelect);
            scoreNameLabel = new Label("word", metric.DisplayName, TextStyles.BodyText);
            Add(new Row
            {
                IsRightToLeft = true, ChildSpacing = 8, Offset = (0, -16),
                Children = [RowElementFactory.CreateInlineIcon(metric.SpriteName, 44), scoreNameLabel]
            });
            scoreExplanationLabel = new Label("txt_weight", metric == ContestMetric.Stars ? "ملاک برد همین است" : "فقط برای افتخار",
                TextStyles.SecondaryText)
            { Offset = (0, 16) };
            Add(scoreExplanationLabel);
            Add(RowElementFactory.AlignRight(92, ownGroupScoreBadge));
            Add(RowElementFactory.AlignLeft(92, rivalGroupScoreBadge));
            // The badges' colours show which group is ahead. The shields show which badge belongs to which group.
            ownGroupScoreBadge.Add(new Image("shield", "battle_shield_blue") { Anchor = Anchor.Left, Offset = (-30, -3), Size = (62, 62) });
            rivalGroupScoreBadge.Add(new Image("shield", "battle_shield_red") { Anchor = Anchor.Right, Offset = (30, -3), Size = (62, 62) });
            // Each row compares itself with Stars here, so the stars row starts out gold before
            // anything is pressed.
            HighlightIfSelected(ContestMetric.Stars);
        }

        public void HighlightIfSelected(ContestMetric selectedMetric)
        {
            this.ShowSprite((selectedMetric == metric ? Skin.HighlightedRow : Skin.Row).SpriteName);
            scoreNameLabel.Style = RowElementFactory.GetNameStyle(selectedMetric == metric) with { FontSize = 27 };
            scoreExplanationLabel.Style = RowElementFactory.GetSecondLineStyle(selectedMetric == metric) with { FontSize = 20 };
        }

        public void ShowScores(BattleScores scores)
        {
            ownGroupScoreBadge.Total = scores.OwnGroupScores.GetScore(metric);
            rivalGroupScoreBadge.Total = scores.RivalGroupScores.GetScore(metric);
        }

        public void ShowLeadingGroup(BattleScores scores)
        {
            ownGroupScoreBadge.UpdateColor(scores.CompareScores(metric));
            // The comparison is made from the own group's side, so the rival's badge gets the
            // opposite sign. A result of 1 gives 1 and -1; a tie gives 0 to both.
            rivalGroupScoreBadge.UpdateColor(-scores.CompareScores(metric));
        }
    }
}
