namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>
    /// Used if two wrapped pieces are swapped and <see cref="PowerUpTrial"/> is switched off. Otherwise, they explode together with a larger radius.
    /// </summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        GoalAndJellyEffects.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
