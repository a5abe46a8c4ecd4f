using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Reuses the objects of pieces and effects instead of creating new ones. There is one pool for each template name.</summary>
public sealed class ObjectPooler : Component
{
    private sealed record PooledObject(SceneObject SceneObject, Item? Item);

    private sealed record ObjectPool(Func<SceneObject> CreateObject)
    {
        public List<PooledObject> PooledObjects { get; } = [];
    }

    private readonly Dictionary<string, ObjectPool> pools = [];

    /// <summary>If true, each piece is a new object. Tests use this to check that reusing objects doesn't change the game.</summary>
    public bool IsPieceReuseDisabled { get; set; }

    public static ObjectPooler Instance => Singleton<ObjectPooler>.Instance;

    /// <summary>Registers a template for objects other than pieces. Templates for pieces don't have to be registered.</summary>
    /// <param name="createObject">Creates an object from the template, without adding it to the scene.</param>
    public void RegisterTemplate(string templateName, Func<SceneObject> createObject) => pools.TryAdd(templateName, new ObjectPool(createObject));

    /// <summary>Activates and returns an unused object of a template, or a new one if all are in use. Null if the template doesn't exist.</summary>
    public SceneObject? GetPooledObject(string templateName)
    {
        if (FindPool(templateName) is not { } pool) return null;
        var pooledObject = FindUnusedObject(pool) ?? AddNewObject(pool);
        pooledObject.Item?.PrepareForPoolUse77();
        pooledObject.SceneObject.Active = true;
        return pooledObject.SceneObject;
    }

    /// <summary>Creates objects in advance, until the given number of unused objects is available.</summary>
    public void PreallocateObjects(string templateName, int count)
    {
        if (FindPool(templateName) is not { } pool) return;
        foreach (var pooledObject in pool.PooledObjects)
        {
            if (IsUnusedObject(pooledObject)) count--;
        }
        while (count-- > 0) AddNewObject(pool);
    }

    private ObjectPool? FindPool(string templateName)
    {
        if (pools.TryGetValue(templateName, out var pool) || PieceCatalog.FindTemplate(templateName) is not { } piece) return pool;
        return pools[templateName] = CreatePiecePool(piece);
    }

    // Keep this lambda out of FindPool: it captures a variable, so FindPool would allocate memory at each call.
    private static ObjectPool CreatePiecePool(PieceTemplate piece) => new(() => PieceCatalog.CreatePiece(piece));

    public void PutBack(SceneObject sceneObject)
    {
        sceneObject.Active = false;
        if (sceneObject.Get<Item>() != null && sceneObject.Children.Count > 0) sceneObject.Children[0].Scale = Vector2.One;
    }

    public void HideObjects(string templateName)
    {
        foreach (var pooledObject in GetPooledObjects(templateName)) PutBack(pooledObject.SceneObject);
    }

    public void DestroyObjects(string templateName)
    {
        foreach (var pooledObject in GetPooledObjects(templateName)) pooledObject.SceneObject.Destroy();
        if (pools.TryGetValue(templateName, out var pool)) pool.PooledObjects.Clear();
    }

    private List<PooledObject> GetPooledObjects(string templateName) => pools.TryGetValue(templateName, out var pool) ? pool.PooledObjects : [];

    private PooledObject? FindUnusedObject(ObjectPool pool)
    {
        foreach (var pooledObject in pool.PooledObjects)
        {
            if (IsPieceReuseDisabled && pooledObject.Item is { Juice24Generation: > 0 }) continue;
            if (IsUnusedObject(pooledObject)) return pooledObject;
        }
        return null;
    }

    private static bool IsUnusedObject(PooledObject pooledObject) =>
        pooledObject.SceneObject.Exists() && !pooledObject.SceneObject.Active && !IsPieceOnBoard(pooledObject);

    /// <summary>True if a cell still refers to the piece. Such a piece must not be reused, even if it is inactive.</summary>
    private static bool IsPieceOnBoard(PooledObject pooledObject) =>
        pooledObject.Item?.square is { } cell && cell.Exists() && cell.Item == pooledObject.Item && cell.Object.IsActiveInHierarchy;

    private PooledObject AddNewObject(ObjectPool pool)
    {
        pool.PooledObjects.RemoveAll(static pooledObject => !pooledObject.SceneObject.Exists());
        var sceneObject = pool.CreateObject();
        sceneObject.Active = false;
        Object.Add(sceneObject);
        var pooledObject = new PooledObject(sceneObject, sceneObject.Get<Item>());
        pool.PooledObjects.Add(pooledObject);
        return pooledObject;
    }
}
