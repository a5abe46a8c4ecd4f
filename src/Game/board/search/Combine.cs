namespace Tarnvik.Board;

/// <summary>One group of matching pieces.</summary>
public sealed partial class Combine
{
    public List<Item> items { get; } = [];
    public int color;

    /// <summary>The special piece it earns; NONE for a plain match.</summary>
    public ItemsTypes nextType;

    /// <summary>Length of the longest straight run, down and across.</summary>
    public int vCount, hCount;
}

/// <summary>Finds the matches of a board and the special pieces they earn.</summary>
public sealed partial class CombineManager
{
    /// <summary>The groups of the board; <paramref name="allFoundCombines"/> gets every straight run by itself.</summary>
    public List<Combine> GetCombines(FieldBoard field, List<Combine> allFoundCombines, ItemsTypes prioritiseItem = ItemsTypes.NONE) => throw new NotImplementedException();
    public List<Combine> GetCombines(FieldBoard field, ItemsTypes prioritiseItem = ItemsTypes.NONE) => throw new NotImplementedException();

    /// <summary>The groups as lists; with <paramref name="setNextItemType"/> one piece of each is told what it will become.</summary>
    public List<List<Item>> GetCombinedItems(FieldBoard field, bool setNextItemType = false) => throw new NotImplementedException();

    public static bool IsCombineMatchThree(Combine combine) => combine.hCount > 2 || combine.vCount > 2;
    public static bool CheckColor(Item? item, Item? nextItem) => throw new NotImplementedException();
}

/// <summary>Tells ahead which swap makes a special piece.</summary>
public static partial class BonusItemPrediction
{
    /// <summary>The pieces of the first group of that kind which a swap with the right (else the lower) neighbour would make.</summary>
    public static List<Item> PridictCombines(FieldBoard field, bool right, ItemsTypes itemType) => throw new NotImplementedException();
    public static bool IsItemPredicted(ItemsTypes itemType) => throw new NotImplementedException();
}
