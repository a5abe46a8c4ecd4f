namespace Tarnvik.Engine;

/// <summary>Calls all active components that implement an interface such as <see cref="IUpdate"/>. Components of older objects are called first.</summary>
internal sealed class ActiveComponentList<T> where T : class
{
    private const int InitialCapacity = 256;

    private readonly List<Component> activeComponents = new(InitialCapacity);

    /// <summary>A copy of <see cref="activeComponents"/> for the update loop, so that components can be added or removed during the loop.</summary>
    private readonly List<Component> activeComponentsCopy = new(InitialCapacity);

    private bool needsSortByAge;
    private bool isCopyOutdated;

    public void Add(Component component)
    {
        if (activeComponents.Contains(component)) return;
        needsSortByAge |= activeComponents.Count > 0 && CompareAge(activeComponents[^1], component) > 0;
        activeComponents.Add(component);
        isCopyOutdated = true;
    }

    public void Remove(Component component) => isCopyOutdated |= activeComponents.Remove(component);

    public void CallOnEachComponent(Action<T> method)
    {
        if (isCopyOutdated)
        {
            if (needsSortByAge) activeComponents.Sort(CompareAge);
            needsSortByAge = false;
            activeComponentsCopy.Clear();
            activeComponentsCopy.AddRange(activeComponents);
            isCopyOutdated = false;
        }
        foreach (var component in activeComponentsCopy)
        {
            if (component.IsActive) SafeCall.Run(method, (T)(object)component);
        }
    }

    private static int CompareAge(Component a, Component b)
    {
        var objectOrder = a.Object.Id.CompareTo(b.Object.Id);
        return objectOrder != 0 ? objectOrder : a.Id.CompareTo(b.Id);
    }
}
