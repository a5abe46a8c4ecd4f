/*
 * Adding or removing a listener replaces the array instead of changing it, so a raise already
 * under way still goes through the listeners it began with.
 */
namespace Tarnvik.Engine;

/// <summary>An event that calls its listeners in the order in which they were added, even if one of them throws.</summary>
public sealed class Signal
{
    private Action[] listeners = [];

    public int ListenerCount => listeners.Length;

    public void Add(Action? listener)
    {
        // There is no check for duplicates: a listener added twice runs twice per raise.
        if (listener != null) listeners = [.. listeners, listener];
    }

    public void Remove(Action? listener) => listeners = ListenerArray.RemoveListener(listeners, listener);

    public void Raise()
    {
        foreach (var listener in listeners) SafeCall.Run(listener);
    }
}

/// <inheritdoc cref="Signal"/>
public sealed class Signal<T>
{
    private Action<T>[] listeners = [];

    public int ListenerCount => listeners.Length;

    public void Add(Action<T>? listener)
    {
        if (listener != null) listeners = [.. listeners, listener];
    }

    public void Remove(Action<T>? listener) => listeners = ListenerArray.RemoveListener(listeners, listener);

    public void Raise(T value)
    {
        foreach (var listener in listeners) SafeCall.Run(listener, value);
    }
}

internal static class ListenerArray
{
    public static T[] RemoveListener<T>(T[] listeners, T? listener) where T : Delegate
    {
        // Delegates are equal if target and method match, so the caller needn't keep the same
        // instance.
        var index = Array.LastIndexOf(listeners, listener!);
        // Removing A from [A, B, A] finds index 2 and leaves [A, B].
        return index < 0 ? listeners : [.. listeners[..index], .. listeners[(index + 1)..]];
    }
}
