namespace Tarnvik.LevelUi;

/// <summary>A drawing that stands on the map.</summary>
internal static class MapSprite
{
    public static SceneObject Create(string name, int order, float scale, Vector2 place = default) => new(name)
    {
        Position = place, Scale = new Vector2(scale),
        Components = [new SpriteRenderer { Sprite = World.Current.Assets.Sprite(name), Order = order }],
    };
}
