using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// The last fifth of a second of a piece. The piece itself is back in its pool by then and its cell is free,
/// so a picture of it swells and bursts in its place.
/// </summary>
public static class PieceGhost
{
    private const string Pool = "PieceGhost";

    /// <summary>Above the pieces that fall into the free cell.</summary>
    private const int Order = 60;

    public static void Burst(Item piece)
    {
        if (piece.GetSprite() is not { Sheet: not null } sprite) return;
        var pool = ObjectPooler.Instance;
        pool.Define(Pool, static () => new SceneObject(Pool) { Components = [new SpriteRenderer()] });
        if (pool.GetPooledObject(Pool) is not { } ghost) return;
        var picture = ghost.Get<SpriteRenderer>()!;
        picture.Sprite = sprite;
        picture.Order = Order;
        ghost.WorldPosition = piece.Object.WorldPosition;
        var lean = World.Current.Decoration.Range(-25f, 25f);
        World.Current.Tweens.To(PieceClips.BurstLength, share =>
        {
            ghost.Scale = new Vector2(PieceClips.Burst(share * PieceClips.BurstLength));
            ghost.Rotation = lean * share;
        }, ghost).Then(() => pool.PutBack(ghost));
    }
}
