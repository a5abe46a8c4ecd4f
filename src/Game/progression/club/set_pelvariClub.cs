using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Shows what the server knows of somebody in the club. If it knows the player, they are a member here too.</summary>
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
