namespace Tarnvik.Engine;

/// <summary>
/// A named node of the scene: a place, an active flag, components and children.
/// Trees are built detached, written the way they look, and come to life when they enter the scene
/// (<see cref="Scenes.Add"/>, or a parent that is in it).
/// </summary>
public partial class SceneObject : Entity
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children
    {
        get => children;
        init
        {
            foreach (var child in value) child.SetParent(this, keepPlace: false);
        }
    }

    public IReadOnlyList<Component> Components
    {
        get => components;
        init
        {
            foreach (var component in value) Add(component);
        }
    }

    // ---- tree

    /// <summary>Moves the object below another. What is put on something destroyed goes with it.</summary>
    public void SetParent(SceneObject parent, bool keepPlace = true)
    {
        if (parent == Parent || IsDestroyed) return;
        if (parent.IsDestroyed)
        {
            Destroy();
            return;
        }
        keepPlace &= HasPosition;
        var (place, turn, size) = keepPlace ? (WorldPosition, WorldRotation, WorldScale) : default;
        var left = Parent;
        left?.children.Remove(this);
        Parent = parent;
        parent.children.Add(this);
        isWorldMatrixValid = true;
        InvalidateWorldMatrix();
        left?.OnTreeChanged();
        InvalidateLayout();
        OnTreeChanged();
        if (keepPlace) SetWorldTransform(place, turn, size);
        parent.OnTreeChanged();
        if (parent.InScene && !InScene) EnterScene();
        else RefreshActivity(parent.ActiveInHierarchy);
    }

    /// <summary>Places a child below this object as it stands and returns it.</summary>
    public SceneObject Add(SceneObject child)
    {
        child.SetParent(this, keepPlace: false);
        return child;
    }

    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null) return;
            var list = Parent.children;
            list.Remove(this);
            list.Insert(Math.Clamp(value, 0, list.Count), this);
            OnTreeChanged();
        }
    }

    /// <summary>A child by name, or further down by a path with "/". Hidden ones are found too.</summary>
    public SceneObject? Find(string path)
    {
        var node = this;
        foreach (var name in path.Split('/'))
        {
            node = node.children.Find(child => child.Name == name);
            if (node == null) return null;
        }
        return node;
    }

    /// <summary>The object and all below it, parents before children.</summary>
    public IEnumerable<SceneObject> SelfAndDescendants()
    {
        yield return this;
        foreach (var child in children.ToArray())
        {
            foreach (var below in child.SelfAndDescendants()) yield return below;
        }
    }

    /// <summary>The layout of the interface elements below has to be found anew.</summary>
    internal virtual void InvalidateLayout()
    {
        foreach (var child in children) child.InvalidateLayout();
    }

    /// <summary>Told when children or the parent changed.</summary>
    private protected virtual void OnTreeChanged()
    {
    }

    // ---- components

    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(T component) where T : Component
    {
        components.Add(component);
        component.Attach(this);
        if (IsDestroyed) component.MarkDestroyed();
        if (!InScene) return component;
        component.Create();
        component.Refresh();
        return component;
    }

    /// <summary>The first component of this type (a class or an interface), or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found) return found;
        }
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public T? GetInParents<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node.Get<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>The first of this type on the object or below it, hidden ones included.</summary>
    public T? GetInChildren<T>() where T : class
    {
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
        {
            if (child.GetInChildren<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>All of this type on the object and below it, hidden ones included.</summary>
    public List<T> GetAllInChildren<T>() where T : class
    {
        var found = new List<T>();
        CollectComponents(found);
        return found;
    }

    internal void CollectComponents<T>(List<T> found) where T : class
    {
        foreach (var component in components)
        {
            if (component is T one) found.Add(one);
        }
        foreach (var child in children) child.CollectComponents(found);
    }

    internal void Remove(Component component) => components.Remove(component);

    public override string ToString() => Parent == null ? Name : $"{Parent}/{Name}";
}
