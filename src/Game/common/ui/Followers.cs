namespace Tarnvik.Common;

/// <summary>Lets what a view shows follow what it is about, frame by frame.</summary>
internal sealed class EachFrame(Action follow) : Component, IUpdate
{
    protected override void OnEnabled() => follow();

    public void Update() => follow();
}

/// <summary>Asks in every frame, and tells when the answer is new.</summary>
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

/// <summary>Tells a view that it is shown or hidden.</summary>
internal sealed class VisibilityEvents : Component
{
    public Action? Opened { get; init; }
    public Action? Closed { get; init; }

    protected override void OnEnabled() => Opened?.Invoke();

    protected override void OnDisabled() => Closed?.Invoke();
}

/// <summary>What it stands on is gone once it has been closed or switched off.</summary>
internal sealed class DestroyWhenDisabled : Component
{
    // Not while its parts are still being told that they are off.
    protected override void OnDisabled() => World.Current.Tweens.CallAfter(0, Object.Destroy, Object).InRealTime();
}
