namespace Tarnvik.Game.Tests.Level;

public class ExperimentalLevelTests
{
    private static readonly Assets contentAssets = Assets.Open(AssetLoadingMode.NoImages);

    public static TheoryData<string> TestLevelNames => [.. contentAssets.ListTextNames("Levels").Where(name => name.StartsWith("Level_20"))];

    /// <summary>Each time the board is at rest, the test also checks whether all its cells are in a valid state.</summary>
    [Theory]
    [MemberData(nameof(TestLevelNames))]
    public void Random_play_always_ends_an_experimental_level_in_a_win_or_a_loss(string levelName)
    {
        for (var seed = 1; seed <= 3; seed++)
        {
            using var game = new TestLevel(contentAssets.FindText("Levels/" + levelName)!, seed).Start();
            Assert.True(game.PlayRandomlyUntilLevelEnds(seed) is GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver,
                game.StateDescription);
            Assert.Empty(game.LoggedErrors);
        }
    }
}
