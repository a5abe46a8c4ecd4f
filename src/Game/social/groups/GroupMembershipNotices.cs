using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Shows a message when a group has accepted, refused or removed the player. Messages are stored until they have been shown.</summary>
internal sealed class GroupMembershipNotices(WindowStack windows) : Component
{
    private const string NoticeQueueKey = "groups_untold";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// The messages that the player hasn't seen yet. Each one is stored with the player's group code, and discarded if the player changes groups.
    /// </summary>
    private static ServerResponseRecord[] QueuedNotices => ServerResponseRecord.SplitRecords(Storage.GetText(NoticeQueueKey), '~');

    public void EnqueueNotice(string windowName, string text)
    {
        SaveNotices([.. QueuedNotices.Select(static notice => notice.RecordText),
            $"{JoinedGroup.Code};{windowName};{ServerResponseRecord.ReplaceReservedCharacters(text)}"]);
        windows.EnqueuePriorityWindow(DequeueNoticeWindow);
    }

    public static Window CreateNoticeWindow(string name, string text) => WindowBuilder.CreateMessageWindow(name, GroupsTab.Title, text);

    protected override void OnStart()
    {
        foreach (var _ in QueuedNotices) windows.EnqueuePriorityWindow(DequeueNoticeWindow);
    }

    private static Window? DequeueNoticeWindow()
    {
        if (QueuedNotices is not [var notice, .. var remainingNotices]) return null;
        SaveNotices(remainingNotices.Select(static candidate => candidate.RecordText));
        // Discard the message if the player has switched groups since it was stored.
        return notice.ReadText(0) == JoinedGroup.Code ? CreateNoticeWindow(notice.ReadText(1), notice.ReadText(2)) : null;
    }

    private static void SaveNotices(IEnumerable<string> notices)
    {
        Storage.Set(NoticeQueueKey, string.Concat(notices.Select(static notice => notice + '~')));
        Storage.TrySave();
    }
}
