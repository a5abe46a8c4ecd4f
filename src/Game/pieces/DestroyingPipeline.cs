namespace Tarnvik.Pieces;

/// <summary>The waits of one group's destruction; each is made anew when its turn comes.</summary>
public readonly record struct Delays(
    Func<object?>? before = null, Func<object?>? beforeevery = null, Func<object?>? afterevery = null, Func<object?>? after = null);

/// <summary>Destroys groups of pieces one after the other.</summary>
public sealed partial class DestroyingPipeline : Component
{
    public static DestroyingPipeline? THIS => throw new NotImplementedException();

    public void DestroyItems(IEnumerable<Item> items, Delays delays = default, Action? callback = null) => throw new NotImplementedException();
    public bool HasPendingFor67(FieldBoard? board) => throw new NotImplementedException();
}

/// <summary>On a special piece that is about to act: holds every fall of its board until the piece has begun its destruction.</summary>
public sealed partial class GameBlocker : Component
{
    public Item? item { get; private set; }

    public void Release() => throw new NotImplementedException();
}
