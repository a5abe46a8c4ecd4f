using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Pieces and effects that are used again and again, by the name of their template.</summary>
public sealed class ObjectPooler : Component
{
    private sealed record Copy(SceneObject Thing, Item? Item);

    private sealed record Pool(Func<SceneObject> Make)
    {
        public List<Copy> Copies { get; } = [];
    }

    private readonly Dictionary<string, Pool> pools = [];

    /// <summary>For tests: each piece is a new one. That must make no difference.</summary>
    public bool MakesAllAnew { get; set; }

    public static ObjectPooler Instance => Singleton<ObjectPooler>.Instance;

    /// <summary>Adds a template of another room. The pieces are known from the start.</summary>
    /// <param name="tag">The template's name.</param>
    /// <param name="make">Makes a copy, not yet in the scene.</param>
    public void Define(string tag, Func<SceneObject> make) => pools.TryAdd(tag, new Pool(make));

    /// <summary>A copy that nobody uses, switched on; null when there is no such template.</summary>
    public SceneObject? GetPooledObject(string tag)
    {
        if (FindPool(tag) is not { } pool) return null;
        var copy = FindFree(pool) ?? MakeCopy(pool);
        copy.Item?.PrepareForPoolUse77();
        copy.Thing.Active = true;
        return copy.Thing;
    }

    /// <summary>Makes copies until so many are free.</summary>
    public void Stock(string tag, int free)
    {
        if (FindPool(tag) is not { } pool) return;
        foreach (var copy in pool.Copies)
        {
            if (IsFree(copy)) free--;
        }
        while (free-- > 0) MakeCopy(pool);
    }

    private Pool? FindPool(string tag)
    {
        if (pools.TryGetValue(tag, out var pool) || PieceTemplates.Find(tag) is not { } piece) return pool;
        return pools[tag] = PoolOf(piece);
    }

    // In the method above, this closure would be made at every search.
    private static Pool PoolOf(PieceTemplate piece) => new(() => PieceTemplates.Make(piece));

    public void PutBack(SceneObject copy)
    {
        copy.Active = false;
        if (copy.Get<Item>() != null && copy.Children.Count > 0) copy.Children[0].Scale = Vector2.One;
    }

    public void HideObjects(string tag)
    {
        foreach (var copy in CopiesOf(tag)) PutBack(copy.Thing);
    }

    public void DestroyObjects(string tag)
    {
        foreach (var copy in CopiesOf(tag)) copy.Thing.Destroy();
        if (pools.TryGetValue(tag, out var pool)) pool.Copies.Clear();
    }

    private List<Copy> CopiesOf(string tag) => pools.TryGetValue(tag, out var pool) ? pool.Copies : [];

    private Copy? FindFree(Pool pool)
    {
        foreach (var copy in pool.Copies)
        {
            if (MakesAllAnew && copy.Item is { Juice24Generation: > 0 }) continue;
            if (IsFree(copy)) return copy;
        }
        return null;
    }

    private static bool IsFree(Copy copy) => copy.Thing.Exists() && !copy.Thing.Active && !StandsOnBoard(copy);

    /// <summary>A hidden piece may still own its cell.</summary>
    private static bool StandsOnBoard(Copy copy) =>
        copy.Item?.square is { } cell && cell.Exists() && cell.Item == copy.Item && cell.Object.ActiveInHierarchy;

    private Copy MakeCopy(Pool pool)
    {
        pool.Copies.RemoveAll(static copy => !copy.Thing.Exists());
        var thing = pool.Make();
        thing.Active = false;
        Object.Add(thing);
        var copy = new Copy(thing, thing.Get<Item>());
        pool.Copies.Add(copy);
        return copy;
    }
}
