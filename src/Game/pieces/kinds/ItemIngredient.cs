using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Wants to leave the board through an exit. Nothing destroys it on the way.</summary>
public sealed class ItemIngredient : Item, IItemInterface
{
    public void Destroy(Item? piece, Item? swapPartner) => DestroyBehaviour();

    public override void OnStopFall() => LevelManager.THIS.levelData?.TargetCounters.ForEach(static goal => goal.CheckBottom());
}
