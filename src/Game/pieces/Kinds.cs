using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A plain sweet.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>A special partner decides what the swap does.</summary>
    public override void Check(Item item1, Item item2)
    {
        if (item2.currentType != ItemsTypes.NONE) item2.Check(item2, item1);
    }

    public void Destroy(Item? item1, Item? item2)
    {
        square?.DestroyBlock(false, MechanicImpact);
        DestroyBehaviour();
    }
}

/// <summary>Wants to leave the board through an exit. Nothing destroys it on the way.</summary>
public sealed class ItemIngredient : Item, IItemInterface
{
    public void Destroy(Item? item1, Item? item2) => DestroyBehaviour();

    public override void OnStopFall()
    {
        if (LevelManager.THIS.levelData is not { } level) return;
        foreach (var goal in level.GetTargetsByAction(CollectingTypes.ReachBottom).ToArray()) goal.CheckBottom();
    }
}

/// <summary>A lump of caramel that breaks beside a match.</summary>
public sealed class ItemSpiral : Item, IItemInterface
{
    public void Destroy(Item? item1, Item? item2) => DestroyBehaviour();
}
