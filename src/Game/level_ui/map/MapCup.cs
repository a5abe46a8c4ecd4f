namespace Tarnvik.LevelUi;

/// <summary>The cup with its flag at the end of the road.</summary>
public static class MapCup
{
    public static SceneObject Make(int levels) => new("cup_select_level")
    {
        Position = MapLands.PlaceOf(levels + 1),
        Components = [new cup_select_level(), new TouchArea { Size = new Vector2(1), Order = 1 }],
        Children = [MapPicture.Of("map_node_cup", order: 0, 0.72f), MapPicture.Of("map_flag", order: 1, 0.8f, new Vector2(0.42f, 0.58f))],
    };
}
