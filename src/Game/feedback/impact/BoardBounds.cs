using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Where the cells of a board lie, in the board's own coordinates.</summary>
internal readonly record struct BoardBounds(float CellSize, Vector2 Min, Vector2 Max)
{
    public static BoardBounds Of(FieldBoard board)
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
        return low.X > high.X ? new BoardBounds(cell, new Vector2(-1000), new Vector2(1000)) : new BoardBounds(cell, low - rim, high + rim);
    }

    /// <summary>How far a wave from here must run to leave the board behind.</summary>
    public float MaxDistanceFrom(Vector2 place) => Vector2.Max(Vector2.Abs(Max - place), Vector2.Abs(Min - place)).Length();
}
