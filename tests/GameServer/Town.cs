using System.Globalization;
using System.Net;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

/// <summary>Everybody who plays, and what the server knows of them. The answers for each path stand in the files beside this one.</summary>
public sealed partial class Town
{
    private readonly Dictionary<string, Player> players = [];
    private readonly Dictionary<string, Group> groups = [];
    private readonly Random random = new(7);

    public Town()
    {
        Settle();
        AddPlayers();
        AddCommands();
        AddGroups();
        AddChat();
        AddBattles();
        AddCups();
        AddNews();
        AddScores();
    }

    /// <summary>By the path.</summary>
    public Dictionary<string, Func<Asked, string>> Answers { get; } = [];

    public Func<DateTime> Clock { get; set; } = static () => DateTime.Now;

    public IEnumerable<Player> Players => players.Values;
    public IEnumerable<Group> Groups => groups.Values;

    /// <summary>Seconds since 1970 by the players' clock.</summary>
    private long Now => (long)(Clock() - DateTime.UnixEpoch).TotalSeconds;

    private void Answer(Endpoint endpoint, Func<Asked, string> answer) => Answers[endpoint.Path.TrimEnd('&', '?')] = asked =>
    {
        Meet(asked);
        return answer(asked);
    };

    /// <summary>Many requests name the player; a forgotten one is known again by the first.</summary>
    private void Meet(Asked asked)
    {
        if (asked.Values.TryGetValue("code_user", out var code) && asked.Values.TryGetValue("name_user", out var name) && Of(code) is { IsNamed: false } player) player.Name = name;
    }

    /// <summary>What is only to be noted.</summary>
    private void Take(Endpoint endpoint, Action<Asked> note) => Answer(endpoint, asked =>
    {
        note(asked);
        return "";
    });

    /// <summary>A player whom the server doesn't know has played before it was started anew.</summary>
    public Player Of(string code) => players.TryGetValue(code, out var player) ? player : players[code] = new Player(code, random.Next(10_000, 100_000)) { IsForgotten = true };

    public Group? GroupOf(string code) => groups.GetValueOrDefault(code);

    private Group Known(string code) => GroupOf(code) ?? throw new Refusal(HttpStatusCode.NotFound, "no such group");

    private IEnumerable<Player> Members(Group group) => players.Values.Where(player => player.Group == group).OrderByDescending(static player => player.Points).ThenBy(static player => player.Code, StringComparer.Ordinal);

    // ---- the form of the answers

    /// <summary>Records, each with its separator at the end. What would end a record or a field can't stand in one.</summary>
    private static string Rows(char separator, IEnumerable<object[]> records) =>
        string.Concat(records.Select(record => string.Join(';', record.Select(field => Plain(field, separator))) + separator));

    private static string Rows(IEnumerable<object[]> records) => Rows('~', records);

    private static string Row(params object[] fields) => Rows([fields]);

    private static string Plain(object field, char separator) =>
        Convert.ToString(field, CultureInfo.InvariantCulture)!.Replace(';', ',').Replace('~', '_').Replace('|', '_').Replace(separator, '_');
}

public sealed class Player(string code, int access)
{
    private const string Unnamed = "مهمان";

    public string Code { get; set; } = code;
    public string Name { get; set; } = Unnamed;
    public bool IsNamed => Name != Unnamed;

    /// <summary>Proves the player to the server, once the game has asked for it.</summary>
    public string AccessCode { get; } = $"PV{access}";

    /// <summary>The server was started anew since this player was last here.</summary>
    public bool IsForgotten { get; set; }

    public int Level { get; set; }
    public int Cup { get; set; }
    public int Coins { get; set; }
    public int Gems { get; set; }
    public int Honours { get; set; }

    public int Points => Level + Cup;

    public Group? Group { get; set; }

    /// <summary>1 leads the group, 0 is a member, 9 has just been let in, -1 has no group, -2 had one.</summary>
    public int Role { get; set; } = -1;

    public int Helps { get; set; }

    /// <summary>Who has sent hearts that the game has not fetched, and those that it has.</summary>
    public List<string> Hearts { get; } = [];
    public int HeartsFetched { get; set; }

    /// <summary>How often something was won, by its name in the honours.</summary>
    public Dictionary<string, int> Honors { get; } = [];

    public int Step { get; set; }
    public int StepValue { get; set; }
    public int Tickets { get; set; }

    /// <summary>Wins today, three badges, and days; null for somebody outside the club.</summary>
    public int[]? Club { get; set; }

    public int CupNumber { get; set; }
    public int CupStars { get; set; }

    /// <summary>What the server wants done with the account.</summary>
    public List<string> Commands { get; } = [];

    public bool CreditSeen { get; set; }

    /// <summary>How the player looks to others, and the number of the last change.</summary>
    public (int Key, int Revision) Look { get; set; } = (0, 1);
}

public sealed class Group(string code, string name, int number)
{
    public string Code => code;
    public string Name => name;

    /// <summary>In the order of their founding.</summary>
    public int Number => number;

    public string Text { get; set; } = "";
    public int Avatar { get; set; }
    public int LevelNeed { get; set; }

    /// <summary>New members have to be let in.</summary>
    public bool IsPrivate { get; set; }

    public int Rank { get; set; } = 20;
    public int Helps { get; set; }
    public int HelpWeek { get; set; }

    /// <summary>Who can't join any more.</summary>
    public HashSet<string> Barred { get; } = [];

    public List<Message> Chat { get; } = [];
    public List<Wish> Wishes { get; } = [];
}

public sealed record Message(string Code, string Name, string Text, long Time);

/// <summary>Somebody who asks for a heart, or to be let in.</summary>
public sealed class Wish(string code, string name, bool entry, long time)
{
    public string Code => code;
    public string Name => name;
    public bool IsForEntry => entry;
    public long Time => time;
    public HashSet<string> Helpers { get; } = [];
}
