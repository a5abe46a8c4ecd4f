using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const float FadeOutSeconds = 0.5f;

    /// <summary>Seen at its end, besides its own burst: the floating score, the flash of a replacement.</summary>
    private bool shouldShowScore, shouldShowReplacementEffect;

    private readonly ReusableCoroutine destroyCoroutine, fadeCoroutine;

    /// <summary>The only door through which pieces die. Covers, cages and protections may take the hit instead.</summary>
    /// <param name="showScore">Show the floating score.</param>
    /// <param name="destroyer">The special piece whose effect this is.</param>
    /// <param name="showReplacementEffect">Show the replacement effect.</param>
    /// <param name="hit">The event, when the caller has one.</param>
    public void DestroyItem(bool showScore = false, Item? destroyer = null, bool showReplacementEffect = false, MechanicHit hit = default)
    {
        if (!IsActive || JuiceCombo24.IsPairHeld(this) || RainbowBoosterSequence.DeferActivation(this)) return;
        if (IsWaitingAboveBoard)
        {
            destroyNext = false;
            return;
        }

        var sourceHit = hit.EventId > 0 ? hit : destroyer.NullIfDestroyed()?.GetMechanicPowerUpHit() ?? default;
        if (!destroying) MechanicImpact = sourceHit.EventId > 0 ? sourceHit : CurrentDestructionHit;
        var cellHit = sourceHit.EventId > 0 ? sourceHit : MechanicImpact;
        // Where something else takes the hit, the piece also loses what it was about to become:
        // a promise that nothing redeems would hold it in its place for ever.
        if (MechanicInteractions.TryHitTop(square, ref cellHit))
        {
            NextType = ItemsTypes.NONE;
            StopDestroy();
            return;
        }
        if (square is { type: SquareTypes.WireBlock })
        {
            square.DestroyBlock(false, MechanicImpact);
            NextType = ItemsTypes.NONE;
            StopDestroy();
            return;
        }

        // What has begun stays begun, with its cause: a special piece may act for long after its first hit.
        if (destroying) return;
        this.explodedItem = destroyer;
        DestroyerColor = destroyer.NullIfDestroyed()?.color;
        RecordEffectChainStart(destroyer);
        if (!Explodable || !CanBeDestroyedBy(destroyer))
        {
            NextType = ItemsTypes.NONE;
            StopDestroy();
            return;
        }
        if (currentType == ItemsTypes.INGREDIENT && square?.nextSquare != null) return;

        destroying = true;
        LevelManager.THIS.FindMatches();
        if (destroycoroutineStarted) return;
        (shouldShowScore, shouldShowReplacementEffect) = (showScore, showReplacementEffect || globalExplEffect);
        destroyCoroutine.StartRun();
    }

    private bool CanBeDestroyedBy(Item? destroyer) =>
        !dontDestroyForThisCombine
        && (destroyer is { IsActive: true }
        || marmaladeTarget is { IsActiveInHierarchy: true }
        || combinationID != (destroyer?.Id ?? 0) && !dontDestroyOnThisMove && !needFall);

    /// <summary>It belongs to its cell already, but still waits above the board to fall in: nothing reaches it there.</summary>
    private bool IsWaitingAboveBoard => JustCreatedItem && LevelManager.THIS.StopFall;

    /// <summary>That special piece's blow would tell: this one isn't burning yet, nor safe as new, nor will it go off in its own turn.</summary>
    internal bool IsVulnerableTo(Item attacker) =>
        !destroying && !IsWaitingAboveBoard && (!dontDestroyForThisCombine || attacker.effectChainStartFrame > replacementFrame)
        && !JuiceCombo24.IsPairHeld(this) && !RainbowBoosterSequence.IsFiredBySequence(this);

    /// <summary>Takes a begun destruction back. A bear that was kept from flying with the others, as by its cage, will fly on its own.</summary>
    public void StopDestroy()
    {
        destroying = destroyNext = destroycoroutineStarted = false;
        RainbowBearGroup = null;
    }

    private IEnumerable DestroyCor()
    {
        destroycoroutineStarted = true;
        if (explodedItem != null) switchItem = explodedItem;
        var manager = LevelManager.THIS;
        SoundBase.Instance.PlayPieceDestroyedSound();
        ShowDestructionEffects();

        if (manager.levelData is { limitType: LIMIT.TIME } && plusTimeObj.NullIfDestroyed()?.Get<PlusFiveBonus>() is { } bonus)
        {
            plusTimeObj = null;
            bonus.Grant();
        }
        if (manager.TryAddScore(scoreForItem) && shouldShowScore) manager.ShowPopupScore(scoreForItem, Object.WorldPosition, color);
        manager.levelData?.targetObject.CheckItems(this);
        yield return null;

        while (RainbowBoosterSequence.IsBoosterHeldByPause(this)) yield return null;
        if (RainbowSequenceAttempt != null && !RainbowBoosterSequence.MayContinue(this)) StopDestroy();
        else GetTopItemInterface()?.Destroy(this, null);
    }

    /// <summary>What is seen of the end: fragments, a splash, the flash of a replacement.</summary>
    private void ShowDestructionEffects()
    {
        var position = Object.WorldPosition;
        var fragments = JuiceImpact24.Candy(this);
        if (shouldShowReplacementEffect && !JuiceImpact24.DoubleActive(square?.field ?? field)) BoardParticleEffects.PlayReplacementFlash(position);
        if (currentType == ItemsTypes.SPIRAL)
        {
            PieceAfterimage.PlayBurstAnimation(this);
            BoardParticleEffects.PlayLiquoriceSplash(position);
        }
        else if (currentType == ItemsTypes.NONE && NextType == ItemsTypes.NONE)
        {
            if (fragments)
            {
                if (explodedItem == null) SplashParticles.PlayFragmentFlash(position, color);
                return;
            }
            PieceAfterimage.PlayBurstAnimation(this);
            SplashParticles.PlayPieceBurst(position, color, GetSprite());
        }
    }

    /// <summary>Fades away instead of exploding.</summary>
    public void SmoothDestroy()
    {
        if (IsActive) fadeCoroutine.StartRun();
    }

    private IEnumerable SmoothDestroyCor()
    {
        PlayDestroyAnimation(PieceAnimations.DestroyAnimationName);
        if (currentType == ItemsTypes.MULTICOLOR && !JuiceImpact24.SuppressSource(this)) BoardParticleEffects.PlayColorBombSplash(Object.WorldPosition);
        yield return Wait.Seconds(FadeOutSeconds);
        LeaveOwnCell();
        HideSprites(true);
        DestroyBehaviour();
    }

    public void PlayDestroyAnimation(string animationName) => anim?.PlayClip(animationName);
}
