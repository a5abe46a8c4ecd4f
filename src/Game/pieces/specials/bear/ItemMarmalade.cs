using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>The bear, a special piece. When it is destroyed, little bears fly to the targets that help the player most.</summary>
public sealed partial class ItemMarmalade : Item, IItemInterface
{
    /// <summary>If true, no little bears fly off when this piece is destroyed.</summary>
    public bool noMarmaladeLaunch;

    /// <summary>
    /// The small gummy bears that fly off when this piece is destroyed. They are created when first needed, and reused together with the piece.
    /// </summary>
    private readonly List<MarmaladeFly> marmalades = [];

    private bool destroyStarted;

    private static LevelManager Manager => LevelManager.THIS;

    public override void InitItem()
    {
        destroyStarted = noMarmaladeLaunch = false;
        foreach (var flyingBear in marmalades) flyingBear.Object.Active = false;
        base.InitItem();
    }

    protected override void OnDisabled()
    {
        if (square.NullIfDestroyed() is { } cell && cell.Item == this && LevelManager.THIS.NullIfDestroyed()?.GameStatus != GameState.RegenLevel)
            cell.Item = null;
        base.OnDisabled();
    }

    // ---- effect of the bear

    public override void Check(Item piece, Item? swapPartner)
    {
        if (swapPartner is ItemMulticolor) swapPartner.Check(swapPartner, piece);
        // A swap with a fruit doesn't destroy the fruit, because the player must bring it to an exit of the board.
        else if (swapPartner.Exists() && swapPartner.currentType is not (ItemsTypes.NONE or ItemsTypes.INGREDIENT)) Destroy(piece, swapPartner);
        Manager.FindMatches();
    }

    public void Destroy(Item? piece, Item? swapPartner)
    {
        if (square.NullIfDestroyed()?.type == SquareTypes.WireBlock)
        {
            HitCellOfBear();
            StopDestroy();
        }
        else if (PowerUpTrial.Enabled) DestroyTrial(swapPartner);
        else DestroyByStandardRules(swapPartner);
    }

    private void HitCellOfBear()
    {
        if (square.NullIfDestroyed() is not { } cell) return;
        if (GetRainbowBearGroup() is { } volley && !volley.TryHit(cell)) return;
        cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
    }

    private void DestroyTrial(Item? partner)
    {
        if (noMarmaladeLaunch)
        {
            DestroyBehaviour();
            return;
        }
        if (destroyStarted) return;
        destroyStarted = destroying = true;
        var partnerType = partner.NullIfDestroyed()?.currentType ?? ItemsTypes.NONE;
        if (partner.Exists()) partner.destroying = true;
        HapticsGameplayMe.Pulse(partnerType == ItemsTypes.NONE ? HapticIdMe.PowerUp : HapticIdMe.Combo);
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        var carriesJelly = IsOnJelly || partner.NullIfDestroyed() is { IsOnJelly: true };
        PowerUpTrial.Takeoff(this, partner);

        var settings = PowerUpTrial.Settings!;
        var count = partnerType == ItemsTypes.MARMALADE ? settings.doubleFlyers : settings.singleFlyers;
        if (count > 0) Launch(count, partnerType, carriesJelly, timeoutSeconds: 5);
        else DestroyBehaviour();
        if (!partner.Exists()) return;
        partner.NextType = ItemsTypes.NONE;
        partner.DestroyBehaviour();
    }

    /// <param name="partnerType">The kind of piece that the bear was swapped with. If that piece is striped or wrapped, the little bears carry its
    /// effect.</param>
    /// <param name="timeoutSeconds">Little bears that are still flying after this time hit their target at once.</param>
    private void Launch(int count, ItemsTypes partnerType, bool carriesJelly, float timeoutSeconds)
    {
        var carriedType = RainbowBoosterSequence.Supports(partnerType) ? partnerType : ItemsTypes.NONE;
        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.bear_jump);
        while (marmalades.Count < count) marmalades.Add(Object.Add(MarmaladeFly.Create()).Get<MarmaladeFly>()!);
        HideSprites(true);
        var flyingBears = marmalades.Take(count).ToArray();
        foreach (var flyingBear in flyingBears)
        {
            flyingBear.Object.Active = true;
            flyingBear.SetCarriedEffects(carriedType, carriesJelly, itemForEditor?.TargetMarmaladePositions ?? []);
            if (GetRainbowBearGroup() != null) flyingBear.PrepareComboFlight();
            flyingBear.SetDirection(World.Current.GameplayRandom.NextFraction >= 0.5f ? Directions.Left : Directions.Right);
            flyingBear.StartFly();
            Manager.chaleshRuzane_khersi++;
            Manager.chaleshBig_khersi++;
        }
        RunCoroutine(RemoveAfterBearsHaveLanded(flyingBears, timeoutSeconds));
    }

    // ---- removing the bear

    private IEnumerator RemoveAfterBearsHaveLanded(MarmaladeFly[] flyingBears, float timeoutSeconds)
    {
        var manager = Manager;
        var boardHandle = manager.BoardHandle;
        var bearHandle = CurrentHandle;
        var elapsedSeconds = 0f;
        var hasTimedOut = false;
        var hasLoggedWarning = false;
        while (true)
        {
            yield return null;
            if (!boardHandle.IsCurrentBoard || !bearHandle.IsStillValid) yield break;
            if (manager.GameStatus == GameState.Pause || World.Current.Clock.TimeScale <= 0) continue;
            elapsedSeconds += World.Current.Clock.DeltaTime;

            if (IsAnyBearFlying(flyingBears))
            {
                if (elapsedSeconds < timeoutSeconds) continue;
                hasTimedOut = true;
                foreach (var flyingBear in flyingBears) flyingBear.ResolveOverdue77();
                if (IsAnyBearFlying(flyingBears)) continue;
            }
            if (!dontDestroyOnThisMove && !dontDestroyForThisCombine) break;
            if (elapsedSeconds < 1 || hasLoggedWarning) continue;
            hasLoggedWarning = true;
            Log.Warning($"Juice49 BearFinish waiting for protection: id={instanceID} generation={Juice24Generation}"
                + $" move={dontDestroyOnThisMove} combine={dontDestroyForThisCombine}");
        }
        if (hasTimedOut || elapsedSeconds >= 1)
        {
            Log.Warning(FormattableString.Invariant(
                $"Juice49 BearFinish: id={instanceID} generation={Juice24Generation} age={elapsedSeconds} timeout={hasTimedOut}"));
        }
        DestroyBehaviour();
    }

    private static bool IsAnyBearFlying(MarmaladeFly[] flyingBears)
    {
        foreach (var flyingBear in flyingBears)
        {
            if (flyingBear.Object.IsActiveInHierarchy) return true;
        }
        return false;
    }
}
