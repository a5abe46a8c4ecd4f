using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Requests hearts from the player's group, and sends hearts to other members.</summary>
public sealed class heartList(MainPageController page, JoinedGroup group, ChatFeed feed, timer3 cooldown) : Component
{
    private const string OpenRequestCountKey = "tedad_heart_help_nashode";
    private const int CoinsForHelp = 1;

    private readonly HashSet<heartClass> requestsInProgress = [];
    private bool shouldSuggestRequest, shouldFetchRequests;

    /// <summary>
    /// The number on the badge of the groups tab: how many requests for hearts the player can help with. If there are none, a green badge may invite the player
    /// to ask for hearts.
    /// </summary>
    public int BadgeCount
    {
        get
        {
            if (Player.HighestLevel < GroupsTab.UnlockLevel) return 0;
            var openRequestCount = cooldown.IsRunning || !Player.IsInGroup ? 0 : Storage.GetInt(OpenRequestCountKey);
            return openRequestCount > 0 ? openRequestCount : shouldSuggestRequest ? NotificationBadge.SpecialCountForGreenBadge : 0;
        }
    }

    public long? SecondsUntilNextRequest => cooldown.IsRunning ? cooldown.SecondsLeft : null;

    public bool IsSendingRequest { get; private set; }

    private static KeyValueStorage Storage => World.Current.Storage;

    public bool IsRequestInProgress(heartClass request) => requestsInProgress.Contains(request);

    public bool CanHelpWithRequest(heartClass request) =>
        request is { IsFromPlayer: false, IsGroupJoinRequest: false } && !IsRequestInProgress(request)
            && !AnsweredHeartRequests.aya_ghablan_help_behesh_shode(request.RequestTime);

    /// <summary>
    /// Fetches the open requests for hearts and for joining the group. If the player's own request or answer is currently being sent, the fetch starts
    /// afterwards.
    /// </summary>
    public void start_heartOfGroup()
    {
        shouldFetchRequests = Player.IsInGroup;
        if (!shouldFetchRequests || requestsInProgress.Count > 0) return;
        page.ServerClient.SendRequest(new(Endpoints.heartGroupURL)
        {
            CancellationKey = this,
            Failed = () =>
            {
                shouldFetchRequests = false;
                if (!feed.HasLoadedHeartRequests) feed.UpdateHeartRequests([]);
            },
            RecordsReceived = records =>
            {
                shouldFetchRequests = false;
                // The server may list a request twice, because a game that gets no response sends its request again.
                List<heartClass> openRequests =
                [
                    .. records.ParseValidRecords(heartClass.Parse)
                        .Where(static request => request is not { IsFromPlayer: true, IsGroupJoinRequest: true })
                        .DistinctBy(static request => (request.Code, request.RequestTime, request.IsGroupJoinRequest)),
                ];
                feed.UpdateHeartRequests(openRequests);
                Storage.Set(OpenRequestCountKey, openRequests.Count(CanHelpWithRequest));
            },
        });
    }

    public void startCreateHeart_Req()
    {
        if (ReceivedHeartSlots.FilledSlotCount >= ReceivedHeartSlots.Count)
        {
            Toast.ShowShort("anim_text_error_msg_in_req_heart", "نامههایت پر از قلب است. اول آنها را بگیر.");
            return;
        }
        if (!cooldown.IsOver || IsSendingRequest) return;
        var request = new heartClass(Player.Id, Player.Name, 0, $"{DeviceClock.Now}");
        IsSendingRequest = true;
        feed.Add(request);
        SendServerRequestFor(request, new(Endpoints.addHeart_Req_row, ("help_Req_counter", 0), ("time_heart", request.RequestTime))
        {
            RequestEnded = () => IsSendingRequest = false,
            Failed = () => Toast.ShowShort("anim_text_not_sent", "درخواستت به گروه نرسید. دوباره بخواه."),
            ResponseReceived = _ =>
            {
                cooldown.onClick_timer_Start();
                shouldSuggestRequest = false;
            },
        });
    }

    /// <param name="onPaid">Called after the player has received a coin for helping.</param>
    public void startHelp_Req_new(heartClass request, Action onPaid)
    {
        if (!CanHelpWithRequest(request)) return;
        SendServerRequestFor(request, new(Endpoints.help_Req_4func,
            ("code_user_req_dahande", request.Code), ("name_user_helped", Player.Name),
            ("week_num_help", PersianDate.GetWeekOfYear(World.Current.Clock.LocalTime)))
        {
            ResponseReceived = _ =>
            {
                using (Storage.BeginBatch())
                {
                    AnsweredHeartRequests.save_helphaye_anjam_dadm(request.RequestTime);
                    Storage.Set(OpenRequestCountKey, Math.Max(0, Storage.GetInt(OpenRequestCountKey) - 1));
                    etaye_coin_for_help(CoinsForHelp);
                }
                shouldSuggestRequest &= cooldown.IsRunning;
                feed.ReplaceHeartRequest(request, request.HelpCount >= heartClass.MaxHelpCount - 1 ? null : request with { HelpCount = request.HelpCount + 1 });
                onPaid();
            },
        });
    }

    /// <summary>Sends a server request that belongs to an entry of the chat, and disables the entry's buttons until the request has ended.</summary>
    public void SendServerRequestFor(heartClass request, ServerRequest serverRequest)
    {
        if (!requestsInProgress.Add(request)) return;
        page.ServerClient.CancelRequest(this);
        feed.MarkChanged();
        var sendCoroutine = page.ServerClient.SendRequest(serverRequest with
        {
            RequestEnded = () =>
            {
                requestsInProgress.Remove(request);
                feed.MarkChanged();
                serverRequest.RequestEnded?.Invoke();
            },
        });
        RunCoroutine(FetchRequestsAfter(sendCoroutine));
    }

    protected override void OnCreated() => group.Changed.Add(() =>
    {
        page.ServerClient.CancelRequest(this);
        Storage.Set(OpenRequestCountKey, 0);
    });

    protected override void OnStart() => CallAfter(1, notify_group_instan);

    private IEnumerator FetchRequestsAfter(Coroutine? coroutine)
    {
        yield return coroutine;
        if (shouldFetchRequests) start_heartOfGroup();
    }

    private void notify_group_instan() => shouldSuggestRequest = ServerAddress.HasServer;

    private static void etaye_coin_for_help(int coin_for_help) => Wallet.Coins.Add(coin_for_help);
}
