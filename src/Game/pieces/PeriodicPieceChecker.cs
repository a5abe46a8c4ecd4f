using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Checks ten times a second whether pieces can fall or must change into another kind.</summary>
public sealed class PeriodicPieceChecker : Component, IUpdate
{
    private const double CheckIntervalSeconds = 0.1;

    // One component for all pieces costs less than an update method in each piece.
    private readonly List<Item> pieces = [];
    private readonly List<Item> piecesDueForCheck = [];

    public static PeriodicPieceChecker Current => Singleton<PeriodicPieceChecker>.Instance;

    public void Add(Item piece)
    {
        piece.nextCheckTime = World.Current.Clock.GameTime + CheckIntervalSeconds;
        pieces.Add(piece);
    }

    public void Remove(Item piece) => pieces.Remove(piece);

    public void Update()
    {
        var now = World.Current.Clock.GameTime;
        foreach (var piece in pieces)
        {
            if (piece.nextCheckTime <= now) piecesDueForCheck.Add(piece);
        }
        foreach (var piece in piecesDueForCheck)
        {
            piece.nextCheckTime = now + CheckIntervalSeconds;
            if (piece.IsActive) SafeCall.Run(static item => item.RunPeriodicChecks(), piece);
        }
        piecesDueForCheck.Clear();
    }
}
