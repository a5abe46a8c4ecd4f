using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>The rectangle around all cells of a board, with a small margin, in the board's own coordinates.</summary>
internal readonly record struct BoardBounds(float CellSize, Vector2 Min, Vector2 Max)
{
    public static BoardBounds Of(FieldBoard board)
    {
        var cell = board.squareHeight;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var square in board.squaresArray)
        {
            if (!square.Exists() || square.IsNone()) continue;
            var position = board.Object.WorldToLocal(square.Object.WorldPosition);
            (low, high) = (Vector2.Min(low, position), Vector2.Max(high, position));
        }
        var margin = new Vector2(0.6f * cell);
        return low.X > high.X ? new BoardBounds(cell, new Vector2(-1000), new Vector2(1000)) : new BoardBounds(cell, low - margin, high + margin);
    }

    /// <summary>Returns how far a wave must spread from this position to cover the whole board.</summary>
    public float MaxDistanceFrom(Vector2 position) => Vector2.Max(Vector2.Abs(Max - position), Vector2.Abs(Min - position)).Length();
}
