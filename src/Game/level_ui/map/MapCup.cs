namespace Tarnvik.LevelUi;

/// <summary>Creates the trophy that stands on the map after the last level. Tapping the trophy lets the player play an old level again.</summary>
public static class MapCup
{
    public static SceneObject Create(int levelCount) => new("cup_select_level")
    {
        Position = MapLandscape.GetLevelPosition(levelCount + 1),
        Components = [new cup_select_level(), new TouchArea { Size = new Vector2(1), TouchOrder = 1 }],
        Children = [MapSprite.Create("map_node_cup", sortingOrder: 0, 0.72f), MapSprite.Create("map_flag", sortingOrder: 1, 0.8f, new Vector2(0.42f, 0.58f))],
    };
}
