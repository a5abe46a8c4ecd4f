namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>
    /// Makes two wrapped pieces explode separately after a swap. Only tests use this rule. The released game calls <see cref="ExplodeTogether"/> instead.
    /// </summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
