/*
 * Assembles the level map under the stage's root: the map itself, markers along the road, and a
 * canvas with the top bar and a back button. Build passes the map, these controls and the markers
 * to the stage's manager, while HideBehindWindows checks on each update whether the button may
 * show.
 */
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Furnishes the map of the level scene.</summary>
public static class MapBuilder
{
    private const int LevelsPerLimit = 100;

    public static void Build(LevelSceneContext stage)
    {
        var root = stage.Root;
        // A last level of 3 still gives a map of 10 levels, while 250 gives 250.
        var levels = Math.Max(10, LoadingManager.GetLastLevelNum());
        // Shown by the controller, so that the pin glides when the player looks.
        var map = new LevelsMap { Count = levels, IsFree = () => stage.IsMapFree, IsEntryMenuDelayed = () => stage.IsEntryMenuDelayed };
        var ground = root.Add(new SceneObject("LevelsMap") { Active = false, Components = [map] });
        // Markers stand at levels 100, 200 and so on up to 700, even if the map has fewer levels.
        SceneObject[] limits = [.. Enumerable.Range(1, 7).Select(hundred => root.Add(new SceneObject($"limit_level_{hundred * LevelsPerLimit}")
        {
            Position = MapLands.LevelPosition(hundred * LevelsPerLimit),
        }))];
        var bar = new MapTopBar(levels);
        var back = new Button("btn_home", Skin.RoundVioletButton)
        {
            Anchor = Anchor.BottomLeft, Offset = (24, -24), Size = (96, 100), Clicked = { stage.GoHome },
            Children = [new Image("icon", "home") { Size = (70, 70), Offset = (0, -4) }],
        };
        back.Back = back.Press;
        // The check runs on the button's parent, so hiding the button doesn't hide the object that
        // does the checking.
        var corner = new Element("corner") { Anchor = Anchor.Stretch, Children = [back], Components = [new HideBehindWindows(back)] };
        stage.Manager.SetMap(ground, controls: [bar, corner], limits);
        root.Add(new Canvas("WorldCanvas", Layers.LevelPanel) { MaxWidth = BackgroundImage.ImageWidth, Children = [bar, corner] });
    }

    /// <summary>Windows bring things of their own, which stand in the same place.</summary>
    internal sealed class HideBehindWindows(Element thing) : Component, IUpdate
    {
        /// <summary>
        /// Without a menu object the pattern doesn't match, so the element is shown.
        /// </summary>
        public void Update() => thing.Show(MenuReference.THIS is not { HidesMapControls: true });
    }
}
