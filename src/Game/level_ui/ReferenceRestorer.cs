namespace Tarnvik.LevelUi;

/// <summary>Finds objects of the level scene by name, even inactive ones. Results are cached, because searching the whole scene is slow.</summary>
public static class ReferenceRestorer
{
    private static readonly PerWorldValue<Dictionary<string, SceneObject>> objectCache = new(() => []);

    /// <summary>Returns the canvas with the panels above and below the board. Null if it doesn't exist yet.</summary>
    public static Canvas? FindLevelCanvasObject() => Find("Level/Canvas") as Canvas;

    /// <summary>Must be called each time the level scene is loaded, because the scene then consists of new objects.</summary>
    public static void ClearCache() => objectCache.Value.Clear();

    /// <summary>Returns null if the object doesn't exist or has been destroyed.</summary>
    /// <param name="path">The name of an object, or a path that begins with that name, such as "Level/Canvas".</param>
    public static SceneObject? Find(string path)
    {
        var cache = objectCache.Value;
        if (cache.TryGetValue(path, out var cachedObject)) return cachedObject.NullIfDestroyed();
        var (name, rest) = path.Split('/', 2) is [var first, var below] ? (first, below) : (path, null);
        var sceneObject = World.Current.Scenes.FindObject(name);
        if (rest != null) sceneObject = sceneObject?.Find(rest);
        // Don't cache a missing object, because it may be created later.
        if (sceneObject != null) cache[path] = sceneObject;
        return sceneObject;
    }
}
