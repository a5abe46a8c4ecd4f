namespace Tarnvik.Engine;

/// <summary>Calls all active components that implement an interface such as <see cref="IUpdate"/>. Components of older objects are called first.</summary>
internal sealed class ComponentCallList<T> where T : class
{
    private const int InitialCapacity = 256;

    private readonly List<Component> activeComponents = new(InitialCapacity);

    /// <summary>The copy of <see cref="activeComponents"/> that is looped over, so that components can be added or removed meanwhile.</summary>
    private readonly List<Component> componentsToCall = new(InitialCapacity);

    private bool needsSort;
    private bool hasComponentListChanged;

    public void Add(Component component)
    {
        if (activeComponents.Contains(component)) return;
        needsSort |= activeComponents.Count > 0 && CompareAge(activeComponents[^1], component) > 0;
        activeComponents.Add(component);
        hasComponentListChanged = true;
    }

    public void Remove(Component component) => hasComponentListChanged |= activeComponents.Remove(component);

    public void CallAll(Action<T> method)
    {
        if (hasComponentListChanged)
        {
            if (needsSort) activeComponents.Sort(CompareAge);
            needsSort = false;
            componentsToCall.Clear();
            componentsToCall.AddRange(activeComponents);
            hasComponentListChanged = false;
        }
        foreach (var component in componentsToCall)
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
