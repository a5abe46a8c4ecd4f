using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What is still seen of a piece for a moment where it no longer is: it has burst, or a teleport has taken it elsewhere.</summary>
public static class PieceGhost
{
    private const string Pool = "PieceGhost";

    /// <summary>Above the pieces that fall into the free cell.</summary>
    private const int Order = 60;

    /// <summary>Swells and bursts. The piece is back in its pool by then, and others fall into its cell.</summary>
    public static void Burst(Item piece)
    {
        if (Of(piece, Layers.Default) is not { } ghost) return;
        var lean = World.Current.Decoration.Range(-25f, 25f);
        World.Current.Tweens.To(PieceClips.BurstLength, share =>
        {
            ghost.Scale = new Vector2(PieceClips.Burst(share * PieceClips.BurstLength));
            ghost.Rotation = lean * share;
        }, ghost).Then(() => ObjectPooler.Instance.PutBack(ghost));
    }

    /// <summary>Falls on into the door that it has gone through.</summary>
    /// <param name="way">To the next cell.</param>
    public static void Sink(Item piece, Vector2 way)
    {
        const float seconds = 0.09f;
        if (Of(piece, Layers.ItemMask) is not { } ghost) return;
        var from = ghost.WorldPosition;
        ghost.Rotation = 0;
        World.Current.Tweens.To(seconds, share =>
        {
            ghost.WorldPosition = from + way * share;
            ghost.Scale = new Vector2(1 - 0.6f * share * share);
        }, ghost).Then(() => ObjectPooler.Instance.PutBack(ghost));
    }

    private static SceneObject? Of(Item piece, int layer)
    {
        if (piece.GetSprite() is not { Sheet: not null } sprite) return null;
        var pool = ObjectPooler.Instance;
        pool.Define(Pool, static () => new SceneObject(Pool) { Components = [new SpriteRenderer()] });
        if (pool.GetPooledObject(Pool) is not { } ghost) return null;
        var picture = ghost.Get<SpriteRenderer>()!;
        picture.Sprite = sprite;
        picture.Layer = layer;
        picture.Order = Order;
        ghost.WorldPosition = piece.Object.WorldPosition;
        return ghost;
    }
}
