using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the player that they were let into a group, refused or removed. What has not had its turn waits in the store: who leaves the page
/// or closes the game before hears of it on the next page, unless they are in another group by then.
/// </summary>
internal sealed class MembershipNotices(WindowStack windows) : Component
{
    private const string NoticeQueueKey = "groups_untold";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Each is the player's group at that time, the name of the window, and its text.</summary>
    private static ServerRecord[] QueuedNotices => ServerRecord.SplitRecords(Store.GetText(NoticeQueueKey), '~');

    public void EnqueueNotice(string windowName, string text)
    {
        SaveNotices([.. QueuedNotices.Select(static notice => notice.RecordText), $"{OwnGroup.Code};{windowName};{ServerRecord.ReplaceSeparators(text)}"]);
        windows.EnqueueOverdueWindow(DequeueNoticeWindow);
    }

    public static Window CreateNoticeWindow(string name, string text) => WindowBuilder.CreateMessageWindow(name, GroupsTab.Title, text);

    protected override void OnStart()
    {
        foreach (var _ in QueuedNotices) windows.EnqueueOverdueWindow(DequeueNoticeWindow);
    }

    private static Window? DequeueNoticeWindow()
    {
        if (QueuedNotices is not [var notice, .. var remainingNotices]) return null;
        SaveNotices(remainingNotices.Select(static candidate => candidate.RecordText));
        return notice.ReadText(0) == OwnGroup.Code ? CreateNoticeWindow(notice.ReadText(1), notice.ReadText(2)) : null;
    }

    private static void SaveNotices(IEnumerable<string> notices)
    {
        Store.Set(NoticeQueueKey, string.Concat(notices.Select(static notice => notice + '~')));
        Store.TrySave();
    }
}
