using Tarnvik.Progression;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>The player's current step in the ten-step challenge. Each step is a task, for example to collect stars.</summary>
    public int Step { get; set; }

    /// <summary>The highest step that the player has reached in the ten-step challenge, by season.</summary>
    public Dictionary<string, int> Climbs { get; } = [];

    public int Tickets { get; set; }

    /// <summary>
    /// The player's club results: today's wins, the numbers of three kinds of badges, and the days played. Null if the player isn't in the club.
    /// </summary>
    public int[]? Club { get; set; }

    /// <summary>True for active simulated players at a high level. They are treated as if they had finished the ten-step challenge.</summary>
    public bool IsVeteran => Zeal >= 3 && Level >= 150;
}

/// <summary>
/// Handles requests about the ten-step challenge (ten larger tasks in a row), and about the club for players who have finished it.
/// </summary>
public sealed class ChallengeAndClubService : LocalServerService
{
    private static readonly string[] clubResultParameterNames =
    [
        "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr",
    ];

    public ChallengeAndClubService(ServerState state) : base(state)
    {
        AddRequestHandler(Endpoints.displayChalesh_Config, _ => state.TenStepChallengeConfiguration + "~");
        AddRequestHandler(Endpoints.displayChalesh_Ticket, request => FormatRecord(GetPlayer(request).Tickets));
        AddRequestHandler(Endpoints.addChalesh_users, request =>
        {
            SaveReachedChallengeStep(request);
            return "ok_qev";
        });
        AddHandlerWithoutResponse(Endpoints.updateChalesh_users, SaveReachedChallengeStep);
        AddHandlerWithoutResponse(
            Endpoints.addChalesh_kharid, request => GetPlayer(request).Tickets += Chalesh_Ticket.GetTicketCountOfProduct(request["product_id"]));

        AddHandlerWithoutResponse(
            Endpoints.updatepelvariClub, request => GetPlayer(request).Club = Array.ConvertAll(clubResultParameterNames, request.ReadInt));
        AddRequestHandler(Endpoints.displaypelvariClub, request => GetClubResults(GetPlayer(request)) is { } club
            ? FormatRecord([request["code_user"], "found", .. club])
            : FormatRecord(request["code_user"], group_mgr.UserNotFoundResponse));
    }

    /// <summary>
    /// Returns a player's club results, or null if the player isn't in the club. For simulated players, the results are calculated instead of stored.
    /// </summary>
    private int[]? GetClubResults(ServerPlayer player)
    {
        if (!player.IsSimulated) return player.Club;
        if (!player.IsVeteran) return null;
        // Invent believable results in this order: today's wins, the numbers of the three kinds of badges, and the days played.
        var wins = (int)(State.CreateRandom("club", player.Code, Now / ServerState.SecondsPerDay)
            .Next(4, 12) * player.Zeal * (Now % ServerState.SecondsPerDay) / ServerState.SecondsPerDay);
        var badges = player.Points * player.Zeal / 300;
        // Don't add badges for today's wins, because these badges would disappear at midnight.
        return [wins, badges, badges / 4, badges / 12, player.Points / 6];
    }

    private void SaveReachedChallengeStep(Request request)
    {
        var (player, season) = (GetPlayer(request), request["code_Chalesh"]);
        player.Step = request.ReadInt("user_step_num");
        player.Climbs[season] = Math.Max(player.Climbs.GetValueOrDefault(season), player.Step);
    }
}
