using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Asking the group for hearts, and giving them.</summary>
public sealed class heartList(Page page, OwnGroup group, ChatFeed feed, timer3 cooldown) : Component
{
    private const string OpenRequestCountKey = "tedad_heart_help_nashode";
    private const int CoinsForHelp = 1;

    private readonly HashSet<heartClass> inProgress = [];
    private bool suggestsRequest, needsList;

    /// <summary>The badge of the tab: how many wait for the player's help. Else, and while the player can't ask, it is the green one of each visit.</summary>
    public int BadgeCount
    {
        get
        {
            if (Player.HighestLevel < GroupsTab.UnlockLevel) return 0;
            var open = cooldown.IsRunning || !Player.IsInGroup ? 0 : Store.Int(OpenRequestCountKey);
            return open > 0 ? open : suggestsRequest ? NotificationBadge.Suggestion : 0;
        }
    }

    /// <summary>Until the player may ask again; null while they may.</summary>
    public long? SecondsUntilNextRequest => cooldown.IsRunning ? cooldown.SecondsLeft : null;

    public bool IsSendingRequest { get; private set; }

    private static Store Store => World.Current.Store;

    public bool IsInProgress(heartClass request) => inProgress.Contains(request);

    public bool CanHelp(heartClass request) =>
        request is { IsMine: false, IsEntryRequest: false } && !IsInProgress(request) && !HelpedRequests.aya_ghablan_help_behesh_shode(request.RequestTime);

    /// <summary>Only after a deed of the player's that is on its way: the answer wouldn't know of it.</summary>
    public void start_heartOfGroup()
    {
        needsList = Player.IsInGroup;
        if (!needsList || inProgress.Count > 0) return;
        page.Server.SendRequest(new(Endpoints.heartGroupURL)
        {
            ReplacementKey = this,
            Failed = () =>
            {
                needsList = false;
                if (!feed.HasLoadedRequests) feed.SetRequests([]);
            },
            RecordsReceived = records =>
            {
                needsList = false;
                var open = records.ParseValid(heartClass.Of).FindAll(static one => one is not { IsMine: true, IsEntryRequest: true });
                feed.SetRequests(open);
                Store.Set(OpenRequestCountKey, open.Count(CanHelp));
            },
        });
    }

    public void startCreateHeart_Req()
    {
        if (HeartSlots.FilledCount >= HeartSlots.Count)
        {
            Toast.ShowShort("anim_text_error_msg_in_req_heart", "نامههایت پر از قلب است. اول آنها را بگیر.");
            return;
        }
        if (!cooldown.IsOver || IsSendingRequest) return;
        var request = new heartClass(Player.Code, Player.Name, 0, $"{DeviceClock.Now}");
        IsSendingRequest = true;
        feed.Add(request);
        SendForRequest(request, new(Endpoints.addHeart_Req_row, ("help_Req_counter", 0), ("time_heart", request.RequestTime))
        {
            Ended = () => IsSendingRequest = false,
            Failed = () => Toast.ShowShort("anim_text_not_sent", "درخواستت به گروه نرسید. دوباره بخواه."),
            Answered = _ =>
            {
                cooldown.onClick_timer_Start();
                suggestsRequest = false;
            },
        });
    }

    /// <param name="paid">The coin for it is in the purse.</param>
    public void startHelp_Req_new(heartClass request, Action paid)
    {
        if (!CanHelp(request)) return;
        SendForRequest(request, new(Endpoints.help_Req_4func,
            ("code_user_req_dahande", request.Code), ("name_user_helped", Player.Name),
            ("week_num_help", PersianDate.WeekOf(World.Current.Clock.LocalNow)))
        {
            Answered = _ =>
            {
                using (Store.Batch())
                {
                    HelpedRequests.save_helphaye_anjam_dadm(request.RequestTime);
                    Store.Set(OpenRequestCountKey, Math.Max(0, Store.Int(OpenRequestCountKey) - 1));
                    etaye_coin_for_help(CoinsForHelp);
                }
                suggestsRequest &= cooldown.IsRunning;
                feed.ReplaceRequest(request, request.HelpCount >= heartClass.HelpsNeeded - 1 ? null : request with { HelpCount = request.HelpCount + 1 });
                paid();
            },
        });
    }

    /// <summary>Asks the server something about one request, whose buttons rest meanwhile.</summary>
    public void SendForRequest(heartClass request, ServerRequest question)
    {
        if (!inProgress.Add(request)) return;
        page.Server.CancelRequest(this);
        feed.MarkChanged();
        var asking = page.Server.SendRequest(question with
        {
            Ended = () =>
            {
                inProgress.Remove(request);
                feed.MarkChanged();
                question.Ended?.Invoke();
            },
        });
        RunCoroutine(FetchListAfter(asking));
    }

    protected override void OnCreated() => group.Changed.Add(() =>
    {
        page.Server.CancelRequest(this);
        Store.Set(OpenRequestCountKey, 0);
    });

    protected override void OnStart() => CallAfter(1, notify_group_instan);

    private IEnumerator FetchListAfter(Coroutine? deed)
    {
        yield return deed;
        if (needsList) start_heartOfGroup();
    }

    private void notify_group_instan() => suggestsRequest = ServerAddress.Exists;

    private static void etaye_coin_for_help(int coin_for_help) => Wallet.Coins.Add(coin_for_help);
}
