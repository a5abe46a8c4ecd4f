/*
 * Plays whole levels in a simulated world and checks which animation the mascot shows, how its
 * frames are cut from their sheets and that its updates allocate nothing. The level tests change
 * moves, state or pieces, let simulated time pass and then read the animation's name from the
 * active view. The waits add up, so their order and length are part of what is checked.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class MascotTests
{
    /// <summary>
    /// Single throws unless exactly one active view has the context, so a missing or doubled mascot
    /// fails the test here.
    /// </summary>
    private static string GetCurrentAnimation(World world, MascotContext44 context = MascotContext44.Gameplay) =>
        world.RunAsCurrentWorld(() => MascotView44.ActiveViews.Single(view => view.Context == context).CurrentAnimation);

    /// <summary>
    /// Returns false if the time runs out first, which lets a test also prove that an animation
    /// doesn't start too early.
    /// </summary>
    private static bool WaitForAnimation(World world, string animation, float timeoutSeconds) =>
        world.RunUntil(() => GetCurrentAnimation(world) == animation, timeoutSeconds);

    [Fact]
    public void The_mascot_looks_stressed_when_few_moves_are_left_and_cheers_after_a_purchase()
    {
        using var game = new TestLevel($"{SpecialPieceTestBoard.LevelFileText}\n\n{TestLevel.DefaultBoardLayout}\n").Start();
        Assert.True(WaitForAnimation(game.World, "idle / blink", 16));
        Assert.StartsWith("idle", GetAnimationWithMovesLeft(moves: 6));
        // At first, 5 moves are enough for stress and 6 are not. After the purchase below, 4 moves
        // still give an idle animation and 3 give stress, and a change of the sublevel keeps that
        // lower limit.
        Assert.Equal("stress / loop", GetAnimationWithMovesLeft(moves: 5));

        game.World.Storage.Set("coinNumber", 1000);
        game.RunInWorld(() => (game.LevelData.limit, game.Manager.GameStatus) = (0, GameState.PreFailed));
        game.World.RunForSeconds(4);
        Assert.Equal("look_down / static", GetCurrentAnimation(game.World));
        game.RunInWorld(() => MenuReference.THIS!.PreFailed!.Get<PreFailed>()!.ContinuePaid77());
        // The failed wait uses up 1.9 seconds. Together with the next wait, it places the start of
        // the cheer between 1.9 and 2.9 seconds after the purchase.
        Assert.False(WaitForAnimation(game.World, "idle / cheer", 1.9f));
        Assert.True(WaitForAnimation(game.World, "idle / cheer", 1));
        var cheerStart = game.World.Clock.RealTime;
        Assert.True(WaitForAnimation(game.World, "idle / rest", 2));
        Assert.InRange(game.World.Clock.RealTime - cheerStart, 0.72, 0.79);

        Assert.StartsWith("idle", GetAnimationWithMovesLeft(moves: 4));
        game.RunInWorld(() => game.Manager.GameStatus = GameState.ChangeSubLevel);
        Assert.True(game.WaitForState(GameState.Playing));
        Assert.StartsWith("idle", GetAnimationWithMovesLeft(moves: 4));
        Assert.Equal("stress / loop", GetAnimationWithMovesLeft(moves: 3));
        game.RunInWorld(() => game.Manager.GameStatus = GameState.GameOver);
        Assert.Equal("defeat / loop", GetCurrentAnimation(game.World, MascotContext44.LoseWindow));

        string GetAnimationWithMovesLeft(int moves)
        {
            game.LevelData.limit = moves;
            game.World.RunForSeconds(1);
            return GetCurrentAnimation(game.World);
        }
    }

    [Fact]
    public void The_mascot_cheers_for_combined_special_pieces_and_does_not_affect_the_board()
    {
        var finalBoards = Array.ConvertAll([true, false], hasMascot =>
        {
            var assets = Assets.Open(AssetLoadingMode.NoImages);
            // Without its manifest, the mascot is expected to stay at "Preview". The check after
            // the loop uses this to prove that it was really off.
            if (!hasMascot) assets.OverwriteTextInMemory("texts/mascot", "");
            using var game = SpecialPieceTestBoard.Open(assets: assets);
            // The same swap is made twice, 4 seconds apart (0.6 + 3.4). With a mascot, the first
            // swap cheers and the second doesn't; without one, neither does.
            foreach (var shouldCheer in (bool[])[hasMascot, false])
            {
                game.SetPiece(4, 4, ItemsTypes.HORIZONTAL_STRIPED, 1);
                game.SetPiece(5, 4, ItemsTypes.VERTICAL_STRIPED, 2);
                game.Swap(4, 4, Vector2.UnitX);
                game.World.RunForSeconds(0.6f);
                Assert.Equal(shouldCheer, GetCurrentAnimation(game.World) == "idle / cheer");
                game.World.RunForSeconds(3.4f);
            }
            Assert.Equal(hasMascot, GetCurrentAnimation(game.World) != "Preview");
            // The next random number belongs to the result, because a mascot that drew from the
            // gameplay generator would shift it even if the colours still matched.
            return game.RunInWorld(() => $"{string.Concat(game.Field.GetItems().Select(static piece => piece.color))} {game.World.GameplayRandom.NextULong()}");
        });
        Assert.Equal(finalBoards[0], finalBoards[1]);
    }

    [Fact]
    public void Mascot_animation_frames_are_cut_from_a_grid_of_images_and_scaled()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        using var _ = world.Enter();
        // Frame 5 in 4 columns lies in column 1 and row 1. Its corner is at 64 + 2 = 66 both ways,
        // and the expected sheet values are twice those of the manifest: 132 for the corner and
        // 120 for the width of 60.
        const string Manifest = """
            {"frameSize": 60, "cellSize": 64, "columns": 4, "padding": 2,
             "clips": [{"name": "c", "frameCount": 7, "pages": [{"file": "rolling_decor_atlas", "count": 6, "width": 512, "height": 256}]}],
             "tracks": [{"name": "t", "source": "c", "indices": [5], "durations": [1]}]}
            """;
        var library = new MascotAtlasLibrary43 { manifest = "grid" };
        world.Assets.OverwriteTextInMemory("grid", Manifest);
        var (frame, page) = (library.CreateSequences()[0].frames[0], world.Assets.GetSprite("rolling_decor_atlas").SheetArea);
        Assert.Equal(("c_0005", 132, 132, 120), (frame.Name, frame.SheetArea.Left - page.Left, frame.SheetArea.Top - page.Top, frame.SheetArea.Width));

        // Index 6 is below the clip's frameCount of 7, but beyond the 6 images of its page. An
        // empty list of durations no longer matches the single index.
        foreach (var (validText, invalidText, expectedError) in ((string, string, string)[])
            [("[5]", "[6]", "invalid frame: t"), ("[1]", "[]", "invalid timing: t"), ("rolling_decor_atlas", "x", "atlas missing: x")])
        {
            world.Assets.OverwriteTextInMemory("grid", Manifest.Replace(validText, invalidText));
            Assert.Equal($"Mascot43: {expectedError}", Assert.Throws<InvalidDataException>(library.CreateSequences).Message);
        }
    }

    [Fact]
    public void Mascot_animations_allocate_no_memory()
    {
        using var game = new TestLevel(SpecialPieceTestBoard.LevelFileText).Start();
        using var _ = game.World.Enter();
        var (bridge, player) = (game.Manager.Get<MascotGameBridge43>()!, game.World.Scenes.GetAllComponents<MascotFlipbook>().Single());
        foreach (var moves in (int[])[30, 2])
        {
            game.LevelData.limit = moves;
            game.World.RunForSeconds(15);
            var allocatedBytes = 0L;
            for (var frame = 0; frame < 900; frame++)
            {
                game.World.RunFrame();
                // RunFrame stays outside the measured span, since the rest of the game may
                // allocate. The counter covers just the current thread, on which the player and
                // the bridge are called directly.
                var allocatedBytesBefore = GC.GetAllocatedBytesForCurrentThread();
                for (var i = 0; i < 10; i++) player.Update();
                bridge.LateUpdate();
                allocatedBytes += GC.GetAllocatedBytesForCurrentThread() - allocatedBytesBefore;
            }
            Assert.Equal(0, allocatedBytes);
        }
    }
}
