namespace Tarnvik.LevelUi;

/// <summary>The cup with its flag at the end of the road.</summary>
public static class MapCup
{
    public static SceneObject Create(int levels) => new("cup_select_level")
    {
        Position = MapLands.LevelPosition(levels + 1),
        Components = [new cup_select_level(), new TouchArea { Size = new Vector2(1), Order = 1 }],
        Children = [MapSprite.Create("map_node_cup", order: 0, 0.72f), MapSprite.Create("map_flag", order: 1, 0.8f, new Vector2(0.42f, 0.58f))],
    };
}
