using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who is let in, and who has to go. The role is tested at each deed: it may have been lost since the button was drawn.</summary>
public sealed class GroupAdmin(Page page, OwnGroup group, GroupChat chat, ChatFeed feed, heartList hearts)
{
    public void startUserJoinGroup_new_private(heartClass request)
    {
        if (!OwnGroup.IsAdmin) return;
        hearts.Send(request, new(Endpoints.JoinGroup_2func_GRP_private, ("code_user", request.Code))
        {
            Waits = true,
            Answered = answer =>
            {
                if (answer.Trim() == GroupRecord.Barred) return;
                feed.Replace(request, null);
                chat.startCreateChat_joinGRP_private(request);
                group.Recount();
            },
        });
    }

    public void startReject_req_ozviat_byAdmin_GRP_private(heartClass request)
    {
        if (!OwnGroup.IsAdmin) return;
        hearts.Send(request, new(Endpoints.addBlackList_row_GRP_private, ("code_user", request.Code))
        {
            Answered = _ => feed.Replace(request, null),
        });
    }

    /// <summary>What asks whether to remove this member; null for who may not.</summary>
    public Action? KickOf(string code, string name) => OwnGroup.IsAdmin ? () => show_Panel_shoot_Member(code, name) : null;

    private void show_Panel_shoot_Member(string code, string name) => page.Windows.Open(
        GroupParts.Confirm("Panel_shoot_Member", "اخراج", $"{GroupParts.Quoted(name)} از گروه اخراج شود؟",
            new Button("btnShoot_in_Panel_shoot_Member", Skin.Red, "اخراج")
            {
                Click = { () => startShootUser_from_Grp_byAdmin_new(code, name) },
            }).WhileMember());

    private void startShootUser_from_Grp_byAdmin_new(string code, string name)
    {
        if (!OwnGroup.IsAdmin) return;
        page.Server.Ask(new(Endpoints.ShootUser_from_Grp_3func, ("code_user", code), ("name_user", name), ("time_payam", DeviceClock.Now))
        {
            Answered = _ => group.Recount(),
        });
    }
}
