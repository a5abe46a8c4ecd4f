using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One group of matching pieces.</summary>
public sealed class Combine(int color, ItemsTypes nextType, List<Item> items)
{
    public List<Item> items { get; } = items;
    public int color { get; } = color;

    /// <summary>The special piece it earns; NONE for a plain match.</summary>
    public ItemsTypes nextType { get; } = nextType;
}
