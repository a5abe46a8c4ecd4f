using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Shows what the server knows of somebody in the club. If it knows the player, they are a member here too.</summary>
internal static class set_pelvariClub
{
    public static ListRow insatiate_pelvariClub(ServerRecord record)
    {
        var member = ClubRecord.Read(record);
        var isOwn = record.Text(0) == Player.Code;
        if (isOwn && member != null)
        {
            ClubProgress.MarkMember();
            World.Current.Store.TrySave();
        }
        return ClubView.set_pelvariClub_state_inUI(member, isOwn);
    }
}
