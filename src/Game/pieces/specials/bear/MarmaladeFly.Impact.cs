/*
 * Ends a bear's flight. ReachItem, called on arrival or when the flight is overdue, strikes, waits
 * out a pause, searches again or removes the bear. A strike goes through StrikeTarget to the trial
 * or standard rules, and DestroyMarmalade then plays the landing and deactivates the bear.
 * hasImpactStarted keeps one flight from striking twice.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    private void ReachItem()
    {
        if (hasImpactStarted) return;
        if (!FlightContext77)
        {
            Object.Active = false;
            return;
        }
        if (Manager.GameStatus == GameState.Pause)
        {
            RunCoroutine(ReachTargetAfterPause());
            return;
        }
        if (!CanStrikeTargetNow())
        {
            // Releasing first frees the reservation and makes the new search choose again instead
            // of flying to the old target.
            ReleaseTarget77();
            StartTargetSearch77();
            return;
        }

        hasImpactStarted = true;
        var flightRevision = revision;
        try
        {
            StrikeTarget();
        }
        finally
        {
            // The strike may have deactivated this bear, which changes the revision; a later
            // flight must not be ended here. The finally block also removes the bear when the
            // strike throws.
            if (flightRevision == revision && Object.IsActiveInHierarchy) DestroyMarmalade();
        }
    }

    private IEnumerator ReachTargetAfterPause()
    {
        while (FlightContext77 && Manager.GameStatus == GameState.Pause) yield return null;
        // ReachItem repeats its checks, because the flight or the target may have become invalid
        // meanwhile.
        ReachItem();
    }

    /// <summary>True if the target is still on the board and nothing protects the target from this bear.</summary>
    private bool CanHitTarget =>
        TargetContext77 && MarmaladeUtils.ExposedTarget(TargetItem) == TargetItem && (bearGroup == null || bearGroup.CanTarget(TargetItem))
        && (TargetItem is not Item piece || piece.IsVulnerableTo(bearPiece));

    private bool CanStrikeTargetNow() => CanHitTarget && MarmaladeUtils.GetTargetCell(TargetItem) is { IsDestroyed: false, IsIgnoringHits: false };

    private void StrikeTarget()
    {
        var cell = MarmaladeUtils.GetTargetCell(TargetItem)!;
        var hit = bearGroup?.Hit ?? MechanicHits.New(MechanicHitKind.PowerUp, -1);
        if (PowerUpTrial.Enabled) PowerUpTrial.CarrierImpact(cell, nextItemType, bearPiece, hit, setJelly);
        else StrikeByStandardRules(cell, hit);
    }

    /// <summary>Plays the landing effects of this gummy bear, and then removes the bear. An error in the effects can't prevent the removal.</summary>
    private void DestroyMarmalade()
    {
        // Read this before deactivation, because OnDisabled clears the flight check and
        // FlightContext77 would then be false.
        var manager = FlightContext77 ? Manager : null;
        SafeCall.Run(() =>
        {
            if (reachedTarget) HapticsGameplayMe.Pulse(nextItemType == ItemsTypes.NONE ? HapticIdMe.PowerUp : HapticIdMe.Combo);
            var position = Object.WorldPosition;
            BoardParticleEffects.PlayLandingBurst(position, JuiceAccentBoard.Ensure(manager?.field)?.FlyerImpact(position) ?? LandingBurstStyle.Default);
        });
        Object.Active = false;
        manager?.FindMatches();
    }
}
