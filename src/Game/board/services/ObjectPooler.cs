using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Pieces and effects that are used again and again, by the name of their template.</summary>
public sealed class ObjectPooler : Component
{
    private sealed record Copy(SceneObject Thing, Item? Item);

    private sealed class Pool(Func<SceneObject?> make, int most)
    {
        public readonly List<Copy> Copies = [];
        public readonly Func<SceneObject?> Make = make;
        public readonly int Most = most;
    }

    private readonly Dictionary<string, Pool> pools = [];

    /// <summary>For tests: each piece is a new one. That must make no difference.</summary>
    public bool MakesAllAnew { get; set; }

    public static ObjectPooler Instance => Singleton<ObjectPooler>.Instance;

    /// <summary>Adds a template of another room. The pieces are known from the start.</summary>
    /// <param name="tag">The template's name.</param>
    /// <param name="make">Makes a copy, not yet in the scene.</param>
    /// <param name="most">There are never more copies than this.</param>
    public void Define(string tag, Func<SceneObject?> make, int most = int.MaxValue) => pools.TryAdd(tag, new Pool(make, most));

    /// <summary>A copy that nobody uses; null when there is no such template or no copy is left.</summary>
    public SceneObject? GetPooledObject(string tag, bool activate = true, bool allowActive = false)
    {
        if (FindPool(tag) is not { } pool) return null;
        if ((FindFree(pool, allowActive) ?? MakeCopy(pool)) is not { } copy) return null;
        if (!copy.Thing.Active) copy.Item?.PrepareForPoolUse77();
        copy.Thing.Active = activate;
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
        while (free-- > 0 && MakeCopy(pool) != null) { }
    }

    private Pool? FindPool(string tag)
    {
        if (pools.TryGetValue(tag, out var pool) || PieceTemplates.Find(tag) == null) return pool;
        return pools[tag] = PoolOf(tag);
    }

    private static Pool PoolOf(string piece) => new(() => PieceTemplates.Make(piece), int.MaxValue);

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

    private Copy? FindFree(Pool pool, bool allowActive)
    {
        foreach (var copy in pool.Copies)
        {
            if (MakesAllAnew && copy.Item is { Juice24Generation: > 0 }) continue;
            if (IsFree(copy, allowActive)) return copy;
        }
        return null;
    }

    private static bool IsFree(Copy copy, bool allowActive = false) =>
        copy.Thing.Exists() && (allowActive || !copy.Thing.Active) && !StandsOnBoard(copy);

    /// <summary>A hidden piece may still own its cell.</summary>
    private static bool StandsOnBoard(Copy copy) =>
        !copy.Thing.Active && copy.Item?.square is { } cell && cell.Exists() && cell.Item == copy.Item && cell.Object.ActiveInHierarchy;

    private Copy? MakeCopy(Pool pool)
    {
        pool.Copies.RemoveAll(static copy => !copy.Thing.Exists());
        if (pool.Copies.Count >= pool.Most || pool.Make() is not { } thing) return null;
        thing.Active = false;
        Object.Add(thing);
        var copy = new Copy(thing, thing.Get<Item>());
        pool.Copies.Add(copy);
        return copy;
    }
}
