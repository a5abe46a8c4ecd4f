using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Makes a wrapped piece explode: squashes it for a moment, clears the cells around it, and then removes it from the board.</summary>
public sealed partial class ItemDestroyAnimation : Component
{
    /// <summary>Pass this as the radius if a single wrapped piece explodes. The radius is then read from the settings.</summary>
    public const int UseRadiusFromSettings = -1;

    private const float SquashBeforeBlastSeconds = 0.35f;

    /// <summary>
    /// How long the piece is squashed before it explodes, if it was swapped with another wrapped piece. Short, because the swap already has its own animation.
    /// </summary>
    private const float SquashAfterPairAnimationSeconds = 0.06f;

    /// <summary>True while the piece is exploding. <see cref="DestroyPackage"/> then does nothing.</summary>
    private bool started;

    private Tween? squashTween;
    private Vector2 scaleBeforeSquash;

    public void DestroyPackage(Item bomb, int trialRadius, bool isCombo)
    {
        if (started) return;
        started = true;
        var useStandardRules = !PowerUpTrial.Enabled;
        var radius = trialRadius > 0 ? trialRadius : useStandardRules ? BlastRadiusByStandardRules : PowerUpTrial.Settings!.bombRadius;
        var secondsBeforeBlast = isCombo && JuiceCombo24.WasPaired(bomb) ? SquashAfterPairAnimationSeconds : SquashBeforeBlastSeconds;
        BeginSquashAnimation(secondsBeforeBlast);
        if (!DestructionJuice.SyncImpact && !RainbowBoosterSequence.HasSequencedSound(bomb))
        {
            ExplAround.Play(bomb, bomb.Object.WorldPosition, radius, secondsBeforeBlast);
            if (useStandardRules) ExplAround.PushNearbyPiecesAway(bomb, secondsBeforeBlast);
        }
        bomb.square!.Item = bomb;
        RunCoroutine(OnPackageAnimationFinished(bomb, radius, isCombo, secondsBeforeBlast, useStandardRules));
    }

    private IEnumerator OnPackageAnimationFinished(Item bomb, int radius, bool isCombo, float secondsBeforeBlast, bool useStandardRules)
    {
        var cell = bomb.square!;
        yield return Wait.Seconds(secondsBeforeBlast);
        while (RainbowBoosterSequence.IsBoosterHeldByPause(bomb)) yield return null;
        EndSquashAnimation();
        if (!RainbowBoosterSequence.MayContinue(bomb))
        {
            started = false;
            bomb.StopDestroy();
            yield break;
        }

        var impact = DestructionJuice.Impact(cell, isCombo, JuiceImpactKind.Bomb, radius);
        var isFiredBySequence = RainbowBoosterSequence.HasSequencedSound(bomb);
        if (isFiredBySequence)
        {
            RainbowBoosterSequence.Trace(bomb, "impact");
            impact = impact with { SoundAllowed = true };
        }
        if (isFiredBySequence || DestructionJuice.SyncImpact)
        {
            ExplAround.PlayJuiceImpact(bomb, bomb.Object.WorldPosition, radius, impact);
            bomb.HideSprites(true);
        }

        if (useStandardRules) DestroyItems(bomb, cell);
        else Blast(bomb, cell, radius);

        yield return Wait.Seconds(useStandardRules ? 0.2f : 0.1f);
        bomb.HideSprites(true);
        if (useStandardRules) yield return Wait.Seconds(0.5f);
        started = false;
        bomb.DestroyBehaviour();
    }

    private static void Blast(Item bomb, Square cell, int radius)
    {
        var hit = bomb.GetMechanicPowerUpHit();
        var cells = PowerUpTrial.Area(cell, radius);
        if (LevelGoalAndJellyUpdater.HasUnshieldedJelly(cells, hit)) LevelGoalAndJellyUpdater.SpreadJelly(cells, hit);
        PowerUpTrial.HitCells(cells, bomb, hit);
        bomb.LeaveOwnCell();
    }

    // ---- squash animation

    private void BeginSquashAnimation(float seconds)
    {
        if (!DestructionJuice.Enabled || !DestructionJuice.Settings!.bombAnticipation) return;
        scaleBeforeSquash = Object.Scale;
        var strength = Math.Clamp(DestructionJuice.Strength, 0, 1);
        squashTween = World.Current.Tweens.Start(seconds, t => Object.Scale = scaleBeforeSquash * GetSquashScale(t, strength), Object);
    }

    /// <summary>Returns the scale of the piece, which first gets flatter and then slightly larger than normal.</summary>
    private static Vector2 GetSquashScale(float progress, float strength)
    {
        var flattenProgress = Interpolation.SmoothStep(progress / 0.65f);
        var swellProgress = Interpolation.SmoothStep((progress - 0.65f) / 0.35f);
        return new Vector2(1 + strength * (0.18f * flattenProgress - 0.08f * swellProgress), 1 + strength * (0.34f * swellProgress - 0.22f * flattenProgress));
    }

    private void EndSquashAnimation()
    {
        if (squashTween == null) return;
        squashTween.Cancel();
        squashTween = null;
        Object.Scale = scaleBeforeSquash;
    }

    protected override void OnDisabled()
    {
        EndSquashAnimation();
        StopCoroutines();
        started = false;
    }
}
