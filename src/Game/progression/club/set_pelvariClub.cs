using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// Shows the server's data about a player in the club. If this is the player of this device and the server says that the player is a member, the membership is
/// also stored on the device.
/// </summary>
internal static class set_pelvariClub
{
    public static ListRow insatiate_pelvariClub(ServerRecord record)
    {
        var member = ClubMemberRecord.ReadFrom(record);
        var isOwn = record.ReadText(0) == Player.Code;
        if (isOwn && member != null)
        {
            ClubProgress.SaveMembership();
            World.Current.Store.TrySave();
        }
        return ClubMemberView.set_pelvariClub_state_inUI(member, isOwn);
    }
}
