namespace Tarnvik.Game.Tests.Level;

public class ContentLevelTests
{
    private static readonly Assets contentAssets = Assets.Open(AssetMode.NoPictures);

    public static TheoryData<string> TestLevelNames => [.. contentAssets.ListTexts("Levels").Where(name => name.StartsWith("Level_20"))];

    /// <summary>Played to the end by a careless player, with a look at every cell each time the board has come to rest.</summary>
    [Theory]
    [MemberData(nameof(TestLevelNames))]
    public void A_level_is_decided_whatever_happens_on_it(string name)
    {
        for (var seed = 1; seed <= 3; seed++)
        {
            using var game = new TestLevel(contentAssets.Text("Levels/" + name)!, seed).Start();
            Assert.True(game.PlayUntilDecided(seed) is GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver, game.StateDescription);
            Assert.Empty(game.Errors);
        }
    }
}
