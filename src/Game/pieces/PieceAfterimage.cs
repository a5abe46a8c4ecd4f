using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What is still seen of a piece for a moment where it no longer is: it has burst, or a teleport has taken it elsewhere.</summary>
public static class PieceAfterimage
{
    private const string PoolName = "PieceGhost";

    /// <summary>Above the pieces that fall into the free cell.</summary>
    private const int SortingOrder = 60;

    /// <summary>Swells and bursts. The piece is back in its pool by then, and others fall into its cell.</summary>
    public static void Burst(Item piece)
    {
        if (Create(piece, Layers.Default) is not { } ghost) return;
        var lean = World.Current.CosmeticRandom.Range(-25f, 25f);
        World.Current.Tweens.Start(PieceAnimations.BurstSeconds, share =>
        {
            ghost.Scale = new Vector2(PieceAnimations.BurstScaleAt(share * PieceAnimations.BurstSeconds));
            ghost.Rotation = lean * share;
        }, ghost).Then(() => ObjectPooler.Instance.PutBack(ghost));
    }

    /// <summary>Falls on into the door that it has gone through.</summary>
    /// <param name="way">To the next cell.</param>
    public static void SinkIntoTeleport(Item piece, Vector2 way)
    {
        const float seconds = 0.09f;
        if (Create(piece, Layers.ItemMask) is not { } ghost) return;
        var from = ghost.WorldPosition;
        ghost.Rotation = 0;
        World.Current.Tweens.Start(seconds, share =>
        {
            ghost.WorldPosition = from + way * share;
            ghost.Scale = new Vector2(1 - 0.6f * share * share);
        }, ghost).Then(() => ObjectPooler.Instance.PutBack(ghost));
    }

    private static SceneObject? Create(Item piece, int layer)
    {
        if (piece.GetSprite() is not { Sheet: not null } sprite) return null;
        var pool = ObjectPooler.Instance;
        pool.RegisterTemplate(PoolName, static () => new SceneObject(PoolName) { Components = [new SpriteRenderer()] });
        if (pool.GetPooledObject(PoolName) is not { } ghost) return null;
        var picture = ghost.Get<SpriteRenderer>()!;
        picture.Sprite = sprite;
        picture.Layer = layer;
        picture.Order = SortingOrder;
        ghost.WorldPosition = piece.Object.WorldPosition;
        return ghost;
    }
}
