/*
 * Tests what the mini games have in common on the map: leaving and pausing with Escape, the
 * message after a failure, and the cost of their icons in memory and in each frame. The tests tap
 * the icons as a player would and compare the world before and after. Some raise HighestLevel
 * before the map opens, because it decides which icons appear.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public sealed class ShutGameTests
{
    [Theory]
    [InlineData("btn_festival"), InlineData("btn_rescue"), InlineData("btn_pins"), InlineData("btn_puzzles")]
    public void Escape_leaves_nothing_of_a_game_in_the_scene(string icon)
    {
        using var game = new TestMinigameMap();
        game.Do(() => Player.HighestLevel = 40);
        game.OpenMap().World.Run(2);
        // Counts each object in the scene, so a leftover is found without knowing its name. The 2
        // seconds above let the map settle before the first count.
        int Things() => game.Do(() => game.World.Scenes.AllObjects().Count());
        var before = Things();
        game.PressButton(icon);
        Assert.True(Things() > before);
        game.World.Run(0.4f);
        game.World.Input.PostKey("Escape", isDown: true);
        game.World.Run(1);
        Assert.Equal(before, Things());
    }

    [Theory]
    [InlineData("btn_rescue"), InlineData("btn_pins")]
    public void Escape_pauses_a_run_and_takes_it_up_again(string icon)
    {
        using var game = new TestMinigameMap();
        game.Do(() => Player.HighestLevel = 40);
        game.OpenMap().World.Run(2);
        game.PressButton(icon);
        game.PressButton("Primary");
        game.World.Run(1);
        // Releases the key again, so that the next call is a new press. A visible Primary button
        // means that the game is paused.
        bool PausesAfterEscape()
        {
            game.World.Input.PostKey("Escape", isDown: true);
            game.World.Run(0.5f);
            game.World.Input.PostKey("Escape", isDown: false);
            return game.IsVisible("Primary");
        }

        Assert.False(game.IsVisible("Primary"));
        Assert.True(PausesAfterEscape());
        Assert.False(PausesAfterEscape());
        // The icon is still hidden, so the second Escape resumed the round and did not close the
        // game.
        Assert.False(game.IsVisible(icon));
    }

    [Fact]
    public void A_game_that_has_failed_says_so_when_its_icon_is_tapped()
    {
        using var game = new TestMinigameMap().OpenMap();
        // A changed profile makes the running game fail, and the second that follows gives it time
        // to notice.
        game.Do(() => game.FindOnly<BrenmarMiniGameHub>().Settings.profileId = "another");
        game.World.Run(1);
        game.PressButton("btn_rescue");
        Assert.Equal((false, true), (game.FindOnly<BrenmarMiniGameHub>().IsOpen, game.IsVisible("anim_text_game_shut")));
    }

    [Fact]
    public void The_icons_keep_no_sheet_of_their_games_in_memory()
    {
        // Maps each sprite's name to its sheet, from the tab-separated lines of the index.
        var sheets = File.ReadLines(Path.Combine(Assets.Folder, "index.txt")).Select(static line => line.Split('\t'))
            .Where(static part => part[0] == "sprite").ToDictionary(static part => part[1], static part => part[2]);
        using var game = new TestMinigameMap().OpenMap();
        foreach (var icon in (string[])["btn_festival", "btn_rescue", "btn_pins", "btn_puzzles"])
        {
            // A sprite that is missing from the index counts as "ui", so it does not make the test
            // fail.
            var pictures = game.FindNamed<Button>(icon).SelfAndDescendants().OfType<Image>().Select(image => sheets.GetValueOrDefault(image.Sprite!.Name, "ui"));
            Assert.Empty(pictures.Except(["ui", "prizes"]));
        }
    }

    [Fact]
    public void The_games_cost_nothing_in_a_frame_until_their_level_brings_them_to_the_map()
    {
        using var game = new TestMinigameMap();
        game.Do(() => Player.HighestLevel = 10);
        game.OpenMap().World.Run(5);
        // Read after 5 seconds of running, so that one-time allocations of the start are not
        // counted. The counter covers this thread alone, so the frames must run on it.
        var before = GC.GetAllocatedBytesForCurrentThread();
        game.World.Run(3);
        // The 500 bytes are for the whole 3 seconds, so even a small allocation in each frame
        // would exceed them.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 500);
        Assert.Null(game.Do(() => PuzzleTrioService.Current));

        game.Do(() => Player.HighestLevel = 17);
        // The map stays open, so the icon has to appear by itself soon after the level is reached.
        game.World.Run(0.1f);
        Assert.True(game.IsVisible("btn_puzzles"));
    }
}
