using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Creates the level map, with the bar above it and the button that leads back to the main page.</summary>
public static class LevelMapBuilder
{
    private const int LevelsPerLimitMarker = 100;

    public static void Build(LevelMapUi levelMapUi)
    {
        var root = levelMapUi.Root;
        var levelCount = Math.Max(10, LoadingManager.GetLastLevelNum());
        // Create the map inactive. The level manager activates it later, so that the player's pin doesn't move before the map is visible.
        var map = new LevelsMap
        {
            Count = levelCount, IsMapUncovered = () => levelMapUi.IsMapFullyVisible, IsLevelStartMenuDelayed = () => levelMapUi.IsLevelStartMenuDelayed
        };
        var mapObject = root.Add(new SceneObject("LevelsMap") { Active = false, Components = [map] });
        SceneObject[] limitMarkers = [.. Enumerable.Range(1, 7).Select(hundred => root.Add(new SceneObject($"limit_level_{hundred * LevelsPerLimitMarker}")
        {
            Position = MapLandscape.GetLevelPosition(hundred * LevelsPerLimitMarker),
        }))];
        var topBar = new MapTopBar(levelCount);
        var back = new Button("btn_home", Skin.RoundVioletButton)
        {
            Anchor = Anchor.BottomLeft, Offset = (24, -24), Size = (96, 100), OnClicked = { levelMapUi.ReturnToMainPage },
            Children = [new Image("icon", "home") { Size = (70, 70), Offset = (0, -4) }],
        };
        back.BackKeyAction = back.ClickIfUsable;
        var corner = new Element("corner") { Anchor = Anchor.Stretch, Children = [back], Components = [new HideWhileWindowOpen(back)] };
        levelMapUi.Manager.SetMap(mapObject, mapControls: [topBar, corner], limitMarkers);
        root.Add(new Canvas("WorldCanvas", Layers.LevelPanel) { MaxWidth = BackgroundImage.ImageWidth, Children = [topBar, corner] });
    }

    /// <summary>Fades an element out while a window is open, because windows show their own elements at the same position.</summary>
    internal sealed class HideWhileWindowOpen(Element element) : Component, IUpdate
    {
        public void Update() => element.FadeAndSetActive(MenuReference.THIS is not { ShouldHideMapControls: true });
    }
}
