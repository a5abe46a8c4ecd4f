using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>A booster's button: beside the board it arms the booster, before a level it chooses it.</summary>
public sealed class BoostIcon : Component, IBoostIcon
{
    public required BoostType type { get; init; }

    /// <summary>The number owned, and what holds it.</summary>
    public Label? boostCount { get; init; }

    public SceneObject? counter { get; init; }

    /// <summary>Shown instead of the number when none is owned.</summary>
    public SceneObject? plus { get; init; }

    /// <summary>The mark of a chosen booster.</summary>
    public SceneObject? check { get; init; }

    /// <summary>Shown while another booster is armed.</summary>
    public SceneObject? Lock { get; init; }

    /// <summary>Shown while none is.</summary>
    public SceneObject? Indicator { get; init; }

    /// <summary>Chosen for the level that is about to begin.</summary>
    public bool checkOn { get; private set; }

    public int BoostCount => Boosters.Count(type);
    public bool IsLocked => Lock is { Active: true };

    private static LevelManager? Manager => LevelManager.THIS.NullIfDestroyed();
    private bool IsPreLevelBooster => type is BoostType.Packages or BoostType.Stripes or BoostType.MulticolorCandy or BoostType.Marmalade;

    protected override void OnEnabled()
    {
        Boosters.Changed.Add(UpdateBoosterCount);
        if (Manager is not { } manager) return;
        // Each level is chosen for anew: what was taken along to the last one is used up.
        if (manager.GameStatus == GameState.Map) Check(false);
        UpdateBoosterCount();
    }

    protected override void OnDisabled() => Boosters.Changed.Remove(UpdateBoosterCount);

    /// <summary>What the button does.</summary>
    public void ActivateBoost()
    {
        if (Manager is not { } manager) return;
        if (checkOn || manager.ActivatedBoost == this)
        {
            UnCheckBoost();
            return;
        }
        var canChoose = manager.PlayState.CanChooseBooster;
        if (IsLocked || !canChoose && manager.IsWon) return;
        if (!canChoose) ((Element)Object).ShowDenied();
        else if (BoostCount < 1) MenuReference.THIS?.BoostShop?.Get<BoosterShopMenu>()?.SetBoost(type, ActivateBoost);
        else if (IsPreLevelBooster) Check(true);
        else if (manager.DragBlocked) ((Element)Object).ShowDenied();
        else manager.ActivatedBoost = this;
        UpdateBoosterCount();
    }

    public void UnCheckBoost()
    {
        checkOn = false;
        if (Manager is not { } manager) return;
        if (manager.GameStatus == GameState.Map) Check(false);
        else manager.DisarmActiveBooster();
    }

    /// <summary>Chooses the booster for the next level, or takes that back.</summary>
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
        Show(plus, count < 1);
        Show(counter, count >= 1);
    }

    private static void Show(SceneObject? element, bool isVisible)
    {
        if (element != null) element.Active = isVisible;
    }
}
