using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Furnishes the map of the level scene.</summary>
public static class LevelMapBuilder
{
    private const int LevelsPerLimitMarker = 100;

    public static void Build(LevelSceneContext levelScene)
    {
        var root = levelScene.Root;
        var levelCount = Math.Max(10, LoadingManager.GetLastLevelNum());
        // Shown by the controller, so that the pin glides when the player looks.
        var map = new LevelsMap { Count = levelCount, IsMapUncovered = () => levelScene.IsMapUncovered, IsEntryMenuDelayed = () => levelScene.IsEntryMenuDelayed };
        var mapObject = root.Add(new SceneObject("LevelsMap") { Active = false, Components = [map] });
        SceneObject[] limitMarkers = [.. Enumerable.Range(1, 7).Select(hundred => root.Add(new SceneObject($"limit_level_{hundred * LevelsPerLimitMarker}")
        {
            Position = MapLandscape.GetLevelPosition(hundred * LevelsPerLimitMarker),
        }))];
        var topBar = new MapTopBar(levelCount);
        var back = new Button("btn_home", Skin.RoundVioletButton)
        {
            Anchor = Anchor.BottomLeft, Offset = (24, -24), Size = (96, 100), OnClicked = { levelScene.ReturnToMainPage },
            Children = [new Image("icon", "home") { Size = (70, 70), Offset = (0, -4) }],
        };
        back.BackKeyAction = back.ClickIfUsable;
        var corner = new Element("corner") { Anchor = Anchor.Stretch, Children = [back], Components = [new HideWhileWindowOpen(back)] };
        levelScene.Manager.SetMap(mapObject, mapControls: [topBar, corner], limitMarkers);
        root.Add(new Canvas("WorldCanvas", Layers.LevelPanel) { MaxWidth = BackgroundImage.ImageWidth, Children = [topBar, corner] });
    }

    /// <summary>Windows bring things of their own, which stand in the same place.</summary>
    internal sealed class HideWhileWindowOpen(Element element) : Component, IUpdate
    {
        public void Update() => element.FadeAndSetActive(MenuReference.THIS is not { ShouldHideMapControls: true });
    }
}
