using Tarnvik.Board;

namespace Tarnvik.Pieces;

public static partial class ExplAround
{
    /// <summary>Of each push, there and back.</summary>
    private const float PushSeconds = 0.5f;

    /// <summary>The blast pushes the pieces around it away for a moment.</summary>
    /// <param name="delay">Seconds until the bomb has swollen.</param>
    public static void PushAway(Item source, float delay)
    {
        if (source.square.Live() is not { } centre) return;
        Push(source, PiecesAtDistance(centre, 2), delay + 0.05f, 0.5f);
        Push(source, PiecesAtDistance(centre, 3), delay + 0.17f, 0.3f);
    }

    private static IEnumerable<Item> PiecesAtDistance(Square centre, int distance) =>
        from cell in centre.field!.GetSquares()
        where cell.Exists() && Math.Max(Math.Abs(cell.col - centre.col), Math.Abs(cell.row - centre.row)) == distance
        where cell.Item.Exists()
        select cell.Item;

    private static void Push(Item source, IEnumerable<Item> pieces, float delay, float distance)
    {
        foreach (var piece in pieces)
        {
            var away = piece.Object.WorldPosition - source.Object.WorldPosition;
            if (away == Vector2.Zero || piece.Object.Children.Count == 0) continue;
            away = Vector2.Normalize(away) * distance;
            var drawing = piece.Object.Children[0];
            var stamp = piece.Handle;
            var rest = drawing.Position;
            World.Current.Tweens.Start(PushSeconds / 2, t =>
            {
                if (stamp.IsValid && !piece.destroying)
                {
                    drawing.Position = rest + away * MathF.Sin(t * MathF.PI) / piece.Object.WorldScale;
                }
            }, piece).WithDelay(delay).Then(() =>
            {
                if (stamp.IsValid) piece.ResetAnimTransform();
            });
        }
    }
}
