using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>The window of a battle: the totals of both groups, which are also the tabs of the members' board below them.</summary>
internal sealed class resultGrpBattle : Component
{
    private const float FirstCount = 298, CountStep = 78;

    private readonly Page page;
    private readonly Race battle;
    private readonly BattleVerdict verdict;
    private readonly CountRow[] counts;
    private readonly userLeaderBattleList own, rival;
    private readonly TabbedField sides;
    private readonly TabbedField.Tab btn_myGrp;
    private bool haveTotalsFailed;

    public resultGrpBattle(Page page, PlayerPanel players, Race battle, BattleVerdict verdict)
    {
        this.page = page;
        this.battle = battle;
        this.verdict = verdict;
        own = new(page.Server, players, battle, ownSide: true) { Filled = RetryTotals };
        rival = new(page.Server, players, battle, ownSide: false) { Filled = RetryTotals };
        counts = Array.ConvertAll(Metric.All, metric => new CountRow(metric, () => Show_UsersOfGrpBattle(metric)));
        btn_myGrp = new("btn_myGrp", "گروه ما", own.Build);
        sides = new TabbedField("sides", btn_myGrp, new("btn_harif", "حریف", rival.Build))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 542, 32, 28),
        };
        void Explain() => page.Windows.Open(BattleWindows.show_1_GrpBattle_disc(battle));
        var help = Parts.Round("btn_help", Skin.RoundBlue, "question", 74, Explain).Centred(Anchor.TopRight, (-32, 26));
        Window = Frame("panel_GrpBattle", BattleWindows.Title, Tall, BattleWindows.Arena(battle),
            [.. counts, sides, BattleWindows.TimeUntil(battle.End, "نبرد تمام شد"), help]);
        Window.Add(this);
    }

    public Window Window { get; }

    protected override void OnStart() => displayResultMyGrpBattle();

    private void displayResultMyGrpBattle()
    {
        haveTotalsFailed = false;
        page.Server.Ask(BattleTotals.Ask(battle, set_resultGrpBattle) with { For = this, Failed = () => haveTotalsFailed = true });
    }

    /// <summary>A board has come, so the server is there again.</summary>
    private void RetryTotals()
    {
        if (haveTotalsFailed && IsActive) displayResultMyGrpBattle();
    }

    private void set_resultGrpBattle(BattleTotals totals)
    {
        if (!IsActive) return;
        foreach (var row in counts) row.Show(totals);
        own.Totals = rival.Totals = totals;
        Run(set_resultGrpBattle_color(totals));
    }

    private IEnumerator set_resultGrpBattle_color(BattleTotals totals)
    {
        yield return Wait.Seconds(1);
        foreach (var row in counts) row.Colour(totals);
        verdict.Witness(battle, totals);
    }

    private void Show_UsersOfGrpBattle(Metric meyar)
    {
        foreach (var row in counts) row.Choose(meyar);
        own.metrix = rival.metrix = meyar;
        sides.Choose(btn_myGrp);
    }

    /// <summary>One count of both groups. The chosen one is gold.</summary>
    private sealed class CountRow : Button
    {
        private readonly Metric metric;
        private readonly Label word, weight;
        private readonly TotalPlate own = new("txt_My_metrix"), rival = new("txt_harif_metrix");

        public CountRow(Metric metric, Action choose) : base($"btn_{metric.Key}", Skin.Row)
        {
            this.metric = metric;
            Anchor = Anchor.Top;
            Offset = (0, FirstCount + CountStep * (metric.Number - 1));
            Size = (Inner, 80);
            Click.Add(choose);
            word = new Label("word", metric.Text, Type.Body);
            Add(new Row { FromRight = true, Gap = 8, Offset = (0, -16), Children = [RowParts.Icon(metric.Picture, 44), word] });
            weight = new Label("txt_weight", metric == Metric.Stars ? "ملاک برد همین است" : "فقط برای افتخار", Type.Second) { Offset = (0, 16) };
            Add(weight);
            Add(RowParts.AtRight(92, own));
            Add(RowParts.AtLeft(92, rival));
            // The plates are green and red by who leads, so the shields say whose they are.
            own.Add(new Image("shield", "battle_shield_blue") { Anchor = Anchor.Left, Offset = (-30, -3), Size = (62, 62) });
            rival.Add(new Image("shield", "battle_shield_red") { Anchor = Anchor.Right, Offset = (30, -3), Size = (62, 62) });
            Choose(Metric.Stars);
        }

        public void Choose(Metric chosen)
        {
            this.Show((chosen == metric ? Skin.MyRow : Skin.Row).Picture);
            word.Style = RowParts.NameStyle(chosen == metric) with { Size = 27 };
            weight.Style = RowParts.SecondStyle(chosen == metric) with { Size = 20 };
        }

        public void Show(BattleTotals totals)
        {
            own.Sum = totals.Own.Of(metric);
            rival.Sum = totals.Rival.Of(metric);
        }

        public void Colour(BattleTotals totals)
        {
            own.Wear(totals.Lead(metric));
            rival.Wear(-totals.Lead(metric));
        }
    }
}
