using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// Looks after every piece ten times a second: has it room to fall, is it still protected, is it what it should be.
/// One list for all pieces, so that a piece at rest costs almost nothing.
/// </summary>
public sealed class PieceWatch : Component, IUpdate
{
    private const double Period = 0.1;

    private readonly List<Item> pieces = [];
    private readonly List<Item> due = [];

    public static PieceWatch Current => Singleton<PieceWatch>.Instance;

    public void Add(Item piece)
    {
        piece.nextLook = World.Current.Clock.Time + Period;
        pieces.Add(piece);
    }

    public void Remove(Item piece) => pieces.Remove(piece);

    public void Update()
    {
        var now = World.Current.Clock.Time;
        foreach (var piece in pieces)
        {
            if (piece.nextLook <= now) due.Add(piece);
        }
        foreach (var piece in due)
        {
            piece.nextLook = now + Period;
            if (piece.IsActive) Guard.Run(static one => one.LookAround(), piece);
        }
        due.Clear();
    }
}
