using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What is still seen of a piece for a moment where it no longer is: it has burst, or a teleport has taken it elsewhere.</summary>
public static class PieceAfterimage
{
    private const string PoolName = "PieceGhost";

    /// <summary>Above the pieces that fall into the free cell.</summary>
    private const int SortingOrder = 60;

    /// <summary>Swells and bursts. The piece is back in its pool by then, and others fall into its cell.</summary>
    public static void PlayBurstAnimation(Item piece)
    {
        if (CreateImageOfPiece(piece, Layers.Default) is not { } afterimage) return;
        var maxRotation = World.Current.EffectsRandom.NextInRange(-25f, 25f);
        World.Current.Tweens.Start(PieceAnimations.BurstAnimationSeconds, progress =>
        {
            afterimage.Scale = new Vector2(PieceAnimations.GetBurstScale(progress * PieceAnimations.BurstAnimationSeconds));
            afterimage.Rotation = maxRotation * progress;
        }, afterimage).OnCompleted(() => ObjectPooler.Instance.PutBack(afterimage));
    }

    /// <summary>Falls on into the door that it has gone through.</summary>
    /// <param name="offsetToNextCell">To the next cell.</param>
    public static void PlaySinkIntoTeleportAnimation(Item piece, Vector2 offsetToNextCell)
    {
        const float seconds = 0.09f;
        if (CreateImageOfPiece(piece, Layers.MaskedNewPieces) is not { } afterimage) return;
        var startPosition = afterimage.WorldPosition;
        afterimage.Rotation = 0;
        World.Current.Tweens.Start(seconds, progress =>
        {
            afterimage.WorldPosition = startPosition + offsetToNextCell * progress;
            afterimage.Scale = new Vector2(1 - 0.6f * progress * progress);
        }, afterimage).OnCompleted(() => ObjectPooler.Instance.PutBack(afterimage));
    }

    private static SceneObject? CreateImageOfPiece(Item piece, int layer)
    {
        if (piece.GetSprite() is not { Sheet: not null } sprite) return null;
        var pool = ObjectPooler.Instance;
        pool.RegisterTemplate(PoolName, static () => new SceneObject(PoolName) { Components = [new SpriteRenderer()] });
        if (pool.GetPooledObject(PoolName) is not { } afterimage) return null;
        var renderer = afterimage.Get<SpriteRenderer>()!;
        renderer.Sprite = sprite;
        renderer.Layer = layer;
        renderer.OrderInLayer = SortingOrder;
        afterimage.WorldPosition = piece.Object.WorldPosition;
        return afterimage;
    }
}
