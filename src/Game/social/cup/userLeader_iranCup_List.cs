using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The board of the national cup. It is read once a visit, and shown both in the cup's window and among the leaderboards.</summary>
internal sealed class userLeader_iranCup_List(group_mgr server, PlayerMenu playerMenu)
{
    public const float OwnRowHeight = 104;

    private const string ListElementName = "champions", EmptyListText = "هنوز کسی در جام نیست. اولین نفر باش!", SpriteName = "national_cup";

    private ListRow[]? cachedRows;
    private userClass? myRank_iranCup;

    /// <summary>Counts how often what was read has been given up.</summary>
    private int listVersion;

    /// <summary>Sends the player's stars, and then goes on.</summary>
    public required Action<Action> SendStarsAndThen { private get; init; }

    public required Action OnJoinPressed { private get; init; }

    /// <summary>The board has changed: where it shows, it is read again.</summary>
    public void Invalidate()
    {
        cachedRows = null;
        myRank_iranCup = null;
        listVersion++;
    }

    public ServerDataList CreateList() => UpdateListOnChange(new ServerDataList(ListElementName, EmptyListText, SpriteName));

    /// <summary>The player's own line, or the way into the cup.</summary>
    public Element CreateOwnRow()
    {
        var ownRowHolder = new Element("own") { Size = (Element.AutoSize, OwnRowHeight) };
        ownRowHolder.Add(new ValueWatcher<(bool, userClass?)>(() => (NationalCup.HasJoined, myRank_iranCup), _ => FillOwnRow(ownRowHolder)));
        return ownRowHolder;
    }

    /// <summary>The list for a place that has room for the player's own line under it.</summary>
    public ServerDataList CreateListWithPinnedRow(Action<Element?> pinRow) => new CupLeaderboardList(this, pinRow).List;

    private ServerDataList UpdateListOnChange(ServerDataList list)
    {
        list.Add(new ValueWatcher<int>(() => listVersion, _ => Show(list)));
        return list;
    }

    private void Show(ServerDataList list)
    {
        if (cachedRows != null)
        {
            list.Show(cachedRows);
            if (myRank_iranCup == null) start_myRank_IranCup();
            return;
        }
        list.ShowWaiting();
        SendStarsAndThen(() =>
        {
            if (list.Exists()) start_GetScores_UsersLeader_IranCup(list);
        });
    }

    private void start_GetScores_UsersLeader_IranCup(ServerDataList list) =>
        list.LoadRows(server, new ServerRequest(Endpoints.displayIranCup_users), records =>
        {
            var entries = records.ParseValidRecords(set_radifha_usersLeader_iranCup);
            cachedRows = [.. entries.Select(static (row, i) => (row with { Rank = i + 1 }).ToListRow())];
            start_myRank_IranCup();
            return cachedRows;
        });

    private userClass set_radifha_usersLeader_iranCup(ServerRecord record)
    {
        var player = new PlayerInfo(record.ReadShortText(0), record.ReadText(1), Player.NoGroupCode, record.ReadInt(5));
        return new userClass(0, player.Code, player.Name, player.Level, Cups: record.ReadInt(4))
        {
            ShowsStarsInsteadOfCups = true,
            SecondLine = FormatCodeLine("کد در جام قهرمانان: ", record.ReadText(3)),
            ShoeLevel = ServerRecord.TryParseInt(record.ReadText(6), out var shoe) ? shoe : 0,
            OnTouch = () => playerMenu.Open(player),
        };
    }

    private void start_myRank_IranCup()
    {
        if (!NationalCup.HasJoined) return;
        server.SendRequest(new(Endpoints.myRank_IranCup)
        {
            ReplacementKey = this,
            RecordsReceived = records => myRank_iranCup = records.ParseValidRecords(set_myRank_iranCup).LastOrDefault(),
        });
    }

    /// <summary>Level and cups stand the other way round than in the list.</summary>
    private static userClass set_myRank_iranCup(ServerRecord record) =>
        CreateOwnEntry(record.ReadInt(0), record.ReadText(2), record.ReadText(3), record.ReadInt(4), record.ReadInt(5));

    /// <summary>Until the server has named a place, the line has what the device knows.</summary>
    private void FillOwnRow(Element ownRowHolder)
    {
        ownRowHolder.ClearChildren();
        if (!NationalCup.HasJoined)
        {
            ownRowHolder.Add(new Button("btn_join_cup", Skin.GreenButton, "شرکت در جام") { Size = (340, 84), OnClicked = { OnJoinPressed } });
            return;
        }
        var row = myRank_iranCup ?? CreateOwnEntry(0, Player.Name, $"{NationalCup.PlayerNumber}", Player.HighestLevel, NationalCup.Stars);
        var rowPanel = row.Build();
        rowPanel.Anchor = Anchor.TopEdge;
        if (row.Rank <= 0) rowPanel.Find("txt_Rank")?.Active = false;
        ownRowHolder.Add(rowPanel);
    }

    private static userClass CreateOwnEntry(int rank, string name, string code, int level, int stars) =>
        new(rank, Player.Code, name, level, stars) { ShowsStarsInsteadOfCups = true, SecondLine = FormatCodeLine("کد شما در جام: ", code) };

    private static string FormatCodeLine(string labelText, string code) => code == Player.NoGroupCode ? "" : labelText + code;

    private sealed class CupLeaderboardList : LeaderboardList
    {
        public CupLeaderboardList(userLeader_iranCup_List leaderboard, Action<Element?> pinRow) : base(ListElementName, EmptyListText, pinRow, SpriteName)
        {
            leaderboard.UpdateListOnChange(List);
            OwnRowFactory = leaderboard.CreateOwnRow;
        }
    }
}
