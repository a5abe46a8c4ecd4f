using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the player that they were let into a group, refused or removed. What has not had its turn waits in the store: who leaves the page
/// or closes the game before hears of it on the next page, unless they are in another group by then.
/// </summary>
internal sealed class MembershipNotices(WindowStack windows) : Component
{
    private const string QueueKey = "groups_untold";

    private static Store Store => World.Current.Store;

    /// <summary>Each is the player's group at that time, the name of the window, and its text.</summary>
    private static ServerRecord[] Queue => ServerRecord.Split(Store.Text(QueueKey), '~');

    public void Enqueue(string window, string text)
    {
        SaveQueue([.. Queue.Select(static word => word.RawText), $"{OwnGroup.Code};{window};{ServerRecord.ReplaceSeparators(text)}"]);
        windows.EnqueueOverdue(DequeueWindow);
    }

    public static Window NoticeWindow(string name, string text) => Panels.MessageWindow(name, GroupsTab.Title, text);

    protected override void OnStart()
    {
        foreach (var _ in Queue) windows.EnqueueOverdue(DequeueWindow);
    }

    private static Window? DequeueWindow()
    {
        if (Queue is not [var word, .. var later]) return null;
        SaveQueue(later.Select(static one => one.RawText));
        return word.Text(0) == OwnGroup.Code ? NoticeWindow(word.Text(1), word.Text(2)) : null;
    }

    private static void SaveQueue(IEnumerable<string> untold)
    {
        Store.Set(QueueKey, string.Concat(untold.Select(static word => word + '~')));
        Store.TrySave();
    }
}
