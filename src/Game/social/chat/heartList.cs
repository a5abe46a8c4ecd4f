using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Asking the group for hearts, and giving them.</summary>
public sealed class heartList(Page page, OwnGroup group, ChatFeed feed, timer3 cooldown) : Component
{
    private const string OpenKey = "tedad_heart_help_nashode";
    private const int CoinsForHelp = 1;

    private readonly HashSet<heartClass> underWay = [];
    private bool invites, awaitsList;

    /// <summary>The badge of the tab: how many wait for the player's help. Else, and while the player can't ask, it is the green one of each visit.</summary>
    public int Badge
    {
        get
        {
            if (Player.HighestLevel < GroupsTab.OpensAt) return 0;
            var open = cooldown.IsRunning || !Player.IsInGroup ? 0 : Store.Int(OpenKey);
            return open > 0 ? open : invites ? RedBadge.Welcome : 0;
        }
    }

    /// <summary>Until the player may ask again; null while they may.</summary>
    public long? SecondsToWait => cooldown.IsRunning ? cooldown.SecondsLeft : null;

    public bool IsAsking { get; private set; }

    private static Store Store => World.Current.Store;

    public bool IsUnderWay(heartClass request) => underWay.Contains(request);

    public bool CanHelp(heartClass request) =>
        request is { IsMine: false, IsForEntry: false } && !IsUnderWay(request) && !HelpedRing.aya_ghablan_help_behesh_shode(request.Stamp);

    /// <summary>Only after a deed of the player's that is on its way: the answer wouldn't know of it.</summary>
    public void start_heartOfGroup()
    {
        awaitsList = Player.IsInGroup;
        if (!awaitsList || underWay.Count > 0) return;
        page.Server.Ask(new(Endpoints.heartGroupURL)
        {
            For = this,
            Failed = () =>
            {
                awaitsList = false;
                if (!feed.KnowsRequests) feed.SetRequests([]);
            },
            Listed = records =>
            {
                awaitsList = false;
                var open = records.Readable(heartClass.Of).FindAll(static one => one is not { IsMine: true, IsForEntry: true });
                feed.SetRequests(open);
                Store.Set(OpenKey, open.Count(CanHelp));
            },
        });
    }

    public void startCreateHeart_Req()
    {
        if (HeartSlots.Full >= HeartSlots.Count)
        {
            Toast.Remark("anim_text_error_msg_in_req_heart", "نامههایت پر از قلب است. اول آنها را بگیر.");
            return;
        }
        if (!cooldown.IsOver || IsAsking) return;
        var request = new heartClass(Player.Code, Player.Name, 0, $"{DeviceClock.Now}");
        IsAsking = true;
        feed.Add(request);
        Send(request, new(Endpoints.addHeart_Req_row, ("help_Req_counter", 0), ("time_heart", request.Stamp))
        {
            Ended = () => IsAsking = false,
            Failed = () => Toast.Remark("anim_text_not_sent", "درخواستت به گروه نرسید. دوباره بخواه."),
            Answered = _ =>
            {
                cooldown.onClick_timer_Start();
                invites = false;
            },
        });
    }

    /// <param name="paid">The coin for it is in the purse.</param>
    public void startHelp_Req_new(heartClass request, Action paid)
    {
        if (!CanHelp(request)) return;
        Send(request, new(Endpoints.help_Req_4func,
            ("code_user_req_dahande", request.Code), ("name_user_helped", Player.Name),
            ("week_num_help", PersianDate.WeekOf(World.Current.Clock.LocalNow)))
        {
            Answered = _ =>
            {
                using (Store.Batch())
                {
                    HelpedRing.save_helphaye_anjam_dadm(request.Stamp);
                    Store.Set(OpenKey, Math.Max(0, Store.Int(OpenKey) - 1));
                    etaye_coin_for_help(CoinsForHelp);
                }
                invites &= cooldown.IsRunning;
                feed.Replace(request, request.Helps >= heartClass.Enough - 1 ? null : request with { Helps = request.Helps + 1 });
                paid();
            },
        });
    }

    /// <summary>Asks the server something about one request, whose buttons rest meanwhile.</summary>
    public void Send(heartClass request, Question question)
    {
        if (!underWay.Add(request)) return;
        page.Server.Drop(this);
        feed.Touch();
        var asking = page.Server.Ask(question with
        {
            Ended = () =>
            {
                underWay.Remove(request);
                feed.Touch();
                question.Ended?.Invoke();
            },
        });
        Run(ListAfter(asking));
    }

    protected override void OnCreated() => group.Changed.Add(() =>
    {
        page.Server.Drop(this);
        Store.Set(OpenKey, 0);
    });

    protected override void OnStart() => Later(1, notify_group_instan);

    private IEnumerator ListAfter(Routine? deed)
    {
        yield return deed;
        if (awaitsList) start_heartOfGroup();
    }

    private void notify_group_instan() => invites = ServerAddress.Exists;

    private static void etaye_coin_for_help(int coin_for_help) => Wallet.Coins.Add(coin_for_help);
}
