namespace Tarnvik.Engine;

public partial class SceneObject
{
    private bool active = true;

    /// <summary>True from the moment when the object is added to the scene until it is destroyed.</summary>
    public bool IsInScene { get; private set; }

    /// <summary>Whether the object itself is switched on. <see cref="IsActiveInHierarchy"/> also considers its parents.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed) return;
            active = value;
            UpdateActiveState(Parent == null || Parent.IsActiveInHierarchy);
        }
    }

    public bool IsActiveInHierarchy { get; private set; }

    internal void EnterScene()
    {
        CreateComponents();
        UpdateActiveState(Parent == null || Parent.IsActiveInHierarchy);
    }

    private void CreateComponents()
    {
        if (IsDestroyed) return;
        IsInScene = true;
        foreach (var component in components.ToArray()) component.InvokeOnCreated();
        foreach (var child in children.ToArray())
        {
            if (!child.IsInScene) child.CreateComponents();
        }
    }

    private void UpdateActiveState(bool isParentActive)
    {
        var isNowActive = IsInScene && active && isParentActive && !IsDestroyed;
        if (isNowActive == IsActiveInHierarchy) return;
        IsActiveInHierarchy = isNowActive;
        OnActiveStateChanged();
        using var componentsSnapshot = new ListSnapshot<Component>(components);
        foreach (var component in componentsSnapshot.Items)
        {
            // If OnEnabled or OnDisabled of a component has activated or deactivated the object again, stop here. That nested change has already updated all
            // components.
            if (IsActiveInHierarchy != isNowActive) return;
            if (!isNowActive) World.Current.Coroutines.StopAllOwnedBy(component);
            component.UpdateActiveState();
        }
        using var childrenSnapshot = new ListSnapshot<SceneObject>(children);
        foreach (var child in childrenSnapshot.Items)
        {
            if (IsActiveInHierarchy != isNowActive) return;
            child.UpdateActiveState(isNowActive);
        }
    }

    private protected virtual void OnActiveStateChanged()
    {
    }

    /// <summary>Removes the object and its descendants. <c>Exists()</c> is false at once, but <c>OnDestroyed</c> runs at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        var (parent, inScene) = (Parent, IsInScene);
        MarkDestroyed();
        parent?.children.Remove(this);
        parent?.OnHierarchyChanged();
        if (inScene) World.Current.Scenes.QueueDestroyedEntity(this);
    }

    public void Destroy(float afterSeconds)
    {
        if (afterSeconds <= 0) Destroy();
        else World.Current.Tweens.CallAfter(afterSeconds, Destroy, owner: this);
    }

    private void MarkDestroyed()
    {
        if (IsDestroyed) return;
        UpdateActiveState(false);
        IsDestroyed = true;
        IsInScene = false;
        foreach (var component in components.ToArray()) component.MarkDestroyed();
        foreach (var child in children.ToArray()) child.MarkDestroyed();
    }

    internal void InvokeOnDestroyed()
    {
        // Don't use foreach here, because OnDestroyed may still add components.
        for (var i = 0; i < components.Count; i++) components[i].InvokeOnDestroyed();
        for (var i = 0; i < children.Count; i++) children[i].InvokeOnDestroyed();
    }
}
