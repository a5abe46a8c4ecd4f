/*
 * Checks that with hotkeys enabled a right press on a cell and then a number key give its piece
 * the type with that number, and that otherwise the piece stays as it was.
 */
namespace Tarnvik.Game.Tests.Level;

public class BuilderKeyTests
{
    [Theory]
    [InlineData(true, ItemsTypes.PACKAGE)]
    [InlineData(false, ItemsTypes.NONE)]
    public void A_number_changes_the_piece_that_a_builder_has_chosen_and_never_a_players(bool keysOn, ItemsTypes becomes)
    {
        var assets = Assets.Open(AssetMode.NoPictures);
        // The setting has to be replaced before the level starts with these assets.
        assets.ReplaceText("Settings/DebugSettings", $"enableHotkeys = {keysOn}");
        using var game = new TestLevel($"moves 9\ncolours 6\ngoal Hearts 90\n\n{TestLevel.BoardText}", assets: assets).Start();
        var cell = game.Manager.field!.GetSquare(3, 3)!;
        game.Do(() => InputHandler.OnDownRight.Raise(cell.Object.WorldPosition));
        game.PressKey($"{(int)ItemsTypes.PACKAGE}");
        Assert.Equal(becomes, cell.Item!.currentType);
    }
}
