namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>Turns into the pending kind. The callback gets the new piece, or null when the cell shields the old one.</summary>
    public void ChangeType(Action<Item?>? callback = null, bool dontDestroyForThisCombine = false, bool destroyBlock = true) =>
        throw new NotImplementedException();

    public void SetType(ItemsTypes newType, Action<Item?>? callback = null, bool destroyBlock = true) => throw new NotImplementedException();

    /// <summary>Turns every piece of the board that has a pending kind.</summary>
    public void CheckAndChangeTypes() => throw new NotImplementedException();

    /// <summary>The matches through this piece's cell, with the special pieces they earn.</summary>
    public List<Combine> GetMatchesAround() => throw new NotImplementedException();
}
