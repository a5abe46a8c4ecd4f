using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class MascotTests
{
    private static string CurrentAnimation(World world, MascotContext44 context = MascotContext44.Gameplay) =>
        world.Do(() => MascotView44.ActiveViews.Single(view => view.Context == context).CurrentAnimation);

    private static bool WaitForAnimation(World world, string animation, float seconds) => world.RunUntil(() => CurrentAnimation(world) == animation, seconds);

    [Fact]
    public void He_blinks_frets_waits_for_a_payment_and_then_frets_later()
    {
        using var game = new TestLevel($"{SpecialPieceBoard.LevelFileText}\n\n{TestLevel.BoardText}\n").Start();
        Assert.True(WaitForAnimation(game.World, "idle / blink", 16));
        Assert.StartsWith("idle", With(moves: 6));
        Assert.Equal("stress / loop", With(moves: 5));

        game.World.Store.Set("coinNumber", 1000);
        game.Do(() => (game.Data.limit, game.Manager.GameStatus) = (0, GameState.PreFailed));
        game.World.Run(4);
        Assert.Equal("look_down / static", CurrentAnimation(game.World));
        game.Do(() => MenuReference.THIS!.PreFailed!.Get<PreFailed>()!.ContinuePaid77());
        Assert.False(WaitForAnimation(game.World, "idle / cheer", 1.9f));
        Assert.True(WaitForAnimation(game.World, "idle / cheer", 1));
        var start = game.World.Clock.RealTime;
        Assert.True(WaitForAnimation(game.World, "idle / rest", 2));
        Assert.InRange(game.World.Clock.RealTime - start, 0.72, 0.79);

        Assert.StartsWith("idle", With(moves: 4));
        game.Do(() => game.Manager.GameStatus = GameState.ChangeSubLevel);
        Assert.True(game.WaitForState(GameState.Playing));
        Assert.StartsWith("idle", With(moves: 4));
        Assert.Equal("stress / loop", With(moves: 3));
        game.Do(() => game.Manager.GameStatus = GameState.GameOver);
        Assert.Equal("defeat / loop", CurrentAnimation(game.World, MascotContext44.LoseWindow));

        string With(int moves)
        {
            game.Data.limit = moves;
            game.World.Run(1);
            return CurrentAnimation(game.World);
        }
    }

    [Fact]
    public void He_cheers_for_a_pair_but_not_for_the_next_at_once_and_the_game_is_the_same_without_him()
    {
        var stories = Array.ConvertAll([true, false], mascot =>
        {
            var assets = Assets.Open(AssetMode.NoPictures);
            if (!mascot) assets.ReplaceText("texts/mascot", "");
            using var game = SpecialPieceBoard.Open(assets: assets);
            foreach (var cheers in (bool[])[mascot, false])
            {
                game.SetPiece(4, 4, ItemsTypes.HORIZONTAL_STRIPED, 1);
                game.SetPiece(5, 4, ItemsTypes.VERTICAL_STRIPED, 2);
                game.Swap(4, 4, Vector2.UnitX);
                game.World.Run(0.6f);
                Assert.Equal(cheers, CurrentAnimation(game.World) == "idle / cheer");
                game.World.Run(3.4f);
            }
            Assert.Equal(mascot, CurrentAnimation(game.World) != "Preview");
            return game.Do(() => $"{string.Concat(game.Field.GetItems().Select(static piece => piece.color))} {game.World.GameRandom.Next()}");
        });
        Assert.Equal(stories[0], stories[1]);
    }

    [Fact]
    public void Frames_are_cut_from_a_grid_and_scaled_to_their_page()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        using var _ = world.Enter();
        const string Manifest = """
            {"frameSize": 60, "cellSize": 64, "columns": 4, "padding": 2,
             "clips": [{"name": "c", "frameCount": 7, "pages": [{"file": "rolling_decor_atlas", "count": 6, "width": 512, "height": 256}]}],
             "tracks": [{"name": "t", "source": "c", "indices": [5], "durations": [1]}]}
            """;
        var library = new MascotAtlasLibrary43 { manifest = "grid" };
        world.Assets.ReplaceText("grid", Manifest);
        var (frame, page) = (library.CreateSequences()[0].frames[0], world.Assets.Sprite("rolling_decor_atlas").Source);
        Assert.Equal(("c_0005", 132, 132, 120), (frame.Name, frame.Source.Left - page.Left, frame.Source.Top - page.Top, frame.Source.Width));

        foreach (var (right, wrong, fault) in ((string, string, string)[])
            [("[5]", "[6]", "invalid frame: t"), ("[1]", "[]", "invalid timing: t"), ("rolling_decor_atlas", "x", "atlas missing: x")])
        {
            world.Assets.ReplaceText("grid", Manifest.Replace(right, wrong));
            Assert.Equal($"Mascot43: {fault}", Assert.Throws<InvalidDataException>(library.CreateSequences).Message);
        }
    }

    [Fact]
    public void Neither_breathing_nor_blinking_nor_fretting_makes_garbage()
    {
        using var game = new TestLevel(SpecialPieceBoard.LevelFileText).Start();
        using var _ = game.World.Enter();
        var (bridge, player) = (game.Manager.Get<MascotGameBridge43>()!, game.World.Scenes.AllComponents<MascotFlipbook>().Single());
        foreach (var moves in (int[])[30, 2])
        {
            game.Data.limit = moves;
            game.World.Run(15);
            var garbage = 0L;
            for (var frame = 0; frame < 900; frame++)
            {
                game.World.Step();
                var before = GC.GetAllocatedBytesForCurrentThread();
                for (var i = 0; i < 10; i++) player.Update();
                bridge.LateUpdate();
                garbage += GC.GetAllocatedBytesForCurrentThread() - before;
            }
            Assert.Equal(0, garbage);
        }
    }
}
