using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A point on the path of a falling piece.</summary>
/// <param name="square">The cell at this point, which may belong to a teleport. Null if the piece slides diagonally or enters the board here.</param>
public readonly record struct Waypoint(Vector2 destPosition, Square? square)
{
    public bool instant => square?.teleportOrigin != null;
}

/// <summary>Moves a falling piece along its path, and then checks whether the piece can fall further or is part of a match.</summary>
internal sealed class PieceFallMovement
{
    private const int FallSpeedFactor = 2;

    /// <summary>Segments of the path that are shorter than this are skipped. In world units.</summary>
    private const float MinPathSegmentLength = 0.2f;

    /// <summary>A piece starts the next segment of its path after this fraction of the current segment. This rounds off the corners of the path.</summary>
    private const float MinProgressToStartNextSegment = 0.9f;

    /// <summary>After this fraction of the way to a cell, a piece can continue to the next free cell. The piece then keeps falling without a stop.</summary>
    private const float MinProgressToEnterNextCell = 0.5f;

    /// <summary>The minimum distance to the piece that falls ahead. In world units.</summary>
    private const float MinGapToPieceAhead = 0.8f;

    /// <summary>The minimum length of a fall that ends with a sound. In world units.</summary>
    private const float MinDistanceForLandingSound = 0.5f;

    /// <summary>If the exit of a teleport is further away than this, the piece jumps to the exit instead of moving there. In world units.</summary>
    private const float MinDistanceForTeleportJump = 2;

    private const float MatchCheckDelaySeconds = 0.2f;

    /// <summary>Enough waypoints for a fall across most boards, so that the list rarely grows.</summary>
    private const int InitialPathCapacity = 12;

    private readonly Item piece;
    private readonly ReusableCoroutine fallCoroutine;

    /// <summary>The path of the current or last fall. Points are added while the piece continues into further cells.</summary>
    private readonly List<Waypoint> fallPath = new(InitialPathCapacity);

    private uint fallRevision39;

    public PieceFallMovement(Item piece)
    {
        this.piece = piece;
        fallCoroutine = new ReusableCoroutine(piece, FallingCor);
    }

    /// <summary>Starts a fall along the board's normal path, from the previous cell or from where new pieces enter.</summary>
    public void StartFallingTo(Square targetCell)
    {
        fallPath.Clear();
        var board = targetCell.field;
        if (piece.previousSquare != null) board?.GetWaypoints(piece.previousSquare, targetCell, fallPath);
        if (fallPath.Count == 0 && !targetCell.isEnterPoint && targetCell.enterSquare != null)
            board?.GetWaypoints(targetCell.enterSquare, targetCell, fallPath);
        if (fallPath.Count == 0) AddStraightPath(targetCell.Object.WorldPosition, targetCell);
        StartFallAlongPath();
    }

    /// <summary>Starts a slide into a cell diagonally ahead of the piece. The piece moves in a straight line, not along the board's normal path.</summary>
    public void SlideTo(Square targetCell)
    {
        fallPath.Clear();
        AddStraightPath(piece.Object.WorldPosition, targetCell);
        StartFallAlongPath();
    }

    private void AddStraightPath(Vector2 startPosition, Square targetCell)
    {
        fallPath.Add(new Waypoint(startPosition, null));
        fallPath.Add(new Waypoint(targetCell.Object.WorldPosition, null));
    }

    private void StartFallAlongPath()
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

            while (progress < MinProgressToStartNextSegment)
            {
                if (manager.StopFall)
                {
                    // Pieces can't fall at the moment. Don't count the waiting time, or the piece would jump forward when its fall continues.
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

                if (fallPath[i] is { instant: true, square: { } exitCell }
                    && Vector2.Distance(piece.Object.WorldPosition, exitCell.Object.WorldPosition) > MinDistanceForTeleportJump)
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
        if (!pieceHandle.IsStillValid || revision != fallRevision39) yield break;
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

    /// <summary>Hides a new piece if it would cover another piece while waiting to fall. Returns true if the new piece was hidden.</summary>
    private bool HideIfOverlappingAnotherPiece()
    {
        if (piece is not { JustCreatedItem: true, destroying: false, field: { } board }) return false;
        // New pieces usually wait outside the board. Hide this piece if it waits inside the board, where it would cover another piece.
        var overlappedCell = board.GetSquareAtWorldPosition(piece.Object.WorldPosition);
        if (overlappedCell == null || overlappedCell.IsNone() || overlappedCell == board.GetSquareAtWorldPosition(fallPath[0].destPosition)) return false;
        piece.HideSprites(true);
        return true;
    }

    private bool IsBlockedByPieceAhead(Vector2 startPosition, Vector2 segmentEnd)
    {
        if (piece.square is not { nextSquare.Item: { falling: true } pieceAhead } cell || pieceAhead == piece) return false;
        if (pieceAhead.square?.direction != cell.direction) return false;
        var offset = segmentEnd - startPosition;
        if (Vector2.Dot(offset, cell.direction) < 0.99f * offset.Length()) return false;
        var gap = Vector2.Dot(pieceAhead.Object.WorldPosition - piece.Object.WorldPosition, cell.direction);
        return gap is > 0 and < MinGapToPieceAhead;
    }

    /// <summary>Places the piece one cell before the teleport's exit cell, and lets it fall into that cell.</summary>
    private void FallOutOfTeleport(Square exitCell)
    {
        PieceVanishEffects.PlaySinkIntoTeleportAnimation(piece, (piece.previousSquare ?? exitCell).direction * exitCell.field!.squareHeight);
        piece.Object.WorldPosition = exitCell.Object.WorldPosition + exitCell.GetReverseDirection() * exitCell.field.squareHeight;
        piece.JustCreatedItem = true;
        piece.fallingID = 0;
        StartFallAlongPath();
    }

    /// <summary>Assigns the next free cell to the moving piece, so that the piece doesn't stop in every cell.</summary>
    private void ContinueToNextCell()
    {
        if (piece.square is not { nextSquare: { Item: null } nextCell } currentCell || !nextCell.IsFree() || !currentCell.CanGoOut()
            || currentCell.Item != piece) return;
        piece.MarkAsOnBoard();
        nextCell.Item = piece;
        currentCell.Item = null;
        piece.square = nextCell;
        fallPath.Add(new Waypoint(nextCell.Object.WorldPosition, nextCell));
        Item.ScheduleFallOfNextPiece(currentCell);
    }

    /// <summary>Plays an animation, unless the piece is still growing because it has just been created.</summary>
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

    /// <summary>True if nothing has happened to the piece since this fall ended: it is still in the same cell and hasn't been reused.</summary>
    private bool OwnsSettledFall39(uint revision, PieceHandle pieceHandle, Square? cell) =>
        piece is { destroying: false, falling: false, needFall: false, fallingID: 0 }
        && fallRevision39 == revision && pieceHandle.IsStillValid
        && cell != null && cell == piece.square && cell.Item == piece;
}
