using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>A point of a fall's path.</summary>
    public readonly struct Waypoint(Vector2 destPosition, Square? square)
    {
        public Vector2 destPosition { get; } = destPosition;
        public Square? square { get; } = square;

        /// <summary>The path jumps here through a teleport.</summary>
        public bool instant => square?.teleportOrigin != null;
    }

    private const int SpeedFactor = 2;

    /// <summary>A leg shorter than this is skipped.</summary>
    private const float ShortLeg = 0.2f;

    /// <summary>The last tenth of a leg blends into the next.</summary>
    private const float LegEnd = 0.9f;

    /// <summary>From here on the piece may go on into the next cell without stopping.</summary>
    private const float HopFrom = 0.5f;

    /// <summary>A piece keeps this distance from the one that falls ahead.</summary>
    private const float Distance = 0.8f;

    /// <summary>A landing after a longer way than this is heard.</summary>
    private const float Audible = 0.5f;

    /// <summary>A teleport over more than this is a jump, a shorter one looks like a fall.</summary>
    private const float JumpFrom = 2;

    private const int MostRounds = 4;
    private const float TimeToMatch = 0.2f;
    private const double TimeToFollow = 0.03;

    /// <summary>The path of the latest fall: used again for the next one.</summary>
    private readonly List<Waypoint> ownPath = [];

    // ---- asking for a fall

    /// <summary>Gives the piece another cell and lets it fall there.</summary>
    public void ReplaceCurrentSquareToFalling(Square to)
    {
        MoveTo(to);
        // A piece that has just been made begins its first fall where it was made.
        if (JustCreatedItem && currentType == ItemsTypes.NONE) return;
        StartFalling();
    }

    /// <summary>To the cell that it belongs to already.</summary>
    public void StartFalling()
    {
        if (square != null && MayBeginFall) StartFallingTo(GenerateWaypoints(square));
    }

    private List<Waypoint> GenerateWaypoints(Square target)
    {
        ownPath.Clear();
        var board = target.field;
        if (previousSquare != null) board?.GetWaypoints(previousSquare, target, ownPath);
        if (ownPath.Count == 0 && !target.isEnterPoint && target.enterSquare != null) board?.GetWaypoints(target.enterSquare, target, ownPath);
        if (ownPath.Count > 0) return ownPath;
        var there = new Waypoint(target.Object.WorldPosition, null);
        ownPath.Add(there);
        ownPath.Add(there);
        return ownPath;
    }

    private bool MayBeginFall => !falling && needFall && fallingID == 0 && IsActive;

    private void StartFallingTo(List<Waypoint> waypoints)
    {
        if (!MayBeginFall) return;
        falling = true;
        Run(FallingCor(waypoints));
    }

    public bool CanStartSideFall() => IsActive && !falling && !destroying && fallingID == 0;

    public void StartFallingSides()
    {
        if (!needFall || !CanStartSideFall() || square == null) return;
        falling = true;
        Run(FallingCor([new Waypoint(Object.WorldPosition, null), new Waypoint(square.Object.WorldPosition, null)]));
    }

    // ---- room to fall

    public void TriggerSquareBelowCheck()
    {
        if (falling || square == null || NextType != ItemsTypes.NONE) return;
        var manager = LevelManager.THIS;
        if (manager.GameStatus == GameState.RegenLevel || square.field != manager.field) return;
        if (this == usedItem || this == usedItemSecond) return;
        CheckSquareBelow();
    }

    /// <summary>Falls on when there is room ahead or beside.</summary>
    public void CheckSquareBelow()
    {
        if (falling) return;
        square?.CheckFallOut();
        if (!needFall && !falling) CheckNearEmptySquares();
    }

    /// <summary>Slides into a cell diagonally ahead that nothing else will ever fall into.</summary>
    private void CheckNearEmptySquares()
    {
        if (square?.field is not { } board) return;
        var ahead = Directions.Step(square.direction);
        GridPos aside = (ahead.Y, -ahead.X);
        var first = board.GetSquare(square.col + ahead.X + aside.X, square.row + ahead.Y + aside.Y);
        var second = board.GetSquare(square.col + ahead.X - aside.X, square.row + ahead.Y - aside.Y);
        if (!HasRoom(first) && !HasRoom(second)) return;
        if (!square.CanGoOut() || LevelManager.THIS.StopFall) return;
        if (!TrySlide(first)) TrySlide(second);
    }

    private static bool HasRoom(Square? cell) => cell is { Item: null } && !cell.IsNone();

    private bool TrySlide(Square? cell)
    {
        if (!HasRoom(cell) || !cell!.CanGoInto() || !HasBarrierBefore(cell) || cell.IsItemAbove() || cell.GetItemAbove() != null) return false;
        if (square?.Item != this || !CanStartSideFall() || !MaySlideFrom(square)) return false;
        MoveTo(cell);
        StartFallingSides();
        return true;
    }

    /// <summary>The cells that the piece has left aside in the current move.</summary>
    private readonly List<Square> slidFrom = [];
    private int slidInMove;

    /// <summary>
    /// Where pieces fall in different directions a way aside may lead back to where it began. A few rounds give others the
    /// time to fill the gap; after that the piece stays, instead of going round for ever.
    /// </summary>
    private bool MaySlideFrom(Square cell)
    {
        var move = LevelManager.THIS.moveID;
        if (slidInMove != move) slidFrom.Clear();
        slidInMove = move;
        var rounds = 0;
        foreach (var left in slidFrom)
        {
            if (left == cell) rounds++;
        }
        if (rounds == MostRounds) return false;
        slidFrom.Add(cell);
        return true;
    }

    /// <summary>Nothing can reach this cell along its own stream.</summary>
    private static bool HasBarrierBefore(Square cell)
    {
        var upstream = cell.sequenceBeforeThisSquare;
        if (upstream.Length == 0) return true;
        foreach (var before in upstream)
        {
            if (!before.IsFree()) return true;
            if (before.isEnterPoint) return false;
            if (!before.linkedEnterSquare) return true;
        }
        return false;
    }

    private void MoveTo(Square to)
    {
        var from = square;
        to.Item = this;
        if (from != null && from != to && from.Item == this) from.Item = null;
        needFall = true;
        previousSquare = from;
        square = to;
        WakeBehind(from);
    }

    /// <summary>The next piece of the stream follows closely instead of waiting for its next look around.</summary>
    private static void WakeBehind(Square? emptied)
    {
        if (emptied?.GetPreviousSquare()?.Item is { } behind) behind.nextLook = Math.Min(behind.nextLook, World.Current.Clock.Time + TimeToFollow);
    }

    /// <summary>The piece is gone from the board: whatever cell it had is empty, and others follow.</summary>
    internal void LeaveBoard(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item != this) continue;
            cell.Item = null;
            WakeBehind(cell);
        }
    }

    // ---- the fall

    private IEnumerator FallingCor(List<Waypoint> path)
    {
        if (fallingID > 0) yield break;
        fallingID++;
        var revision = ++fallRevision39;
        var generation = Juice24Generation;
        var manager = LevelManager.THIS;
        var clock = World.Current.Clock;
        needFall = false;
        falling = true;
        manager.FindMatches();

        while (manager.StopFall) yield return null;

        anim?.Trigger(PieceClips.Fall);
        var start = Object.WorldPosition;
        var fallBegan = clock.Time;
        for (var i = 0; i < path.Count; i++)
        {
            var goal = path[i].destPosition;
            var from = Object.WorldPosition;
            var legLength = Vector2.Distance(from, goal);
            if (legLength < ShortLeg) continue;
            var legBegan = clock.Time;
            var share = 0f;
            if (path[i].square is { } portal && (portal.teleportDestination != null || portal.teleportOrigin != null)) TeleportationEffect(portal);

            while (share < LegEnd)
            {
                if (manager.StopFall)
                {
                    // The time of a hold doesn't count.
                    var held = clock.Time;
                    while (manager.StopFall) yield return null;
                    legBegan += clock.Time - held;
                    fallBegan += clock.Time - held;
                }

                if (IsHeldUpBy(PieceAhead(), from, goal))
                {
                    from = Object.WorldPosition;
                    legLength = MathF.Max(Vector2.Distance(from, goal), 0.001f);
                    legBegan = fallBegan = clock.Time;
                }
                else
                {
                    var speed = manager.fallingCurve.At((float)(clock.Time - fallBegan)) * SpeedFactor;
                    share = (float)(clock.Time - legBegan) * speed / legLength;
                    Object.WorldPosition = Vector2.Lerp(from, goal, Math.Clamp(share, 0, 1));
                }
                if (share < 1) yield return Wait.EndOfFrame;

                if (path[i] is { instant: true, square: { } exit } && Vector2.Distance(Object.WorldPosition, exit.Object.WorldPosition) > JumpFrom)
                {
                    ComeOutOf(exit, path[i..]);
                    yield break;
                }
                if (share >= HopFrom) HopOn(path);
            }
        }

        Land(path, hard: Vector2.Distance(start, path[^1].destPosition) > Audible);
        var settled = square;
        if (!IsActive || generation != Juice24Generation || revision != fallRevision39) yield break;
        if (destroying)
        {
            fallingID = 0;
            falling = false;
            yield break;
        }
        if (settled?.Item == this) Object.WorldPosition = settled.Object.WorldPosition;
        fallingID = 0;
        StopFallFinished();
        if (!OwnsSettledFall39(revision, generation, settled)) yield break;

        yield return Wait.Seconds(manager.waitAfterFall);
        if (!OwnsSettledFall39(revision, generation, settled)) yield break;
        CheckSquareBelow();
        if (!OwnsSettledFall39(revision, generation, settled)) yield break;

        yield return Wait.Seconds(TimeToMatch);
        if (!OwnsSettledFall39(revision, generation, settled)) yield break;
        // Behind the stars of a win the board comes to rest.
        if (manager.GameStatus != GameState.Win && !IsFallingMateBeside()) DestroyOwnMatches();
        OnStopFall();
    }

    /// <summary>The piece that falls ahead in the same stream, if any.</summary>
    private Item? PieceAhead() => square?.nextSquare?.Item;

    /// <summary>The one ahead is so near that going on would run into it.</summary>
    private bool IsHeldUpBy(Item? ahead, Vector2 from, Vector2 goal)
    {
        if (ahead == null || ahead == this || !ahead.falling || ahead.square?.direction != square!.direction) return false;
        var way = goal - from;
        if (Vector2.Dot(way, square.direction) < 0.99f * way.Length()) return false;
        var gap = Vector2.Dot(ahead.Object.WorldPosition - Object.WorldPosition, square.direction);
        return gap is > 0 and < Distance;
    }

    /// <summary>Behind the exit of a teleport, to fall out of it.</summary>
    private void ComeOutOf(Square exit, List<Waypoint> rest)
    {
        var board = exit.field!;
        Object.WorldPosition = exit.Object.WorldPosition + exit.GetReverseDirection() * board.squareHeight;
        JustCreatedItem = true;
        falling = false;
        fallingID = 0;
        needFall = true;
        StartFallingTo(rest);
    }

    /// <summary>Takes the next cell while still on the way, so that a long fall has no stops.</summary>
    private void HopOn(List<Waypoint> path)
    {
        if (square?.nextSquare is not { Item: null } next || !next.IsFree() || !square.CanGoOut() || square.Item != this) return;
        // Half of it still looks over the rim: its picture stays behind until it lands.
        justCreatedItem = false;
        var from = square;
        next.Item = this;
        from.Item = null;
        square = next;
        path.Add(new Waypoint(next.Object.WorldPosition, next));
        WakeBehind(from);
    }

    private void Land(List<Waypoint> path, bool hard)
    {
        JustCreatedItem = false;
        if (previousSquare != null && previousSquare != square && previousSquare.Item == this) previousSquare.Item = null;
        Object.WorldPosition = path[^1].destPosition;
        anim?.Trigger(PieceClips.Land);
        if (hard) SoundBase.Instance.PlayLimitedRandomSound(SoundBase.Instance.drop);
    }

    private void StopFallFinished()
    {
        falling = false;
        if (square?.Item is { } other && other != this) DestroyBehaviour();
    }

    /// <summary>Nothing has happened to the piece since that fall ended.</summary>
    private bool OwnsSettledFall39(uint revision, int generation, Square? cell) =>
        this.Exists() && IsActive && !destroying && fallRevision39 == revision && Juice24Generation == generation
        && cell != null && cell == square && cell.Item == this && !falling && fallingID == 0 && !needFall;

    /// <summary>A neighbour of the same colour is still on its way: the match waits for it.</summary>
    private bool IsFallingMateBeside() =>
        IsFallingMate(square!.GetNeighborBottom()) || IsFallingMate(square.GetNeighborTop())
        || IsFallingMate(square.GetNeighborLeft()) || IsFallingMate(square.GetNeighborRight());

    private bool IsFallingMate(Square? cell) => cell?.Item is { falling: true } mate && mate.color == color;

    private void DestroyOwnMatches()
    {
        var groups = GetMatchesAround();
        if (groups.Count == 0) return;
        MechanicHits.AssignMatches(groups);
        foreach (var group in groups)
        {
            CombineManager.SetNextTypeOfFirst(group);
            Goals.Spread(group);
        }
        foreach (var piece in groups.SelectMany(static group => group.items).Distinct().ToArray()) piece.DestroyItem(particles: true);
    }

    private void TeleportationEffect(Square portal) => portal.Get<TeleportDirector>()?.StartTeleport(this, null);

    // ---- idle hint

    /// <summary>Nods in the way in which pieces fall here. The callback is called once it is seen, and at every step after.</summary>
    public void DirectionAnimation(Action? callback)
    {
        if (IsActive) Run(Lean(0.1f * (square?.direction ?? Vector2.Zero), 0.5f, callback));
    }

    /// <summary>So far over, and back.</summary>
    private IEnumerator Lean(Vector2 way, float length, Action? callback = null)
    {
        var rest = Object.Position;
        var began = World.Current.Clock.Time;
        while (World.Current.Clock.Time - began is var time && time < length)
        {
            if (square == null || IsBusy || LevelManager.THIS.DragBlocked)
            {
                if (!IsBusy) Object.Position = rest;
                callback?.Invoke();
                yield break;
            }
            if (time > 0.05) callback?.Invoke();
            Object.Position = rest + way * MathF.Sin((float)time / length * MathF.PI);
            yield return null;
        }
        Object.Position = rest;
    }
}
