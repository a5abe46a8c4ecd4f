namespace Tarnvik.Engine;

/// <summary>The scenes a game can load, and everything that stands in the one that is loaded.</summary>
public sealed class Scenes
{
    private sealed record Definition(int Index, string Name, Action<SceneObject> Build);

    private readonly World world;
    private readonly Dictionary<int, Definition> definitions = [];
    private readonly List<Component> starting = [];
    private readonly List<Entity> graves = [];
    private Definition? wanted;
    private Definition? loaded;
    private bool loading;

    internal Scenes(World world)
    {
        this.world = world;
        Lasting = NewRoot("lasting");
        Root = NewRoot("scene");
    }

    /// <summary>Parent of everything that ends with the scene.</summary>
    public SceneObject Root { get; private set; }

    /// <summary>Parent of what survives scene loads.</summary>
    public SceneObject Lasting { get; }

    public int ActiveIndex => loaded?.Index ?? -1;
    public string ActiveName => loaded?.Name ?? "";

    /// <summary>A scene has been built; nothing in it has started yet.</summary>
    public Signal Loaded { get; } = new();

    internal PhaseList<IUpdate> Updates { get; } = new();
    internal PhaseList<ILateUpdate> LateUpdates { get; } = new();
    internal RenderList Renderers { get; } = new();
    internal CameraList Cameras { get; } = new();
    internal List<Mask> Masks { get; } = [];

    public void Define(int index, string name, Action<SceneObject> build) => definitions[index] = new Definition(index, name, build);

    /// <summary>
    /// Takes effect at the end of the frame, or at once between two frames. Wanted while another scene begins, it comes right after that.
    /// </summary>
    public void Load(int index)
    {
        wanted = definitions[index];
        if (!world.IsStepping) LoadWanted();
    }

    public void Load(string name) => Load(definitions.Values.First(scene => scene.Name == name).Index);

    public T Add<T>(T thing) where T : SceneObject
    {
        Root.Add(thing);
        return thing;
    }

    /// <summary>By name, hidden ones included; null when there is none.</summary>
    public SceneObject? Find(string name) => Everything().FirstOrDefault(one => one.Name == name);

    public SceneObject? FindTag(string tag) => Everything().FirstOrDefault(one => one.Tag == tag);

    /// <summary>All components of a type, hidden ones included.</summary>
    public List<T> All<T>() where T : class
    {
        var found = Lasting.GetAllInChildren<T>();
        Root.Collect(found);
        return found;
    }

    public IEnumerable<SceneObject> Everything() => Lasting.Tree().Concat(Root.Tree());

    internal void LoadWanted()
    {
        if (loading) return;
        loading = true;
        try
        {
            while (wanted is { } scene)
            {
                wanted = null;
                Exchange(scene);
            }
        }
        finally
        {
            loading = false;
        }
    }

    private void Exchange(Definition scene)
    {
        Root.Destroy();
        BuryAll();
        world.Clock.ResetFactors();
        loaded = scene;
        Root = new SceneObject("scene");
        scene.Build(Root);
        Root.EnterScene();
        Loaded.Raise();
    }

    internal void SwitchedOn(Component component)
    {
        if (component is Renderer renderer) Renderers.Add(renderer);
        if (component is Camera camera) Cameras.Add(camera);
        if (component is Mask mask) Masks.Add(mask);
        if (component.HasStarted) Join(component);
        else starting.Add(component);
    }

    internal void SwitchedOff(Component component)
    {
        if (component is Renderer renderer) Renderers.Remove(renderer);
        if (component is Camera camera) Cameras.Remove(camera);
        if (component is Mask mask) Masks.Remove(mask);
        if (component is IUpdate) Updates.Remove(component);
        if (component is ILateUpdate) LateUpdates.Remove(component);
    }

    private void Join(Component component)
    {
        if (component is IUpdate) Updates.Add(component);
        if (component is ILateUpdate) LateUpdates.Add(component);
    }

    internal void StartAll()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            if (component.HasStarted || !component.IsActive) continue;
            component.Begin();
            if (component.IsActive) Join(component);
        }
        starting.Clear();
    }

    internal void Bury(Entity entity) => graves.Add(entity);

    internal void BuryAll()
    {
        for (var i = 0; i < graves.Count; i++)
        {
            if (graves[i] is SceneObject thing) thing.Bury();
            else ((Component)graves[i]).Bury();
        }
        graves.Clear();
    }

    internal void Clear()
    {
        Root.Destroy();
        Lasting.Destroy();
        BuryAll();
    }

    private static SceneObject NewRoot(string name)
    {
        var root = new SceneObject(name);
        root.EnterScene();
        return root;
    }
}
