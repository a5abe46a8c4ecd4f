using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const float FadeOutSeconds = 0.5f;

    private bool shouldShowScore, shouldShowReplacementEffect;

    private readonly ReusableCoroutine destroyCoroutine, fadeCoroutine;

    /// <summary>Destroys the piece, unless something protects it. All hits on pieces must use this method.</summary>
    /// <param name="showScore">If true, the points for the piece float up from its cell.</param>
    /// <param name="destroyer">The special piece whose effect hits this piece. Null for matches, boosters and some effects of swaps.</param>
    /// <param name="showReplacementEffect">If true, a flash is shown at the piece.</param>
    /// <param name="hit">The hit that destroys the piece. If omitted, the hit of <paramref name="destroyer"/> is used.</param>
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
        // An object that covers the piece takes the hit instead. Reset NextType, because the piece can't fall while a change of its type is planned.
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

        // Later hits must not replace the cause of the destruction. A special piece may still need this cause long after the first hit.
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

    /// <summary>True while this piece waits to enter the board. Hits on its cell don't affect the piece yet.</summary>
    private bool IsWaitingAboveBoard => JustCreatedItem && LevelManager.THIS.StopFall;

    internal bool IsVulnerableTo(Item attacker) =>
        !destroying && !IsWaitingAboveBoard && (!dontDestroyForThisCombine || attacker.effectChainStartFrame > replacementFrame)
        && !JuiceCombo24.IsPairHeld(this) && !RainbowBoosterSequence.IsFiredBySequence(this);

    /// <summary>Cancels the destruction of the piece, for example because its cage took the hit.</summary>
    public void StopDestroy()
    {
        destroying = destroyNext = destroycoroutineStarted = false;
        // The piece stays on the board after all. If it is a bear, it won't fly off with the other bears, so remove it from their group.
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

    private void ShowDestructionEffects()
    {
        var position = Object.WorldPosition;
        var fragments = JuiceImpact24.Candy(this);
        if (shouldShowReplacementEffect && !JuiceImpact24.DoubleActive(square?.field ?? field)) BoardParticleEffects.PlayColorBombHitFlash(position);
        if (currentType == ItemsTypes.SPIRAL)
        {
            PieceVanishEffects.PlayBurstAnimation(this);
            BoardParticleEffects.PlayLiquoriceSplash(position);
        }
        else if (currentType == ItemsTypes.NONE && NextType == ItemsTypes.NONE)
        {
            if (fragments)
            {
                if (explodedItem == null) SplashParticles.PlayFragmentFlash(position, color);
                return;
            }
            PieceVanishEffects.PlayBurstAnimation(this);
            SplashParticles.PlayPieceBurst(position, color, GetSprite());
        }
    }

    /// <summary>Removes the piece with an animation in which it shrinks and turns, instead of an explosion.</summary>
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
