using System.Net;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    public int Coins { get; set; }

    /// <summary>How many football levels a real player has won in a row.</summary>
    public int FootballWinStreak { get; set; }

    /// <summary>True if the player has registered, but has not sent any progress since.</summary>
    public bool IsNew { get; set; }

    /// <summary>When a real player's game last reported a newly won level, in seconds since 1970.</summary>
    public long LastLevelWonAt { get; set; }

    /// <summary>
    /// Proves that a request comes from the player's game. The default is a hash of the player's code, so it stays the same even if the server loses its data.
    /// </summary>
    public string AccessCode
    {
        get => field ??= "PV" + SignatureScheme.Sha256Sum(Code)[..6].ToUpperInvariant();
        set;
    }
}

/// <summary>Registers players and saves their progress. Also sends the game's settings and the time, and receives reports about played levels.</summary>
public sealed class PlayerSyncService : LocalServerService
{
    private const int MaxStoredLevelReports = 50;

    public PlayerSyncService(ServerState state) : base(state)
    {
        LevelReportsById = state.GetOrCreateData<AttemptBook>().Records;

        AddHandlerWithoutResponse(Endpoints.addUser, RegisterPlayer);
        AddRequestHandler(Endpoints.updateUser, SyncPlayer);
        AddRequestHandler(Endpoints.MyUserURL, request =>
        {
            var player = GetPlayer(request);
            return FormatRecord(player.GroupCode, State.GetGroupName(player), (int)(player.IsStranger ? GroupRole.Dismissed : player.Role));
        });
        AddRequestHandler(Endpoints.displayGameProperties,
            request => Json.Write(GetSettings(GameAuthentication.FindPlayerByAuthenticationKey(request, state)),
                ServerMessageJsonContext.Default.GameSettingsResponse));
        AddRequestHandler(Endpoints.getCurrTime, _ => ToInvariantText(Now));
        AddRequestHandler(ServerAddress.ServerTimePath,
            static request => $$"""{"utcUnixSeconds":{{(long)(request.UtcTime - DateTime.UnixEpoch).TotalSeconds}}}""");
        AddRequestHandler(Endpoints.addLevelAttempt, SaveLevelReport);
        AddHandlerWithoutResponse(Endpoints.addReport, static _ => { });
    }

    /// <summary>The default settings for all players. <see cref="GetSettings"/> turns off the contests that a player hasn't unlocked yet.</summary>
    public GameSettingsResponse Settings { get; } = new()
    {
        schemaVersion = 1, status = "ok", server_num = 2, vn_kamtarin = 1200, N_marhale_cup = 600,
        online_status = 0, GrpBattle_status = 1, iranCup_status = 1, ch_big_status = 1, instaBtnStatus = 0, instaDisc = "-",
        movesStatus = "ok", movesRevision = SignatureScheme.Sha256Sum("[]"), movesCount = 0, moves = [],
    };

    /// <summary>The latest reports about played levels, in the JSON format in which the game has sent them. The key is the report's ID.</summary>
    public OrderedDictionary<string, string> LevelReportsById { get; }

    /// <summary>Returns the settings for one player. Battles and the national cup stay off until the player has won enough levels.</summary>
    private GameSettingsResponse GetSettings(ServerPlayer? player)
    {
        if (player == null) return Settings;
        return Settings with
        {
            GrpBattle_status = GetContestStatus(Settings.GrpBattle_status, BattleService.CanSeeBattles(player)),
            iranCup_status = GetContestStatus(Settings.iranCup_status, NationalCupService.CanSeeCup(player)),
        };

        // A contest that the player hasn't unlocked is off (0), unless it is over for everybody (-1).
        static int GetContestStatus(int status, bool isUnlocked) => isUnlocked ? status : Math.Min(status, 0);
    }

    private void RegisterPlayer(Request request)
    {
        State.RegisterPlayer(GetPlayer(request));
        var player = UpdatePlayer(request);
        player.Name = request["name_user"];
        // Don't call LeaveGroup() for a dismissed player. It would reset the role Dismissed, which tells the game that the player has lost their group.
        if (player.Role != GroupRole.Dismissed) State.GetService<GroupService>().LeaveGroup(player, newAdminCode: "", Now);
    }

    private string SyncPlayer(Request request)
    {
        var player = GetPlayer(request);
        if (player.IsStranger)
        {
            player.Role = GroupRole.Dismissed;
            player.IsReturning = true;
            return group_mgr.UserNotFoundResponse;
        }
        if (request["access_token"] != player.AccessCode) throw new RequestRefusedException(HttpStatusCode.Forbidden, "wrong access code");
        player.IsNew = false;
        // Only a sync reports new wins. At a registration, the player may have won the cup rounds long ago, before the server lost its data.
        if (request.ReadInt("cup") > player.Cup) State.GetService<NewsService>().AddTrophyNews(player, NewsService.CupRoundTrophyKey, Now);
        if (request.ReadInt("level") > player.Level) player.LastLevelWonAt = Now;
        UpdatePlayer(request);
        return "";
    }

    private ServerPlayer UpdatePlayer(Request request)
    {
        var player = GetPlayer(request);
        player.Level = request.ReadInt("level");
        player.Cup = request.ReadInt("cup");
        player.Coins = request.ReadInt("coin_new");
        player.FootballWinStreak = request.ReadInt("numberEftekhar");
        return player;
    }

    private string SaveLevelReport(Request request)
    {
        var text = request["payload"];
        if (Json.Read(text, ServerMessageJsonContext.Default.LevelAttempt) is not { attempt_id.Length: > 0, code_user.Length: > 0 } record
            || record is not { level_number: > 0, outcome: not "active" })
        {
            throw new RequestRefusedException(HttpStatusCode.UnprocessableEntity, "the record is incomplete");
        }
        var isNew = LevelReportsById.TryAdd(record.attempt_id, text);
        if (LevelReportsById[record.attempt_id] != text) throw new RequestRefusedException(HttpStatusCode.Conflict, "another record has the same ID");
        if (LevelReportsById.Count > MaxStoredLevelReports) LevelReportsById.RemoveAt(0);
        return Json.Write(new Receipt(isNew ? "ok" : "duplicate", record.attempt_id, record.code_user), ServerMessageJsonContext.Default.Receipt);
    }

    internal sealed record LevelAttempt(string attempt_id, string code_user, int level_number, string outcome);

    internal sealed record Receipt(string status, string attempt_id, string code_user);

    internal sealed class AttemptBook
    {
        public OrderedDictionary<string, string> Records { get; } = [];
    }
}
