namespace Tarnvik.LevelUi;

/// <summary>The cup with its flag at the end of the road.</summary>
public static class MapCup
{
    public static SceneObject Make(int levels)
    {
        SceneObject Picture(string name, Vector2 place, float scale, int order) => new(name)
        {
            Position = place, Scale = new Vector2(scale),
            Components = [new SpriteRenderer { Sprite = World.Current.Assets.Sprite(name), Order = order }],
        };
        return new SceneObject("cup_select_level")
        {
            Position = MapLands.PlaceOf(levels + 1),
            Components = [new cup_select_level(), new TouchArea { Size = new Vector2(1), Order = 1 }],
            Children = [Picture("map_node_cup", default, 0.72f, 0), Picture("map_flag", new Vector2(0.42f, 0.58f), 0.8f, 1)],
        };
    }
}
