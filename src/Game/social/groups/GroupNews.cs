using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the player that they were let into a group, refused or removed. What has not had its turn waits in the store: who leaves the page
/// or closes the game before hears of it on the next page, unless they are in another group by then.
/// </summary>
internal sealed class GroupNews(WindowStack windows) : Component
{
    private const string ListKey = "groups_untold";

    private static Store Store => World.Current.Store;

    /// <summary>Each is the player's group at that time, the name of the window, and its text.</summary>
    private static Record[] Untold => Record.Split(Store.Text(ListKey), '~');

    public void Tell(string window, string text)
    {
        Keep([.. Untold.Select(static word => word.Whole), $"{OwnGroup.Code};{window};{Record.Clean(text)}"]);
        windows.AnnounceOverdue(Next);
    }

    public static Window Word(string name, string text) => Panels.Tell(name, GroupsTab.Title, text);

    protected override void OnStart()
    {
        foreach (var _ in Untold) windows.AnnounceOverdue(Next);
    }

    private static Window? Next()
    {
        if (Untold is not [var word, .. var later]) return null;
        Keep(later.Select(static one => one.Whole));
        return word.Text(0) == OwnGroup.Code ? Word(word.Text(1), word.Text(2)) : null;
    }

    private static void Keep(IEnumerable<string> untold)
    {
        Store.Set(ListKey, string.Concat(untold.Select(static word => word + '~')));
        Store.TrySave();
    }
}
