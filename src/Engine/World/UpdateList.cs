namespace Tarnvik.Engine;

/// <summary>Calls the active components that implement an interface such as <see cref="IUpdate"/>, those of the oldest object first.</summary>
internal sealed class UpdateList<T> where T : class
{
    private const int InitialCapacity = 256;

    private readonly List<Component> members = new(InitialCapacity);

    /// <summary>The copy of <see cref="members"/> that is looped over, so that components can be added or removed meanwhile.</summary>
    private readonly List<Component> running = new(InitialCapacity);

    private bool unsorted;
    private bool stale;

    public void Add(Component component)
    {
        if (members.Contains(component)) return;
        unsorted |= members.Count > 0 && Compare(members[^1], component) > 0;
        members.Add(component);
        stale = true;
    }

    public void Remove(Component component) => stale |= members.Remove(component);

    public void Call(Action<T> hook)
    {
        if (stale)
        {
            if (unsorted) members.Sort(Compare);
            unsorted = false;
            running.Clear();
            running.AddRange(members);
            stale = false;
        }
        foreach (var component in running)
        {
            if (component.IsActive) SafeCall.Run(hook, (T)(object)component);
        }
    }

    private static int Compare(Component a, Component b)
    {
        var objects = a.Object.Id.CompareTo(b.Object.Id);
        return objects != 0 ? objects : a.Id.CompareTo(b.Id);
    }
}
