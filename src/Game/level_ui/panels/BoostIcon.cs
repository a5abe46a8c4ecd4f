using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The button of a booster. During a level, it activates the booster. Before a level, it chooses the booster for that level.</summary>
public sealed class BoostIcon : Component, IBoostIcon
{
    public required BoostType type { get; init; }

    public Label? boostCount { get; init; }

    public SceneObject? counter { get; init; }

    /// <summary>Shown instead of the number of boosters if the player owns none.</summary>
    public SceneObject? plus { get; init; }

    /// <summary>The check mark on a booster that is chosen for the next level.</summary>
    public SceneObject? check { get; init; }

    /// <summary>Shown while the booster can't be used, for example because another one is active.</summary>
    public SceneObject? Lock { get; init; }

    /// <summary>Shown while the booster can be used.</summary>
    public SceneObject? Indicator { get; init; }

    /// <summary>True if the booster is chosen for the level that is about to begin.</summary>
    public bool checkOn { get; private set; }

    public int BoostCount => Boosters.Count(type);
    public bool IsLocked => Lock is { Active: true };

    private static LevelManager? Manager => LevelManager.THIS.NullIfDestroyed();
    private bool IsPreLevelBooster => type is BoostType.Packages or BoostType.Stripes or BoostType.MulticolorCandy or BoostType.Marmalade;

    protected override void OnEnabled()
    {
        Boosters.Changed.Add(UpdateBoosterCount);
        if (Manager is not { } manager) return;
        // Back on the map, deselect the booster, because the player must choose boosters again for each level.
        if (manager.GameStatus == GameState.Map) Check(false);
        UpdateBoosterCount();
    }

    protected override void OnDisabled() => Boosters.Changed.Remove(UpdateBoosterCount);

    /// <summary>Activates the booster, or deactivates it if it is already active. If the player has none left, opens the shop.</summary>
    public void ActivateBoost()
    {
        if (Manager is not { } manager) return;
        if (checkOn || manager.ActivatedBoost == this)
        {
            UnCheckBoost();
            return;
        }
        if (IsLocked || manager.IsWon) return;
        if (!manager.AllowedPlayerActions.CanChooseBooster(type)) ((Element)Object).ShakeAsUnavailable();
        else if (BoostCount < 1) MenuReference.THIS?.BoostShop?.Get<BoosterShopMenu>()?.SetBoost(type, () => RunCoroutine(ActivateBoughtBooster(manager)));
        else if (IsPreLevelBooster) Check(true);
        else if (manager.DragBlocked) ((Element)Object).ShakeAsUnavailable();
        else manager.ActivatedBoost = this;
        UpdateBoosterCount();
    }

    /// <summary>Activates a newly bought booster. If the shop was opened while pieces were falling, first waits until they have landed.</summary>
    private IEnumerator ActivateBoughtBooster(LevelManager manager)
    {
        while (!IsPreLevelBooster && manager is { GameStatus: GameState.Playing, DragBlocked: true }) yield return null;
        if (manager.AllowedPlayerActions.CanChooseBooster(type) && manager.ActivatedBoost != this) ActivateBoost();
    }

    public void UnCheckBoost()
    {
        checkOn = false;
        if (Manager is not { } manager) return;
        if (manager.GameStatus == GameState.Map) Check(false);
        else manager.DisarmActiveBooster();
    }

    /// <summary>Chooses the booster for the next level, or cancels that choice.</summary>
    public void Check(bool isChosen)
    {
        if (!IsPreLevelBooster || Manager is not { } manager) return;
        manager.SetPreLevelBooster(type, isChosen ? Boosters.GetBooster(type).PlacedPieceCount : 0);
        checkOn = isChosen;
        Show(check, isChosen);
        Show(plus, !isChosen && BoostCount < 1);
    }

    public void LockBoost()
    {
        Show(Lock, true);
        Show(Indicator, false);
        UpdateBoosterCount();
    }

    public void UnLockBoost()
    {
        Show(Lock, false);
        Show(Indicator, true);
        UpdateBoosterCount();
    }

    private void UpdateBoosterCount()
    {
        var count = BoostCount;
        if (boostCount != null) boostCount.Text = count.ToString(CultureInfo.InvariantCulture);
        // The card of a booster that the player hasn't unlocked yet shows only the lock.
        var isUnlocked = !IsPreLevelBooster || !IsLocked;
        Show(plus, isUnlocked && count < 1);
        Show(counter, isUnlocked && count >= 1);
    }

    private static void Show(SceneObject? element, bool isVisible)
    {
        if (element != null) element.Active = isVisible;
    }
}
