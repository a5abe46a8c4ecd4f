using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Handles the player's requests to join, leave or switch groups.</summary>
public sealed class GroupMembership(MainPageController page, JoinedGroup group, GroupChat chat, GroupJoinRequests joinRequests)
{
    internal const string JoinCountKey = "join_grp_avalinBar0";

    private const int FirstJoinRewardCoins = 100;

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Joins a public group, or asks the admin of a private group to let the player in.</summary>
    /// <param name="wasSearched">True if the player has found the group by its name. Unlike a suggested group, it may require a higher level than the
    /// player's.</param>
    /// <param name="onCompleted">Called when the player has joined the group or the request has been sent.</param>
    public void startUserJoinGroup_new(GroupRecord chosenGroup, bool wasSearched, Action onCompleted)
    {
        if (chosenGroup.IsFull) Toast.ShowShort("anim_text_error_msg_in_joinGRP", "این گروه پر است. گروه دیگری را امتحان کن.");
        else if (wasSearched && Player.HighestLevel < chosenGroup.MinLevel)
        {
            Toast.ShowShort("anim_text_no_enough_level", $"برای عضو شدن در این گروه باید مرحله {chosenGroup.MinLevel} را برده باشی.");
        }
        else if (chosenGroup.IsPrivate) startCreateHeart_Req_use_for_privateGRP(chosenGroup, onCompleted);
        else if (Player.IsInGroup) AskBeforeGroupChange(chosenGroup, onCompleted);
        else JoinPublicGroup(chosenGroup, onCompleted);
    }

    public void AskBeforeLeaving(string? newAdminName, Action onCompleted)
    {
        var newAdminText = newAdminName == null ? "" : $" {GroupWindowHelpers.QuoteGroupName(newAdminName)} مدیر گروه میشود.";
        page.Windows.Open(GroupWindowHelpers.CreateConfirmationWindow(
            "Panel_leave_group_msg", "ترک گروه", $"از {GroupWindowHelpers.QuoteGroupName(JoinedGroup.Name)} میروی؟{newAdminText}",
            new Button("btn_leave_action", Skin.RedButton, "میروم") { OnClicked = { () => startUserLeaveGroup(onCompleted) } }).CloseOnGroupChange());
    }

    private void JoinPublicGroup(GroupRecord chosenGroup, Action onCompleted) => SendJoinRequest(
        new(Endpoints.JoinGroup_2func, ("code_GRP", chosenGroup.Code), ("name_GRP", chosenGroup.Name)) { ShowsWaitIndicator = true }, () =>
        {
            using var _ = Storage.BeginBatch();
            GiveFirstJoinReward();
            Enter(chosenGroup, onCompleted);
        });

    private void AskBeforeGroupChange(GroupRecord chosenGroup, Action onCompleted) =>
        page.Windows.Open(GroupWindowHelpers.CreateConfirmationWindow("Panel_changeGRP", "تغییر گروه",
        $"از {GroupWindowHelpers.QuoteGroupName(JoinedGroup.Name)} به {GroupWindowHelpers.QuoteGroupName(chosenGroup.Name)} میروی؟",
        new Button("btn_yes_changeGRP", Skin.GreenButton, "بله") { OnClicked = { () => startchangeGroup_3func(chosenGroup, onCompleted) } })
            .CloseOnGroupChange());

    private void startchangeGroup_3func(GroupRecord chosenGroup, Action onCompleted)
    {
        if (IsAlreadyMember(chosenGroup)) return;
        var request = new ServerRequest(Endpoints.changeGroup_3func,
            ("code_GRP_jadid", chosenGroup.Code), ("name_GRP_jadid", chosenGroup.Name),
            ("code_GRP_ghabli", JoinedGroup.Code), ("code_user_jaaneshin_admin", JoinedGroup.AdminSuccessorId));
        SendJoinRequest(request with { ShowsWaitIndicator = true }, () => Enter(chosenGroup, onCompleted));
    }

    private void startCreateHeart_Req_use_for_privateGRP(GroupRecord chosenGroup, Action onCompleted)
    {
        if (IsAlreadyMember(chosenGroup) || !joinRequests.TryBeginRequest(chosenGroup.Code)) return;
        var request = new ServerRequest(Endpoints.addHeart_Req_row_GRP_private,
            ("code_GRP", chosenGroup.Code), ("help_Req_counter", heartClass.JoinRequestHelpCount), ("time_heart", DeviceClock.Now));
        SendJoinRequest(request with { Failed = () => joinRequests.HandleSendFailure(chosenGroup.Code) }, () =>
        {
            if (!joinRequests.TryAddSentRequest(chosenGroup)) return;
            GiveFirstJoinReward();
            onCompleted();
            page.Windows.OpenIfNotOpen(
                WindowBuilder.CreateMessageWindow("panel_anim_text_send_admin_privateGRP", "درخواستت فرستاده شد", "وقتی مدیر گروه قبول کند، عضو میشوی."));
        });
    }

    private void startUserLeaveGroup(Action onCompleted) => page.ServerClient.SendRequest(
        new(Endpoints.UserLeaveGroup_2func, ("code_user_jaaneshin_admin", JoinedGroup.AdminSuccessorId))
        {
            ShowsWaitIndicator = true,
            ResponseReceived = _ =>
            {
                // Post the notice before deleting the group's code from the device, because the request with the notice contains this code.
                chat.startCreateChat_leftGRP();
                group.Leave();
                onCompleted();
            },
        });

    private void SendJoinRequest(ServerRequest request, Action onAccepted) => page.ServerClient.SendRequest(request with
    {
        ResponseReceived = response =>
        {
            if (response != GroupRecord.PlayerBlockedResponse)
            {
                onAccepted();
                return;
            }
            request.Failed?.Invoke();
            Toast.ShowShort("anim_text_not_join_blockShodid", "مدیر این گروه راه ورودت را بسته است.");
        },
    });

    private static bool IsAlreadyMember(GroupRecord chosenGroup)
    {
        if (chosenGroup.Code != JoinedGroup.Code) return false;
        Toast.ShowShort("anim_text_not_join_ozv_group_hastid", "تو که عضو همین گروهی!");
        return true;
    }

    private void Enter(GroupRecord chosenGroup, Action onCompleted)
    {
        group.Enter(chosenGroup.Code, chosenGroup.Name, GroupRole.Member);
        chat.startCreateChat_joinGRP();
        onCompleted();
    }

    /// <summary>Pays coins the first time that the player joins a group or asks to join a private one.</summary>
    private void GiveFirstJoinReward()
    {
        Storage.Set(JoinCountKey, Storage.GetInt(JoinCountKey) + 1);
        if (Storage.GetInt(JoinCountKey) != 1) return;
        Player.HasUnsentChanges = true;
        // PendingCoinsKey only counts coins for the animation. Wallet.Coins.Add pays the reward, and must come last because it also saves the changes above.
        Storage.Set(PendingRewards.PendingCoinsKey, Storage.GetInt(PendingRewards.PendingCoinsKey) + FirstJoinRewardCoins);
        Wallet.Coins.Add(FirstJoinRewardCoins);
        page.Rewards.run_animation_coin_almas_heart();
    }
}
