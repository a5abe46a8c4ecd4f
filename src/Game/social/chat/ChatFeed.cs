namespace Tarnvik.Social;

/// <summary>All entries of the group's chat, in the order in which the chat shows them.</summary>
public sealed class ChatFeed
{
    private readonly List<ChatEntry> entries = [];
    private int initialMessageCount;

    public IReadOnlyList<ChatEntry> Entries => entries;

    /// <summary>
    /// True after the requests for hearts have been fetched, or after fetching them has failed. Until then, an empty chat may still be loading.
    /// </summary>
    public bool HasLoadedHeartRequests { get; private set; }

    /// <summary>Increased each time something in the chat has changed. The visible chat then updates its rows.</summary>
    public int Revision { get; private set; }

    public void MarkChanged() => Revision++;

    public void Add(ChatEntry entry)
    {
        entries.Add(entry);
        MarkChanged();
    }

    /// <summary>Adds a message while the chat is first being loaded. The message goes above all entries that the player has added in the meantime.</summary>
    public void AddInitialMessage(MsgClass message)
    {
        entries.Insert(initialMessageCount++, message);
        MarkChanged();
    }

    public void Clear()
    {
        entries.Clear();
        initialMessageCount = 0;
        HasLoadedHeartRequests = false;
        MarkChanged();
    }

    public void ReplaceHeartRequest(heartClass request, heartClass? replacement)
    {
        var index = entries.FindIndex(entry => entry is heartClass other && other.IsSameRequest(request));
        if (index < 0 || entries[index] == replacement) return;
        if (replacement == null) entries.RemoveAt(index);
        else entries[index] = replacement;
        MarkChanged();
    }

    /// <summary>Updates the chat with the requests that are open on the server: adds new ones, and removes those that aren't open any more.</summary>
    public void UpdateHeartRequests(List<heartClass> openRequests)
    {
        if (!HasLoadedHeartRequests) MarkChanged();
        HasLoadedHeartRequests = true;
        var knownRequests = entries.OfType<heartClass>().ToList();
        foreach (var request in knownRequests) ReplaceHeartRequest(request, openRequests.Find(request.IsSameRequest));
        foreach (var request in openRequests.Where(request => !knownRequests.Exists(request.IsSameRequest))) Add(request);
    }
}
