namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>A point of a fall's path.</summary>
    public sealed class Waypoint(Vector2 destPosition, Square? square)
    {
        public Vector2 destPosition { get; } = destPosition;
        public Square? square { get; } = square;

        /// <summary>The path jumps here through a teleport.</summary>
        public bool instant { get; } = square?.teleportOrigin != null;
    }

    /// <summary>Gives the piece another cell and lets it fall there.</summary>
    public void ReplaceCurrentSquareToFalling(Square to) => throw new NotImplementedException();
    public void StartFalling() => throw new NotImplementedException();
    public List<Waypoint> GenerateWaypoints(Square target) => throw new NotImplementedException();
    public void StartFallingTo(List<Waypoint> waypoints) => throw new NotImplementedException();
    public bool CanStartSideFall() => throw new NotImplementedException();
    public void StartFallingSides() => throw new NotImplementedException();
    public void TriggerSquareBelowCheck() => throw new NotImplementedException();

    /// <summary>Falls on when there is room ahead or beside.</summary>
    public void CheckSquareBelow() => throw new NotImplementedException();

    /// <summary>The idle hint that shows which way pieces fall here.</summary>
    public void DirectionAnimation(Action? callback) => throw new NotImplementedException();

    // ---- leaving the board at an exit

    public bool CanCollectAtExit69() => throw new NotImplementedException();
    public bool ClaimExit69() => throw new NotImplementedException();
    public void CancelExitClaim69(int generation) => throw new NotImplementedException();
    public void ReleaseCollectedExit69(Square owner, int generation) => throw new NotImplementedException();
}
