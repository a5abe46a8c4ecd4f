namespace Tarnvik.Pieces;

public sealed partial class ItemPackage
{
    /// <summary>Two of them: each clears what is around it.</summary>
    private void ExplodeSeparately(ItemPackage partner)
    {
        GoalAndJellyEffects.CheckItems(this, partner);
        Destroy(this, partner);
        partner.Destroy(partner, this);
    }
}
