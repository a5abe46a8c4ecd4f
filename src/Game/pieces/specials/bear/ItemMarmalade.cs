using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>
/// The bear. It lets little bears fly at what the level needs most, with the swap partner's power if there is one,
/// and stays in its cell until they have all come to an end.
/// </summary>
public sealed partial class ItemMarmalade : Item, IItemInterface
{
    /// <summary>Goes without letting its bears fly: swept away by two colour bombs.</summary>
    public bool noMarmaladeLaunch;

    /// <summary>Its little bears: made when first needed, then used again with the piece.</summary>
    private readonly List<MarmaladeFly> marmalades = [];

    private bool destroyStarted;

    private static LevelManager Manager => LevelManager.THIS;

    public override void InitItem()
    {
        destroyStarted = noMarmaladeLaunch = false;
        foreach (var flight in marmalades) flight.Object.Active = false;
        base.InitItem();
    }

    protected override void OnDisabled()
    {
        if (square.Live() is { } cell && cell.Item == this && LevelManager.THIS.Live()?.GameStatus != GameState.RegenLevel) cell.Item = null;
        base.OnDisabled();
    }

    // ---- acting

    public override void Check(Item item1, Item? item2)
    {
        if (item2 is ItemMulticolor) item2.Check(item2, item1);
        // A fruit stays: it must leave by its exit.
        else if (item2.Exists() && item2.currentType is not (ItemsTypes.NONE or ItemsTypes.INGREDIENT)) Destroy(item1, item2);
        Manager.FindMatches();
    }

    public void Destroy(Item? item1, Item? item2)
    {
        if (square.Live()?.type == SquareTypes.WireBlock)
        {
            HitOwnCell();
            StopDestroy();
        }
        else if (PowerUpTrial.Enabled) DestroyTrial(item2);
        else DestroyStandard(item2);
    }

    private void HitOwnCell()
    {
        if (square.Live() is not { } cell) return;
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
        var kind = partner.Live()?.currentType ?? ItemsTypes.NONE;
        if (partner.Exists()) partner.destroying = true;
        HapticsGameplayMe.Pulse(kind == ItemsTypes.NONE ? HapticIdMe.PowerUp : HapticIdMe.Combo);
        GoalReporter.CheckItems(this, partner);
        var jelly = IsOnJelly || partner.Live() is { IsOnJelly: true };
        PowerUpTrial.Takeoff(this, partner);

        var settings = PowerUpTrial.Settings!;
        var count = kind == ItemsTypes.MARMALADE ? settings.doubleFlyers : settings.singleFlyers;
        if (count > 0) Launch(count, kind, jelly, patience: 5);
        else DestroyBehaviour();
        if (!partner.Exists()) return;
        partner.NextType = ItemsTypes.NONE;
        partner.DestroyBehaviour();
    }

    /// <param name="partner">The kind that the bears take along, if it is one that can be carried.</param>
    /// <param name="patience">Seconds after which flights that are still in the air are made to strike.</param>
    private void Launch(int count, ItemsTypes partner, bool jelly, float patience)
    {
        var payload = RainbowBoosterSequence.Supports(partner) ? partner : ItemsTypes.NONE;
        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.bear_jump);
        while (marmalades.Count < count) marmalades.Add(Object.Add(MarmaladeFly.Create()).Get<MarmaladeFly>()!);
        HideSprites(true);
        var flying = marmalades.Take(count).ToArray();
        foreach (var flight in flying)
        {
            flight.Object.Active = true;
            flight.SetPayload(payload, jelly, itemForEditor?.TargetMarmaladePositions ?? []);
            if (GetRainbowBearGroup() != null) flight.PrepareComboFlight();
            flight.SetDirection(World.Current.GameRandom.Value >= 0.5f ? Directions.Left : Directions.Right);
            flight.StartFly();
            Manager.chaleshRuzane_khersi++;
            Manager.chaleshBig_khersi++;
        }
        RunCoroutine(RemoveAfterFlights(flying, patience));
    }

    // ---- the end of the bear

    private IEnumerator RemoveAfterFlights(MarmaladeFly[] flying, float patience)
    {
        var manager = Manager;
        var stamp = manager.BoardHandle;
        var self = Handle;
        var age = 0f;
        var overdue = false;
        var warned = false;
        while (true)
        {
            yield return null;
            if (!stamp.IsCurrent || !self.IsValid) yield break;
            if (manager.GameStatus == GameState.Pause || World.Current.Clock.TimeScale <= 0) continue;
            age += World.Current.Clock.DeltaTime;

            if (IsAnyFlying(flying))
            {
                if (age < patience) continue;
                overdue = true;
                foreach (var flight in flying) flight.ResolveOverdue77();
                if (IsAnyFlying(flying)) continue;
            }
            if (!dontDestroyOnThisMove && !dontDestroyForThisCombine) break;
            if (age < 1 || warned) continue;
            warned = true;
            Log.Warning($"Juice49 BearFinish waiting for protection: id={instanceID} generation={Juice24Generation}"
                + $" move={dontDestroyOnThisMove} combine={dontDestroyForThisCombine}");
        }
        if (overdue || age >= 1)
        {
            Log.Warning(FormattableString.Invariant(
                $"Juice49 BearFinish: id={instanceID} generation={Juice24Generation} age={age} timeout={overdue}"));
        }
        DestroyBehaviour();
    }

    private static bool IsAnyFlying(MarmaladeFly[] flying)
    {
        foreach (var flight in flying)
        {
            if (flight.Object.ActiveInHierarchy) return true;
        }
        return false;
    }
}
