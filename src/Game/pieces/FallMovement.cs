using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A point of a fall's path.</summary>
public readonly record struct Waypoint(Vector2 destPosition, Square? square)
{
    /// <summary>The path jumps here through a teleport.</summary>
    public bool instant => square?.teleportOrigin != null;
}

/// <summary>
/// How a piece falls: along its path, behind the piece ahead, on into free cells without a stop. Once it lies still it looks
/// for room again, and then for its matches.
/// </summary>
internal sealed class FallMovement
{
    private const int SpeedFactor = 2;

    /// <summary>A leg shorter than this is skipped.</summary>
    private const float MinSegmentLength = 0.2f;

    /// <summary>The last tenth of a leg blends into the next.</summary>
    private const float SegmentEndProgress = 0.9f;

    /// <summary>From here on the piece may go on into the next cell without stopping.</summary>
    private const float MinProgressToContinue = 0.5f;

    /// <summary>A piece keeps this distance from the one that falls ahead.</summary>
    private const float MinGapAhead = 0.8f;

    /// <summary>A landing after a longer way than this is heard.</summary>
    private const float MinAudibleDistance = 0.5f;

    /// <summary>A teleport over more than this is a jump, a shorter one looks like a fall.</summary>
    private const float MinTeleportDistance = 2;

    private const float MatchDelaySeconds = 0.2f;

    /// <summary>From one end of most boards to the other.</summary>
    private const int InitialPathCapacity = 12;

    private readonly Item piece;
    private readonly ReusableCoroutine coroutine;

    /// <summary>The way of this fall, or of the last one. The piece adds to it as it goes on.</summary>
    private readonly List<Waypoint> path = new(InitialPathCapacity);

    private uint fallRevision39;

    public FallMovement(Item piece)
    {
        this.piece = piece;
        coroutine = new ReusableCoroutine(piece, FallingCor);
    }

    /// <summary>Down the stream, from where the piece was or from where new ones enter.</summary>
    public void StartFallingTo(Square target)
    {
        path.Clear();
        var board = target.field;
        if (piece.previousSquare != null) board?.GetWaypoints(piece.previousSquare, target, path);
        if (path.Count == 0 && !target.isEnterPoint && target.enterSquare != null) board?.GetWaypoints(target.enterSquare, target, path);
        if (path.Count == 0) AddStraightPath(target.Object.WorldPosition, target);
        Begin();
    }

    /// <summary>Into a cell beside the stream.</summary>
    public void SlideTo(Square target)
    {
        path.Clear();
        AddStraightPath(piece.Object.WorldPosition, target);
        Begin();
    }

    private void AddStraightPath(Vector2 from, Square target)
    {
        path.Add(new Waypoint(from, null));
        path.Add(new Waypoint(target.Object.WorldPosition, null));
    }

    private void Begin()
    {
        piece.falling = true;
        coroutine.Begin();
    }

    private IEnumerable FallingCor()
    {
        if (piece.fallingID > 0) yield break;
        piece.fallingID++;
        var revision = ++fallRevision39;
        var stamp = piece.Handle;
        var manager = LevelManager.THIS;
        var clock = World.Current.Clock;
        piece.needFall = false;
        manager.FindMatches();

        var hidden = manager.StopFall && HideIfOverlapping();
        while (manager.StopFall) yield return null;
        if (hidden) piece.HideSprites(false);

        PlayClip(PieceAnimations.Fall);
        var start = piece.Object.WorldPosition;
        var fallBegan = clock.Time;
        for (var i = 0; i < path.Count; i++)
        {
            var goal = path[i].destPosition;
            var from = piece.Object.WorldPosition;
            var legLength = Vector2.Distance(from, goal);
            if (legLength < MinSegmentLength) continue;
            var legBegan = clock.Time;
            var share = 0f;
            if (path[i].square is { } portal && (portal.teleportDestination != null || portal.teleportOrigin != null))
            {
                portal.Get<TeleportDirector>()?.StartTeleport();
            }

            while (share < SegmentEndProgress)
            {
                if (manager.StopFall)
                {
                    // The time of a hold doesn't count.
                    var held = clock.Time;
                    hidden = i == 0 && HideIfOverlapping();
                    while (manager.StopFall) yield return null;
                    if (hidden) piece.HideSprites(false);
                    legBegan += clock.Time - held;
                    fallBegan += clock.Time - held;
                }

                if (IsBlockedByPieceAhead(from, goal))
                {
                    from = piece.Object.WorldPosition;
                    legLength = MathF.Max(Vector2.Distance(from, goal), 0.001f);
                    legBegan = fallBegan = clock.Time;
                }
                else
                {
                    var speed = manager.fallingCurve.At((float)(clock.Time - fallBegan)) * SpeedFactor;
                    share = (float)(clock.Time - legBegan) * speed / legLength;
                    piece.Object.WorldPosition = Vector2.Lerp(from, goal, Math.Clamp(share, 0, 1));
                }
                if (share < 1) yield return Wait.EndOfFrame;

                if (path[i] is { instant: true, square: { } exit } && Vector2.Distance(piece.Object.WorldPosition, exit.Object.WorldPosition) > MinTeleportDistance)
                {
                    path.RemoveRange(0, i);
                    ExitTeleport(exit);
                    yield break;
                }
                if (share >= MinProgressToContinue) ContinueToNextCell();
            }
        }

        Land(hard: Vector2.Distance(start, path[^1].destPosition) > MinAudibleDistance);
        var settled = piece.square;
        if (!stamp.IsValid || revision != fallRevision39) yield break;
        piece.fallingID = 0;
        piece.falling = false;
        if (piece.destroying) yield break;
        if (settled?.Item == piece) piece.Object.WorldPosition = settled.Object.WorldPosition;
        else if (settled?.Item != null) piece.DestroyBehaviour();
        if (!OwnsSettledFall39(revision, stamp, settled)) yield break;

        yield return Wait.Seconds(manager.waitAfterFall);
        if (!OwnsSettledFall39(revision, stamp, settled)) yield break;
        piece.CheckSquareBelow();
        if (!OwnsSettledFall39(revision, stamp, settled)) yield break;

        yield return Wait.Seconds(MatchDelaySeconds);
        if (!OwnsSettledFall39(revision, stamp, settled)) yield break;
        if (!piece.HasFallingSameColorNeighbor()) piece.DestroyOwnMatches();
        piece.OnStopFall();
    }

    /// <summary>What comes in through a wall lies over another piece there. True when it had to be hidden until falls go on.</summary>
    private bool HideIfOverlapping()
    {
        if (piece is not { JustCreatedItem: true, destroying: false, field: { } board }) return false;
        var behind = board.SquareAt(piece.Object.WorldPosition);
        if (behind == null || behind.IsNone() || behind == board.SquareAt(path[0].destPosition)) return false;
        piece.HideSprites(true);
        return true;
    }

    /// <summary>The piece that falls ahead in the same stream is so near that going on would run into it.</summary>
    private bool IsBlockedByPieceAhead(Vector2 from, Vector2 goal)
    {
        if (piece.square is not { nextSquare.Item: { falling: true } ahead } cell || ahead == piece) return false;
        if (ahead.square?.direction != cell.direction) return false;
        var way = goal - from;
        if (Vector2.Dot(way, cell.direction) < 0.99f * way.Length()) return false;
        var gap = Vector2.Dot(ahead.Object.WorldPosition - piece.Object.WorldPosition, cell.direction);
        return gap is > 0 and < MinGapAhead;
    }

    /// <summary>Behind the exit of a teleport, to fall out of it on the rest of its path.</summary>
    private void ExitTeleport(Square exit)
    {
        PieceAfterimage.SinkIntoTeleport(piece, (piece.previousSquare ?? exit).direction * exit.field!.squareHeight);
        piece.Object.WorldPosition = exit.Object.WorldPosition + exit.GetReverseDirection() * exit.field.squareHeight;
        piece.JustCreatedItem = true;
        piece.fallingID = 0;
        Begin();
    }

    /// <summary>Takes the next cell while still on the way, so that a long fall has no stops.</summary>
    private void ContinueToNextCell()
    {
        if (piece.square is not { nextSquare: { Item: null } next } from || !next.IsFree() || !from.CanGoOut() || from.Item != piece) return;
        piece.EnterBoard();
        next.Item = piece;
        from.Item = null;
        piece.square = next;
        path.Add(new Waypoint(next.Object.WorldPosition, next));
        Item.ScheduleCheckBehind(from);
    }

    /// <summary>What is just being made grows up first.</summary>
    private void PlayClip(string clip)
    {
        if (piece.anim is { CurrentClipName: not PieceAnimations.Appear } animator) animator.Trigger(clip);
    }

    private void Land(bool hard)
    {
        piece.JustCreatedItem = false;
        if (piece.previousSquare is { } left && left != piece.square && left.Item == piece) left.Item = null;
        piece.Object.WorldPosition = path[^1].destPosition;
        PlayClip(PieceAnimations.Land);
        if (hard) SoundBase.Instance.PlayLimitedRandomSound(SoundBase.Instance.drop);
    }

    /// <summary>Nothing has happened to the piece since that fall ended.</summary>
    private bool OwnsSettledFall39(uint revision, PieceHandle stamp, Square? cell) =>
        piece is { destroying: false, falling: false, needFall: false, fallingID: 0 }
        && fallRevision39 == revision && stamp.IsValid
        && cell != null && cell == piece.square && cell.Item == piece;
}
