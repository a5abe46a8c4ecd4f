using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Brings the hearts that friends gave from the server to the device. They reach the disk together with the note that the
/// server's copies are still to be cleared, and nothing is fetched while that note stands: so none is lost, and none comes twice.
/// </summary>
public sealed class HeartInbox(Page page) : Component
{
    private const string ClearPendingKey = "ejaze_empty_Inbox";
    private const float RowsDelaySeconds = 1;

    /// <summary>So long into a visit, after the questions of a start, the game looks by itself.</summary>
    private const float FirstFetchDelaySeconds = 5;

    private double? lastFetchTime;
    private int openRequestCount;
    private bool isFetching, isDelayingRows;

    /// <summary>The server is being asked, or the rows of what it gave are about to show.</summary>
    public bool IsLoading => isFetching || isDelayingRows;

    private static Store Store => World.Current.Store;

    public static void AddTo(Page page)
    {
        var inbox = page.Add(new HeartInbox(page));
        page.Add(new PageIcon("btn_inbox", IconSlot.Inbox, "mail", "نامهها", inbox.show_Scrol_inbox)
        {
            SheetsToPreload = ["stage_news", "guide"],
            IsAvailable = static () => Player.HighestLevel >= GroupsTab.UnlockLevel || HeartSlots.FilledCount > 0,
            BadgeCount = () => page.Rewards.ShownInboxHearts,
        }).IconImage.Tag = PendingRewards.InboxIconTag;
    }

    /// <summary>The icon counts what friends have sent, and a player without hearts is offered it.</summary>
    protected override void OnStart() => CallAfter(FirstFetchDelaySeconds, () =>
    {
        if (Player.IsInGroup && GroupSettings.Current.RefreshSeconds > 0) FetchIfDue();
    });

    private void show_Scrol_inbox()
    {
        page.Windows.Open(new inboxList(page, this).Window);
        FetchIfDue();
    }

    private void FetchIfDue()
    {
        var now = World.Current.Clock.RealTime;
        var pause = GroupSettings.Current.RefreshSeconds;
        if (openRequestCount > 0 || lastFetchTime != null && (pause <= 0 || now < lastFetchTime + pause)) return;
        lastFetchTime = now;
        startdisplay_MY_Inbox();
    }

    private void startdisplay_MY_Inbox()
    {
        isFetching = Store.Int(ClearPendingKey) == 0;
        if (isFetching) SendRequest(new(Endpoints.displayInbox) { RecordsReceived = SaveHearts });
        else start_empty_Inbox();
    }

    private void SaveHearts(ServerRecord[] records)
    {
        var givers = records.ParseValid(static record => UntrustedText.Sanitize(record.Text(1)));
        // A clear after an empty answer would take those that come meanwhile.
        if (givers.Count == 0) return;
        using (Store.Batch())
        {
            foreach (var giver in givers) HeartSlots.save_heart_in_myGame(giver);
            Store.Set(ClearPendingKey, 1);
            Store.Save();
        }
        foreach (var _ in givers.Take(HeartSlots.Count)) start_empty_Inbox();
        isDelayingRows = true;
        CallAfter(RowsDelaySeconds, () => isDelayingRows = false);
    }

    private void start_empty_Inbox() => SendRequest(new(Endpoints.empty_Inbox)
    {
        Answered = static _ =>
        {
            Store.Set(ClearPendingKey, 0);
            Store.TrySave();
        },
    });

    /// <summary>Only who looks into the inbox hears of a failure.</summary>
    private void SendRequest(ServerRequest question)
    {
        openRequestCount++;
        page.Server.SendRequest(question with
        {
            HidesFailure = !page.Windows.IsOpen(inboxList.WindowName),
            Ended = () =>
            {
                openRequestCount--;
                isFetching = false;
            },
        });
    }
}
