using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// A touch that comes while the last sweets still settle. It counts as soon as the board is free, if its sweet still lies
/// where it was touched: a quick hand loses no move.
/// </summary>
internal sealed class EarlySwipe(Item piece, Vector2 from)
{
    /// <summary>Nobody expects a swipe to be made long after it.</summary>
    private const double Patience = 0.35;

    private readonly Square? cell = piece.square;
    private readonly int generation = piece.Juice24Generation;
    private double lastMove = Now;

    public Item Piece => piece;

    private Vector2 way;

    /// <summary>From the press to where the pointer is, or left.</summary>
    public Vector2 Way => IsFresh ? way : Vector2.Zero;

    /// <summary>The finger is still down.</summary>
    public bool IsHeld { get; private set; } = true;

    public bool IsOver => !IsHeld && !IsFresh
        || piece.Juice24Generation != generation || piece.IsBusy || piece.square != cell || cell?.Item != piece;

    private bool IsFresh => Now - lastMove <= Patience;

    private static double Now => World.Current.Clock.Time;

    public void MoveTo(Vector2 place)
    {
        way = place - from;
        lastMove = Now;
    }

    public void LetGo() => IsHeld = false;
}
