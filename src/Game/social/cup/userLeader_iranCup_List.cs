using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The leaderboard of the national cup. During a visit to the main page, the list is fetched only once, unless the player registers a name or joins the cup,
/// or the cup ends.
/// </summary>
internal sealed class userLeader_iranCup_List(group_mgr server, PlayerMenu playerMenu)
{
    public const float OwnRowHeight = 104;

    private const string ListElementName = "champions", EmptyListText = "هنوز کسی در جام نیست. اولین نفر باش!", SpriteName = "national_cup";

    private ListRow[]? cachedRows;
    private userClass? myRank_iranCup;

    /// <summary>Increased when the cached leaderboard is outdated, so that visible lists fetch a new one.</summary>
    private int listVersion;

    /// <summary>
    /// Sends the player's latest stars to the server, then runs the given action. The action can then fetch a leaderboard that includes these stars.
    /// </summary>
    public required Action<Action> SendStarsAndThen { private get; init; }

    public required Action OnJoinPressed { private get; init; }

    /// <summary>Discards the cached leaderboard, so that visible lists fetch a new one.</summary>
    public void Invalidate()
    {
        cachedRows = null;
        myRank_iranCup = null;
        listVersion++;
    }

    public LoadableListView CreateList() => UpdateListOnChange(new LoadableListView(ListElementName, EmptyListText, SpriteName));

    /// <summary>Creates the player's own row of the leaderboard. If the player hasn't joined the cup, the row contains a button for joining.</summary>
    public Element CreateOwnRow()
    {
        var ownRowHolder = new Element("own") { Size = (Element.AutoSize, OwnRowHeight) };
        ownRowHolder.Add(new ValueWatcher<(bool, userClass?)>(() => (NationalCup.HasJoined, myRank_iranCup), _ => FillOwnRow(ownRowHolder)));
        return ownRowHolder;
    }

    /// <summary>Creates the leaderboard for a view that shows the player's own row separately, below the list.</summary>
    /// <param name="pinRow">Shows the given row below the list. Null removes the row.</param>
    public LoadableListView CreateListWithPinnedRow(Action<Element?> pinRow) => new CupLeaderboard(this, pinRow).RowList;

    private LoadableListView UpdateListOnChange(LoadableListView list)
    {
        list.Add(new ValueWatcher<int>(() => listVersion, _ => Show(list)));
        return list;
    }

    private void Show(LoadableListView list)
    {
        if (cachedRows != null)
        {
            list.Show(cachedRows);
            if (myRank_iranCup == null) start_myRank_IranCup();
            return;
        }
        list.ShowLoading();
        SendStarsAndThen(() =>
        {
            if (list.Exists()) start_GetScores_UsersLeader_IranCup(list);
        });
    }

    private void start_GetScores_UsersLeader_IranCup(LoadableListView list) =>
        list.LoadRows(server, new ServerRequest(Endpoints.displayIranCup_users), records =>
        {
            var entries = records.ParseValidRecords(set_radifha_usersLeader_iranCup);
            cachedRows = [.. entries.Select(static (row, i) => (row with { Rank = i + 1 }).ToListRow())];
            start_myRank_IranCup();
            return cachedRows;
        });

    private userClass set_radifha_usersLeader_iranCup(ServerResponseRecord record)
    {
        var player = new PlayerInfo(record.ReadNameOrId(0), record.ReadText(1), Player.NoGroupPlaceholder, record.ReadInt(5));
        return new userClass(0, player.Code, player.Name, player.Level, Cups: record.ReadInt(4))
        {
            ShowsStarsInsteadOfCups = true,
            SecondLine = FormatCodeLine("کد در جام قهرمانان: ", record.ReadText(3)),
            FootballAwardLevel = ServerResponseRecord.TryParseInt(record.ReadText(6), out var shoe) ? shoe : 0,
            OnTouch = () => playerMenu.Open(player),
        };
    }

    private void start_myRank_IranCup()
    {
        if (!NationalCup.HasJoined) return;
        server.SendRequest(new(Endpoints.myRank_IranCup)
        {
            CancellationKey = this,
            RecordsReceived = records => myRank_iranCup = records.ParseValidRecords(set_myRank_iranCup).LastOrDefault(),
        });
    }

    /// <summary>Reads the player's own entry, in which the level comes before the stars. In the entries of other players, the stars come first.</summary>
    private static userClass set_myRank_iranCup(ServerResponseRecord record) =>
        CreateOwnEntry(record.ReadInt(0), record.ReadText(2), record.ReadText(3), record.ReadInt(4), record.ReadInt(5));

    /// <summary>Fills the player's own row. Until the server has sent the player's rank, the row shows the stars that are stored on the device.</summary>
    private void FillOwnRow(Element ownRowHolder)
    {
        ownRowHolder.ClearChildren();
        if (!NationalCup.HasJoined)
        {
            ownRowHolder.Add(new Button("btn_join_cup", Skin.GreenButton, "شرکت در جام") { Size = (340, 84), OnClicked = { OnJoinPressed } });
            return;
        }
        var row = myRank_iranCup ?? CreateOwnEntry(0, Player.Name, $"{NationalCup.ParticipantId}", Player.HighestLevel, NationalCup.Stars);
        var rowPanel = row.Build();
        rowPanel.Anchor = Anchor.StretchAlongTop;
        if (row.Rank <= 0) rowPanel.Find("txt_Rank")?.Active = false;
        ownRowHolder.Add(rowPanel);
    }

    private static userClass CreateOwnEntry(int rank, string name, string code, int level, int stars) =>
        new(rank, Player.Id, name, level, stars)
        {
            ShowsStarsInsteadOfCups = true, SecondLine = FormatCodeLine("کد شما در جام: ", code), FootballAwardLevel = Player.FootballWinStreak,
        };

    private static string FormatCodeLine(string labelText, string code) => code == Player.NoGroupPlaceholder ? "" : labelText + code;

    private sealed class CupLeaderboard : Leaderboard
    {
        public CupLeaderboard(userLeader_iranCup_List leaderboard, Action<Element?> pinRow) : base(ListElementName, EmptyListText, pinRow, SpriteName)
        {
            leaderboard.UpdateListOnChange(RowList);
            PlayerRowFactory = leaderboard.CreateOwnRow;
        }
    }
}
