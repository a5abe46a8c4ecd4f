namespace Tarnvik.Social;

/// <summary>Tells a view that it is shown, shows, or is hidden.</summary>
internal sealed class Watch : Component, IUpdate
{
    public Action? Opened { get; init; }
    public Action? EachFrame { get; init; }
    public Action? Closed { get; init; }

    public void Update() => EachFrame?.Invoke();

    protected override void OnEnabled() => Opened?.Invoke();

    protected override void OnDisabled() => Closed?.Invoke();
}
