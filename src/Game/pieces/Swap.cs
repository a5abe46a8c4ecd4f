using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>
/// Two neighbours change places, and what comes of it. Until it is over it owns both, so that no other swap and no exit takes them.
/// Then it serves another pair.
/// </summary>
internal sealed class Swap
{
    /// <summary>The way there and the way back take a fifth of a second each.</summary>
    private const float ProgressPerSecond = 5;

    private readonly LevelManager manager;
    private readonly ReusableCoroutine coroutine;
    private Item dragged = null!, partner = null!;
    private Square from = null!, to = null!;

    /// <summary>The partner waits in its cell while a colour bomb lands on it.</summary>
    private bool isPartnerHeldInPlace;

    public Swap(LevelManager manager)
    {
        this.manager = manager;
        // The steps within the steps are made here too, so that they are kept with them.
        coroutine = new ReusableCoroutine(manager, () => manager.RunBoardSwap67(Switching(SwitchingCore73(Move()))));
    }

    public bool IsRunning => coroutine.IsRunning;

    public void Begin(Item dragged, Item partner, Square to)
    {
        (this.dragged, this.partner) = (dragged, partner);
        (from, this.to) = (dragged.square!, to);
        coroutine.Begin();
    }

    private IEnumerable Switching(IEnumerable core)
    {
        dragged.exitSwapOwner73 = partner.exitSwapOwner73 = this;
        try
        {
            foreach (var wait in core) yield return wait;
        }
        finally
        {
            Release(dragged);
            Release(partner);
        }
    }

    private void Release(Item piece)
    {
        if (piece.exitSwapOwner73 == this) piece.exitSwapOwner73 = null;
    }

    private IEnumerable SwitchingCore73(IEnumerable move)
    {
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        Exchange(from, to);
        using var matches = PooledMatches.Rent();
        AddMatches(matches);

        isPartnerHeldInPlace = dragged.ContainsMulticolor(partner) && dragged.IsSwitchBonus()
            && dragged.CombinableWithBonus && partner.CombinableWithBonus;
        foreach (var wait in move) yield return wait;

        if (!Owns(dragged) || !dragged.IsInCell(to) || !Owns(partner) || !partner.IsInCell(from))
        {
            if (matches.Count > 0) CountMove();
            AbortSwap();
            yield break;
        }

        // What lands meanwhile may complete a line with one of them, and leaves it to this swap.
        if (matches.Count == 0) AddMatches(matches);
        if (matches.Count == 0 && !IsValidWithoutMatch())
        {
            Exchange(to, from);
            Audio.Play("wrongMatch");
            (from, to, isPartnerHeldInPlace) = (to, from, false);
            foreach (var wait in move) yield return wait;
            SnapToCells();
            manager.DragBlocked = false;
            AddMatches(matches);
            if (matches.Count > 0) manager.FindMatches();
            yield break;
        }

        CountMove();
        manager.lastDraggedItem = dragged;
        manager.lastSwitchedItem = partner;
        Item.BonusesAnimation(dragged, partner);

        while (manager.StopFall || manager.GameStatus == GameState.Pause) yield return null;
        if (!Owns(dragged) || !Owns(partner))
        {
            AbortSwap();
            yield break;
        }
        var beat = JuiceCombo24.BeginPair(dragged, partner);
        while (beat is { Waiting: true }) yield return null;
        Item.usedItem = Item.usedItemSecond = null;
        if (beat?.Commit() == false)
        {
            AbortSwap();
            yield break;
        }
        if (beat != null) JuiceComboEcho.Play(dragged, partner, to.Object.WorldPosition, holdTime: 0);

        var pair = JuiceCombo24.SupportsPair(dragged, partner) && dragged.CombinableWithBonus && partner.CombinableWithBonus;
        TriggerEffects(matches, pair);
        if (!pair)
        {
            if (matches.GetPieces() is { Count: > 0 } pieces) yield return new WaitWhileDestroyPipeline(pieces, new Delays(after: static () => null));
            manager.FindMatches();
        }
        dragged.CheckAndChangeTypes();
    }

    /// <summary>What has burned may be back from the pool at once, even in the same cell: as another piece, which no swap owns.</summary>
    private bool Owns(Item piece) => piece.IsActive && piece.exitSwapOwner73 == this;

    private void AddMatches(PooledMatches matches)
    {
        if (Owns(dragged)) dragged.GetMatchesAround(matches);
        if (Owns(partner)) partner.GetMatchesAround(matches);
    }

    /// <summary>Something else has taken one of the two. The other settles like everything else.</summary>
    private void AbortSwap()
    {
        SnapToCells();
        Item.usedItem = Item.usedItemSecond = null;
        manager.FindMatches();
    }

    private void SnapToCells()
    {
        if (Owns(dragged)) dragged.SnapToCell(to);
        if (Owns(partner)) partner.SnapToCell(from);
    }

    // ---- the way

    /// <summary>Exchanges the two pieces in the model.</summary>
    /// <param name="old">Where the dragged one was.</param>
    /// <param name="cell">Where it goes.</param>
    private void Exchange(Square old, Square cell)
    {
        cell.Item = dragged;
        old.Item = partner;
        partner.square = old;
        dragged.square = cell;
    }

    private IEnumerable Move()
    {
        var (start, end) = (from.Object.WorldPosition, to.Object.WorldPosition);
        var clock = World.Current.Clock;
        var began = clock.Time;
        var order = dragged.GetSpriteRenderer()?.Order ?? 0;
        dragged.GetTopItemInterface()?.SetOrder(order + Item.DraggedOrderOffset);
        for (var share = 0f; share < 1;)
        {
            share = Math.Clamp((float)(clock.Time - began) * ProgressPerSecond, 0, 1);
            var eased = Eases.InOutSine(share);
            if (Owns(dragged)) dragged.Object.WorldPosition = Vector2.Lerp(start, end, eased);
            if (!isPartnerHeldInPlace && Owns(partner)) partner.Object.WorldPosition = Vector2.Lerp(end, start, eased);
            yield return null;
        }
        if (!isPartnerHeldInPlace && Owns(partner)) partner.PlaySquash();
        if (!Owns(dragged)) yield break;
        dragged.GetTopItemInterface()?.SetOrder(order);
        dragged.PlaySquash();
    }

    // ---- what comes of it

    private bool IsValidWithoutMatch()
    {
        if (dragged.ContainsBoth(ItemsTypes.TimeBomb, ItemsTypes.TimeBomb)) return false;
        var special = dragged.currentType.IsBooster() || partner.currentType.IsBooster();
        if (special && !(dragged.CombinableWithBonus && partner.CombinableWithBonus)) return false;
        if (dragged.IsSwitchBonus() || manager.IsFreeMoveArmed) return true;
        return !dragged.NotContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.MULTICOLOR)
            && !dragged.ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.INGREDIENT)
            && !dragged.ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.SPIRAL);
    }

    private void CountMove()
    {
        if (manager.IsFreeMoveArmed)
        {
            manager.ActivatedBoost = null;
            return;
        }
        manager.UseMoveOrSecond(LIMIT.MOVES);
        manager.moveID++;
    }

    private void TriggerEffects(PooledMatches matches, bool pair)
    {
        if (pair && !dragged.ContainsMulticolor(partner) && dragged.Combinable && partner.Combinable) dragged.Object.Add<GameBlocker>();
        dragged.RecordTrigger(null);
        partner.RecordTrigger(null);
        dragged.Check(dragged, partner);
        matches.RemoveRecycledPieces();
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches) CombineManager.SetNextType(match, burns: !pair);
    }
}
