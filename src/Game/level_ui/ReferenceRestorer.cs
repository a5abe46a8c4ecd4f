namespace Tarnvik.LevelUi;

/// <summary>
/// Finds what stands in the level scene by name, hidden things too, and remembers it: a look through the whole scene is
/// dear. The memory is that of one scene.
/// </summary>
public static class ReferenceRestorer
{
    private static readonly PerWorldValue<Dictionary<string, SceneObject>> objectCache = new(() => []);

    /// <summary>Holds the panels above and below the board.</summary>
    public static Canvas? FindLevelCanvasObject() => Find("Level/Canvas") as Canvas;

    /// <summary>Each visit of the level scene has things of its own.</summary>
    public static void ClearCache() => objectCache.Value.Clear();

    /// <param name="path">A name, or a path that begins with one. What isn't there yet is looked for again the next time.</param>
    public static SceneObject? Find(string path)
    {
        var cache = objectCache.Value;
        if (cache.TryGetValue(path, out var cachedObject)) return cachedObject.NullIfDestroyed();
        var (name, rest) = path.Split('/', 2) is [var first, var below] ? (first, below) : (path, null);
        var sceneObject = World.Current.Scenes.FindObject(name);
        if (rest != null) sceneObject = sceneObject?.Find(rest);
        if (sceneObject != null) cache[path] = sceneObject;
        return sceneObject;
    }
}
