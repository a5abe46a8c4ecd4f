namespace Tarnvik.Common;

/// <summary>Keeps a view up to date by running an action in every frame.</summary>
internal sealed class EachFrame(Action follow) : Component, IUpdate
{
    protected override void OnEnabled() => follow();

    public void Update() => follow();
}

/// <summary>Reads a value in every frame and reports it when it has changed.</summary>
internal sealed class ValueWatcher<T>(Func<T> ask, Action<T> show) : Component, ILateUpdate
{
    private T? lastValue;

    protected override void OnEnabled() => show(lastValue = ask());

    public void LateUpdate()
    {
        var now = ask();
        if (!EqualityComparer<T>.Default.Equals(now, lastValue)) show(lastValue = now);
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
    // Delayed, because the object's children are still being deactivated at this point.
    protected override void OnDisabled() => World.Current.Tweens.CallAfter(0, Object.Destroy, Object).InRealTime();
}
