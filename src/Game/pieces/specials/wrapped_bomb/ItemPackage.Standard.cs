namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>Explodes two swapped wrapped pieces one by one. Only used if <see cref="PowerUpTrial"/> is switched off.</summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
