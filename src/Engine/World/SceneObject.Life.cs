namespace Tarnvik.Engine;

public partial class SceneObject
{
    private bool active = true;

    /// <summary>True from entering the scene until destruction.</summary>
    public bool InScene { get; private set; }

    /// <summary>The object's own flag; what counts is <see cref="ActiveInHierarchy"/>.</summary>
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
            // A hook may switch this object again; then all the rest has been told already.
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
    /// The object and all below it read as missing from now on, are switched off and leave the tree;
    /// their destroyed hooks run at the end of the frame.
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
        // By number, because hooks may still add to what they bury.
        for (var i = 0; i < components.Count; i++) components[i].NotifyDestroyed();
        for (var i = 0; i < children.Count; i++) children[i].NotifyDestroyed();
    }
}
