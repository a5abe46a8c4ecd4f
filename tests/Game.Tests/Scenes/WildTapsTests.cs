/*
 * Starts a world without pictures at several stages of progress, then posts 250 random taps and
 * drags with short random pauses, and expects that no errors were recorded. One seed feeds both
 * the world and the taps, so each row repeats the same input.
 */
namespace Tarnvik.Game.Tests.Scenes;

public class WildTapsTests
{
    private const int Taps = 250;

    private sealed class AnyGame(int seed) : PlayedWorld(new WorldSetup { Seed = seed, Assets = Assets.Open(AssetMode.NoPictures) });

    /// <summary>Someone taps and drags all over the screen, faster than anything can open or close.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 0)]
    [InlineData(3, 12)]
    [InlineData(4, 40)]
    [InlineData(5, 90)]
    [InlineData(6, 300)]
    public void Wild_taps_break_nothing(int seed, int levelsWon)
    {
        using var game = new AnyGame(seed);
        var (world, random) = (game.World, new RandomStream((ulong)seed));
        game.Do(() => TarnvikGame.Start(world, new LaunchOptions { Won = levelsWon }));
        world.Run(3);
        var size = game.Do(() => Screen.Current.Pixels);
        for (var i = 0; i < Taps; i++)
        {
            var from = new Vector2(random.Range(0, size.X), random.Range(0, size.Y));
            // Zero for a plain tap. A drag may end outside the screen: from x = 10, a way of -190
            // ends at -180.
            var way = random.Range(0, 4) == 0 ? new Vector2(random.Range(-200f, 200), random.Range(-200f, 200)) : default;
            world.Input.PostPointer(from);
            world.Step();
            world.Input.PostButton(PointerButton.Primary, true);
            world.Step();
            world.Input.PostPointer(from + way);
            // Rest may step no frames, so the move and the release can arrive together in one
            // step.
            Rest(2);
            world.Input.PostButton(PointerButton.Primary, false);
            Rest(random.Range(0, 4) == 0 ? 200 : 10);
        }
        Assert.Empty(game.Errors);

        void Rest(int most)
        {
            for (var frames = random.Range(0, most + 1); frames > 0; frames--) world.Step();
        }
    }
}
