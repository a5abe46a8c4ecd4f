namespace Tarnvik.Engine;

/// <summary>Stores a separate value for each running game, for use in static fields. Each access is a lookup, so avoid it in loops.</summary>
public sealed class PerWorldValue<T>(Func<T>? createInitialValue = null)
{
    private readonly int index = PerWorldValueIndexGenerator.GetNextIndex();

    public T Value
    {
        get => Box.Value;
        set => Box.Value = value;
    }

    private Box<T> Box
    {
        get
        {
            ref var slot = ref World.Current.GetPerWorldValue(index);
            if (slot is Box<T> box) return box;
            box = new Box<T>(createInitialValue == null ? default! : createInitialValue());
            // Look up the slot again, because createInitialValue may have resized the array.
            World.Current.GetPerWorldValue(index) = box;
            return box;
        }
    }
}

internal sealed class Box<T>(T value)
{
    public T Value = value;
}

internal static class PerWorldValueIndexGenerator
{
    private static int lastIndex = -1;

    public static int GetNextIndex() => Interlocked.Increment(ref lastIndex);
}
