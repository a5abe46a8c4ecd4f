/*
 * Tests the living parts of the main page: the mascot's phrases and animations, the garden that
 * changes with the player's chapter, and the lanterns that can be dragged. Apart from the phrase
 * test, which calls the picker directly, each test opens a MainPage, changes something inside its
 * world and then lets game time pass, because animations, drags and garden changes need many
 * frames.
 */
namespace Tarnvik.Game.Tests.MainScene;

public class GardenTests
{
    /// <summary>
    /// The number of excluded phrases is the smaller of excludedCount and choiceCount - 1, so that
    /// one choice is left. With 3 choices and 10 to exclude, 2 are excluded; with a single choice,
    /// none.
    /// </summary>
    [Theory]
    [InlineData("", 4, 3, 3)]
    [InlineData("9,x,1", 5, 3, 3)]
    [InlineData("", 3, 10, 2)]
    [InlineData("0", 1, 3, 0)]
    public void The_mascots_random_phrases_never_repeat_the_most_recent_ones(
        string recentChoices, int choiceCount, int excludedCount, int expectedExcludedCount)
    {
        var random = new RandomStream(3);
        // Of the history "9,x,1" just the 1 counts: 9 is out of range for five choices and x is no
        // number. The list starts with what a correct picker should remember.
        List<int> picks = recentChoices == "9,x,1" ? [1] : [];
        for (var i = 0; i < 40; i++)
        {
            (var pick, recentChoices) = entekhab_random_BeduneTekrar.PickWithoutRecent(recentChoices, choiceCount, excludedCount, random);
            Assert.DoesNotContain(pick, picks.TakeLast(expectedExcludedCount));
            picks.Add(pick);
            Assert.Equal(string.Join(',', picks.TakeLast(expectedExcludedCount)), recentChoices);
        }
    }

    [Fact]
    public void The_mascot_repeats_its_animation_and_returns_to_idle_after_an_unknown_one()
    {
        using var page = new MainPage();
        var player = page.Page.Mascot.AnimationPlayer;
        page.World.RunForSeconds(1);
        page.RunInWorld(() => player.Play("stress_loop", loop: true));
        page.World.RunForSeconds(10);
        page.RunInWorld(() => player.PlayThenIdle("dance"));
        // The unknown name doesn't interrupt the current loop at once. The mascot finishes with it
        // and then goes to "thinking".
        Assert.Equal("stress_loop", player.State);
        page.World.RunForSeconds(5);
        Assert.Equal("thinking", player.State);
        Assert.Contains(page.World.Log.Lines, static line => line.Text == "Unknown mascot animation: dance");
    }

    [Theory]
    [InlineData(20, 1, 1)]
    [InlineData(21, 1, 2)]
    [InlineData(750, 1, 8)] // a saved game from a version in which the garden never changed
    [InlineData(75, 5, 3)] // Customer support has set the player back to an earlier level.
    public void The_garden_background_changes_once_when_the_player_reaches_a_new_chapter(int highestWonLevel, int previousChapter, int expectedChapter)
    {
        using var page = new MainPage(prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set("garden_land", previousChapter);
        });
        string[] GetShownSprites() =>
            page.RunInWorld(() => page.Page.Garden.Children.OfType<BackgroundImage>().Select(static layer => layer.SpriteName).ToArray());
        // Right after loading, the garden still shows the stored chapter, so that the player can
        // watch the change that follows.
        Assert.Equal(GardenLandscape.FromChapterNumber(previousChapter).LayerSpriteNames, GetShownSprites());
        page.World.RunForSeconds(8);
        Assert.Equal(GardenLandscape.FromChapterNumber(expectedChapter).LayerSpriteNames, GetShownSprites());
        Assert.StartsWith($"فصل {expectedChapter}:", page.RunInWorld(() => ((Button)page.World.Scenes.FindObject("btn_dastan")!).Text));
        // After the scene is loaded again, the new chapter must be there from the first frame, and
        // eight more seconds must not change it again.
        page.RunInWorld(() => page.World.Scenes.LoadScene(SceneIndex.Main));
        page.World.RunFrame();
        Assert.Equal(GardenLandscape.FromChapterNumber(expectedChapter).LayerSpriteNames, GetShownSprites());
        page.World.RunForSeconds(8);
        Assert.Equal(GardenLandscape.FromChapterNumber(expectedChapter).LayerSpriteNames, GetShownSprites());
        Assert.Empty(page.LoggedErrors);
    }

    /// <summary>
    /// The digits are the lanterns' numbers, row by row. A drop 20 to the left of a lantern's
    /// centre inserts the dragged one before it. In the last case, 1 lands before 5, and 6 moves up
    /// to the first row, so both rows keep three lanterns.
    /// </summary>
    [Theory]
    [InlineData(3, 1, -20, "312 456")]
    [InlineData(1, 3, -20, "231 456")]
    [InlineData(1, 5, -20, "236 415")]
    public void A_dragged_lantern_stays_where_the_player_drops_it(int draggedLantern, int targetLantern, float dropOffsetX, string expectedOrder)
    {
        using var page = new MainPage();
        page.World.RunForSeconds(1);
        var lanterns = page.RunInWorld(() => page.World.Scenes.GetAllObjects().First(static sceneObject => sceneObject.Name == "lanterns"));
        Point GetLanternCenter(int number) => ((Element)page.World.Scenes.FindObject($"lantern_{number}")!).ScreenCentre;
        page.RunInWorld(() =>
        {
            // The lanterns must be active before their centres are read and the drag starts. The
            // drag is a coroutine and needs the two seconds that follow.
            lanterns.Active = true;
            page.World.Coroutines.Start(SimulatedPointer.Drag(GetLanternCenter(draggedLantern), GetLanternCenter(targetLantern) + (dropOffsetX, 0)));
        });
        page.World.RunForSeconds(2);
        Assert.Equal(expectedOrder,
            string.Join(' ', lanterns.Children.OfType<Row>().Select(row => string.Concat(row.Children.Select(child => child.Name[^1])))));
    }
}
