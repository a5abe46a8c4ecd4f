namespace Tarnvik.Engine;

public partial class SceneObject
{
    private bool active = true;

    /// <summary>True from entering the scene until destruction.</summary>
    public bool InScene { get; private set; }

    /// <summary>The object's own switch. <see cref="ActiveInHierarchy"/> also depends on its parents.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed) return;
            active = value;
            RefreshActivity(Parent == null || Parent.ActiveInHierarchy);
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    internal void EnterScene()
    {
        Create();
        RefreshActivity(Parent == null || Parent.ActiveInHierarchy);
    }

    private void Create()
    {
        if (IsDestroyed) return;
        InScene = true;
        foreach (var component in components.ToArray()) component.Create();
        foreach (var child in children.ToArray())
        {
            if (!child.InScene) child.Create();
        }
    }

    private void RefreshActivity(bool parentActive)
    {
        var now = InScene && active && parentActive && !IsDestroyed;
        if (now == ActiveInHierarchy) return;
        ActiveInHierarchy = now;
        OnActivityChanged();
        using var ownParts = new Snapshot<Component>(components);
        foreach (var component in ownParts.Items)
        {
            // OnEnabled or OnDisabled may have changed the object's activity again. The other components have then already been refreshed.
            if (ActiveInHierarchy != now) return;
            if (!now) World.Current.Coroutines.StopAll(component);
            component.Refresh();
        }
        using var below = new Snapshot<SceneObject>(children);
        foreach (var child in below.Items)
        {
            if (ActiveInHierarchy != now) return;
            child.RefreshActivity(now);
        }
    }

    private protected virtual void OnActivityChanged()
    {
    }

    /// <summary>
    /// Deactivates the object and its descendants and removes them from the scene. <c>Exists()</c> is false for them from now on.
    /// The <c>OnDestroyed</c> methods of their components run at the end of the frame.
    /// </summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        var (parent, inScene) = (Parent, InScene);
        MarkDestroyed();
        parent?.children.Remove(this);
        parent?.OnTreeChanged();
        if (inScene) World.Current.Scenes.QueueDestroyed(this);
    }

    public void Destroy(float afterSeconds)
    {
        if (afterSeconds <= 0) Destroy();
        else World.Current.Tweens.CallAfter(afterSeconds, Destroy, owner: this);
    }

    private void MarkDestroyed()
    {
        if (IsDestroyed) return;
        RefreshActivity(false);
        IsDestroyed = true;
        InScene = false;
        foreach (var component in components.ToArray()) component.MarkDestroyed();
        foreach (var child in children.ToArray()) child.MarkDestroyed();
    }

    internal void NotifyDestroyed()
    {
        // No foreach: OnDestroyed may still add components or children.
        for (var i = 0; i < components.Count; i++) components[i].NotifyDestroyed();
        for (var i = 0; i < children.Count; i++) children[i].NotifyDestroyed();
    }
}
