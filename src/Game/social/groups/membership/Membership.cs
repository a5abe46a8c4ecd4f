using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's ways into a group and out of it.</summary>
public sealed class Membership(Page page, OwnGroup group, GroupChat chat, EntryRequests requests)
{
    internal const string JoinsKey = "join_grp_avalinBar0";

    private const int FirstJoinCoins = 100;

    private static Store Store => World.Current.Store;

    /// <summary>Joins, asks to be let in, or offers a change.</summary>
    /// <param name="searched">The server suggests only groups that fit; one that was searched for may want a higher level.</param>
    /// <param name="done">The player is in, or has asked.</param>
    public void startUserJoinGroup_new(GroupRecord chosen, bool searched, Action done)
    {
        if (chosen.IsFull) Toast.Remark("anim_text_error_msg_in_joinGRP", "این گروه پر است. گروه دیگری را امتحان کن.");
        else if (searched && Player.HighestLevel < chosen.LevelNeed)
        {
            Toast.Remark("anim_text_no_enough_level", $"برای عضو شدن در این گروه باید مرحله {chosen.LevelNeed} را برده باشی.");
        }
        else if (chosen.IsPrivate) startCreateHeart_Req_use_for_privateGRP(chosen, done);
        else if (Player.IsInGroup) OfferChange(chosen, done);
        else Join(chosen, done);
    }

    public void AskToLeave(string? successor, Action done)
    {
        var handOver = successor == null ? "" : $" {GroupParts.Quoted(successor)} مدیر گروه میشود.";
        page.Windows.Open(GroupParts.Confirm("Panel_leave_group_msg", "ترک گروه", $"از {GroupParts.Quoted(OwnGroup.Name)} میروی؟{handOver}",
            new Button("btn_leave_action", Skin.Red, "میروم") { Click = { () => startUserLeaveGroup(done) } }).WhileMember());
    }

    private void Join(GroupRecord chosen, Action done) => AskForEntry(
        new(Endpoints.JoinGroup_2func, ("code_GRP", chosen.Code), ("name_GRP", chosen.Name)) { Waits = true }, () =>
        {
            using var _ = Store.Batch();
            CountJoin();
            Enter(chosen, done);
        });

    private void OfferChange(GroupRecord chosen, Action done) => page.Windows.Open(GroupParts.Confirm("Panel_changeGRP", "تغییر گروه",
        $"از {GroupParts.Quoted(OwnGroup.Name)} به {GroupParts.Quoted(chosen.Name)} میروی؟",
        new Button("btn_yes_changeGRP", Skin.Green, "بله") { Click = { () => startchangeGroup_3func(chosen, done) } }).WhileMember());

    private void startchangeGroup_3func(GroupRecord chosen, Action done)
    {
        if (IsMemberAlready(chosen)) return;
        var question = new Question(Endpoints.changeGroup_3func,
            ("code_GRP_jadid", chosen.Code), ("name_GRP_jadid", chosen.Name),
            ("code_GRP_ghabli", OwnGroup.Code), ("code_user_jaaneshin_admin", OwnGroup.Successor));
        AskForEntry(question with { Waits = true }, () => Enter(chosen, done));
    }

    private void startCreateHeart_Req_use_for_privateGRP(GroupRecord chosen, Action done)
    {
        if (IsMemberAlready(chosen) || !requests.Begin(chosen.Code)) return;
        var question = new Question(Endpoints.addHeart_Req_row_GRP_private,
            ("code_GRP", chosen.Code), ("help_Req_counter", heartClass.ForEntry), ("time_heart", DeviceClock.Now));
        AskForEntry(question with { Failed = () => requests.Fail(chosen.Code) }, () =>
        {
            requests.Note(chosen);
            CountJoin();
            done();
            page.Windows.OpenOnce(
                Panels.Tell("panel_anim_text_send_admin_privateGRP", "درخواستت فرستاده شد", "وقتی مدیر گروه قبول کند، عضو میشوی."));
        });
    }

    private void startUserLeaveGroup(Action done) => page.Server.Ask(
        new(Endpoints.UserLeaveGroup_2func, ("code_user_jaaneshin_admin", OwnGroup.Successor))
        {
            Waits = true,
            Answered = _ =>
            {
                // While the notice can still name the group.
                chat.startCreateChat_leftGRP();
                group.Quit();
                done();
            },
        });

    private void AskForEntry(Question question, Action taken) => page.Server.Ask(question with
    {
        Answered = answer =>
        {
            if (answer.Trim() != GroupRecord.Barred)
            {
                taken();
                return;
            }
            question.Failed?.Invoke();
            Toast.Remark("anim_text_not_join_blockShodid", "مدیر این گروه راه ورودت را بسته است.");
        },
    });

    private static bool IsMemberAlready(GroupRecord chosen)
    {
        if (chosen.Code != OwnGroup.Code) return false;
        Toast.Remark("anim_text_not_join_ozv_group_hastid", "تو که عضو همین گروهی!");
        return true;
    }

    private void Enter(GroupRecord chosen, Action done)
    {
        group.Enter(chosen.Code, chosen.Name, Role.Member);
        chat.startCreateChat_joinGRP();
        done();
    }

    /// <summary>The first time brings coins, in the same save as the count.</summary>
    private void CountJoin()
    {
        Store.Set(JoinsKey, Store.Int(JoinsKey) + 1);
        if (Store.Int(JoinsKey) != 1) return;
        Player.HasNews = true;
        Store.Set(PendingRewards.Coins, Store.Int(PendingRewards.Coins) + FirstJoinCoins);
        Wallet.Coins.Add(FirstJoinCoins);
        page.Rewards.run_animation_coin_almas_heart();
    }
}
