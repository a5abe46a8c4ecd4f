using Tarnvik.Progression;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>The player's current step in the challenge of ten steps.</summary>
    public int Step { get; set; }

    /// <summary>The highest step that the player has reached in each season.</summary>
    public Dictionary<string, int> Climbs { get; } = [];

    public int Tickets { get; set; }

    /// <summary>Today's wins, the numbers of three badges, and the days in a row. Null if the player isn't in the club.</summary>
    public int[]? Club { get; set; }

    /// <summary>True for keen simulated players at a high level. They count as having climbed all ten steps.</summary>
    public bool IsVeteran => Zeal >= 3 && Level >= 150;
}

/// <summary>The challenge of ten steps, and the club for players who have reached the top.</summary>
public sealed class ChallengeService : TownService
{
    private static readonly string[] clubFields =
    [
        "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr",
    ];

    public ChallengeService(Town town) : base(town)
    {
        Answer(Endpoints.displayChalesh_Config, _ => town.StepConfiguration + "~");
        Answer(Endpoints.displayChalesh_Ticket, asked => Row(PlayerOf(asked).Tickets));
        Answer(Endpoints.addChalesh_users, asked =>
        {
            SaveStep(asked);
            return "ok_qev";
        });
        Receive(Endpoints.updateChalesh_users, SaveStep);
        Receive(Endpoints.addChalesh_kharid, asked => PlayerOf(asked).Tickets += Chalesh_Ticket.CountInProduct(asked["product_id"]));

        Receive(Endpoints.updatepelvariClub, asked => PlayerOf(asked).Club = Array.ConvertAll(clubFields, asked.Int));
        Answer(Endpoints.displaypelvariClub, asked => ClubOf(PlayerOf(asked)) is { } club
            ? Row([asked["code_user"], "found", .. club])
            : Row(asked["code_user"], group_mgr.UserNotFoundAnswer));
    }

    /// <summary>A simulated player's wins grow during the day, and their other values with their level.</summary>
    private int[]? ClubOf(Citizen one)
    {
        if (!one.IsResident) return one.Club;
        if (!one.IsVeteran) return null;
        var wins = (int)(Town.RandomFor("club", one.Code, Now / Town.Day).Next(4, 12) * one.Zeal * (Now % Town.Day) / Town.Day);
        var badges = one.Points * one.Zeal / 300;
        return [wins, badges + (wins >= 30 ? 1 : 0), badges / 4 + (wins >= 50 ? 1 : 0), badges / 12, one.Points / 6];
    }

    private void SaveStep(Request asked)
    {
        var (player, season) = (PlayerOf(asked), asked["code_Chalesh"]);
        player.Step = asked.Int("user_step_num");
        player.Climbs[season] = Math.Max(player.Climbs.GetValueOrDefault(season), player.Step);
    }
}
