using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    // ---- the hop

    /// <summary>Bears that take off together leave one after another, four in a row.</summary>
    private sealed class LaunchWindow
    {
        public double StartTime = -10;
        public int LaunchCount;
    }

    private static readonly WorldLocal<LaunchWindow> launchWindow = new(() => new LaunchWindow());

    public static void ResetLaunchWindow() => launchWindow.Value = new LaunchWindow();

    public void SetDirection(Vector2 side)
    {
        comboFlight |= JuiceCombo24.WasPaired(sourceBear) || RainbowBoosterSequence.Supports(nextItemType);

        var window = launchWindow.Value;
        if (Now < window.StartTime || Now - window.StartTime >= 0.12)
        {
            window.StartTime = Now;
            window.LaunchCount = 0;
        }
        var delay = window.LaunchCount++ % 4 * 0.012f;

        var unit = Manager.field!.squareHeight;
        var from = Object.WorldPosition;
        // The place decides which target is nearest.
        var to = from + unit * (0.12f * World.Current.GameRandom.InsideCircle() + 0.3f * side + new Vector2(0, 0.22f));
        var seconds = comboFlight ? 0.11f : 0.14f;
        var turn = side.X < 0 ? -24 : 24;
        AnimateFlight(seconds, t =>
        {
            Object.WorldPosition = Vector2.Lerp(from, to, t);
            Object.Scale = restingScale * float.Lerp(1, 1.5f, t);
            Object.Rotation = turn * t;
        }, Eases.OutQuad, StartTargetSearch77).WithDelay(delay);
    }

    /// <summary>A motion with a trail of sparks. It is dropped as soon as this flight is over.</summary>
    private Tween AnimateFlight(float seconds, Action<float> step, Ease ease, Action arrived)
    {
        var mine = revision;
        return World.Current.Tweens.Start(seconds, t =>
        {
            if (mine != revision) return;
            var before = Object.WorldPosition;
            step(t);
            if (mine == revision) BoardEffects.Trail(before, Object.WorldPosition, sourceBear.color);
        }, Object).WithEase(ease).Then(() =>
        {
            if (mine == revision && Object.ActiveInHierarchy) arrived();
        });
    }

    public void StartFly()
    {
        var manager = Manager;
        var carrier = sourceBear.Handle;
        var stamp = manager.BoardHandle;
        var volley = sourceBear.GetRainbowBearGroup();
        bearGroup = volley;
        isContextValid = () => manager.Exists() && stamp.IsCurrent && carrier.IsValid && volley is not { Alive: false };
        spriteRenderer.Sprite = sourceBear.GetSprite();
        spriteRenderer.Enabled = true;
        MechanicPowerUpVisuals.Raise(Object, stamp.Board);
        if (targets.Select(PresetTarget).FirstOrDefault(static target => target != null) is { } preset) Claim(preset);
    }

    // ---- the flight

    private void StartTargetSearch77()
    {
        if (!FlightContext77 || impactStarted) return;
        searchCoroutine?.Stop();
        searchCoroutine = RunCoroutine(SearchTarget());
    }

    private IEnumerator SearchTarget()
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
            if (Manager.field!.HasNothingLeftToExplode) deadline = Now;
            yield return Wait.Seconds(0.01f);
        }
    }

    private void FlyToTarget()
    {
        Object.StopMotion();
        var from = Object.WorldPosition;
        var aim = TargetItem!.Object;
        Object.Scale = restingScale * 1.5f;
        AnimateFlight(comboFlight ? 0.24f : 0.28f, t =>
        {
            Object.WorldPosition = Vector2.Lerp(from, aim.WorldPosition, t);
            CheckTargetUpdate();
        }, Eases.InOutQuad, ReachItem);
    }

    private void CheckTargetUpdate()
    {
        if (!FlightContext77)
        {
            Object.Active = false;
            return;
        }
        if (IsTargetHittable) return;
        ReleaseTarget77();
        Object.StopMotion();
        StartTargetSearch77();
    }

    /// <summary>The flight takes too long: it strikes now, or vanishes.</summary>
    public void ResolveOverdue77()
    {
        if (!Object.ActiveInHierarchy) return;
        if (FlightContext77)
        {
            if (impactStarted || Manager.GameStatus == GameState.Pause || World.Current.Clock.TimeScale <= 0) return;
            if (!TargetContext77)
            {
                ReleaseTarget77();
                FindTarget();
            }
            if (TargetContext77)
            {
                searchCoroutine?.Stop();
                Object.StopMotion();
                Object.WorldPosition = TargetItem!.Object.WorldPosition;
                ReachItem();
                return;
            }
        }
        Object.Active = false;
    }
}
