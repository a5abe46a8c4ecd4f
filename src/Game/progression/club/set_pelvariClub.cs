using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// Creates the view of a player's club data from a server record. If the record says that the local player is a member, also saves this, together with the
/// badges and days of play.
/// </summary>
internal static class set_pelvariClub
{
    public static ListRow insatiate_pelvariClub(ServerResponseRecord record)
    {
        var member = ClubMemberRecord.ReadFrom(record);
        var isOwn = record.ReadText(0) == Player.Id;
        if (isOwn && member != null)
        {
            ClubMemberProgress.TakeOverServerResults(member);
            World.Current.Storage.TrySave();
        }
        return ClubMembershipView.set_pelvariClub_state_inUI(member, isOwn);
    }
}
