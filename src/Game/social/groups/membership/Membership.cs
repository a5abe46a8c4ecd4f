/*
 * Takes the player into a group, from one group to another, or out of one. startUserJoinGroup_new
 * picks a server request by the group's privacy and the player's current membership, and these
 * requests pass through RequestEntry, which tells a barred player from an accepted one. Local
 * state changes only after the server has answered: the group is entered, the chat posts a notice,
 * and the caller's callback runs. Leaving sends its own request without RequestEntry.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's ways into a group and out of it.</summary>
public sealed class Membership(Page page, OwnGroup group, GroupChat chat, GroupEntryRequests requests)
{
    internal const string JoinCountKey = "join_grp_avalinBar0";

    private const int FirstJoinCoins = 100;

    private static Store Store => World.Current.Store;

    /// <summary>Joins, asks to be let in, or offers a change.</summary>
    /// <param name="searched">The server suggests only groups that fit; one that was searched for may want a higher level.</param>
    /// <param name="done">The player is in, or has asked.</param>
    public void startUserJoinGroup_new(GroupRecord chosen, bool searched, Action done)
    {
        // The order of these checks decides the outcome. Privacy comes before membership, so a
        // player who is already in a group can ask to enter a private one without being asked
        // about a change.
        if (chosen.IsFull) Toast.ShowShort("anim_text_error_msg_in_joinGRP", "این گروه پر است. گروه دیگری را امتحان کن.");
        else if (searched && Player.HighestLevel < chosen.MinLevel)
        {
            Toast.ShowShort("anim_text_no_enough_level", $"برای عضو شدن در این گروه باید مرحله {chosen.MinLevel} را برده باشی.");
        }
        else if (chosen.IsPrivate) startCreateHeart_Req_use_for_privateGRP(chosen, done);
        else if (Player.IsInGroup) ConfirmGroupChange(chosen, done);
        else Join(chosen, done);
    }

    public void ConfirmLeaving(string? successor, Action done)
    {
        // A null successor adds nothing, so the question then only asks about leaving.
        var handOver = successor == null ? "" : $" {GroupUi.QuoteName(successor)} مدیر گروه میشود.";
        page.Windows.Open(GroupUi.ConfirmWindow("Panel_leave_group_msg", "ترک گروه", $"از {GroupUi.QuoteName(OwnGroup.Name)} میروی؟{handOver}",
            new Button("btn_leave_action", Skin.RedButton, "میروم") { Clicked = { () => startUserLeaveGroup(done) } }).CloseOnGroupChange());
    }

    private void Join(GroupRecord chosen, Action done) => RequestEntry(
        new(Endpoints.JoinGroup_2func, ("code_GRP", chosen.Code), ("name_GRP", chosen.Name)) { ShowsWaiting = true }, () =>
        {
            // The batch stays open to the end of this callback, so it covers the count, the coins
            // and the entry into the group.
            using var _ = Store.Batch();
            CountJoin();
            Enter(chosen, done);
        });

    private void ConfirmGroupChange(GroupRecord chosen, Action done) => page.Windows.Open(GroupUi.ConfirmWindow("Panel_changeGRP", "تغییر گروه",
        $"از {GroupUi.QuoteName(OwnGroup.Name)} به {GroupUi.QuoteName(chosen.Name)} میروی؟",
        new Button("btn_yes_changeGRP", Skin.GreenButton, "بله") { Clicked = { () => startchangeGroup_3func(chosen, done) } }).CloseOnGroupChange());

    private void startchangeGroup_3func(GroupRecord chosen, Action done)
    {
        // A player who picks their own public group still sees the question about changing. This
        // check stops them after they confirm, before a request is sent.
        if (IsMemberAlready(chosen)) return;
        // The old group's code and successor are read now, while OwnGroup still describes the old
        // group. Enter replaces it after the answer.
        var question = new ServerRequest(Endpoints.changeGroup_3func,
            ("code_GRP_jadid", chosen.Code), ("name_GRP_jadid", chosen.Name),
            ("code_GRP_ghabli", OwnGroup.Code), ("code_user_jaaneshin_admin", OwnGroup.SuccessorCode));
        // A change doesn't go through CountJoin, so it neither raises the count nor pays coins.
        RequestEntry(question with { ShowsWaiting = true }, () => Enter(chosen, done));
    }

    private void startCreateHeart_Req_use_for_privateGRP(GroupRecord chosen, Action done)
    {
        // TryBegin runs only if the player isn't a member, so a request that ends with the toast
        // is never begun.
        if (IsMemberAlready(chosen) || !requests.TryBegin(chosen.Code)) return;
        var question = new ServerRequest(Endpoints.addHeart_Req_row_GRP_private,
            ("code_GRP", chosen.Code), ("help_Req_counter", heartClass.EntryRequestMarker), ("time_heart", DeviceClock.Now));
        RequestEntry(question with { Failed = () => requests.MarkSendFailed(chosen.Code) }, () =>
        {
            // Being taken only means that the server has the request. The player isn't in the
            // group yet, so Enter isn't called, but the first-time coins can already be paid.
            requests.AddSent(chosen);
            CountJoin();
            done();
            page.Windows.OpenOnce(
                Panels.MessageWindow("panel_anim_text_send_admin_privateGRP", "درخواستت فرستاده شد", "وقتی مدیر گروه قبول کند، عضو میشوی."));
        });
    }

    /// <summary>
    /// The answer's text is ignored. The group stays in place on the device until an answer
    /// arrives.
    /// </summary>
    private void startUserLeaveGroup(Action done) => page.Server.SendRequest(
        new(Endpoints.UserLeaveGroup_2func, ("code_user_jaaneshin_admin", OwnGroup.SuccessorCode))
        {
            ShowsWaiting = true,
            Answered = _ =>
            {
                // While the notice can still name the group.
                chat.startCreateChat_leftGRP();
                group.Leave();
                done();
            },
        });

    /// <summary>
    /// Sends a copy of the request with its own Answered handler, which would replace one set by
    /// the caller. Callers pass their next step as taken instead.
    /// </summary>
    private void RequestEntry(ServerRequest question, Action taken) => page.Server.SendRequest(question with
    {
        Answered = answer =>
        {
            // Because of Trim, a barred answer with a line break at its end still matches. Other
            // text counts as acceptance.
            if (answer.Trim() != GroupRecord.BarredAnswer)
            {
                taken();
                return;
            }
            // Only the private request sets Failed, so that its begun request is given up when the
            // player is barred, too.
            question.Failed?.Invoke();
            Toast.ShowShort("anim_text_not_join_blockShodid", "مدیر این گروه راه ورودت را بسته است.");
        },
    });

    /// <summary>
    /// Also shows the toast, so callers only have to return.
    /// </summary>
    private static bool IsMemberAlready(GroupRecord chosen)
    {
        if (chosen.Code != OwnGroup.Code) return false;
        Toast.ShowShort("anim_text_not_join_ozv_group_hastid", "تو که عضو همین گروهی!");
        return true;
    }

    private void Enter(GroupRecord chosen, Action done)
    {
        // The notice follows the entry, so it is posted from the new group. Leaving uses the
        // reverse order.
        group.Enter(chosen.Code, chosen.Name, GroupRole.Member);
        chat.startCreateChat_joinGRP();
        done();
    }

    /// <summary>The first time brings coins, in the same save as the count.</summary>
    private void CountJoin()
    {
        // The count is raised before it is tested: the first join reads 1 and pays, the second
        // reads 2 and returns.
        Store.Set(JoinCountKey, Store.Int(JoinCountKey) + 1);
        if (Store.Int(JoinCountKey) != 1) return;
        Player.HasUnsentChanges = true;
        // Adds to the coins still pending instead of replacing them: 50 become 150.
        Store.Set(PendingRewards.CoinsKey, Store.Int(PendingRewards.CoinsKey) + FirstJoinCoins);
        Wallet.Coins.Add(FirstJoinCoins);
        page.Rewards.run_animation_coin_almas_heart();
    }
}
