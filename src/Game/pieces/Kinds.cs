namespace Tarnvik.Pieces;

public sealed partial class ItemSimple : Item;
public sealed partial class ItemIngredient : Item;
public sealed partial class ItemSpiral : Item;

/// <summary>Counts down with every turn; at 0 the level is lost.</summary>
public sealed partial class itemTimeBomb : Item
{
    public int timer;

    public void SetFreshTimer77(int turns) => throw new NotImplementedException();

    /// <summary>The bomb goes off because the level was lost by it.</summary>
    public void ExlodeAnimation(bool flag, Action? callback) => throw new NotImplementedException();
    public void RefreshTimer77() => throw new NotImplementedException();
}
