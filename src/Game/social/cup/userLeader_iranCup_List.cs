using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The board of the national cup. It is read once a visit, and shown both in the cup's window and among the leaderboards.</summary>
internal sealed class userLeader_iranCup_List(group_mgr server, PlayerPanel players)
{
    public const float OwnHeight = 104;

    private const string Name = "champions", Nothing = "هنوز کسی در جام نیست. اولین نفر باش!", Picture = "national_cup";

    private ListRow[]? best;
    private userClass? myRank_iranCup;

    /// <summary>Counts how often what was read has been given up.</summary>
    private int edition;

    /// <summary>Sends the player's stars, and then goes on.</summary>
    public required Action<Action> SendStars { private get; init; }

    public required Action Join { private get; init; }

    /// <summary>The board has changed: where it shows, it is read again.</summary>
    public void Forget()
    {
        best = null;
        myRank_iranCup = null;
        edition++;
    }

    public ServerList List() => Filled(new ServerList(Name, Nothing, Picture));

    /// <summary>The player's own line, or the way into the cup.</summary>
    public Element Own()
    {
        var own = new Element("own") { Size = (Element.Auto, OwnHeight) };
        own.Add(new Following<(bool, userClass?)>(() => (NationalCup.HasJoined, myRank_iranCup), _ => ShowOwn(own)));
        return own;
    }

    /// <summary>The list for a place that has room for the player's own line under it.</summary>
    public ServerList Over(Action<Element?> pin) => new Ranked(this, pin).List;

    private ServerList Filled(ServerList list)
    {
        list.Add(new Following<int>(() => edition, _ => Show(list)));
        return list;
    }

    private void Show(ServerList list)
    {
        if (best != null)
        {
            list.Show(best);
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
        list.Fill(server, new Question(Endpoints.displayIranCup_users), records =>
        {
            var champions = records.Readable(set_radifha_usersLeader_iranCup);
            best = [.. champions.Select(static (row, i) => (row with { Place = i + 1 }).InList())];
            start_myRank_IranCup();
            return best;
        });

    private userClass set_radifha_usersLeader_iranCup(Record record)
    {
        var who = new Somebody(record.Name(0), record.Text(1), Player.NoGroup, record.Int(5));
        return new userClass(0, who.Code, who.Name, who.Level, Cups: record.Int(4))
        {
            CountsStars = true,
            Second = CodeLine("کد در جام قهرمانان: ", record.Text(3)),
            Shoe = Record.TryInt(record.Text(6), out var shoe) ? shoe : 0,
            Touched = () => players.Open(who),
        };
    }

    private void start_myRank_IranCup()
    {
        if (!NationalCup.HasJoined) return;
        server.Ask(new(Endpoints.myRank_IranCup)
        {
            For = this,
            Listed = records => myRank_iranCup = records.Readable(set_myRank_iranCup).LastOrDefault(),
        });
    }

    /// <summary>Level and cups stand the other way round than in the list.</summary>
    private static userClass set_myRank_iranCup(Record record) =>
        OwnLine(record.Int(0), record.Text(2), record.Text(3), record.Int(4), record.Int(5));

    /// <summary>Until the server has named a place, the line has what the device knows.</summary>
    private void ShowOwn(Element own)
    {
        own.Emptied();
        if (!NationalCup.HasJoined)
        {
            own.Add(new Button("btn_join_cup", Skin.Green, "شرکت در جام") { Size = (340, 84), Click = { Join } });
            return;
        }
        var row = myRank_iranCup ?? OwnLine(0, Player.Name, $"{NationalCup.Id}", Player.HighestLevel, NationalCup.Stars);
        var line = row.Build();
        line.Anchor = Anchor.TopEdge;
        if (row.Place <= 0) line.Find("txt_Rank")?.Active = false;
        own.Add(line);
    }

    private static userClass OwnLine(int rank, string name, string code, int level, int cups) =>
        new(rank, Player.Code, name, level, cups) { CountsStars = true, Second = CodeLine("کد شما در جام: ", code) };

    private static string CodeLine(string words, string code) => code == Player.NoGroup ? "" : words + code;

    private sealed class Ranked : RankedList
    {
        public Ranked(userLeader_iranCup_List board, Action<Element?> pin) : base(Name, Nothing, pin, Picture)
        {
            board.Filled(List);
            OwnRow = board.Own;
        }
    }
}
