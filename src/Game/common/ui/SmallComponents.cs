namespace Tarnvik.Common;

internal sealed class FrameAction(Action action) : Component, IUpdate
{
    protected override void OnEnabled() => action();

    public void Update() => action();
}

/// <summary>Keeps part of a view up to date with a value that raises no event when it changes.</summary>
internal sealed class ValueWatcher<T>(Func<T> readValue, Action<T> onChanged) : Component, ILateUpdate
{
    private T? lastValue;

    protected override void OnEnabled() => onChanged(lastValue = readValue());

    public void LateUpdate()
    {
        var value = readValue();
        if (!EqualityComparer<T>.Default.Equals(value, lastValue)) onChanged(lastValue = value);
    }
}

internal sealed class VisibilityEvents : Component
{
    public Action? Opened { get; init; }
    public Action? Closed { get; init; }

    protected override void OnEnabled() => Opened?.Invoke();

    protected override void OnDisabled() => Closed?.Invoke();
}

internal sealed class DestroyWhenDisabled : Component
{
    // Destroy the object a moment later, because its children are still being deactivated at this point.
    protected override void OnDisabled() => World.Current.Tweens.CallAfter(0, Object.Destroy, Object).UseRealTime();
}
