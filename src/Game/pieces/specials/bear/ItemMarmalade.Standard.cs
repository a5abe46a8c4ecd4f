/*
 * Destroys a bear under the standard rules: launches two little bears at most once, sets off the
 * swapped partner and hits the bear's own cell. After a launch, the coroutine started by Launch
 * removes the piece later.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

public sealed partial class ItemMarmalade
{
    /// <summary>The number of little bears that fly off when a bear piece is destroyed, if <see cref="PowerUpTrial"/> is switched off.</summary>
    private const int FlyingBearsByStandardRules = 2;

    private void DestroyByStandardRules(Item? partner)
    {
        HapticsGameplayMe.Pulse(partner.Exists() ? HapticIdMe.Combo : HapticIdMe.PowerUp);
        destroying = true;
        LevelGoalAndJellyUpdater.CheckItems(this);
        var partnerType = partner.NullIfDestroyed()?.currentType ?? ItemsTypes.NONE;
        if (!noMarmaladeLaunch && !destroyStarted)
        {
            destroyStarted = true;
            var carriesJelly = IsOnJelly || Manager.lastSwitchedItem.NullIfDestroyed() is { IsOnJelly: true };
            Launch(FlyingBearsByStandardRules, partnerType, carriesJelly, timeoutSeconds: 4);
        }

        // A partner bear gets no partner itself, so it doesn't call back into this one.
        if (partner is ItemMarmalade partnerBear) partnerBear.Destroy(partnerBear, null);
        else if (partnerType != ItemsTypes.NONE && partner!.Combinable) partner.DestroyItem();
        else if (partnerType == ItemsTypes.MULTICOLOR) partner!.DestroyBehaviour();
        // Without a launch no coroutine will remove the piece.
        if (noMarmaladeLaunch) DestroyBehaviour();
        HitCellOfBear();
    }
}
