#pragma warning disable CS9113
namespace Tarnvik.Board;

/// <summary>The common end of every piece's life.</summary>
public abstract partial class ItemComponentBase : Component
{
    /// <summary>Takes the piece from the board and gives it back to its pool, after it became what it was about to become.</summary>
    public void DestroyBehaviour() => throw new NotImplementedException();
}

/// <summary>Pieces and effects that are used again and again, by the name of their template.</summary>
public sealed partial class ObjectPooler : Component
{
    public static ObjectPooler Instance => throw new NotImplementedException();

    /// <summary>Null when there is no such template.</summary>
    public SceneObject? GetPooledObject(string tag, bool activate = true, bool allowActive = false) => throw new NotImplementedException();
    public void PutBack(SceneObject copy) => throw new NotImplementedException();
    public void HideObjects(string tag) => throw new NotImplementedException();
    public void DestroyObjects(string tag) => throw new NotImplementedException();

    /// <summary>Other rooms add what the pool can make: effects, birds.</summary>
    public void Define(string tag, Func<SceneObject> make) => throw new NotImplementedException();
}

/// <summary>Hands pieces to the destruction queue and waits until they are through.</summary>
public sealed class WaitWhileDestroyPipeline(IReadOnlyList<Item> items, Delays delays = default) : IWait
{
    public bool Done => throw new NotImplementedException();
}

/// <summary>Until no piece that is on the board now still falls.</summary>
public sealed class WaitWhileFall(bool letFall = false) : IWait
{
    public bool Done => throw new NotImplementedException();
}

/// <summary>Until no collected piece is on its way to a goal.</summary>
public sealed class WaitWhileCollect : IWait
{
    public bool Done => throw new NotImplementedException();
}

/// <summary>Until no piece that is on the board now is still being destroyed.</summary>
public sealed class WaitWhileDestroying : IWait
{
    public bool Done => throw new NotImplementedException();
}
