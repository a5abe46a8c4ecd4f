using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Shows a special piece while it flies from the gift box to its cell on the board.</summary>
public sealed class BrenmarGiftFlight : IDisposable
{
    private readonly SceneObject root;
    private readonly float fit;

    /// <param name="size">The length of the sprite's longer side, in world units.</param>
    public BrenmarGiftFlight(SceneObject parent, ItemsTypes type, int color, float size, int layer, int sortingOrder)
    {
        var sprite = BrenmarGiftBoard.BoosterSprite(type, color)
            ?? throw new InvalidOperationException($"Gift flight artwork missing: {type}");
        fit = size / MathF.Max(0.01f, MathF.Max(sprite.WorldSize.X, sprite.WorldSize.Y));
        var artwork = new SceneObject("Complete booster artwork")
        {
            Position = (sprite.Pivot - new Vector2(0.5f)) * sprite.WorldSize,
            Components = [new SpriteRenderer { Sprite = sprite, Layer = layer, OrderInLayer = sortingOrder }],
        };
        root = parent.Add(new SceneObject($"Gift booster flight - {type}") { Children = [artwork] });
    }

    public void SetPose(Vector2 position, float degrees, float scale)
    {
        root.WorldPosition = position;
        root.Rotation = degrees;
        root.Scale = new Vector2(fit * scale);
    }

    public void Dispose() => root.Destroy();
}
