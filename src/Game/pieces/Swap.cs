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
    private const float Speed = 5;

    /// <summary>The hand's piece is drawn this much in front of the others.</summary>
    private const int Lift = 2;

    private readonly LevelManager manager;
    private readonly KeptRoutine routine;
    private Item dragged = null!, partner = null!;
    private Square from = null!, to = null!;

    /// <summary>The partner waits in its cell while a colour bomb lands on it.</summary>
    private bool partnerWaits;

    public Swap(LevelManager manager)
    {
        this.manager = manager;
        routine = new KeptRoutine(manager, () => manager.RunBoardSwap67(Switching(SwitchingCore73(Move()))));
    }

    public bool IsRunning => routine.IsRunning;

    public void Begin(Item dragged, Item partner, Square to)
    {
        (this.dragged, this.partner, this.to) = (dragged, partner, to);
        routine.Begin();
    }

    private IEnumerable Switching(IEnumerable core)
    {
        if (dragged.ExitSwapPending73 || partner.ExitSwapPending73) yield break;
        dragged.JoinSwap(this);
        partner.JoinSwap(this);
        try
        {
            foreach (var wait in core) yield return wait;
        }
        finally
        {
            dragged.LeaveSwap(this);
            partner.LeaveSwap(this);
        }
    }

    private IEnumerable SwitchingCore73(IEnumerable move)
    {
        if (dragged.square is not { } here) yield break;
        from = here;
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        Exchange(here, to);
        using var matches = Matches.Take();
        dragged.GetMatchesAround(matches);
        partner.GetMatchesAround(matches);

        partnerWaits = dragged.ContainsMulticolor(partner) && dragged.IsSwitchBonus()
            && dragged.CombinableWithBonus && partner.CombinableWithBonus;
        foreach (var wait in move) yield return wait;

        var (isLeft, isPartnerLeft) = (IsLeft(dragged) && dragged.LiesIn(to), IsLeft(partner) && partner.LiesIn(from));
        if (!isLeft || !isPartnerLeft)
        {
            // Another match has taken one of them on the way. What is left settles like everything else.
            if (isLeft) dragged.LieDown(to);
            if (isPartnerLeft) partner.LieDown(from);
            if (matches.Count > 0) CountMove();
            Item.usedItem = Item.usedItemSecond = null;
            manager.FindMatches();
            yield break;
        }

        if (matches.Count == 0 && !IsValidWithoutMatch())
        {
            Exchange(to, from);
            SoundBase.Instance.PlayOneShot(SoundBase.Instance.wrongMatch);
            (from, to, partnerWaits) = (to, from, false);
            foreach (var wait in move) yield return wait;
            dragged.ResetDrag();
            yield break;
        }

        CountMove();
        manager.lastDraggedItem = dragged;
        manager.lastSwitchedItem = partner;
        Item.BonusesAnimation(dragged, partner);

        while (manager.StopFall || manager.GameStatus == GameState.Pause) yield return null;
        if (!IsLeft(dragged) || !IsLeft(partner))
        {
            Item.usedItem = Item.usedItemSecond = null;
            manager.FindMatches();
            yield break;
        }
        var beat = JuiceCombo24.BeginPair(dragged, partner);
        while (beat is { Waiting: true }) yield return null;
        Item.usedItem = Item.usedItemSecond = null;
        if (beat?.Commit() == false)
        {
            partner.LieDown(from);
            yield break;
        }
        if (beat != null) JuiceComboEcho.Play(dragged, partner, to.Object.WorldPosition, holdTime: 0);

        var pair = JuiceCombo24.SupportsPair(dragged, partner) && dragged.CombinableWithBonus && partner.CombinableWithBonus;
        SetOff(matches, pair);
        if (!pair)
        {
            if (matches.Pieces() is { Count: > 0 } pieces) yield return new WaitWhileDestroyPipeline(pieces, new Delays(after: static () => null));
            manager.FindMatches();
        }
        manager.levelData?.CheckExits();
        dragged.CheckAndChangeTypes();
    }

    /// <summary>What has burned may be back from the pool at once, even in the same cell: as another piece, which no swap owns.</summary>
    private bool IsLeft(Item piece) => piece.IsActive && piece.IsIn(this);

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
        // A piece that burns on the way may be a new one elsewhere before the swap is over.
        var (mine, theirs) = (dragged.Juice24Generation, partner.Juice24Generation);
        var clock = World.Current.Clock;
        var began = clock.Time;
        var order = dragged.GetSpriteRenderer()?.Order ?? 0;
        dragged.GetTopItemInterface()?.SetOrder(order + Lift);
        for (var share = 0f; share < 1;)
        {
            share = Math.Clamp((float)(clock.Time - began) * Speed, 0, 1);
            var eased = Eases.InOutSine(share);
            if (dragged.Juice24Generation == mine) dragged.Object.WorldPosition = Vector2.Lerp(start, end, eased);
            if (IsPartnerMoved(theirs)) partner.Object.WorldPosition = Vector2.Lerp(end, start, eased);
            yield return null;
        }
        if (IsPartnerMoved(theirs)) partner.GiveWay();
        if (dragged.Juice24Generation != mine) yield break;
        dragged.GetTopItemInterface()?.SetOrder(order);
        dragged.GiveWay();
    }

    private bool IsPartnerMoved(int generation) => !partnerWaits && partner.Exists() && partner.Juice24Generation == generation;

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
        if (manager.levelData is { limitType: LIMIT.MOVES } level) level.limit--;
        manager.Attempts?.MoveUsed();
        manager.moveID++;
    }

    private void SetOff(Matches matches, bool pair)
    {
        if (pair && !dragged.ContainsMulticolor(partner) && dragged.Combinable && partner.Combinable) dragged.Object.Add<GameBlocker>();
        dragged.NoteCause(null);
        partner.NoteCause(null);
        dragged.Check(dragged, partner);
        matches.DropReused();
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches) CombineManager.SetNextType(match);
    }
}
