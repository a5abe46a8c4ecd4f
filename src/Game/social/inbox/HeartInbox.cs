using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Brings the hearts that friends gave from the server to the device. They reach the disk together with the note that the
/// server's copies are still to be cleared, and nothing is fetched while that note stands: so none is lost, and none comes twice.
/// </summary>
public sealed class HeartInbox(Page page) : Component
{
    private const string ServerClearPendingKey = "ejaze_empty_Inbox";
    private const float ShowHeartsDelaySeconds = 1;

    /// <summary>So long into a visit, after the questions of a start, the game looks by itself.</summary>
    private const float FirstFetchDelaySeconds = 5;

    private double? lastHeartFetchTime;
    private int openRequestCount;
    private bool isFetching, isDelayingHeartRows;

    /// <summary>The server is being asked, or the rows of what it gave are about to show.</summary>
    public bool IsLoading => isFetching || isDelayingHeartRows;

    private static KeyValueStorage Store => World.Current.Store;

    public static void AddTo(Page page)
    {
        var inbox = page.Add(new HeartInbox(page));
        page.Add(new PageIcon("btn_inbox", IconSlot.Inbox, "mail", "نامهها", inbox.show_Scrol_inbox)
        {
            SpriteSheetsToPreload = ["stage_news", "guide"],
            IsAvailable = static () => Player.HighestLevel >= GroupsTab.UnlockLevel || HeartInboxSlots.FilledSlotCount > 0,
            GetBadgeCount = () => page.Rewards.ShownInboxHeartCount,
        }).IconImage.Tag = PendingRewards.InboxIconTag;
    }

    /// <summary>The icon counts what friends have sent, and a player without hearts is offered it.</summary>
    protected override void OnStart() => CallAfter(FirstFetchDelaySeconds, () =>
    {
        if (Player.IsInGroup && GroupSettings.Current.RefreshSeconds > 0) FetchHeartsIfDue();
    });

    private void show_Scrol_inbox()
    {
        page.Windows.Open(new inboxList(page, this).Window);
        FetchHeartsIfDue();
    }

    private void FetchHeartsIfDue()
    {
        var now = World.Current.Clock.RealTime;
        var secondsBetweenFetches = GroupSettings.Current.RefreshSeconds;
        if (openRequestCount > 0 || lastHeartFetchTime != null && (secondsBetweenFetches <= 0 || now < lastHeartFetchTime + secondsBetweenFetches)) return;
        lastHeartFetchTime = now;
        startdisplay_MY_Inbox();
    }

    private void startdisplay_MY_Inbox()
    {
        isFetching = Store.GetInt(ServerClearPendingKey) == 0;
        if (isFetching) SendRequest(new(Endpoints.displayInbox) { RecordsReceived = SaveReceivedHearts });
        else start_empty_Inbox();
    }

    private void SaveReceivedHearts(ServerRecord[] records)
    {
        var giverNames = records.ParseValidRecords(static record => UntrustedText.Sanitize(record.ReadText(1)));
        // A clear after an empty answer would take those that come meanwhile.
        if (giverNames.Count == 0) return;
        using (Store.BeginBatch())
        {
            foreach (var giverName in giverNames) HeartInboxSlots.save_heart_in_myGame(giverName);
            Store.Set(ServerClearPendingKey, 1);
            Store.Save();
        }
        foreach (var _ in giverNames.Take(HeartInboxSlots.Count)) start_empty_Inbox();
        isDelayingHeartRows = true;
        CallAfter(ShowHeartsDelaySeconds, () => isDelayingHeartRows = false);
    }

    private void start_empty_Inbox() => SendRequest(new(Endpoints.empty_Inbox)
    {
        ResponseReceived = static _ =>
        {
            Store.Set(ServerClearPendingKey, 0);
            Store.TrySave();
        },
    });

    /// <summary>Only who looks into the inbox hears of a failure.</summary>
    private void SendRequest(ServerRequest request)
    {
        openRequestCount++;
        page.Server.SendRequest(request with
        {
            HidesFailure = !page.Windows.IsOpen(inboxList.WindowName),
            RequestEnded = () =>
            {
                openRequestCount--;
                isFetching = false;
            },
        });
    }
}
