using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Where the cells of a board lie, in the board's own coordinates.</summary>
internal readonly record struct BoardFrame(float Cell, Vector2 Low, Vector2 High)
{
    public static BoardFrame Of(FieldBoard board)
    {
        var cell = board.squareHeight;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var square in board.squaresArray)
        {
            if (!square.Exists() || square.IsNone()) continue;
            var place = board.Object.ToLocal(square.Object.WorldPosition);
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        var rim = new Vector2(0.6f * cell);
        return low.X > high.X ? new BoardFrame(cell, new Vector2(-1000), new Vector2(1000)) : new BoardFrame(cell, low - rim, high + rim);
    }

    /// <summary>How far a wave from here must run to leave the board behind.</summary>
    public float ReachFrom(Vector2 place) => Vector2.Max(Vector2.Abs(High - place), Vector2.Abs(Low - place)).Length();
}
