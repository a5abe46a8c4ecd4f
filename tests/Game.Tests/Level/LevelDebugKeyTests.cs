/*
 * Runs a level with the debug setting on or off, presses a number key for the piece in cell 3,3
 * and checks that it changes only with the setting on.
 */
namespace Tarnvik.Game.Tests.Level;

public class LevelDebugKeyTests
{
    [Theory]
    [InlineData(true, ItemsTypes.PACKAGE)]
    [InlineData(false, ItemsTypes.NONE)]
    public void Number_keys_change_the_selected_piece_only_if_debug_keys_are_enabled(bool areDebugKeysEnabled, ItemsTypes expectedType)
    {
        var assets = Assets.Open(AssetLoadingMode.NoImages);
        assets.OverwriteTextInMemory("Settings/DebugSettings", $"enableHotkeys = {areDebugKeysEnabled}");
        using var game = new TestLevel($"moves 9\ncolours 6\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}", assets: assets).Start();
        var cell = game.Manager.field!.GetSquare(3, 3)!;
        // This event comes first, because it selects the piece that the key then changes.
        game.RunInWorld(() => InputHandler.OnDownRight.Raise(cell.Object.WorldPosition));
        game.PressKey($"{(int)ItemsTypes.PACKAGE}");
        Assert.Equal(expectedType, cell.Item!.currentType);
    }
}
