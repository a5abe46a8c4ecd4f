using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The window of a battle: the totals of both groups, which are also the tabs of the members' board below them.</summary>
internal sealed class resultGrpBattle : Component
{
    private const float FirstRowY = 298, RowSpacing = 78;

    private readonly Page page;
    private readonly Race battle;
    private readonly BattleResultPresenter resultPresenter;
    private readonly MetricRow[] metricRows;
    private readonly userLeaderBattleList ownMembers, rivalMembers;
    private readonly TabbedPanel sideTabs;
    private readonly TabbedPanel.Tab btn_myGrp;
    private bool haveTotalsFailed;

    public resultGrpBattle(Page page, PlayerMenu players, Race battle, BattleResultPresenter verdict)
    {
        this.page = page;
        this.battle = battle;
        this.resultPresenter = verdict;
        ownMembers = new(page.Server, players, battle, ownSide: true) { RowsReceived = RetryTotals };
        rivalMembers = new(page.Server, players, battle, ownSide: false) { RowsReceived = RetryTotals };
        metricRows = Array.ConvertAll(RaceMetric.All, metric => new MetricRow(metric, () => Show_UsersOfGrpBattle(metric)));
        btn_myGrp = new("btn_myGrp", "گروه ما", ownMembers.Build);
        sideTabs = new TabbedPanel("sides", btn_myGrp, new("btn_harif", "حریف", rivalMembers.Build))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 542, 32, 28),
        };
        void Explain() => page.Windows.Open(BattleWindows.show_1_GrpBattle_disc(battle));
        var help = UiParts.IconButton("btn_help", Skin.RoundBlueButton, "question", 74, Explain).Centred(Anchor.TopRight, (-32, 26));
        Window = StageWindow("panel_GrpBattle", BattleWindows.Title, TallHeight, BattleWindows.BattleStage(battle),
            [.. metricRows, sideTabs, BattleWindows.CountdownTo(battle.End, "نبرد تمام شد"), help]);
        Window.Add(this);
    }

    public Window Window { get; }

    protected override void OnStart() => displayResultMyGrpBattle();

    private void displayResultMyGrpBattle()
    {
        haveTotalsFailed = false;
        page.Server.SendRequest(BattleTotals.CreateRequest(battle, set_resultGrpBattle) with { ReplacementKey = this, Failed = () => haveTotalsFailed = true });
    }

    /// <summary>A board has come, so the server is there again.</summary>
    private void RetryTotals()
    {
        if (haveTotalsFailed && IsActive) displayResultMyGrpBattle();
    }

    private void set_resultGrpBattle(BattleTotals totals)
    {
        if (!IsActive) return;
        foreach (var row in metricRows) row.ShowTotals(totals);
        ownMembers.Totals = rivalMembers.Totals = totals;
        RunCoroutine(set_resultGrpBattle_color(totals));
    }

    private IEnumerator set_resultGrpBattle_color(BattleTotals totals)
    {
        yield return Wait.Seconds(1);
        foreach (var row in metricRows) row.ShowLead(totals);
        resultPresenter.ShowToSpectator(battle, totals);
    }

    private void Show_UsersOfGrpBattle(RaceMetric meyar)
    {
        foreach (var row in metricRows) row.SetSelectedMetric(meyar);
        ownMembers.metrix = rivalMembers.metrix = meyar;
        sideTabs.SelectTab(btn_myGrp);
    }

    /// <summary>One count of both groups. The chosen one is gold.</summary>
    private sealed class MetricRow : Button
    {
        private readonly RaceMetric metric;
        private readonly Label nameLabel, noteLabel;
        private readonly BattleTotalPlate ownTotal = new("txt_My_metrix"), rivalTotal = new("txt_harif_metrix");

        public MetricRow(RaceMetric metric, Action choose) : base($"btn_{metric.ServerKey}", Skin.Row)
        {
            this.metric = metric;
            Anchor = Anchor.Top;
            Offset = (0, FirstRowY + RowSpacing * (metric.Number - 1));
            Size = (InnerWidth, 80);
            Clicked.Add(choose);
            nameLabel = new Label("word", metric.Text, TextStyles.Body);
            Add(new Row { FromRight = true, Gap = 8, Offset = (0, -16), Children = [RowParts.InlineIcon(metric.SpriteName, 44), nameLabel] });
            noteLabel = new Label("txt_weight", metric == RaceMetric.Stars ? "ملاک برد همین است" : "فقط برای افتخار", TextStyles.Secondary) { Offset = (0, 16) };
            Add(noteLabel);
            Add(RowParts.AtRight(92, ownTotal));
            Add(RowParts.AtLeft(92, rivalTotal));
            // The plates are green and red by who leads, so the shields say whose they are.
            ownTotal.Add(new Image("shield", "battle_shield_blue") { Anchor = Anchor.Left, Offset = (-30, -3), Size = (62, 62) });
            rivalTotal.Add(new Image("shield", "battle_shield_red") { Anchor = Anchor.Right, Offset = (30, -3), Size = (62, 62) });
            SetSelectedMetric(RaceMetric.Stars);
        }

        public void SetSelectedMetric(RaceMetric chosen)
        {
            this.Show((chosen == metric ? Skin.MyRow : Skin.Row).SpriteName);
            nameLabel.Style = RowParts.NameStyle(chosen == metric) with { Size = 27 };
            noteLabel.Style = RowParts.SecondLineStyle(chosen == metric) with { Size = 20 };
        }

        public void ShowTotals(BattleTotals totals)
        {
            ownTotal.Total = totals.Own.Of(metric);
            rivalTotal.Total = totals.Rival.Of(metric);
        }

        public void ShowLead(BattleTotals totals)
        {
            ownTotal.ApplyLead(totals.LeadSign(metric));
            rivalTotal.ApplyLead(-totals.LeadSign(metric));
        }
    }
}
