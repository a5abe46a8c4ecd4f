namespace Tarnvik.Engine;

/// <summary>Defines and loads the game's scenes, and holds all objects of the loaded scene.</summary>
public sealed class SceneManager
{
    private sealed record SceneDefinition(int Index, string Name, Action<SceneObject> Build);

    private readonly World world;
    private readonly Dictionary<int, SceneDefinition> definitions = [];
    private readonly List<Component> componentsToStart = [];
    private readonly List<Entity> destroyedEntities = [];
    private SceneDefinition? requestedScene;
    private SceneDefinition? loadedScene;
    private bool isLoading;

    internal SceneManager(World world)
    {
        this.world = world;
        PersistentRoot = CreateRoot("lasting");
        Root = CreateRoot("scene");
    }

    /// <summary>Parent of all objects that are destroyed when another scene is loaded.</summary>
    public SceneObject Root { get; private set; }

    /// <summary>Parent of all objects that stay when another scene is loaded.</summary>
    public SceneObject PersistentRoot { get; }

    public int ActiveSceneIndex => loadedScene?.Index ?? -1;
    public string ActiveSceneName => loadedScene?.Name ?? "";

    /// <summary>Raised when a scene has been built, before <c>OnStart</c> runs for its components.</summary>
    public Signal SceneLoaded { get; } = new();

    internal ActiveComponentList<IUpdate> ComponentsToUpdate { get; } = new();
    internal ActiveComponentList<ILateUpdate> ComponentsToLateUpdate { get; } = new();
    internal RendererList Renderers { get; } = new();
    internal CameraList Cameras { get; } = new();
    internal List<Mask> Masks { get; } = [];

    public void DefineScene(int index, string name, Action<SceneObject> build) => definitions[index] = new SceneDefinition(index, name, build);

    /// <summary>Loads a scene at the end of the current frame, or at once if no frame is running.</summary>
    public void LoadScene(int index)
    {
        requestedScene = definitions[index];
        if (!world.IsRunningFrame) LoadRequestedScene();
    }

    public void LoadScene(string name) => LoadScene(definitions.Values.First(scene => scene.Name == name).Index);

    public T Add<T>(T sceneObject) where T : SceneObject
    {
        Root.Add(sceneObject);
        return sceneObject;
    }

    /// <summary>Returns the first object of this name, even if it is inactive. Null if there is none.</summary>
    public SceneObject? FindObject(string name) => GetAllObjects().FirstOrDefault(sceneObject => sceneObject.Name == name);

    public SceneObject? FindObjectByTag(string tag) => GetAllObjects().FirstOrDefault(sceneObject => sceneObject.Tag == tag);

    /// <summary>Returns all components of this type in the scene, including inactive ones.</summary>
    public List<T> GetAllComponents<T>() where T : class
    {
        var components = PersistentRoot.GetAllComponents<T>();
        Root.CollectComponents(components);
        return components;
    }

    public IEnumerable<SceneObject> GetAllObjects() => PersistentRoot.GetSelfAndDescendants().Concat(Root.GetSelfAndDescendants());

    internal void LoadRequestedScene()
    {
        // If a scene requests another scene while being built, this is a nested call. Return, because the loop of the outer call loads the requested scene
        // next.
        if (isLoading) return;
        isLoading = true;
        try
        {
            while (requestedScene is { } scene)
            {
                requestedScene = null;
                SwitchToScene(scene);
            }
        }
        finally
        {
            isLoading = false;
        }
    }

    private void SwitchToScene(SceneDefinition scene)
    {
        Root.Destroy();
        NotifyDestroyedEntities();
        world.Clock.ResetTimeScaleFactors();
        loadedScene = scene;
        Root = new SceneObject("scene");
        scene.Build(Root);
        Root.EnterScene();
        SceneLoaded.Raise();
    }

    internal void Register(Component component)
    {
        if (component is Renderer renderer) Renderers.Add(renderer);
        if (component is Camera camera) Cameras.Add(camera);
        if (component is Mask mask) Masks.Add(mask);
        if (component.HasStarted) AddToUpdateLists(component);
        else componentsToStart.Add(component);
    }

    internal void Unregister(Component component)
    {
        if (component is Renderer renderer) Renderers.Remove(renderer);
        if (component is Camera camera) Cameras.Remove(camera);
        if (component is Mask mask) Masks.Remove(mask);
        if (component is IUpdate) ComponentsToUpdate.Remove(component);
        if (component is ILateUpdate) ComponentsToLateUpdate.Remove(component);
    }

    private void AddToUpdateLists(Component component)
    {
        if (component is IUpdate) ComponentsToUpdate.Add(component);
        if (component is ILateUpdate) ComponentsToLateUpdate.Add(component);
    }

    internal void StartNewComponents()
    {
        for (var i = 0; i < componentsToStart.Count; i++)
        {
            var component = componentsToStart[i];
            if (component.HasStarted || !component.IsActive) continue;
            component.InvokeOnStart();
            if (component.IsActive) AddToUpdateLists(component);
        }
        componentsToStart.Clear();
    }

    internal void QueueDestroyedEntity(Entity entity) => destroyedEntities.Add(entity);

    internal void NotifyDestroyedEntities()
    {
        for (var i = 0; i < destroyedEntities.Count; i++)
        {
            if (destroyedEntities[i] is SceneObject sceneObject) sceneObject.InvokeOnDestroyed();
            else ((Component)destroyedEntities[i]).InvokeOnDestroyed();
        }
        destroyedEntities.Clear();
    }

    internal void Clear()
    {
        Root.Destroy();
        PersistentRoot.Destroy();
        NotifyDestroyedEntities();
    }

    private static SceneObject CreateRoot(string name)
    {
        var root = new SceneObject(name);
        root.EnterScene();
        return root;
    }
}
