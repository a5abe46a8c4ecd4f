namespace Tarnvik.Engine;

/// <summary>A node of the scene tree, with a position, components and children. Components stay inactive until their object is in the scene.</summary>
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
            foreach (var child in value) child.SetParent(this, keepWorldTransform: false);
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

    /// <summary>Moves the object to another parent. If that parent has been destroyed, the object is destroyed, too.</summary>
    /// <param name="keepWorldTransform">Keeps the position, rotation and scale in the world, instead of those relative to the parent.</param>
    public void SetParent(SceneObject parent, bool keepWorldTransform = true)
    {
        if (parent == Parent || IsDestroyed) return;
        if (parent.IsDestroyed)
        {
            Destroy();
            return;
        }
        keepWorldTransform &= HasWorldPosition;
        var (worldPosition, worldRotation, worldScale) = keepWorldTransform ? (WorldPosition, WorldRotation, WorldScale) : default;
        var oldParent = Parent;
        oldParent?.children.Remove(this);
        Parent = parent;
        parent.children.Add(this);
        isWorldMatrixValid = true;
        InvalidateWorldMatrix();
        oldParent?.OnHierarchyChanged();
        InvalidateLayout();
        OnHierarchyChanged();
        if (keepWorldTransform) SetWorldTransform(worldPosition, worldRotation, worldScale);
        parent.OnHierarchyChanged();
        if (parent.IsInScene && !IsInScene) EnterScene();
        else UpdateActiveState(parent.IsActiveInHierarchy);
    }

    public SceneObject Add(SceneObject child)
    {
        child.SetParent(this, keepWorldTransform: false);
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
            OnHierarchyChanged();
        }
    }

    /// <summary>Finds a child by name, or a deeper descendant by a path such as "row/button". Includes inactive objects.</summary>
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

    /// <summary>Returns parents before their children.</summary>
    public IEnumerable<SceneObject> GetSelfAndDescendants()
    {
        yield return this;
        foreach (var child in children.ToArray())
        {
            foreach (var descendant in child.GetSelfAndDescendants()) yield return descendant;
        }
    }

    /// <summary>Marks the layout of this object and its descendants as outdated. Only interface elements have a layout.</summary>
    internal virtual void InvalidateLayout()
    {
        foreach (var child in children) child.InvalidateLayout();
    }

    private protected virtual void OnHierarchyChanged()
    {
    }

    // ---- components

    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(T component) where T : Component
    {
        components.Add(component);
        component.SetObject(this);
        if (IsDestroyed) component.MarkDestroyed();
        if (!IsInScene) return component;
        component.InvokeOnCreated();
        component.UpdateActiveState();
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T match) return match;
        }
        return null;
    }

    public T GetOrAddComponent<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public T? FindComponentInSelfOrAncestors<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node.Get<T>() is { } component) return component;
        }
        return null;
    }

    /// <summary>Returns the first component of this type on the object or a descendant, including inactive ones. Null if there is none.</summary>
    public T? FindComponentInSelfOrDescendants<T>() where T : class
    {
        if (Get<T>() is { } ownComponent) return ownComponent;
        foreach (var child in children)
        {
            if (child.FindComponentInSelfOrDescendants<T>() is { } descendantComponent) return descendantComponent;
        }
        return null;
    }

    /// <summary>Returns all components of this type on the object and its descendants, including inactive ones.</summary>
    public List<T> GetAllComponents<T>() where T : class
    {
        var results = new List<T>();
        CollectComponents(results);
        return results;
    }

    internal void CollectComponents<T>(List<T> results) where T : class
    {
        foreach (var component in components)
        {
            if (component is T element) results.Add(element);
        }
        foreach (var child in children) child.CollectComponents(results);
    }

    internal void Remove(Component component) => components.Remove(component);

    public override string ToString() => Parent == null ? Name : $"{Parent}/{Name}";
}
