namespace Tarnvik.Social;

/// <summary>All that stands in the chat, in the order of its coming.</summary>
public sealed class ChatFeed
{
    private readonly List<ChatEntry> entries = [];
    private int olderMessageCount;

    public IReadOnlyList<ChatEntry> Entries => entries;

    /// <summary>It has been heard who asks for something. Until then nobody can say that the chat is empty.</summary>
    public bool HasLoadedHeartRequests { get; private set; }

    /// <summary>Grows whenever the rows have to be drawn anew.</summary>
    public int Revision { get; private set; }

    public void MarkChanged() => Revision++;

    public void Add(ChatEntry entry)
    {
        entries.Add(entry);
        MarkChanged();
    }

    /// <summary>Before what the player has written or asked for while it was on its way.</summary>
    public void AddOlderMessage(MsgClass message)
    {
        entries.Insert(olderMessageCount++, message);
        MarkChanged();
    }

    public void Clear()
    {
        entries.Clear();
        olderMessageCount = 0;
        HasLoadedHeartRequests = false;
        MarkChanged();
    }

    /// <summary>A request keeps its place, or is gone.</summary>
    public void ReplaceHeartRequest(heartClass request, heartClass? replacement)
    {
        var index = entries.FindIndex(entry => entry is heartClass other && other.IsSameRequest(request));
        if (index < 0 || entries[index] == replacement) return;
        if (replacement == null) entries.RemoveAt(index);
        else entries[index] = replacement;
        MarkChanged();
    }

    /// <summary>These are the open requests now.</summary>
    public void UpdateHeartRequests(List<heartClass> openRequests)
    {
        if (!HasLoadedHeartRequests) MarkChanged();
        HasLoadedHeartRequests = true;
        var knownRequests = entries.OfType<heartClass>().ToList();
        foreach (var request in knownRequests) ReplaceHeartRequest(request, openRequests.Find(request.IsSameRequest));
        foreach (var request in openRequests.Where(request => !knownRequests.Exists(request.IsSameRequest))) Add(request);
    }
}
