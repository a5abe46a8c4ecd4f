namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>
    /// Makes two wrapped pieces explode separately after the player has swapped them. If <see cref="PowerUpTrial"/> is switched on, they cause one larger
    /// explosion instead.
    /// </summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
