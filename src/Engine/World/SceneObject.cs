using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// A named node of the scene: a place, an active flag, components and children.
/// Trees are built detached, written the way they look, and come to life when they enter the scene
/// (<see cref="Scenes.Add"/>, or a parent that is in it).
/// </summary>
public class SceneObject : Entity
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private bool active = true;
    private Vector2 position;
    private Vector2 scale = Vector2.One;
    private float rotation;
    private Matrix3x2 toWorld = Matrix3x2.Identity;
    private bool placed;

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public SceneObject? Parent { get; private set; }

    /// <summary>True from entering the scene until destruction.</summary>
    public bool InScene { get; private set; }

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

    // ---- activity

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

    // ---- place

    /// <summary>Place relative to the parent, y up.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            if (position == value) return;
            position = value;
            Displace();
        }
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => rotation;
        set
        {
            if (rotation == value) return;
            rotation = value;
            Displace();
        }
    }

    public Vector2 Scale
    {
        get => scale;
        set
        {
            if (scale == value) return;
            scale = value;
            Displace();
        }
    }

    /// <summary>From the object's own coordinates to those of the world.</summary>
    public Matrix3x2 ToWorld
    {
        get
        {
            if (placed) return toWorld;
            toWorld = FindToWorld();
            placed = true;
            return toWorld;
        }
    }

    /// <summary>Where the object's origin lies in its parent.</summary>
    private protected virtual Vector2 PlaceInParent => position;

    /// <summary>False for what has no place of its own yet that could be kept.</summary>
    private protected virtual bool HasPlace => true;

    private protected virtual Matrix3x2 FindToWorld()
    {
        var found = Matrix3x2.CreateScale(scale);
        if (rotation != 0) found *= Matrix3x2.CreateRotation(rotation * (MathF.PI / 180));
        found.Translation = PlaceInParent;
        return Parent == null ? found : found * Parent.ToWorld;
    }

    public virtual Vector2 WorldPosition
    {
        get => ToWorld.Translation;
        set => Position = Parent == null ? value : Parent.ToLocal(value);
    }

    public float WorldRotation => rotation + (Parent?.WorldRotation ?? 0);
    public Vector2 WorldScale => scale * (Parent?.WorldScale ?? Vector2.One);

    public Vector2 ToWorldPoint(Vector2 local) => Vector2.Transform(local, ToWorld);

    /// <summary>A world point in the object's own coordinates; the origin when the object is scaled to nothing.</summary>
    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(ToWorld, out var inverse) ? Vector2.Transform(world, inverse) : Vector2.Zero;

    private protected void Displace()
    {
        if (!placed) return;
        placed = false;
        foreach (var child in children) child.Displace();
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
        keepPlace &= HasPlace;
        var (place, turn, size) = keepPlace ? (WorldPosition, WorldRotation, WorldScale) : default;
        var left = Parent;
        left?.children.Remove(this);
        Parent = parent;
        parent.children.Add(this);
        placed = true;
        Displace();
        left?.OnTreeChanged();
        Unsettle();
        OnTreeChanged();
        if (keepPlace)
        {
            WorldPosition = place;
            Rotation = turn - parent.WorldRotation;
            var outer = parent.WorldScale;
            Scale = new Vector2(outer.X == 0 ? size.X : size.X / outer.X, outer.Y == 0 ? size.Y : size.Y / outer.Y);
        }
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
    public IEnumerable<SceneObject> Tree()
    {
        yield return this;
        foreach (var child in children.ToArray())
        {
            foreach (var below in child.Tree()) yield return below;
        }
    }

    /// <summary>The layout of the interface elements below has to be found anew.</summary>
    internal virtual void Unsettle()
    {
        foreach (var child in children) child.Unsettle();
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
        Collect(found);
        return found;
    }

    internal void Collect<T>(List<T> found) where T : class
    {
        foreach (var component in components)
        {
            if (component is T one) found.Add(one);
        }
        foreach (var child in children) child.Collect(found);
    }

    // ---- life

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
            if (!now) World.Current.Routines.StopAll(component);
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
        if (inScene) World.Current.Scenes.Bury(this);
    }

    public void Destroy(float afterSeconds)
    {
        if (afterSeconds <= 0) Destroy();
        else World.Current.Tweens.After(afterSeconds, Destroy, owner: this);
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

    internal void Bury()
    {
        // By number, because hooks may still add to what they bury.
        for (var i = 0; i < components.Count; i++) components[i].Bury();
        for (var i = 0; i < children.Count; i++) children[i].Bury();
    }

    internal void Remove(Component component) => components.Remove(component);

    public override string ToString() => Parent == null ? Name : $"{Parent}/{Name}";
}
