namespace Tarnvik.Engine;

/// <summary>
/// An event that calls its listeners in the order in which they were added. If one throws, the exception is logged and the others are
/// still called. A listener that is added or removed during a call takes effect from the next one.
/// </summary>
public sealed class Signal
{
    private Action[] listeners = [];

    public int ListenerCount => listeners.Length;

    public void Add(Action? listener)
    {
        if (listener != null) listeners = [.. listeners, listener];
    }

    public void Remove(Action? listener) => listeners = Listeners.Without(listeners, listener);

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

    public void Remove(Action<T>? listener) => listeners = Listeners.Without(listeners, listener);

    public void Raise(T value)
    {
        foreach (var listener in listeners) SafeCall.Run(listener, value);
    }
}

internal static class Listeners
{
    public static T[] Without<T>(T[] all, T? gone) where T : Delegate
    {
        var at = Array.LastIndexOf(all, gone!);
        return at < 0 ? all : [.. all[..at], .. all[(at + 1)..]];
    }
}
