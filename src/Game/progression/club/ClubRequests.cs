/*
 * Sends the player's wins of the day, days played and badge counts to the server, when called
 * directly or, for members, with the player state. While HasUnreadServerResults is set, it first
 * fetches the server's record, hands it to ClubMemberProgress and starts over, so the numbers sent
 * are read after that takeover. The caller's onCompleted waits for the response to the upload
 * itself.
 */
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Sends the player's own club results to the server.</summary>
public static class ClubRequests
{
    public static void RegisterAutomaticRequests(group_mgr server) => server.PlayerStateSent.Add(() =>
    {
        if (ClubMemberProgress.IsMember) server.startupdatepelvariClub();
    });

    /// <summary>Sends the player's club results to the server: the number of new wins today, the badges, and the number of days played.</summary>
    public static void startupdatepelvariClub(this group_mgr server, Action? onCompleted = null)
    {
        if (ClubMemberProgress.HasUnreadServerResults)
        {
            server.ReadOwnClubResults(onCompleted: () => server.startupdatepelvariClub(onCompleted));
            return;
        }
        var own = ClubMemberProgress.OwnMemberRecord;
        server.SendRequest(new(Endpoints.updatepelvariClub,
            ("tedad_win_inDay_curr", own.WinsToday), ("peyvastegi_Curr", own.DaysPlayed),
            ("neshan30win_inDay", own.BadgeCounts[0]), ("neshan50win_inDay", own.BadgeCounts[1]), ("neshan100win_inDay", own.BadgeCounts[2]))
        {
            ResponseReceived = _ => onCompleted?.Invoke(),
        });
    }

    private static void ReadOwnClubResults(this group_mgr server, Action onCompleted) =>
        server.SendRequest(new(Endpoints.displaypelvariClub, ("code_user", Player.Id))
        {
            HidesErrorMessage = true,
            RecordsReceived = records =>
            {
                if (records is [.., var last] && ClubMemberRecord.ReadFrom(last) is { } results) ClubMemberProgress.TakeOverServerResults(results);
                // Must come before onCompleted, which starts the upload again: with the flag still
                // set, that call would fetch once more instead of sending. An answer without a
                // usable record clears it too.
                ClubMemberProgress.HasUnreadServerResults = false;
                World.Current.Storage.TrySave();
                onCompleted();
            },
        });
}
