namespace Tarnvik.Engine;

/// <summary>
/// Holds a separate value for each world, so that static fields can't mix the data of several games. <c>first</c> creates the initial
/// value. Each access needs a lookup, so read it once before a hot loop.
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
            // Don't assign to "slot": creating the first value may have reallocated the array that it refers to.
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
