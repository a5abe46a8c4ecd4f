using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Pieces and effects that are used again and again, by the name of their template.</summary>
public sealed class ObjectPooler : Component
{
    private sealed record PooledObject(SceneObject SceneObject, Item? Item);

    private sealed record Pool(Func<SceneObject> Factory)
    {
        public List<PooledObject> Objects { get; } = [];
    }

    private readonly Dictionary<string, Pool> pools = [];

    /// <summary>For tests: each piece is a new one. That must make no difference.</summary>
    public bool NeverReusesPieces { get; set; }

    public static ObjectPooler Instance => Singleton<ObjectPooler>.Instance;

    /// <summary>Adds a template of another room. The pieces are known from the start.</summary>
    /// <param name="tag">The template's name.</param>
    /// <param name="make">Makes a copy, not yet in the scene.</param>
    public void RegisterTemplate(string tag, Func<SceneObject> make) => pools.TryAdd(tag, new Pool(make));

    /// <summary>A copy that nobody uses, switched on; null when there is no such template.</summary>
    public SceneObject? GetPooledObject(string tag)
    {
        if (FindPool(tag) is not { } pool) return null;
        var copy = FindUnused(pool) ?? AddObject(pool);
        copy.Item?.PrepareForPoolUse77();
        copy.SceneObject.Active = true;
        return copy.SceneObject;
    }

    /// <summary>Makes copies until so many are free.</summary>
    public void Preallocate(string tag, int free)
    {
        if (FindPool(tag) is not { } pool) return;
        foreach (var copy in pool.Objects)
        {
            if (IsUnused(copy)) free--;
        }
        while (free-- > 0) AddObject(pool);
    }

    private Pool? FindPool(string tag)
    {
        if (pools.TryGetValue(tag, out var pool) || PieceTemplates.Find(tag) is not { } piece) return pool;
        return pools[tag] = CreatePool(piece);
    }

    // In the method above, this closure would be made at every search.
    private static Pool CreatePool(PieceTemplate piece) => new(() => PieceTemplates.CreatePiece(piece));

    public void PutBack(SceneObject copy)
    {
        copy.Active = false;
        if (copy.Get<Item>() != null && copy.Children.Count > 0) copy.Children[0].Scale = Vector2.One;
    }

    public void HideObjects(string tag)
    {
        foreach (var copy in PooledObjectsOf(tag)) PutBack(copy.SceneObject);
    }

    public void DestroyObjects(string tag)
    {
        foreach (var copy in PooledObjectsOf(tag)) copy.SceneObject.Destroy();
        if (pools.TryGetValue(tag, out var pool)) pool.Objects.Clear();
    }

    private List<PooledObject> PooledObjectsOf(string tag) => pools.TryGetValue(tag, out var pool) ? pool.Objects : [];

    private PooledObject? FindUnused(Pool pool)
    {
        foreach (var copy in pool.Objects)
        {
            if (NeverReusesPieces && copy.Item is { Juice24Generation: > 0 }) continue;
            if (IsUnused(copy)) return copy;
        }
        return null;
    }

    private static bool IsUnused(PooledObject copy) => copy.SceneObject.Exists() && !copy.SceneObject.Active && !IsOnBoard(copy);

    /// <summary>A hidden piece may still own its cell.</summary>
    private static bool IsOnBoard(PooledObject copy) =>
        copy.Item?.square is { } cell && cell.Exists() && cell.Item == copy.Item && cell.Object.ActiveInHierarchy;

    private PooledObject AddObject(Pool pool)
    {
        pool.Objects.RemoveAll(static copy => !copy.SceneObject.Exists());
        var thing = pool.Factory();
        thing.Active = false;
        Object.Add(thing);
        var copy = new PooledObject(thing, thing.Get<Item>());
        pool.Objects.Add(copy);
        return copy;
    }
}
