using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const float FadeSeconds = 0.5f;

    /// <summary>Seen at its end, besides its own burst: the floating score, the flash of a replacement.</summary>
    private bool showsScore, showsReplacementEffect;

    private readonly ReusableCoroutine destroyCoroutine, fadeCoroutine;

    /// <summary>The only door through which pieces die. Covers, cages and protections may take the hit instead.</summary>
    /// <param name="showScore">Show the floating score.</param>
    /// <param name="explodedItem">The special piece whose effect this is.</param>
    /// <param name="explEffect">Show the replacement effect.</param>
    /// <param name="hit">The event, when the caller has one.</param>
    public void DestroyItem(bool showScore = false, Item? explodedItem = null, bool explEffect = false, MechanicHit hit = default)
    {
        if (!IsActive || JuiceCombo24.IsPairHeld(this) || RainbowBoosterSequence.DeferActivation(this)) return;
        if (IsWaitingAboveBoard)
        {
            destroyNext = false;
            return;
        }

        var given = hit.EventId > 0 ? hit : explodedItem.Live()?.GetMechanicPowerUpHit() ?? default;
        if (!destroying) MechanicImpact = given.EventId > 0 ? given : CurrentHit;
        var forCell = given.EventId > 0 ? given : MechanicImpact;
        // Where something else takes the hit, the piece also loses what it was about to become:
        // a promise that nothing redeems would hold it in its place for ever.
        if (MechanicInteractions.TryHitTop(square, ref forCell))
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
        this.explodedItem = explodedItem;
        DestroyerColor = explodedItem.Live()?.color;
        RecordTrigger(explodedItem);
        if (!Explodable || !CanBeDestroyedBy(explodedItem))
        {
            NextType = ItemsTypes.NONE;
            StopDestroy();
            return;
        }
        if (currentType == ItemsTypes.INGREDIENT && square?.nextSquare != null) return;

        destroying = true;
        LevelManager.THIS.FindMatches();
        if (destroycoroutineStarted) return;
        (showsScore, showsReplacementEffect) = (showScore, explEffect || globalExplEffect);
        destroyCoroutine.Begin();
    }

    private bool CanBeDestroyedBy(Item? by) =>
        !dontDestroyForThisCombine
        && (by is { IsActive: true }
        || marmaladeTarget is { ActiveInHierarchy: true }
        || combinationID != (by?.Id ?? 0) && !dontDestroyOnThisMove && !needFall);

    /// <summary>It belongs to its cell already, but still waits above the board to fall in: nothing reaches it there.</summary>
    private bool IsWaitingAboveBoard => JustCreatedItem && LevelManager.THIS.StopFall;

    /// <summary>That special piece's blow would tell: this one isn't burning yet, nor safe as new, nor will it go off in its own turn.</summary>
    internal bool IsVulnerableTo(Item by) =>
        !destroying && !IsWaitingAboveBoard && (!dontDestroyForThisCombine || by.triggerFrame > createdFrame)
        && !JuiceCombo24.IsPairHeld(this) && !RainbowBoosterSequence.FiresInSequence(this);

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
        SoundBase.Instance.PlayDestroy();
        ShowDestructionEffects();

        if (manager.levelData is { limitType: LIMIT.TIME } && plusTimeObj.Live()?.Get<PlusFiveBonus>() is { } bonus)
        {
            plusTimeObj = null;
            bonus.Grant();
        }
        if (manager.TryAddScore(scoreForItem) && showsScore) manager.ShowPopupScore(scoreForItem, Object.WorldPosition, color);
        manager.levelData?.targetObject.CheckItems(this);
        yield return null;

        while (RainbowBoosterSequence.IsHeldByPause(this)) yield return null;
        if (RainbowSequenceAttempt != null && !RainbowBoosterSequence.MayContinue(this)) StopDestroy();
        else GetTopItemInterface()?.Destroy(this, null);
    }

    /// <summary>What is seen of the end: fragments, a splash, the flash of a replacement.</summary>
    private void ShowDestructionEffects()
    {
        var place = Object.WorldPosition;
        var fragments = JuiceImpact24.Candy(this);
        if (showsReplacementEffect && !JuiceImpact24.DoubleActive(square?.field ?? field)) BoardEffects.ReplaceFlash(place);
        if (currentType == ItemsTypes.SPIRAL)
        {
            PieceAfterimage.Burst(this);
            BoardEffects.SpiralSplash(place);
        }
        else if (currentType == ItemsTypes.NONE && NextType == ItemsTypes.NONE)
        {
            if (fragments)
            {
                if (explodedItem == null) SplashParticles.PlayLight(place, color);
                return;
            }
            PieceAfterimage.Burst(this);
            SplashParticles.PlayBurst(place, color, GetSprite());
        }
    }

    /// <summary>Fades away instead of exploding.</summary>
    public void SmoothDestroy()
    {
        if (IsActive) fadeCoroutine.Begin();
    }

    private IEnumerable SmoothDestroyCor()
    {
        PlayDestroyAnimation(PieceAnimations.Destroy);
        if (currentType == ItemsTypes.MULTICOLOR && !JuiceImpact24.SuppressSource(this)) BoardEffects.MulticolorSplash(Object.WorldPosition);
        yield return Wait.Seconds(FadeSeconds);
        LeaveCell();
        HideSprites(true);
        DestroyBehaviour();
    }

    public void PlayDestroyAnimation(string name) => anim?.Trigger(name);
}
