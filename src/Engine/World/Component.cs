using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Called in every frame, after the component's start.</summary>
public interface IUpdate
{
    void Update();
}

/// <summary>Called in every frame after all updates, routines and tweens.</summary>
public interface ILateUpdate
{
    void LateUpdate();
}

/// <summary>
/// What a scene object can do. Created and enabled at once when its object enters the scene; started before its first
/// update, when its object is first active and everything of a freshly loaded scene has been created.
/// A component that is off never starts. An error in a hook is logged and stops nothing else.
/// </summary>
public abstract class Component : Entity
{
    private bool enabled = true;
    private bool created;
    private bool isActive;

    public SceneObject Object { get; private set; } = null!;

    /// <summary>The component's own switch.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            Refresh();
        }
    }

    /// <summary>Switched on, on an active object.</summary>
    public bool IsActive => isActive;

    public bool HasStarted { get; private set; }

    // ---- hooks

    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnStart() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }

    /// <summary>The window was minimised (true) or is back.</summary>
    protected internal virtual void OnPause(bool paused) { }

    /// <summary>The window has the focus (true) or lost it.</summary>
    protected internal virtual void OnFocus(bool focused) { }

    protected internal virtual void OnQuit() { }

    // ---- short ways

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Runs a resumable method; its first stretch runs inside this call. It ends with the object's activity.</summary>
    public Coroutine? RunCoroutine(IEnumerator steps) => World.Current.Coroutines.Start(this, steps);

    public void Stop(Coroutine? routine) => routine?.Stop();

    /// <summary>Stops every routine that this component started.</summary>
    public void StopCoroutines() => World.Current.Coroutines.StopAll(this);

    /// <summary>Calls back after some game time unless the component is destroyed or the call cancelled.</summary>
    public Tween CallAfter(float seconds, Action action) => World.Current.Tweens.CallAfter(seconds, action, owner: this);

    public void Destroy()
    {
        if (IsDestroyed) return;
        var inScene = Object.InScene;
        Object.Remove(this);
        MarkDestroyed();
        if (inScene) World.Current.Scenes.QueueDestroyed(this);
    }

    // ---- life

    internal void Attach(SceneObject to) => Object = to;

    internal void Create()
    {
        if (created || IsDestroyed) return;
        created = true;
        SafeCall.Run(static one => one.OnCreated(), this);
    }

    internal void Refresh()
    {
        var now = created && enabled && Object.ActiveInHierarchy && !IsDestroyed;
        if (now == isActive) return;
        isActive = now;
        if (now)
        {
            World.Current.Scenes.Register(this);
            SafeCall.Run(static one => one.OnEnabled(), this);
            return;
        }
        World.Current.Scenes.Unregister(this);
        SafeCall.Run(static one => one.OnDisabled(), this);
    }

    internal void Begin()
    {
        HasStarted = true;
        SafeCall.Run(static one => one.OnStart(), this);
    }

    internal void MarkDestroyed()
    {
        if (IsDestroyed) return;
        enabled = false;
        Refresh();
        World.Current.Coroutines.StopAll(this);
        IsDestroyed = true;
    }

    internal void NotifyDestroyed()
    {
        if (!created) return;
        created = false;
        SafeCall.Run(static one => one.OnDestroyed(), this);
    }
}
