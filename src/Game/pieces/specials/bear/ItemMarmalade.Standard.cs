using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

public sealed partial class ItemMarmalade
{
    /// <summary>Bears that one bear lets fly.</summary>
    private const int StandardFlyerCount = 2;

    private void DestroyStandard(Item? partner)
    {
        HapticsGameplayMe.Pulse(partner.Exists() ? HapticIdMe.Combo : HapticIdMe.PowerUp);
        destroying = true;
        GoalReporter.CheckItems(this);
        var carried = partner.Live()?.currentType ?? ItemsTypes.NONE;
        if (!noMarmaladeLaunch && !destroyStarted)
        {
            destroyStarted = true;
            var jelly = IsOnJelly || Manager.lastSwitchedItem.Live() is { IsOnJelly: true };
            Launch(StandardFlyerCount, carried, jelly, patience: 4);
        }

        if (partner is ItemMarmalade other) other.Destroy(other, null);
        else if (carried != ItemsTypes.NONE && partner!.Combinable) partner.DestroyItem();
        else if (carried == ItemsTypes.MULTICOLOR) partner!.DestroyBehaviour();
        if (noMarmaladeLaunch) DestroyBehaviour();
        HitOwnCell();
    }
}
