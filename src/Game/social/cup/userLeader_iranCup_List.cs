using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The board of the national cup. It is read once a visit, and shown both in the cup's window and among the leaderboards.</summary>
internal sealed class userLeader_iranCup_List(group_mgr server, PlayerMenu players)
{
    public const float OwnRowHeight = 104;

    private const string ListName = "champions", EmptyListText = "هنوز کسی در جام نیست. اولین نفر باش!", SpriteName = "national_cup";

    private ListRow[]? cachedRows;
    private userClass? myRank_iranCup;

    /// <summary>Counts how often what was read has been given up.</summary>
    private int version;

    /// <summary>Sends the player's stars, and then goes on.</summary>
    public required Action<Action> SendStars { private get; init; }

    public required Action JoinPressed { private get; init; }

    /// <summary>The board has changed: where it shows, it is read again.</summary>
    public void Invalidate()
    {
        cachedRows = null;
        myRank_iranCup = null;
        version++;
    }

    public ServerList CreateList() => KeepFilled(new ServerList(ListName, EmptyListText, SpriteName));

    /// <summary>The player's own line, or the way into the cup.</summary>
    public Element CreateOwnRow()
    {
        var own = new Element("own") { Size = (Element.Auto, OwnRowHeight) };
        own.Add(new ValueWatcher<(bool, userClass?)>(() => (NationalCup.HasJoined, myRank_iranCup), _ => FillOwnRow(own)));
        return own;
    }

    /// <summary>The list for a place that has room for the player's own line under it.</summary>
    public ServerList CreateListWithPinnedRow(Action<Element?> pin) => new PinnedRowList(this, pin).List;

    private ServerList KeepFilled(ServerList list)
    {
        list.Add(new ValueWatcher<int>(() => version, _ => Show(list)));
        return list;
    }

    private void Show(ServerList list)
    {
        if (cachedRows != null)
        {
            list.Show(cachedRows);
            if (myRank_iranCup == null) start_myRank_IranCup();
            return;
        }
        list.ShowWaiting();
        SendStars(() =>
        {
            if (list.Exists()) start_GetScores_UsersLeader_IranCup(list);
        });
    }

    private void start_GetScores_UsersLeader_IranCup(ServerList list) =>
        list.LoadRows(server, new ServerRequest(Endpoints.displayIranCup_users), records =>
        {
            var champions = records.ParseValid(set_radifha_usersLeader_iranCup);
            cachedRows = [.. champions.Select(static (row, i) => (row with { Place = i + 1 }).ToListRow())];
            start_myRank_IranCup();
            return cachedRows;
        });

    private userClass set_radifha_usersLeader_iranCup(ServerRecord record)
    {
        var who = new PlayerInfo(record.ShortText(0), record.Text(1), Player.NoGroup, record.Int(5));
        return new userClass(0, who.Code, who.Name, who.Level, Cups: record.Int(4))
        {
            CountsStars = true,
            SecondLine = CodeLine("کد در جام قهرمانان: ", record.Text(3)),
            Shoe = ServerRecord.TryInt(record.Text(6), out var shoe) ? shoe : 0,
            Touched = () => players.Open(who),
        };
    }

    private void start_myRank_IranCup()
    {
        if (!NationalCup.HasJoined) return;
        server.SendRequest(new(Endpoints.myRank_IranCup)
        {
            ReplacementKey = this,
            RecordsReceived = records => myRank_iranCup = records.ParseValid(set_myRank_iranCup).LastOrDefault(),
        });
    }

    /// <summary>Level and cups stand the other way round than in the list.</summary>
    private static userClass set_myRank_iranCup(ServerRecord record) =>
        OwnEntry(record.Int(0), record.Text(2), record.Text(3), record.Int(4), record.Int(5));

    /// <summary>Until the server has named a place, the line has what the device knows.</summary>
    private void FillOwnRow(Element own)
    {
        own.ClearChildren();
        if (!NationalCup.HasJoined)
        {
            own.Add(new Button("btn_join_cup", Skin.GreenButton, "شرکت در جام") { Size = (340, 84), Clicked = { JoinPressed } });
            return;
        }
        var row = myRank_iranCup ?? OwnEntry(0, Player.Name, $"{NationalCup.PlayerNumber}", Player.HighestLevel, NationalCup.Stars);
        var line = row.Build();
        line.Anchor = Anchor.TopEdge;
        if (row.Place <= 0) line.Find("txt_Rank")?.Active = false;
        own.Add(line);
    }

    private static userClass OwnEntry(int rank, string name, string code, int level, int cups) =>
        new(rank, Player.Code, name, level, cups) { CountsStars = true, SecondLine = CodeLine("کد شما در جام: ", code) };

    private static string CodeLine(string words, string code) => code == Player.NoGroup ? "" : words + code;

    private sealed class PinnedRowList : RankedList
    {
        public PinnedRowList(userLeader_iranCup_List board, Action<Element?> pin) : base(ListName, EmptyListText, pin, SpriteName)
        {
            board.KeepFilled(List);
            OwnRowFactory = board.CreateOwnRow;
        }
    }
}
