using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Game.Tests.Level;

public class ContentLevelTests
{
    [Theory]
    [InlineData(20001)]
    [InlineData(20002)]
    [InlineData(20003)]
    [InlineData(20004)]
    [InlineData(20005)]
    [InlineData(20006)]
    [InlineData(20007)]
    [InlineData(20008)]
    [InlineData(20009)]
    [InlineData(20010)]
    public void A_level_is_played_to_its_end(int number)
    {
        using var game = new PlayedLevel(Assets.Open(Assets.Folder, AssetMode.NoPictures).Text($"Levels/Level_{number}")!, number).Start();
        var end = game.Play(number);
        Assert.True(end is GameState.Win or GameState.PreFailed or GameState.BombFailed, game.Report);
        Assert.Empty(game.Errors);
    }
}
