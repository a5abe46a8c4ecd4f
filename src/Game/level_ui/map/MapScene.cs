using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Furnishes the map of the level scene.</summary>
public static class MapScene
{
    private const int LevelsInHundred = 100;

    /// <param name="home">The way to the main page.</param>
    public static void Build(SceneObject root, LevelManager manager, Action home)
    {
        var levels = Math.Max(10, LoadingManager.GetLastLevelNum());
        // Shown by the controller, so that the pin glides when the player looks.
        manager.LevelsMap = root.Add(new SceneObject("LevelsMap") { Active = false, Components = [new LevelsMap { Count = levels }] });
        manager.limit_level = [.. Enumerable.Range(1, 7).Select(hundred => root.Add(new SceneObject($"limit_level_{hundred * LevelsInHundred}")
        {
            Position = MapLands.PlaceOf(hundred * LevelsInHundred),
        }))];
        var bar = new MapBar(levels);
        var back = new Button("btn_home", Skin.RoundViolet)
        {
            Anchor = Anchor.BottomLeft, Offset = (24, -24), Size = (96, 100), Click = { home },
            Children = [new Image("icon", "home") { Size = (70, 70), Offset = (0, -4) }],
        };
        back.Back = back.Press;
        manager.ui_tarnvik = [bar, back];
        root.Add(new Canvas("WorldCanvas", Layers.LevelPanel) { Children = [bar, back] });
    }
}
