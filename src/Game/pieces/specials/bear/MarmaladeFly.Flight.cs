using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    // ---- taking off

    /// <summary>Counts the little bears that fly off together. The count gives each bear a short delay, so that they don't all take off at once.</summary>
    private sealed class BearLaunchGroup
    {
        public double FirstLaunchTime = -10;
        public int LaunchedBearCount;
    }

    private static readonly PerWorldValue<BearLaunchGroup> launchWindow = new(() => new BearLaunchGroup());

    public static void ResetLaunchWindow() => launchWindow.Value = new BearLaunchGroup();

    public void SetDirection(Vector2 direction)
    {
        comboFlight |= JuiceCombo24.WasPaired(bearPiece) || RainbowBoosterSequence.Supports(nextItemType);

        var launchGroup = launchWindow.Value;
        if (Now < launchGroup.FirstLaunchTime || Now - launchGroup.FirstLaunchTime >= 0.12)
        {
            launchGroup.FirstLaunchTime = Now;
            launchGroup.LaunchedBearCount = 0;
        }
        // Let each bear take off slightly later than the one before. After four bears, start again without a delay, to keep the waits short.
        var delay = launchGroup.LaunchedBearCount++ % 4 * 0.012f;

        var cellHeight = Manager.field!.squareHeight;
        var startPosition = Object.WorldPosition;
        // Use the random generator for gameplay, not the one for visual effects, because the bear's position affects which target it chooses.
        var endPosition = startPosition
            + cellHeight * (0.12f * World.Current.GameplayRandom.NextPointInUnitCircle() + 0.3f * direction + new Vector2(0, 0.22f));
        var seconds = comboFlight ? 0.11f : 0.14f;
        var rotationDegrees = direction.X < 0 ? -24 : 24;
        AnimateFlight(seconds, t =>
        {
            Object.WorldPosition = Vector2.Lerp(startPosition, endPosition, t);
            Object.Scale = restingScale * float.Lerp(1, 1.5f, t);
            Object.Rotation = rotationDegrees * t;
        }, Easings.OutQuad, StartTargetSearch77).WithDelay(delay);
    }

    /// <summary>Animates one part of the bear's flight, with a trail of sparks. If the flight is cancelled, the callbacks are no longer called.</summary>
    private Tween AnimateFlight(float seconds, Action<float> onProgress, Ease ease, Action onArrived)
    {
        var flightRevision = revision;
        return World.Current.Tweens.Start(seconds, t =>
        {
            if (flightRevision != revision) return;
            var previousPosition = Object.WorldPosition;
            onProgress(t);
            if (flightRevision == revision) BoardParticleEffects.Trail(previousPosition, Object.WorldPosition, bearPiece.color);
        }, Object).WithEase(ease).OnCompleted(() =>
        {
            if (flightRevision == revision && Object.IsActiveInHierarchy) onArrived();
        });
    }

    public void StartFly()
    {
        var manager = Manager;
        var bearHandle = bearPiece.CurrentHandle;
        var boardHandle = manager.BoardHandle;
        var volley = bearPiece.GetRainbowBearGroup();
        bearGroup = volley;
        isFlightStillValid = () => manager.Exists() && boardHandle.IsCurrentBoard && bearHandle.IsStillValid && volley is not { Alive: false };
        spriteRenderer.Sprite = bearPiece.GetSprite();
        spriteRenderer.Enabled = true;
        MechanicPowerUpVisuals.Raise(Object, boardHandle.Board);
        if (targets.Select(FindPresetTarget).FirstOrDefault(static target => target != null) is { } preset) Claim(preset);
    }

    // ---- flying to the target

    private void StartTargetSearch77()
    {
        if (!FlightContext77 || hasImpactStarted) return;
        targetSearchCoroutine?.Stop();
        targetSearchCoroutine = RunCoroutine(SearchTargetAndFly());
    }

    private IEnumerator SearchTargetAndFly()
    {
        var deadline = Now + (bearGroup != null ? 0.25 : 5);
        while (true)
        {
            if (TargetItem != null && !TargetContext77) ReleaseTarget77();
            if (TargetItem != null)
            {
                FlyToTarget();
                yield break;
            }
            if (!FlightContext77 || Now > deadline)
            {
                Object.Active = false;
                yield break;
            }
            if (Manager.GameStatus == GameState.Pause)
            {
                deadline += World.Current.Clock.DeltaTime;
                yield return null;
                continue;
            }
            FindTarget();
            if (TargetItem != null) continue;
            if (Manager.field!.HasNothingLeftToDestroy) deadline = Now;
            yield return Wait.Seconds(0.01f);
        }
    }

    private void FlyToTarget()
    {
        Object.CancelTweens();
        var startPosition = Object.WorldPosition;
        var targetObject = TargetItem!.Object;
        Object.Scale = restingScale * 1.5f;
        AnimateFlight(comboFlight ? 0.24f : 0.28f, t =>
        {
            Object.WorldPosition = Vector2.Lerp(startPosition, targetObject.WorldPosition, t);
            CheckTargetUpdate();
        }, Easings.InOutQuad, ReachItem);
    }

    private void CheckTargetUpdate()
    {
        if (!FlightContext77)
        {
            Object.Active = false;
            return;
        }
        if (CanHitTarget) return;
        ReleaseTarget77();
        Object.CancelTweens();
        StartTargetSearch77();
    }

    /// <summary>Called if the flight takes too long. The bear hits its target at once, or disappears if there is no target.</summary>
    public void ResolveOverdue77()
    {
        if (!Object.IsActiveInHierarchy) return;
        if (FlightContext77)
        {
            if (hasImpactStarted || Manager.GameStatus == GameState.Pause || World.Current.Clock.TimeScale <= 0) return;
            if (!TargetContext77)
            {
                ReleaseTarget77();
                FindTarget();
            }
            if (TargetContext77)
            {
                targetSearchCoroutine?.Stop();
                Object.CancelTweens();
                Object.WorldPosition = TargetItem!.Object.WorldPosition;
                ReachItem();
                return;
            }
        }
        Object.Active = false;
    }
}
