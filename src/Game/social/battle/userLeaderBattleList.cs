using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The members of one side of a battle, each with a bar against the average member.</summary>
internal sealed class userLeaderBattleList(group_mgr server, PlayerPanel players, Race battle, bool ownSide)
{
    private const float RowHeight = 84, Step = 88;

    private static readonly BarLook redBar = Skin.GreenBar with { Fill = "progress_fill_red" };

    private readonly ServerList list = new(ownSide ? "members_own" : "members_rival", "هنوز کسی امتیازی نیاورده است.", "battle");
    private List<userLeaderBattleClass> members = [];

    /// <summary>The count that is shown.</summary>
    public Metric metrix { get; set; } = Metric.Stars;

    /// <summary>The server has answered.</summary>
    public required Action Filled { private get; init; }

    /// <summary>They come by a request of their own. Rows that were quicker get their bars then.</summary>
    public BattleTotals Totals
    {
        get;
        set
        {
            field = value;
            if (list.Look == ServerList.Looks.Rows) list.Show(Rows());
        }
    } = BattleTotals.None;

    private Side Side => ownSide ? battle.Own : battle.Rival;

    /// <summary>It asks whenever it is shown, and when another count is chosen.</summary>
    public Element Build()
    {
        list.Add(new Following<Metric>(() => metrix, startdisplayUsersOfGrpBattle));
        return list;
    }

    private void startdisplayUsersOfGrpBattle(Metric metric)
    {
        list.ShowWaiting();
        var question = new Question(Endpoints.displayUsersOfGrpBattle,
            ("id_Battle", battle.Id), ("code_GRP", Side.Code), ("metrix", metric.Key));
        list.Fill(server, question, records =>
        {
            members = userLeaderBattleClass.AllOf(records);
            Filled();
            return Rows();
        });
    }

    private ListRow[] Rows() => [.. members.Select(member => new ListRow(Step, () => set_radifha_usersLeaderBattle(member)))];

    private Panel set_radifha_usersLeaderBattle(userLeaderBattleClass member)
    {
        var style = RowParts.NameStyle(member.IsMine);
        var score = new Label("txt_metrixScore", $"{member.Score}", style with { Size = 27 }) { Size = (66, 40), SmallestSize = 14 };
        var row = RowParts.Ground(member.IsMine ? "user_me" : $"user_{member.Place}", member.IsMine, RowHeight, Touched,
            RowParts.AtRight(40, new Label("txt_Rank", $"{member.Place}", style with { Size = 32 })),
            RowParts.Lines(76, [OthersText.Line("txt_USER", member.Name, style, 136)]),
            RowParts.AtLeft(350, new Image("icon", metrix.Picture) { Size = (40, 40) }),
            RowParts.AtLeft(297, score));
        if (Totals.ImpressionOf(member.Score, metrix, ownSide) is { } impression)
        {
            // Whoever has brought nothing takes nothing from the group, either.
            row.Add(RowParts.AtLeft<Element>(139, member.Score > 0 ? BarOf(impression) : new Label("txt_nothing", "هنوز نیاورده", RowParts.SecondStyle(member.IsMine))));
        }
        return row;

        void Touched() => players.Open(new Somebody(member.Code, member.Name, Side.Name, Level: 0));
    }

    /// <summary>The figure stands where the bar gets last: in a large group all shares are small.</summary>
    private static Bar BarOf(Impression impression)
    {
        const float Wide = 244, Figure = 100;
        var percent = new Label("txt_percent_impression", impression.Text, Type.Counter with { Size = 22 }) { Size = (Figure - 12, 36), SmallestSize = 14 };
        return new("impression", impression.IsAbove ? Skin.GreenBar : redBar)
        {
            Size = (Wide, 46), Value = (float)impression.Fill,
            Children = [percent.Centred(Anchor.Left, (Figure / 2, -1))],
        };
    }
}
