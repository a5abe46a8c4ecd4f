namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>
    /// Lets two wrapped pieces that were swapped explode one by one. Only used if <see cref="PowerUpTrial"/> is switched off. If it is on, they cause a single,
    /// larger explosion.
    /// </summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        GoalAndJellyEffects.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
