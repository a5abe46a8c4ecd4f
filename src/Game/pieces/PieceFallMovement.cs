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
internal sealed class PieceFallMovement
{
    private const int FallSpeedFactor = 2;

    /// <summary>A leg shorter than this is skipped.</summary>
    private const float MinPathSegmentLength = 0.2f;

    /// <summary>The last tenth of a leg blends into the next.</summary>
    private const float SegmentCompletedProgress = 0.9f;

    /// <summary>From here on the piece may go on into the next cell without stopping.</summary>
    private const float MinProgressToEnterNextCell = 0.5f;

    /// <summary>A piece keeps this distance from the one that falls ahead.</summary>
    private const float MinGapToPieceAhead = 0.8f;

    /// <summary>A landing after a longer way than this is heard.</summary>
    private const float MinDistanceForLandingSound = 0.5f;

    /// <summary>A teleport over more than this is a jump, a shorter one looks like a fall.</summary>
    private const float MinTeleportDistance = 2;

    private const float MatchCheckDelaySeconds = 0.2f;

    /// <summary>From one end of most boards to the other.</summary>
    private const int InitialPathCapacity = 12;

    private readonly Item piece;
    private readonly ReusableCoroutine fallCoroutine;

    /// <summary>The way of this fall, or of the last one. The piece adds to it as it goes on.</summary>
    private readonly List<Waypoint> fallPath = new(InitialPathCapacity);

    private uint fallRevision39;

    public PieceFallMovement(Item piece)
    {
        this.piece = piece;
        fallCoroutine = new ReusableCoroutine(piece, FallingCor);
    }

    /// <summary>Down the stream, from where the piece was or from where new ones enter.</summary>
    public void StartFallingTo(Square targetCell)
    {
        fallPath.Clear();
        var board = targetCell.field;
        if (piece.previousSquare != null) board?.GetWaypoints(piece.previousSquare, targetCell, fallPath);
        if (fallPath.Count == 0 && !targetCell.isEnterPoint && targetCell.enterSquare != null) board?.GetWaypoints(targetCell.enterSquare, targetCell, fallPath);
        if (fallPath.Count == 0) AddStraightPath(targetCell.Object.WorldPosition, targetCell);
        BeginFall();
    }

    /// <summary>Into a cell beside the stream.</summary>
    public void SlideTo(Square targetCell)
    {
        fallPath.Clear();
        AddStraightPath(piece.Object.WorldPosition, targetCell);
        BeginFall();
    }

    private void AddStraightPath(Vector2 startPosition, Square targetCell)
    {
        fallPath.Add(new Waypoint(startPosition, null));
        fallPath.Add(new Waypoint(targetCell.Object.WorldPosition, null));
    }

    private void BeginFall()
    {
        piece.falling = true;
        fallCoroutine.StartRun();
    }

    private IEnumerable FallingCor()
    {
        if (piece.fallingID > 0) yield break;
        piece.fallingID++;
        var revision = ++fallRevision39;
        var pieceHandle = piece.CurrentHandle;
        var manager = LevelManager.THIS;
        var clock = World.Current.Clock;
        piece.needFall = false;
        manager.FindMatches();

        var isHidden = manager.StopFall && HideIfOverlappingAnotherPiece();
        while (manager.StopFall) yield return null;
        if (isHidden) piece.HideSprites(false);

        PlayAnimation(PieceAnimations.FallAnimationName);
        var startPosition = piece.Object.WorldPosition;
        var fallStartTime = clock.GameTime;
        for (var i = 0; i < fallPath.Count; i++)
        {
            var segmentEnd = fallPath[i].destPosition;
            var segmentStart = piece.Object.WorldPosition;
            var segmentLength = Vector2.Distance(segmentStart, segmentEnd);
            if (segmentLength < MinPathSegmentLength) continue;
            var segmentStartTime = clock.GameTime;
            var progress = 0f;
            if (fallPath[i].square is { } teleportCell && (teleportCell.teleportDestination != null || teleportCell.teleportOrigin != null))
            {
                teleportCell.Get<TeleportDirector>()?.StartTeleport();
            }

            while (progress < SegmentCompletedProgress)
            {
                if (manager.StopFall)
                {
                    // The time of a hold doesn't count.
                    var holdStartTime = clock.GameTime;
                    isHidden = i == 0 && HideIfOverlappingAnotherPiece();
                    while (manager.StopFall) yield return null;
                    if (isHidden) piece.HideSprites(false);
                    segmentStartTime += clock.GameTime - holdStartTime;
                    fallStartTime += clock.GameTime - holdStartTime;
                }

                if (IsBlockedByPieceAhead(segmentStart, segmentEnd))
                {
                    segmentStart = piece.Object.WorldPosition;
                    segmentLength = MathF.Max(Vector2.Distance(segmentStart, segmentEnd), 0.001f);
                    segmentStartTime = fallStartTime = clock.GameTime;
                }
                else
                {
                    var speed = manager.fallingCurve.GetValueAt((float)(clock.GameTime - fallStartTime)) * FallSpeedFactor;
                    progress = (float)(clock.GameTime - segmentStartTime) * speed / segmentLength;
                    piece.Object.WorldPosition = Vector2.Lerp(segmentStart, segmentEnd, Math.Clamp(progress, 0, 1));
                }
                if (progress < 1) yield return Wait.EndOfFrame;

                if (fallPath[i] is { instant: true, square: { } exitCell } && Vector2.Distance(piece.Object.WorldPosition, exitCell.Object.WorldPosition) > MinTeleportDistance)
                {
                    fallPath.RemoveRange(0, i);
                    FallOutOfTeleport(exitCell);
                    yield break;
                }
                if (progress >= MinProgressToEnterNextCell) ContinueToNextCell();
            }
        }

        Land(playSound: Vector2.Distance(startPosition, fallPath[^1].destPosition) > MinDistanceForLandingSound);
        var landingCell = piece.square;
        if (!pieceHandle.IsSamePieceInUse || revision != fallRevision39) yield break;
        piece.fallingID = 0;
        piece.falling = false;
        if (piece.destroying) yield break;
        if (landingCell?.Item == piece) piece.Object.WorldPosition = landingCell.Object.WorldPosition;
        else if (landingCell?.Item != null) piece.DestroyBehaviour();
        if (!OwnsSettledFall39(revision, pieceHandle, landingCell)) yield break;

        yield return Wait.Seconds(manager.waitAfterFall);
        if (!OwnsSettledFall39(revision, pieceHandle, landingCell)) yield break;
        piece.CheckSquareBelow();
        if (!OwnsSettledFall39(revision, pieceHandle, landingCell)) yield break;

        yield return Wait.Seconds(MatchCheckDelaySeconds);
        if (!OwnsSettledFall39(revision, pieceHandle, landingCell)) yield break;
        if (!piece.HasFallingNeighborOfSameColor()) piece.DestroyMatchesWithThisPiece();
        piece.OnStopFall();
    }

    /// <summary>What comes in through a wall lies over another piece there. True when it had to be hidden until falls go on.</summary>
    private bool HideIfOverlappingAnotherPiece()
    {
        if (piece is not { JustCreatedItem: true, destroying: false, field: { } board }) return false;
        var overlappedCell = board.GetSquareAtWorldPosition(piece.Object.WorldPosition);
        if (overlappedCell == null || overlappedCell.IsNone() || overlappedCell == board.GetSquareAtWorldPosition(fallPath[0].destPosition)) return false;
        piece.HideSprites(true);
        return true;
    }

    /// <summary>The piece that falls ahead in the same stream is so near that going on would run into it.</summary>
    private bool IsBlockedByPieceAhead(Vector2 startPosition, Vector2 segmentEnd)
    {
        if (piece.square is not { nextSquare.Item: { falling: true } pieceAhead } cell || pieceAhead == piece) return false;
        if (pieceAhead.square?.direction != cell.direction) return false;
        var offset = segmentEnd - startPosition;
        if (Vector2.Dot(offset, cell.direction) < 0.99f * offset.Length()) return false;
        var gap = Vector2.Dot(pieceAhead.Object.WorldPosition - piece.Object.WorldPosition, cell.direction);
        return gap is > 0 and < MinGapToPieceAhead;
    }

    /// <summary>Behind the exit of a teleport, to fall out of it on the rest of its path.</summary>
    private void FallOutOfTeleport(Square exitCell)
    {
        PieceAfterimage.PlaySinkIntoTeleportAnimation(piece, (piece.previousSquare ?? exitCell).direction * exitCell.field!.squareHeight);
        piece.Object.WorldPosition = exitCell.Object.WorldPosition + exitCell.GetReverseDirection() * exitCell.field.squareHeight;
        piece.JustCreatedItem = true;
        piece.fallingID = 0;
        BeginFall();
    }

    /// <summary>Takes the next cell while still on the way, so that a long fall has no stops.</summary>
    private void ContinueToNextCell()
    {
        if (piece.square is not { nextSquare: { Item: null } nextCell } currentCell || !nextCell.IsFree() || !currentCell.CanGoOut() || currentCell.Item != piece) return;
        piece.MarkAsOnBoard();
        nextCell.Item = piece;
        currentCell.Item = null;
        piece.square = nextCell;
        fallPath.Add(new Waypoint(nextCell.Object.WorldPosition, nextCell));
        Item.ScheduleFallOfNextPiece(currentCell);
    }

    /// <summary>What is just being made grows up first.</summary>
    private void PlayAnimation(string animationName)
    {
        if (piece.anim is { CurrentClipName: not PieceAnimations.AppearAnimationName } animator) animator.PlayClip(animationName);
    }

    private void Land(bool playSound)
    {
        piece.JustCreatedItem = false;
        if (piece.previousSquare is { } startCell && startCell != piece.square && startCell.Item == piece) startCell.Item = null;
        piece.Object.WorldPosition = fallPath[^1].destPosition;
        PlayAnimation(PieceAnimations.LandAnimationName);
        if (playSound) SoundBase.Instance.PlayLimitedRandomSound(SoundBase.Instance.drop);
    }

    /// <summary>Nothing has happened to the piece since that fall ended.</summary>
    private bool OwnsSettledFall39(uint revision, PieceHandle pieceHandle, Square? cell) =>
        piece is { destroying: false, falling: false, needFall: false, fallingID: 0 }
        && fallRevision39 == revision && pieceHandle.IsSamePieceInUse
        && cell != null && cell == piece.square && cell.Item == piece;
}
