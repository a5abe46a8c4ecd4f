using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Fetches the hearts that friends have sent, and then deletes them on the server.</summary>
public sealed class HeartInbox(MainPageController page) : Component
{
    /// <summary>
    /// The key for a flag that is set until the server has deleted the fetched hearts. While it is set, the game fetches no hearts, because the same ones would
    /// arrive again.
    /// </summary>
    private const string MustClearServerInboxKey = "ejaze_empty_Inbox";
    private const float ShowHeartsDelaySeconds = 1;

    /// <summary>The delay before hearts are first fetched automatically. During this time, the page's other requests can finish.</summary>
    private const float FirstFetchDelaySeconds = 5;

    private double? lastHeartFetchTime;
    private int unfinishedRequestCount;
    private bool isFetching, isWaitingToShowHearts;

    /// <summary>True while hearts are being fetched, and for a moment afterwards, until they appear in the list.</summary>
    public bool IsLoading => isFetching || isWaitingToShowHearts;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void AddTo(MainPageController page)
    {
        var inbox = page.Add(new HeartInbox(page));
        page.Add(new MainPageIcon("btn_inbox", IconSlot.Inbox, "mail", "نامهها", inbox.show_Scrol_inbox)
        {
            SpriteSheetsToPreload = ["stage_news", "guide"],
            IsAvailable = static () => Player.HighestLevel >= GroupsTab.UnlockLevel || ReceivedHeartSlots.FilledSlotCount > 0,
            GetBadgeCount = () => page.Rewards.ShownInboxHeartCount,
        }).IconImage.Tag = PendingRewards.InboxIconTag;
    }

    protected override void OnStart()
    {
        CallAfter(FirstFetchDelaySeconds, FetchHeartsInBackground);
        // The heart shop also offers the received hearts.
        MenuReference.THIS?.LiveShop?.Add(new VisibilityEvents { Opened = FetchHeartsInBackground });
    }

    /// <summary>Fetches hearts although the inbox is closed, because its icon and the heart shop show how many hearts the player can take.</summary>
    private void FetchHeartsInBackground()
    {
        if (Player.IsInGroup && GroupSettings.Current.RefreshSeconds > 0) FetchHeartsIfDue();
    }

    private void show_Scrol_inbox()
    {
        page.Windows.Open(new inboxList(page, this).Window);
        FetchHeartsIfDue();
    }

    private void FetchHeartsIfDue()
    {
        var now = World.Current.Clock.RealTime;
        var secondsBetweenFetches = GroupSettings.Current.RefreshSeconds;
        if (unfinishedRequestCount > 0 || lastHeartFetchTime != null && (secondsBetweenFetches <= 0 || now < lastHeartFetchTime + secondsBetweenFetches))
            return;
        lastHeartFetchTime = now;
        startdisplay_MY_Inbox();
    }

    private void startdisplay_MY_Inbox()
    {
        isFetching = Storage.GetInt(MustClearServerInboxKey) == 0;
        if (isFetching) SendRequest(new(Endpoints.displayInbox) { RecordsReceived = SaveReceivedHearts });
        else start_empty_Inbox();
    }

    private void SaveReceivedHearts(ServerResponseRecord[] records)
    {
        var giverNames = records.ParseValidRecords(static record => PlayerWrittenTextFormatter.Sanitize(record.ReadText(1)));
        // Don't clear the server's inbox after an empty response: new hearts may have arrived there in the meantime.
        if (giverNames.Count == 0) return;
        using (Storage.BeginBatch())
        {
            foreach (var giverName in giverNames) ReceivedHeartSlots.save_heart_in_myGame(giverName);
            Storage.Set(MustClearServerInboxKey, 1);
            Storage.Save();
        }
        foreach (var _ in giverNames.Take(ReceivedHeartSlots.Count)) start_empty_Inbox();
        isWaitingToShowHearts = true;
        CallAfter(ShowHeartsDelaySeconds, () => isWaitingToShowHearts = false);
    }

    private void start_empty_Inbox() => SendRequest(new(Endpoints.empty_Inbox)
    {
        ResponseReceived = static _ =>
        {
            Storage.Set(MustClearServerInboxKey, 0);
            Storage.TrySave();
        },
    });

    private void SendRequest(ServerRequest request)
    {
        unfinishedRequestCount++;
        page.ServerClient.SendRequest(request with
        {
            HidesErrorMessage = !page.Windows.IsOpen(inboxList.WindowName),
            RequestEnded = () =>
            {
                unfinishedRequestCount--;
                isFetching = false;
            },
        });
    }
}
