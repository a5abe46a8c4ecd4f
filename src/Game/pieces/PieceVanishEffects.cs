using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Shows an image of a piece for a moment after the piece itself has burst or entered a teleport.</summary>
public static class PieceVanishEffects
{
    private const string ImagePoolName = "PieceGhost";

    /// <summary>High enough to draw the image in front of pieces that fall into the emptied cell.</summary>
    private const int ImageSortingOrder = 60;

    /// <summary>Shows an image of the piece. The image grows and then shrinks to nothing.</summary>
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

    /// <summary>Shows the piece sinking into the entrance of a teleport, while the piece itself already appears at the exit.</summary>
    /// <param name="offsetToNextCell">The direction of the movement. Its length is one cell.</param>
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
        pool.RegisterTemplate(ImagePoolName, static () => new SceneObject(ImagePoolName) { Components = [new SpriteRenderer()] });
        if (pool.GetPooledObject(ImagePoolName) is not { } afterimage) return null;
        var renderer = afterimage.Get<SpriteRenderer>()!;
        renderer.Sprite = sprite;
        renderer.Layer = layer;
        renderer.OrderInLayer = ImageSortingOrder;
        afterimage.WorldPosition = piece.Object.WorldPosition;
        return afterimage;
    }
}
