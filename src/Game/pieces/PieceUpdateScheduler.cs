using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Checks ten times a second whether pieces can fall or must change into another kind.</summary>
public sealed class PieceUpdateScheduler : Component, IUpdate
{
    private const double UpdateIntervalSeconds = 0.1;

    // One component for all pieces costs less than an update method in each piece.
    private readonly List<Item> pieces = [];
    private readonly List<Item> piecesDueForUpdate = [];

    public static PieceUpdateScheduler Current => Singleton<PieceUpdateScheduler>.Instance;

    public void Add(Item piece)
    {
        piece.nextUpdateTime = World.Current.Clock.GameTime + UpdateIntervalSeconds;
        pieces.Add(piece);
    }

    public void Remove(Item piece) => pieces.Remove(piece);

    public void Update()
    {
        var now = World.Current.Clock.GameTime;
        foreach (var piece in pieces)
        {
            if (piece.nextUpdateTime <= now) piecesDueForUpdate.Add(piece);
        }
        foreach (var piece in piecesDueForUpdate)
        {
            piece.nextUpdateTime = now + UpdateIntervalSeconds;
            if (piece.IsActive) SafeCall.Run(static item => item.RunPeriodicUpdate(), piece);
        }
        piecesDueForUpdate.Clear();
    }
}
