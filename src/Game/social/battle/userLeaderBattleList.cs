using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Lists one group's members in a battle. A bar compares each member's score with the average score of all members in both groups.</summary>
internal sealed class userLeaderBattleList(group_mgr server, PlayerMenu playerMenu, Contest battle, bool isOwnSide)
{
    private const float RowHeight = 84, RowHeightWithGap = 88;

    private static readonly ProgressBarStyle redBarStyle = Skin.GreenBar with { FillSpriteName = "progress_fill_red" };

    private readonly LoadableListView list = new(isOwnSide ? "members_own" : "members_rival", "هنوز کسی امتیازی نیاورده است.", "battle");
    private List<userLeaderBattleClass> members = [];

    /// <summary>The kind of score that the list shows, such as stars.</summary>
    public ContestMetric metrix { get; set; } = ContestMetric.Stars;

    public required Action OnMembersReceived { private get; init; }

    /// <summary>The total scores of both groups. If they are received after the member list, the visible rows are updated.</summary>
    public BattleScores ScoresOfBothGroups
    {
        get;
        set
        {
            field = value;
            if (list.State == LoadableListView.ListState.Rows) list.Show(CreateMemberRows());
        }
    } = BattleScores.None;

    private BattleSide Side => isOwnSide ? battle.OwnSide : battle.RivalSide;

    /// <summary>Creates the list. It fetches the members each time it becomes visible, and when another kind of score is selected.</summary>
    public Element Build()
    {
        list.Add(new ValueWatcher<ContestMetric>(() => metrix, startdisplayUsersOfGrpBattle));
        return list;
    }

    private void startdisplayUsersOfGrpBattle(ContestMetric metric)
    {
        list.ShowLoading();
        var request = new ServerRequest(Endpoints.displayUsersOfGrpBattle,
            ("id_Battle", battle.Id), ("code_GRP", Side.GroupCode), ("metrix", metric.ServerParameterName));
        list.LoadRows(server, request, records =>
        {
            members = userLeaderBattleClass.ParseAll(records);
            OnMembersReceived();
            return CreateMemberRows();
        });
    }

    private ListRow[] CreateMemberRows() => [.. members.Select(member => new ListRow(RowHeightWithGap, () => set_radifha_usersLeaderBattle(member)))];

    private Panel set_radifha_usersLeaderBattle(userLeaderBattleClass member)
    {
        var style = RowElementFactory.GetNameStyle(member.IsPlayer);
        var scoreLabel = new Label("txt_metrixScore", $"{member.Score}", style with { FontSize = 27 }) { Size = (66, 40), MinFontSize = 14 };
        var row = RowElementFactory.CreateRowPanel(member.IsPlayer ? "user_me" : $"user_{member.Rank}", member.IsPlayer, RowHeight, OpenPlayerMenu,
            RowElementFactory.AlignRight(40, new Label("txt_Rank", $"{member.Rank}", style with { FontSize = 32 })),
            RowElementFactory.CreateTextLines(76, [PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_USER", member.Name, style, 136)]),
            RowElementFactory.AlignLeft(350, new Image("icon", metrix.SpriteName) { Size = (40, 40) }),
            RowElementFactory.AlignLeft(297, scoreLabel));
        if (ScoresOfBothGroups.CalculateMemberContribution(member.Score, metrix, isOwnSide) is { } contribution)
        {
            // Show a text instead of a bar for members without a score. Their bar would be full and red, as if they had lost points.
            row.Add(RowElementFactory.AlignLeft<Element>(
                139, member.Score > 0
                    ? CreateContributionBar(contribution)
                    : new Label("txt_nothing", "هنوز نیاورده", RowElementFactory.GetSecondLineStyle(member.IsPlayer))));
        }
        return row;

        void OpenPlayerMenu() => playerMenu.Open(new PlayerInfo(member.Code, member.Name, Side.GroupName, Level: 0));
    }

    /// <summary>Creates a bar that compares a member's score with the average. It fills from right to left.</summary>
    private static ProgressBar CreateContributionBar(MemberContribution contribution)
    {
        const float BarWidth = 244, PercentWidth = 100;
        var percentLabel = new Label(
            "txt_percent_impression", contribution.PercentText, TextStyles.CounterNumber with { FontSize = 22 })
        { Size = (PercentWidth - 12, 36), MinFontSize = 14 };
        return new("impression", contribution.IsAboveAverage ? Skin.GreenBar : redBarStyle)
        {
            Size = (BarWidth, 46), Progress = (float)contribution.BarFillFraction,
            // Put the percentage at the left end. Bars fill from the right, so only long bars reach the percentage.
            Children = [percentLabel.WithCentreAt(Anchor.Left, (PercentWidth / 2, -1))],
        };
    }
}
