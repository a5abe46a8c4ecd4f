using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Brings the hearts that friends gave from the server to the device. They reach the disk together with the note that the
/// server's copies are still to be cleared, and nothing is fetched while that note stands: so none is lost, and none comes twice.
/// </summary>
public sealed class Inbox(Page page) : Component
{
    private const string OwedKey = "ejaze_empty_Inbox";
    private const float RowsAfter = 1;

    /// <summary>So long into a visit, after the questions of a start, the game looks by itself.</summary>
    private const float LooksAfter = 5;

    private double? lastAsked;
    private int underWay;
    private bool isFetching, isSorting;

    /// <summary>The server is being asked, or the rows of what it gave are about to show.</summary>
    public bool IsLooking => isFetching || isSorting;

    private static Store Store => World.Current.Store;

    public static void AddTo(Page page)
    {
        var inbox = page.Add(new Inbox(page));
        page.Add(new PageIcon("btn_inbox", IconPlace.Inbox, "mail", "نامهها", inbox.show_Scrol_inbox)
        {
            Needs = ["stage_news", "guide"],
            IsOpen = static () => Player.HighestLevel >= GroupsTab.OpensAt || HeartSlots.Full > 0,
            Count = () => page.Rewards.HeartsWaiting,
        }).Picture.Tag = PendingRewards.InboxTag;
    }

    /// <summary>The icon counts what friends have sent, and a player without hearts is offered it.</summary>
    protected override void OnStart() => Later(LooksAfter, () =>
    {
        if (Player.IsInGroup && GroupSettings.Current.RefreshSeconds > 0) Look();
    });

    private void show_Scrol_inbox()
    {
        page.Windows.Open(new inboxList(page, this).Window);
        Look();
    }

    private void Look()
    {
        var now = World.Current.Clock.RealTime;
        var pause = GroupSettings.Current.RefreshSeconds;
        if (underWay > 0 || lastAsked != null && (pause <= 0 || now < lastAsked + pause)) return;
        lastAsked = now;
        startdisplay_MY_Inbox();
    }

    private void startdisplay_MY_Inbox()
    {
        isFetching = Store.Int(OwedKey) == 0;
        if (isFetching) Ask(new(Endpoints.displayInbox) { Listed = Take });
        else start_empty_Inbox();
    }

    private void Take(Record[] records)
    {
        var givers = records.Readable(static record => OthersText.Plain(record.Text(1)));
        // A clear after an empty answer would take those that come meanwhile.
        if (givers.Count == 0) return;
        using (Store.Batch())
        {
            foreach (var giver in givers) HeartSlots.save_heart_in_myGame(giver);
            Store.Set(OwedKey, 1);
            Store.Save();
        }
        foreach (var _ in givers.Take(HeartSlots.Count)) start_empty_Inbox();
        isSorting = true;
        Later(RowsAfter, () => isSorting = false);
    }

    private void start_empty_Inbox() => Ask(new(Endpoints.empty_Inbox)
    {
        Answered = static _ =>
        {
            Store.Set(OwedKey, 0);
            Store.TrySave();
        },
    });

    /// <summary>Only who looks into the inbox hears of a failure.</summary>
    private void Ask(Question question)
    {
        underWay++;
        page.Server.Ask(question with
        {
            Quiet = !page.Windows.IsOpen(inboxList.Name),
            Ended = () =>
            {
                underWay--;
                isFetching = false;
            },
        });
    }
}
