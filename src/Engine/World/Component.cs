using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Implemented by components that need a call in every frame. The first call comes after <c>OnStart</c>.</summary>
public interface IUpdate
{
    void Update();
}

/// <summary>
/// Implemented by components that need a call in every frame after all updates, coroutines and tweens. Only coroutines that wait for
/// <see cref="Wait.EndOfFrame"/> run later.
/// </summary>
public interface ILateUpdate
{
    void LateUpdate();
}

/// <summary>Adds behaviour to a scene object. If an overridden method throws an exception, the exception is logged and the game continues.</summary>
public abstract class Component : Entity
{
    private bool enabled = true;
    private bool isCreated;
    private bool isActive;

    public SceneObject Object { get; private set; } = null!;

    /// <summary>Whether the component itself is switched on. <see cref="IsActive"/> also considers its object.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            UpdateActiveState();
        }
    }

    /// <summary>True while the component is enabled and its object is active in the scene.</summary>
    public bool IsActive => isActive;

    public bool HasStarted { get; private set; }

    // ---- methods to override

    /// <summary>Called as soon as the object is in the scene.</summary>
    protected virtual void OnCreated() { }
    /// <summary>Called whenever <see cref="IsActive"/> becomes true.</summary>
    protected virtual void OnEnabled() { }
    /// <summary>Called once, before the first update, when all objects of a newly loaded scene exist.</summary>
    protected virtual void OnStart() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }

    /// <summary>Called with true when the app window is minimised, and with false when it is restored.</summary>
    protected internal virtual void OnPause(bool paused) { }

    protected internal virtual void OnFocus(bool focused) { }

    protected internal virtual void OnQuit() { }

    // ---- shortcuts

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>
    /// Starts a coroutine, which is stopped when the object becomes inactive or the component is destroyed. Returns null if the object is inactive.
    /// </summary>
    public Coroutine? RunCoroutine(IEnumerator steps) => World.Current.Coroutines.Start(this, steps);

    public void StopCoroutine(Coroutine? coroutine) => coroutine?.Stop();

    public void StopCoroutines() => World.Current.Coroutines.StopAllOwnedBy(this);

    /// <summary>Calls an action after the given game time, unless the component is destroyed or the returned tween is cancelled first.</summary>
    public Tween CallAfter(float seconds, Action action) => World.Current.Tweens.CallAfter(seconds, action, owner: this);

    public void Destroy()
    {
        if (IsDestroyed) return;
        var inScene = Object.IsInScene;
        Object.Remove(this);
        MarkDestroyed();
        if (inScene) World.Current.Scenes.QueueDestroyedEntity(this);
    }

    // ---- lifecycle

    internal void SetObject(SceneObject sceneObject) => Object = sceneObject;

    internal void InvokeOnCreated()
    {
        if (isCreated || IsDestroyed) return;
        isCreated = true;
        SafeCall.Run(static component => component.OnCreated(), this);
    }

    internal void UpdateActiveState()
    {
        var isNowActive = isCreated && enabled && Object.IsActiveInHierarchy && !IsDestroyed;
        if (isNowActive == isActive) return;
        isActive = isNowActive;
        if (isNowActive)
        {
            World.Current.Scenes.Register(this);
            SafeCall.Run(static component => component.OnEnabled(), this);
            return;
        }
        World.Current.Scenes.Unregister(this);
        SafeCall.Run(static component => component.OnDisabled(), this);
    }

    internal void InvokeOnStart()
    {
        HasStarted = true;
        SafeCall.Run(static component => component.OnStart(), this);
    }

    internal void MarkDestroyed()
    {
        if (IsDestroyed) return;
        enabled = false;
        UpdateActiveState();
        World.Current.Coroutines.StopAllOwnedBy(this);
        IsDestroyed = true;
    }

    internal void InvokeOnDestroyed()
    {
        if (!isCreated) return;
        isCreated = false;
        SafeCall.Run(static component => component.OnDestroyed(), this);
    }
}
