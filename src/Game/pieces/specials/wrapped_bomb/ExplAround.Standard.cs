/*
 * Makes the pieces two and three cells away from a bomb jump outwards and back.
 * PushNearbyPiecesAway selects the two square rings, and PushPiecesAway starts a delayed tween for
 * each piece. The tween moves a child object, so the piece's own position stays as it is.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

public static partial class ExplAround
{
    /// <summary>The period of the sine wave that moves a pushed piece. The piece moves away and back in half a period.</summary>
    private const float PushPeriodSeconds = 0.5f;

    /// <summary>Briefly pushes away the pieces around an exploding wrapped piece.</summary>
    /// <param name="delaySeconds">The time until the explosion.</param>
    public static void PushNearbyPiecesAway(Item bomb, float delaySeconds)
    {
        if (bomb.square.NullIfDestroyed() is not { } center) return;
        // The outer ring starts 0.12 seconds later and moves less, so the push runs outwards like
        // a fading wave.
        PushPiecesAway(bomb, FindPiecesAtDistance(center, 2), delaySeconds + 0.05f, 0.5f);
        PushPiecesAway(bomb, FindPiecesAtDistance(center, 3), delaySeconds + 0.17f, 0.3f);
    }

    /// <summary>
    /// The larger offset counts, so a cell 2 columns and 1 row away is at distance 2.
    /// </summary>
    private static IEnumerable<Item> FindPiecesAtDistance(Square center, int distanceInCells) =>
        from cell in center.field!.GetSquares()
        where cell.Exists() && Math.Max(Math.Abs(cell.col - center.col), Math.Abs(cell.row - center.row)) == distanceInCells
        where cell.Item.Exists()
        select cell.Item;

    private static void PushPiecesAway(Item bomb, IEnumerable<Item> pieces, float delaySeconds, float distance)
    {
        foreach (var piece in pieces)
        {
            var pushOffset = piece.Object.WorldPosition - bomb.Object.WorldPosition;
            // A zero offset has no direction and can't be normalized.
            if (pushOffset == Vector2.Zero || piece.Object.Children.Count == 0) continue;
            pushOffset = Vector2.Normalize(pushOffset) * distance;
            var spriteObject = piece.Object.Children[0];
            // The pooled piece may be reused before the tween ends; the handle detects that.
            var pieceHandle = piece.CurrentHandle;
            var restPosition = spriteObject.Position;
            World.Current.Tweens.Start(PushPeriodSeconds / 2, t =>
            {
                if (pieceHandle.IsStillValid && !piece.destroying)
                {
                    // The sine is 0, 1 and 0 at t = 0, 0.5 and 1, so the sprite ends where it
                    // started.
                    spriteObject.Position = restPosition + pushOffset * MathF.Sin(t * MathF.PI) / piece.Object.WorldScale;
                }
            }, piece).WithDelay(delaySeconds).OnCompleted(() =>
            {
                if (pieceHandle.IsStillValid) piece.ResetAnimTransform();
            });
        }
    }
}
