using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>So far the pointer must go before a drag becomes a swap.</summary>
    private const float DragThreshold = 0.1f;

    /// <summary>A swap and the way back take a fifth of a second each.</summary>
    private const float SwapSpeed = 5;

    /// <summary>The hand's piece is drawn this much in front of the others.</summary>
    private const int Lift = 2;

    private sealed class Drag
    {
        public Item? Piece, Partner;
    }

    private static readonly WorldLocal<Drag> drag = new(() => new Drag());

    /// <summary>The player drags this piece.</summary>
    public bool dragThis;

    /// <summary>The way of the pointer since the press, backwards: where it was minus where it is.</summary>
    public Vector2 deltaPos;

    /// <summary>One axis is +1 or -1 while a swap is pending.</summary>
    private Vector2 switchDirection;
    private Square? neighborSquare;

    /// <summary>The swap partner; after a destruction by another piece, that piece.</summary>
    private Item? switchItem;

    /// <summary>The two pieces of the swap in progress, until they have posed and begin to act.</summary>
    public static Item? usedItem { get => drag.Value.Piece; set => drag.Value.Piece = value; }
    public static Item? usedItemSecond { get => drag.Value.Partner; set => drag.Value.Partner = value; }

    // ---- the drag

    public void StartDragging()
    {
        dragThis = true;
        GiveWay();
    }

    /// <summary>Under the finger, also where it can't go anywhere.</summary>
    public void GiveWay()
    {
        if (!falling && !destroying) anim?.Trigger(PieceClips.Land);
    }

    public void StopDragging()
    {
        dragThis = false;
        usedItem = usedItemSecond = null;
    }

    /// <summary>The pointer moved while it holds this piece.</summary>
    public void OnMouseMove(Vector2 delta)
    {
        if (!dragThis || LevelManager.THIS.findMatchesStarted || switchDirection != Vector2.Zero) return;
        // One frame's movement is shorter the faster frames come: the way since the press decides.
        (usedItem, usedItemSecond) = SwitchDirection(deltaPos + delta);
    }

    /// <summary>Starts the swap with the neighbour that lies in the way of the pointer.</summary>
    /// <param name="delta">The way back: where the pointer was minus where it is.</param>
    public (Item? Dragged, Item? Partner) SwitchDirection(Vector2 delta)
    {
        deltaPos = delta;
        if (delta.Length() <= DragThreshold) return (null, null);
        var manager = LevelManager.THIS;
        manager.DragBlocked = true;
        switchDirection = MathF.Abs(delta.X) > MathF.Abs(delta.Y) ? new Vector2(MathF.Sign(delta.X), 0)
            : MathF.Abs(delta.Y) > MathF.Abs(delta.X) ? new Vector2(0, MathF.Sign(delta.Y))
            : Vector2.Zero;
        neighborSquare = switchDirection switch
        {
            { X: > 0 } => square?.GetNeighborLeft(true, false),
            { X: < 0 } => square?.GetNeighborRight(true, false),
            { Y: > 0 } => square?.GetNeighborBottom(true, false),
            { Y: < 0 } => square?.GetNeighborTop(true, false),
            _ => null,
        };
        switchItem = neighborSquare?.Item;
        if (switchItem?.square is not { } theirs || !theirs.CanGoOut())
        {
            var wall = -switchDirection;
            ResetDrag();
            BumpAgainst(wall);
            return (null, null);
        }
        dragThis = false;
        manager.Run(manager.RunBoardSwap67(Switching()));
        return (this, switchItem);
    }

    /// <summary>There is nothing to change places with.</summary>
    private void BumpAgainst(Vector2 wall)
    {
        if (wall == Vector2.Zero) return;
        SoundBase.Instance.PlayOneShot(SoundBase.Instance.wrongMatch);
        Run(Lean(0.16f * wall, 0.18f));
    }

    /// <summary>Ends a drag without a swap.</summary>
    public void ResetDrag()
    {
        StopDragging();
        if (square != null) Object.WorldPosition = square.Object.WorldPosition;
        switchDirection = Vector2.Zero;
        if (switchItem.Exists() && neighborSquare != null)
        {
            switchItem.Object.WorldPosition = neighborSquare.Object.WorldPosition;
            neighborSquare = null;
        }
        switchItem = null;
        LevelManager.THIS.DragBlocked = false;
    }

    // ---- the swap

    /// <summary>The swap, as long as no other one owns either piece.</summary>
    public IEnumerator Switching() => Steps.Flat(SwitchAsOwner());

    private IEnumerator SwitchAsOwner()
    {
        if (switchItem is not { } partner || ExitSwapPending73 || partner.ExitSwapPending73) yield break;
        var token = new object();
        exitSwapOwner73 = partner.exitSwapOwner73 = token;
        try
        {
            yield return SwitchingCore73(partner);
        }
        finally
        {
            if (exitSwapOwner73 == token)
            {
                exitSwapOwner73 = null;
                switchDirection = Vector2.Zero;
                neighborSquare = null;
            }
            if (partner.exitSwapOwner73 == token) partner.exitSwapOwner73 = null;
        }
    }

    private IEnumerator SwitchingCore73(Item partner)
    {
        if (neighborSquare is not { } there || square is not { } here) yield break;
        var manager = LevelManager.THIS;
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        PutInto(there, partner, here);
        List<Combine> matches = [.. GetMatchesAround(), .. partner.GetMatchesAround()];

        // A colour bomb lands on its partner, which waits for it.
        var waiting = ContainsMulticolor(partner) && IsSwitchBonus() && CombinableWithBonus && partner.CombinableWithBonus;
        yield return Move(here, there, waiting ? null : partner);

        if (!LiesIn(there) || !partner.LiesIn(here))
        {
            // Another match has taken one of them on the way. What is left settles like everything else.
            LieDown(there);
            partner.LieDown(here);
            if (matches.Count > 0) CountMove(manager);
            usedItem = usedItemSecond = null;
            manager.FindMatches();
            yield break;
        }

        if (!IsSwapValid(partner, matches.Count > 0))
        {
            PutInto(here, partner, there);
            SoundBase.Instance.PlayOneShot(SoundBase.Instance.wrongMatch);
            yield return Move(there, here, partner);
            ResetDrag();
            yield break;
        }

        CountMove(manager);
        manager.lastDraggedItem = this;
        manager.lastSwitchedItem = partner;
        BonusesAnimation(this, partner);

        while (manager.StopFall || manager.GameStatus == GameState.Pause) yield return null;
        var beat = JuiceCombo24.BeginPair(this, partner);
        while (beat is { Waiting: true }) yield return null;
        usedItem = usedItemSecond = null;
        if (beat?.Commit() == false)
        {
            partner.LieDown(here);
            yield break;
        }
        if (beat != null) JuiceComboEcho.Play(this, partner, there.Object.WorldPosition, holdTime: 0);

        yield return Dispatch(partner, matches);
        CheckExits();
        CheckAndChangeTypes();
    }

    private bool LiesIn(Square cell) => IsActive && !destroying && square == cell && cell.Item == this;

    private void LieDown(Square cell)
    {
        if (LiesIn(cell)) Object.WorldPosition = cell.Object.WorldPosition;
    }

    /// <summary>Exchanges the two pieces in the model.</summary>
    private void PutInto(Square cell, Item partner, Square partnersCell)
    {
        cell.Item = this;
        partnersCell.Item = partner;
        partner.square = partnersCell;
        square = cell;
    }

    private IEnumerator Move(Square from, Square to, Item? partner)
    {
        var (start, end) = (from.Object.WorldPosition, to.Object.WorldPosition);
        // A piece that burns on the way may be a new one elsewhere before the swap is over.
        var mine = Juice24Generation;
        var theirs = partner?.Juice24Generation;
        var clock = World.Current.Clock;
        var began = clock.Time;
        var order = GetSpriteRenderer()?.Order ?? 0;
        GetTopItemInterface()?.SetOrder(order + Lift);
        for (var share = 0f; share < 1;)
        {
            share = Math.Clamp((float)(clock.Time - began) * SwapSpeed, 0, 1);
            var eased = Eases.InOutSine(share);
            if (Juice24Generation == mine) Object.WorldPosition = Vector2.Lerp(start, end, eased);
            if (partner.Exists() && partner.Juice24Generation == theirs) partner.Object.WorldPosition = Vector2.Lerp(end, start, eased);
            yield return null;
        }
        if (partner.Exists() && partner.Juice24Generation == theirs) partner.GiveWay();
        if (Juice24Generation != mine) yield break;
        GetTopItemInterface()?.SetOrder(order);
        GiveWay();
    }

    private bool IsSwapValid(Item partner, bool match)
    {
        if (match) return true;
        if (ContainsBoth(ItemsTypes.TimeBomb, ItemsTypes.TimeBomb)) return false;
        var special = currentType.IsBooster() || partner.currentType.IsBooster();
        if (special && !(CombinableWithBonus && partner.CombinableWithBonus)) return false;
        if (IsSwitchBonus() || LevelManager.THIS.IsFreeMoveArmed) return true;
        return !NotContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.MULTICOLOR)
            && !ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.INGREDIENT) && !ContainsBoth(ItemsTypes.MULTICOLOR, ItemsTypes.SPIRAL);
    }

    private bool ContainsMulticolor(Item partner) =>
        currentType == ItemsTypes.MULTICOLOR || partner.currentType == ItemsTypes.MULTICOLOR;

    private static void CountMove(LevelManager manager)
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

    private IEnumerator Dispatch(Item partner, List<Combine> matches)
    {
        var pair = JuiceCombo24.SupportsPair(this, partner) && CombinableWithBonus && partner.CombinableWithBonus;
        if (pair && !ContainsMulticolor(partner) && Combinable && partner.Combinable) Object.Add<GameBlocker>();

        NoteCause(null);
        partner.NoteCause(null);

        // What the pair uses up may come back from the pool at once, as another piece in another cell.
        var matched = matches.SelectMany(static match => match.items).Distinct().ToDictionary(static one => one, static one => one.Juice24Generation);
        Check(this, partner);
        foreach (var match in matches) match.items.RemoveAll(piece => piece.Juice24Generation != matched[piece]);
        MechanicHits.AssignMatches(matches);
        foreach (var match in matches) CombineManager.SetNextType(match);
        if (pair) yield break;

        var pieces = matches.SelectMany(static match => match.items).Distinct().ToArray();
        if (pieces.Length > 0) yield return new WaitWhileDestroyPipeline(pieces, new Delays(after: static () => null));
        LevelManager.THIS.FindMatches();
    }

    private static void CheckExits()
    {
        if (LevelManager.THIS.levelData is not { } level) return;
        foreach (var goal in level.GetTargetsByAction(CollectingTypes.ReachBottom)) goal.CheckBottom();
    }

    // ---- pairs

    public bool ContainsBoth(ItemsTypes type1, ItemsTypes type2) => switchItem is { } partner
        && (currentType == type1 && partner.currentType == type2 || currentType == type2 && partner.currentType == type1);

    public bool NotContainsBoth(ItemsTypes type1, ItemsTypes type2) => currentType != type1 && switchItem?.currentType != type2;

    /// <summary>The pair sets something off without a match.</summary>
    public bool IsSwitchBonus()
    {
        if (switchItem is not { } partner) return false;
        if (ContainsMulticolor(partner))
        {
            return Combinable || partner.Combinable || currentType == partner.currentType;
        }
        return currentType != ItemsTypes.NONE && partner.currentType != ItemsTypes.NONE
            && !(currentType == ItemsTypes.INGREDIENT || partner.currentType == ItemsTypes.INGREDIENT)
            && Combinable && partner.Combinable;
    }

    /// <summary>Of a pair that combines, the stronger piece is drawn in front.</summary>
    public static void BonusesAnimation(Item item1, Item item2)
    {
        if (!item1.Combinable || !item2.Combinable || !item1.CombinableWithBonus || !item2.CombinableWithBonus) return;
        if (item1.currentType == ItemsTypes.NONE || item2.currentType == ItemsTypes.NONE) return;
        var front = PieceTemplates.Priority(item2.currentType) < PieceTemplates.Priority(item1.currentType) ? item2 : item1;
        var behind = front == item1 ? item2 : item1;
        if (front.GetSpriteRenderer() is { } picture) picture.Order = (behind.GetSpriteRenderer()?.Order ?? picture.Order) + Lift;
    }
}
