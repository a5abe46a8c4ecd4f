using System.Net;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    public int Coins { get; set; }

    /// <summary>Has registered, but not sent any progress since.</summary>
    public bool IsNew { get; set; }

    /// <summary>
    /// Proves that a request comes from the player's own game. Derived from the player's code, so that it is valid on every local server.
    /// </summary>
    public string AccessCode
    {
        get => field ??= "PV" + Signature.Sha256Sum(Code)[..6].ToUpperInvariant();
        set;
    }
}

/// <summary>Registers players and saves their progress. Also sends the settings and the time, and receives level records and reports.</summary>
public sealed class RegistrationService : TownService
{
    private const int MaxStoredAttempts = 50;

    public RegistrationService(Town town) : base(town)
    {
        Attempts = town.Data<AttemptBook>().Records;

        Receive(Endpoints.addUser, Register);
        Answer(Endpoints.updateUser, Sync);
        Answer(Endpoints.MyUserURL, asked =>
        {
            var player = PlayerOf(asked);
            return Row(player.GroupCode, Town.GroupName(player), (int)(player.IsStranger ? GroupRole.Dismissed : player.Role));
        });
        Answer(Endpoints.displayGameProperties, asked => Json.Write(SettingsFor(GameKeys.PlayerByKey(asked, town)), MessageJsonContext.Default.SettingsAnswer));
        Answer(Endpoints.getCurrTime, _ => Text(Now));
        Answer(ServerAddress.TimePath, static asked => $$"""{"utcUnixSeconds":{{(long)(asked.Utc - DateTime.UnixEpoch).TotalSeconds}}}""");
        Answer(Endpoints.addLevelAttempt, SaveAttempt);
        Receive(Endpoints.addReport, static _ => { });
    }

    /// <summary>The settings for all games, before <see cref="SettingsFor"/> adapts them to a player.</summary>
    public SettingsAnswer Settings { get; } = new()
    {
        schemaVersion = 1, status = "ok", server_num = 2, vn_kamtarin = 1200, N_marhale_cup = 600,
        online_status = 0, GrpBattle_status = 1, iranCup_status = 1, ch_big_status = 1, instaBtnStatus = 0, instaDisc = "-",
        movesStatus = "ok", movesRevision = Signature.Sha256Sum("[]"), movesCount = 0, moves = [],
    };

    /// <summary>The latest level records by their IDs, as the JSON text that the game has sent.</summary>
    public OrderedDictionary<string, string> Attempts { get; }

    /// <summary>The settings for one player. Battles and the national cup stay off until the player has won enough levels.</summary>
    private SettingsAnswer SettingsFor(Citizen? player)
    {
        if (player == null) return Settings;
        return Settings with
        {
            GrpBattle_status = Switch(Settings.GrpBattle_status, BattleService.IsOpenFor(player)),
            iranCup_status = Switch(Settings.iranCup_status, CupService.IsOpenFor(player)),
        };

        // For beginners a contest is off (0), unless it is over (-1) for everybody.
        static int Switch(int status, bool hasCome) => hasCome ? status : Math.Min(status, 0);
    }

    private void Register(Request asked)
    {
        Town.Register(PlayerOf(asked));
        var player = Update(asked);
        player.Name = asked["name_user"];
        // The role Dismissed tells the game that the player has lost their group, so don't reset it here.
        if (player.Role != GroupRole.Dismissed) Town.Service<GroupService>().Leave(player, successor: "", Now);
    }

    private string Sync(Request asked)
    {
        var player = PlayerOf(asked);
        if (player.IsStranger)
        {
            player.Role = GroupRole.Dismissed;
            player.IsReturning = true;
            return group_mgr.UserNotFoundAnswer;
        }
        if (asked["access_token"] != player.AccessCode) throw new RequestException(HttpStatusCode.Forbidden, "wrong access code");
        player.IsNew = false;
        Update(asked);
        return "";
    }

    private Citizen Update(Request asked)
    {
        var player = PlayerOf(asked);
        player.Level = asked.Int("level");
        if (asked.Int("cup") > player.Cup) Town.Service<NewsService>().ReportHonor(player, NewsService.CupStep, Now);
        player.Cup = asked.Int("cup");
        player.Coins = asked.Int("coin_new");
        return player;
    }

    private string SaveAttempt(Request asked)
    {
        var text = asked["payload"];
        if (Json.Read(text, MessageJsonContext.Default.Attempt) is not { attempt_id.Length: > 0, code_user.Length: > 0 } record
            || record is not { level_number: > 0, outcome: not "active" })
        {
            throw new RequestException(HttpStatusCode.UnprocessableEntity, "no finished record");
        }
        var isNew = Attempts.TryAdd(record.attempt_id, text);
        if (Attempts[record.attempt_id] != text) throw new RequestException(HttpStatusCode.Conflict, "another record has this number");
        if (Attempts.Count > MaxStoredAttempts) Attempts.RemoveAt(0);
        return Json.Write(new Receipt(isNew ? "ok" : "duplicate", record.attempt_id, record.code_user), MessageJsonContext.Default.Receipt);
    }

    internal sealed record Attempt(string attempt_id, string code_user, int level_number, string outcome);

    internal sealed record Receipt(string status, string attempt_id, string code_user);

    internal sealed class AttemptBook
    {
        public OrderedDictionary<string, string> Records { get; } = [];
    }
}
