namespace Tarnvik.Engine;

/// <summary>
/// A static name whose value belongs to the current world. A new world starts with the value that <c>first</c> makes.
/// Read it once before a hot loop.
/// </summary>
public sealed class WorldLocal<T>(Func<T>? first = null)
{
    private readonly int index = WorldSlots.NextIndex();

    public T Value
    {
        get => Box.Value;
        set => Box.Value = value;
    }

    private Box<T> Box
    {
        get
        {
            ref var slot = ref World.Current.Slot(index);
            if (slot is Box<T> box) return box;
            box = new Box<T>(first == null ? default! : first());
            // Making the first value may have touched other slots and moved the array.
            World.Current.Slot(index) = box;
            return box;
        }
    }
}

internal sealed class Box<T>(T value)
{
    public T Value = value;
}

internal static class WorldSlots
{
    private static int lastIndex = -1;

    public static int NextIndex() => Interlocked.Increment(ref lastIndex);
}
