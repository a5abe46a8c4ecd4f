using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A fruit that the player must bring to an exit of the board. Hits and explosions can't destroy it.</summary>
public sealed class ItemIngredient : Item, IItemInterface
{
    public void Destroy(Item? piece, Item? swapPartner) => DestroyBehaviour();

    public override void OnStopFall() => LevelManager.THIS.levelData?.TargetCounters.ForEach(static goal => goal.CheckBottom());
}
