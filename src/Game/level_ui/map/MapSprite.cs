/*
 * Wraps a named sprite in a scene object of the same name, scaled equally on both axes.
 */
namespace Tarnvik.LevelUi;

internal static class MapSprite
{
    public static SceneObject Create(string spriteName, int sortingOrder, float scale, Vector2 position = default) => new(spriteName)
    {
        Position = position, Scale = new Vector2(scale),
        Components = [new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(spriteName), OrderInLayer = sortingOrder }],
    };
}
