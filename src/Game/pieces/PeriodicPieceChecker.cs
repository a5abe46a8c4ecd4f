using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// Checks every piece ten times a second: whether it can fall, whether it must change into another kind, and whether a new piece is still protected against the
/// match that created it. One component checks all pieces, because an update method in each piece would cost more.
/// </summary>
public sealed class PeriodicPieceChecker : Component, IUpdate
{
    private const double CheckIntervalSeconds = 0.1;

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
