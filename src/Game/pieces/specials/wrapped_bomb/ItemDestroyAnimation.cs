using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>On a wrapped bomb: the squash before its blast, the blast, and the moment until the piece is gone.</summary>
public sealed partial class ItemDestroyAnimation : Component
{
    /// <summary>The radius that the rules give a single bomb.</summary>
    public const int DefaultRadius = -1;

    private const float AnticipationSeconds = 0.35f;

    /// <summary>A pair has posed already and goes off at once.</summary>
    private const float PosedAnticipationSeconds = 0.06f;

    /// <summary>A blast is under way: a second one is ignored.</summary>
    private bool started;

    private Tween? squashTween;
    private Vector2 restingScale;

    public void DestroyPackage(Item item1, int trialRadius, bool isCombo)
    {
        if (started) return;
        started = true;
        var standard = !PowerUpTrial.Enabled;
        var radius = trialRadius > 0 ? trialRadius : standard ? StandardRadius : PowerUpTrial.Settings!.bombRadius;
        var anticipation = isCombo && JuiceCombo24.WasPaired(item1) ? PosedAnticipationSeconds : AnticipationSeconds;
        BeginSquash(anticipation);
        if (!DestructionJuice.SyncImpact && !RainbowBoosterSequence.HasSequencedSound(item1))
        {
            ExplAround.Play(item1, item1.Object.WorldPosition, radius, anticipation);
            if (standard) ExplAround.PushAway(item1, anticipation);
        }
        item1.square!.Item = item1;
        RunCoroutine(OnPackageAnimationFinished(item1, radius, isCombo, anticipation, standard));
    }

    private IEnumerator OnPackageAnimationFinished(Item item1, int radius, bool isCombo, float anticipation, bool standard)
    {
        var cell = item1.square!;
        yield return Wait.Seconds(anticipation);
        while (RainbowBoosterSequence.IsHeldByPause(item1)) yield return null;
        EndSquash();
        if (!RainbowBoosterSequence.MayContinue(item1))
        {
            started = false;
            item1.StopDestroy();
            yield break;
        }

        var impact = DestructionJuice.Impact(cell, isCombo, JuiceImpactKind.Bomb, radius);
        var sequenced = RainbowBoosterSequence.HasSequencedSound(item1);
        if (sequenced)
        {
            RainbowBoosterSequence.Trace(item1, "impact");
            impact = impact with { SoundAllowed = true };
        }
        if (sequenced || DestructionJuice.SyncImpact)
        {
            ExplAround.PlayJuiceImpact(item1, item1.Object.WorldPosition, radius, impact);
            item1.HideSprites(true);
        }

        if (standard) DestroyItems(item1, cell);
        else Blast(item1, cell, radius);

        yield return Wait.Seconds(standard ? 0.2f : 0.1f);
        item1.HideSprites(true);
        if (standard) yield return Wait.Seconds(0.5f);
        started = false;
        item1.DestroyBehaviour();
    }

    private static void Blast(Item item, Square cell, int radius)
    {
        var hit = item.GetMechanicPowerUpHit();
        var cells = PowerUpTrial.Area(cell, radius);
        if (GoalReporter.HasJelly(cells, hit)) GoalReporter.SpreadJelly(cells, hit);
        PowerUpTrial.HitCells(cells, item, hit);
        item.LeaveCell();
    }

    // ---- the squash

    private void BeginSquash(float seconds)
    {
        if (!DestructionJuice.Enabled || !DestructionJuice.Settings!.bombAnticipation) return;
        restingScale = Object.Scale;
        var strength = Math.Clamp(DestructionJuice.Strength, 0, 1);
        squashTween = World.Current.Tweens.Start(seconds, t => Object.Scale = restingScale * SquashScale(t, strength), Object);
    }

    /// <summary>First broad and flat, then a little larger all round.</summary>
    private static Vector2 SquashScale(float t, float strength)
    {
        var flat = Interpolation.SmoothStep(t / 0.65f);
        var swell = Interpolation.SmoothStep((t - 0.65f) / 0.35f);
        return new Vector2(1 + strength * (0.18f * flat - 0.08f * swell), 1 + strength * (0.34f * swell - 0.22f * flat));
    }

    private void EndSquash()
    {
        if (squashTween == null) return;
        squashTween.Cancel();
        squashTween = null;
        Object.Scale = restingScale;
    }

    protected override void OnDisabled()
    {
        EndSquash();
        StopCoroutines();
        started = false;
    }
}
