namespace Tarnvik.Engine;

/// <summary>Defines and loads the game's scenes, and holds all objects of the loaded one.</summary>
public sealed class Scenes
{
    private sealed record Definition(int Index, string Name, Action<SceneObject> Build);

    private readonly World world;
    private readonly Dictionary<int, Definition> definitions = [];
    private readonly List<Component> notStarted = [];
    private readonly List<Entity> destroyed = [];
    private Definition? requested;
    private Definition? loaded;
    private bool loading;

    internal Scenes(World world)
    {
        this.world = world;
        PersistentRoot = NewRoot("lasting");
        Root = NewRoot("scene");
    }

    /// <summary>Parent of all objects that are destroyed when another scene is loaded.</summary>
    public SceneObject Root { get; private set; }

    /// <summary>Parent of all objects that stay when another scene is loaded.</summary>
    public SceneObject PersistentRoot { get; }

    public int ActiveIndex => loaded?.Index ?? -1;
    public string ActiveName => loaded?.Name ?? "";

    /// <summary>Raised when a scene has been built, before <c>OnStart</c> runs for its components.</summary>
    public Signal Loaded { get; } = new();

    internal UpdateList<IUpdate> Updates { get; } = new();
    internal UpdateList<ILateUpdate> LateUpdates { get; } = new();
    internal RenderList Renderers { get; } = new();
    internal CameraList Cameras { get; } = new();
    internal List<Mask> Masks { get; } = [];

    public void Define(int index, string name, Action<SceneObject> build) => definitions[index] = new Definition(index, name, build);

    /// <summary>
    /// Loads a scene at the end of the current frame, or at once if no frame is running. If another scene is just being loaded, this one
    /// replaces it right afterwards.
    /// </summary>
    public void Load(int index)
    {
        requested = definitions[index];
        if (!world.IsStepping) LoadRequested();
    }

    public void Load(string name) => Load(definitions.Values.First(scene => scene.Name == name).Index);

    public T Add<T>(T thing) where T : SceneObject
    {
        Root.Add(thing);
        return thing;
    }

    /// <summary>Includes inactive objects. Null if there is no object of this name.</summary>
    public SceneObject? Find(string name) => AllObjects().FirstOrDefault(one => one.Name == name);

    public SceneObject? FindTag(string tag) => AllObjects().FirstOrDefault(one => one.Tag == tag);

    /// <summary>All components of this type in the scene, including inactive ones.</summary>
    public List<T> AllComponents<T>() where T : class
    {
        var found = PersistentRoot.GetAllInChildren<T>();
        Root.CollectComponents(found);
        return found;
    }

    public IEnumerable<SceneObject> AllObjects() => PersistentRoot.SelfAndDescendants().Concat(Root.SelfAndDescendants());

    internal void LoadRequested()
    {
        if (loading) return;
        loading = true;
        try
        {
            while (requested is { } scene)
            {
                requested = null;
                SwitchTo(scene);
            }
        }
        finally
        {
            loading = false;
        }
    }

    private void SwitchTo(Definition scene)
    {
        Root.Destroy();
        NotifyDestroyed();
        world.Clock.ResetTimeFactors();
        loaded = scene;
        Root = new SceneObject("scene");
        scene.Build(Root);
        Root.EnterScene();
        Loaded.Raise();
    }

    internal void Register(Component component)
    {
        if (component is Renderer renderer) Renderers.Add(renderer);
        if (component is Camera camera) Cameras.Add(camera);
        if (component is Mask mask) Masks.Add(mask);
        if (component.HasStarted) AddToUpdates(component);
        else notStarted.Add(component);
    }

    internal void Unregister(Component component)
    {
        if (component is Renderer renderer) Renderers.Remove(renderer);
        if (component is Camera camera) Cameras.Remove(camera);
        if (component is Mask mask) Masks.Remove(mask);
        if (component is IUpdate) Updates.Remove(component);
        if (component is ILateUpdate) LateUpdates.Remove(component);
    }

    private void AddToUpdates(Component component)
    {
        if (component is IUpdate) Updates.Add(component);
        if (component is ILateUpdate) LateUpdates.Add(component);
    }

    internal void StartComponents()
    {
        for (var i = 0; i < notStarted.Count; i++)
        {
            var component = notStarted[i];
            if (component.HasStarted || !component.IsActive) continue;
            component.Begin();
            if (component.IsActive) AddToUpdates(component);
        }
        notStarted.Clear();
    }

    internal void QueueDestroyed(Entity entity) => destroyed.Add(entity);

    internal void NotifyDestroyed()
    {
        for (var i = 0; i < destroyed.Count; i++)
        {
            if (destroyed[i] is SceneObject thing) thing.NotifyDestroyed();
            else ((Component)destroyed[i]).NotifyDestroyed();
        }
        destroyed.Clear();
    }

    internal void Clear()
    {
        Root.Destroy();
        PersistentRoot.Destroy();
        NotifyDestroyed();
    }

    private static SceneObject NewRoot(string name)
    {
        var root = new SceneObject(name);
        root.EnterScene();
        return root;
    }
}
