/*
 * Tests what the minigames have in common: opening from a map icon, pausing and closing with
 * Escape, error messages, and their cost while the map is open. Each test sets the player's
 * progress before it opens the map, then presses an icon and lets simulated time pass before it
 * checks the scene.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public sealed class MinigameLifecycleTests
{
    /// <summary>
    /// Compares the number of scene objects before opening and after closing, so anything a
    /// minigame leaves behind fails the test.
    /// </summary>
    [Theory]
    [InlineData("btn_festival"), InlineData("btn_rescue"), InlineData("btn_pins"), InlineData("btn_puzzles")]
    public void Closing_a_minigame_with_Escape_removes_all_its_objects_from_the_scene(string iconName)
    {
        using var game = new MinigameTestGame();
        // Enough won levels to unlock all four icons.
        game.RunInWorld(() => Player.HighestLevel = 40);
        // Lets the map finish its own opening first. Objects that come or go later would distort
        // the count.
        game.OpenMap().World.RunForSeconds(2);
        int CountSceneObjects() => game.RunInWorld(() => game.World.Scenes.GetAllObjects().Count());
        var countBefore = CountSceneObjects();
        game.PressButton(iconName);
        // Makes sure that the minigame has really opened. Otherwise the last check would pass
        // without testing anything.
        Assert.True(CountSceneObjects() > countBefore);
        game.World.RunForSeconds(0.4f);
        game.World.Input.PostKey("Escape", isDown: true);
        game.World.RunForSeconds(1);
        Assert.Equal(countBefore, CountSceneObjects());
    }

    [Theory]
    [InlineData("btn_rescue"), InlineData("btn_pins")]
    public void Escape_pauses_a_minigame_and_pressing_it_again_resumes_the_game(string iconName)
    {
        using var game = new MinigameTestGame();
        game.RunInWorld(() => Player.HighestLevel = 40);
        game.OpenMap().World.RunForSeconds(2);
        game.PressButton(iconName);
        // The first press starts the game. After that, the same button is visible only while the
        // game is paused, which the checks below rely on.
        game.PressButton("Primary");
        game.World.RunForSeconds(1);
        bool IsPausedAfterEscape()
        {
            game.World.Input.PostKey("Escape", isDown: true);
            game.World.RunForSeconds(0.5f);
            // The key must be released, or the second press would not be a new one.
            game.World.Input.PostKey("Escape", isDown: false);
            return game.IsVisible("Primary");
        }

        Assert.False(game.IsVisible("Primary"));
        Assert.True(IsPausedAfterEscape());
        Assert.False(IsPausedAfterEscape());
        // The map icon is still hidden, so the second Escape resumed the game and did not return
        // to the map.
        Assert.False(game.IsVisible(iconName));
    }

    [Fact]
    public void Tapping_the_icon_of_a_minigame_that_had_an_error_shows_a_message()
    {
        using var game = new MinigameTestGame().OpenMap();
        // Changes the profile while the hub is running. The hub notices this within the next
        // second and then refuses to open games.
        game.RunInWorld(() => game.FindSingleComponent<BrenmarMiniGameHub>().Settings.profileId = "another");
        game.World.RunForSeconds(1);
        game.PressButton("btn_rescue");
        Assert.Equal((false, true), (game.FindSingleComponent<BrenmarMiniGameHub>().IsOpen, game.IsVisible("anim_text_game_shut")));
    }

    [Fact]
    public void A_minigame_icon_works_until_the_next_level_opens_by_itself()
    {
        using var game = new MinigameTestGame();
        // Must be set before the map loads. It makes the map open the next level by itself after a
        // short time.
        game.RunInWorld(() => CrosssceneData.win = true);
        // Just before the next level would open. After the tap, the minigame must stay open and
        // the level menu must not appear over it.
        game.OpenMap().World.RunForSeconds(1.35f);
        game.PressButton("btn_rescue");
        game.World.RunForSeconds(1);
        Assert.Equal((true, false), (game.IsVisible("Rescue Screen"), game.IsVisible("MenuPlay")));
    }

    [Fact]
    public void The_map_shows_minigame_icons_without_loading_the_sprite_sheets_of_the_games()
    {
        // Each line of the index has tab-separated fields: the kind, the sprite's name and its
        // sheet. Sprites that are not listed count as "ui" below.
        var sheetsBySprite = File.ReadLines(Path.Combine(Assets.DefaultFolder, "index.txt")).Select(static line => line.Split('\t'))
            .Where(static fields => fields[0] == "sprite").ToDictionary(static fields => fields[1], static fields => fields[2]);
        using var game = new MinigameTestGame().OpenMap();
        foreach (var iconName in (string[])["btn_festival", "btn_rescue", "btn_pins", "btn_puzzles"])
        {
            var iconSheets = game.FindObjectByName<Button>(iconName).GetSelfAndDescendants().OfType<Image>()
                .Select(image => sheetsBySprite.GetValueOrDefault(image.Sprite!.Name, "ui"));
            Assert.Empty(iconSheets.Except(["ui", "prizes"]));
        }
    }

    [Fact]
    public void Minigames_allocate_no_memory_per_frame_before_they_are_unlocked()
    {
        using var game = new MinigameTestGame();
        game.RunInWorld(() => Player.HighestLevel = 10);
        // Gives one-time allocations, such as those for loading the map, time to finish before the
        // measurement.
        game.OpenMap().World.RunForSeconds(5);
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        game.World.RunForSeconds(3);
        // The limit is for all three seconds together. 500 bytes is about twenty of the smallest
        // objects, so even one allocation per frame would exceed it.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - bytesBefore, 0, 500);
        Assert.Null(game.RunInWorld(() => PuzzleTrioService.Current));

        // The puzzles must unlock while the map stays open, without loading it again.
        game.RunInWorld(() => Player.HighestLevel = 17);
        game.World.RunForSeconds(0.1f);
        Assert.True(game.IsVisible("btn_puzzles"));
    }
}
