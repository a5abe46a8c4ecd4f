namespace Tarnvik.Social;

/// <summary>All that stands in the chat, in the order of its coming.</summary>
public sealed class ChatFeed
{
    private readonly List<ChatEntry> entries = [];
    private int history;

    public IReadOnlyList<ChatEntry> Entries => entries;

    /// <summary>It has been heard who asks for something. Until then nobody can say that the chat is empty.</summary>
    public bool KnowsRequests { get; private set; }

    /// <summary>Grows whenever the rows have to be drawn anew.</summary>
    public int Revision { get; private set; }

    public void Touch() => Revision++;

    public void Add(ChatEntry entry)
    {
        entries.Add(entry);
        Touch();
    }

    /// <summary>Before what the player has written or asked for while it was on its way.</summary>
    public void AddHistory(MsgClass message)
    {
        entries.Insert(history++, message);
        Touch();
    }

    public void Clear()
    {
        entries.Clear();
        history = 0;
        KnowsRequests = false;
        Touch();
    }

    /// <summary>A request keeps its place, or is gone.</summary>
    public void Replace(heartClass request, heartClass? by)
    {
        var at = entries.FindIndex(entry => entry is heartClass other && other.Is(request));
        if (at < 0 || entries[at] == by) return;
        if (by == null) entries.RemoveAt(at);
        else entries[at] = by;
        Touch();
    }

    /// <summary>These are the open requests now.</summary>
    public void SetRequests(List<heartClass> open)
    {
        if (!KnowsRequests) Touch();
        KnowsRequests = true;
        var known = entries.OfType<heartClass>().ToList();
        foreach (var request in known) Replace(request, open.Find(request.Is));
        foreach (var request in open.Where(request => !known.Exists(request.Is))) Add(request);
    }
}
