using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    private void ReachItem()
    {
        if (impactStarted) return;
        if (!FlightContext77)
        {
            Object.Active = false;
            return;
        }
        if (Manager.GameStatus == GameState.Pause)
        {
            RunCoroutine(ReachItemAfterPause());
            return;
        }
        if (!CanStrike())
        {
            ReleaseTarget77();
            StartTargetSearch77();
            return;
        }

        impactStarted = true;
        var mine = revision;
        try
        {
            StrikeTarget();
        }
        finally
        {
            if (mine == revision && Object.ActiveInHierarchy) DestroyMarmalade();
        }
    }

    private IEnumerator ReachItemAfterPause()
    {
        while (FlightContext77 && Manager.GameStatus == GameState.Pause) yield return null;
        ReachItem();
    }

    /// <summary>Nothing has come in front of the target, no other bear of the volley has struck it, and a blow would tell.</summary>
    private bool IsTargetHittable =>
        TargetContext77 && MarmaladeUtils.ExposedTarget(TargetItem) == TargetItem && (bearGroup == null || bearGroup.CanTarget(TargetItem))
        && (TargetItem is not Item piece || piece.IsVulnerableTo(sourceBear));

    private bool CanStrike() => IsTargetHittable && MarmaladeUtils.CellOf(TargetItem) is { IsDestroyed: false, IsIgnoringHits: false };

    private void StrikeTarget()
    {
        var cell = MarmaladeUtils.CellOf(TargetItem)!;
        var hit = bearGroup?.Hit ?? MechanicHits.New(MechanicHitKind.PowerUp, -1);
        if (PowerUpTrial.Enabled) PowerUpTrial.CarrierImpact(cell, nextItemType, sourceBear, hit, setJelly);
        else StrikeStandard(cell, hit);
    }

    /// <summary>Lands with a puff and is gone.</summary>
    private void DestroyMarmalade()
    {
        var manager = FlightContext77 ? Manager : null;
        SafeCall.Run(() =>
        {
            if (reachedTarget) HapticsGameplayMe.Pulse(nextItemType == ItemsTypes.NONE ? HapticIdMe.PowerUp : HapticIdMe.Combo);
            var place = Object.WorldPosition;
            BoardEffects.LandingBurst(place, JuiceAccentBoard.Ensure(manager?.field)?.FlyerImpact(place) ?? BurstStyle.Default);
        });
        Object.Active = false;
        manager?.FindMatches();
    }
}
