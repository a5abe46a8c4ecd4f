using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The members of one side of a battle, each with a bar against the average member.</summary>
internal sealed class userLeaderBattleList(group_mgr server, PlayerMenu players, Race battle, bool ownSide)
{
    private const float RowHeight = 84, RowHeightWithGap = 88;

    private static readonly ProgressBarStyle redBar = Skin.GreenBar with { Fill = "progress_fill_red" };

    private readonly ServerList list = new(ownSide ? "members_own" : "members_rival", "هنوز کسی امتیازی نیاورده است.", "battle");
    private List<userLeaderBattleClass> members = [];

    /// <summary>The count that is shown.</summary>
    public RaceMetric metrix { get; set; } = RaceMetric.Stars;

    /// <summary>The server has answered.</summary>
    public required Action RowsReceived { private get; init; }

    /// <summary>They come by a request of their own. Rows that were quicker get their bars then.</summary>
    public BattleTotals Totals
    {
        get;
        set
        {
            field = value;
            if (list.State == ServerList.ListState.Rows) list.Show(CreateRows());
        }
    } = BattleTotals.None;

    private BattleSide Side => ownSide ? battle.Own : battle.Rival;

    /// <summary>It asks whenever it is shown, and when another count is chosen.</summary>
    public Element Build()
    {
        list.Add(new ValueWatcher<RaceMetric>(() => metrix, startdisplayUsersOfGrpBattle));
        return list;
    }

    private void startdisplayUsersOfGrpBattle(RaceMetric metric)
    {
        list.ShowWaiting();
        var question = new ServerRequest(Endpoints.displayUsersOfGrpBattle,
            ("id_Battle", battle.Id), ("code_GRP", Side.Code), ("metrix", metric.ServerKey));
        list.LoadRows(server, question, records =>
        {
            members = userLeaderBattleClass.ParseAll(records);
            RowsReceived();
            return CreateRows();
        });
    }

    private ListRow[] CreateRows() => [.. members.Select(member => new ListRow(RowHeightWithGap, () => set_radifha_usersLeaderBattle(member)))];

    private Panel set_radifha_usersLeaderBattle(userLeaderBattleClass member)
    {
        var style = RowParts.NameStyle(member.IsMine);
        var score = new Label("txt_metrixScore", $"{member.Score}", style with { Size = 27 }) { Size = (66, 40), MinFontSize = 14 };
        var row = RowParts.RowPanel(member.IsMine ? "user_me" : $"user_{member.Place}", member.IsMine, RowHeight, Touched,
            RowParts.AtRight(40, new Label("txt_Rank", $"{member.Place}", style with { Size = 32 })),
            RowParts.TextRows(76, [UntrustedText.Line("txt_USER", member.Name, style, 136)]),
            RowParts.AtLeft(350, new Image("icon", metrix.SpriteName) { Size = (40, 40) }),
            RowParts.AtLeft(297, score));
        if (Totals.ContributionOf(member.Score, metrix, ownSide) is { } impression)
        {
            // Whoever has brought nothing takes nothing from the group, either.
            row.Add(RowParts.AtLeft<Element>(139, member.Score > 0 ? ContributionBar(impression) : new Label("txt_nothing", "هنوز نیاورده", RowParts.SecondLineStyle(member.IsMine))));
        }
        return row;

        void Touched() => players.Open(new PlayerInfo(member.Code, member.Name, Side.Name, Level: 0));
    }

    /// <summary>The figure stands where the bar gets last: in a large group all shares are small.</summary>
    private static ProgressBar ContributionBar(MemberContribution impression)
    {
        const float Wide = 244, Figure = 100;
        var percent = new Label("txt_percent_impression", impression.Text, TextStyles.Counter with { Size = 22 }) { Size = (Figure - 12, 36), MinFontSize = 14 };
        return new("impression", impression.IsAboveAverage ? Skin.GreenBar : redBar)
        {
            Size = (Wide, 46), Value = (float)impression.BarFill,
            Children = [percent.Centred(Anchor.Left, (Figure / 2, -1))],
        };
    }
}
