using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the server is told about the club.</summary>
public static class ClubRequests
{
    public static void Listen(group_mgr server) => server.Synced.Add(() =>
    {
        if (ClubBook.IsMember) server.startupdatepelvariClub();
    });

    /// <summary>Sends the player's wins and days.</summary>
    public static void startupdatepelvariClub(this group_mgr server, Action? then = null)
    {
        var own = ClubBook.Own;
        server.Ask(new(Endpoints.updatepelvariClub,
            ("tedad_win_inDay_curr", own.Wins), ("peyvastegi_Curr", own.Days),
            ("neshan30win_inDay", own.Badges[0]), ("neshan50win_inDay", own.Badges[1]), ("neshan100win_inDay", own.Badges[2]))
        {
            Answered = _ => then?.Invoke(),
        });
    }
}
