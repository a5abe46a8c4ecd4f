/*
 * Checks that scene changes happen behind an opaque transition panel and that overlapping or
 * failing requests leave the screen usable. The first test brings the game to a start screen,
 * clicks a button and compares the scene with the panel's opacity frame by frame. The second calls
 * SceneTransition directly with callbacks that record their runs. Both read the panel through the
 * same helper, and xUnit gives each case its own level, disposed afterwards.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public sealed class SceneTransitionTests : IDisposable
{
    private readonly TestLevel game = new($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}\n");

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("map", "btn_play", GameState.Playing)]
    [InlineData("lost", "btn_again", GameState.Map)]
    [InlineData("lost", "btn_close", GameState.Map)]
    [InlineData("won", "btn_next", GameState.Map)]
    [InlineData("won", "btn_again", GameState.Playing)]
    [InlineData("pause", "btn_again", GameState.Playing)]
    [InlineData("pause", "btn_leave", GameState.Map)]
    public void Map_and_level_are_swapped_only_while_the_transition_covers_the_screen(string startScreen, string button, GameState expectedState)
    {
        OpenStartScreen(startScreen);
        // The baseline must be read before the click, so that a swap in the very first frame is
        // noticed too.
        var (visibleScene, opacity) = (GetLevelManagerAndMapVisibility(), 0f);
        // Several active buttons can share a name such as btn_again, so the last match is clicked.
        game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Button>().Last(candidate => candidate.Name == button && candidate.IsActiveInHierarchy)
            .ClickIfUsable());
        for (var frame = 0; frame < 40; frame++)
        {
            game.World.RunFrame();
            var (currentScene, previousOpacity) = (GetLevelManagerAndMapVisibility(), opacity);
            opacity = GetTransitionOpacity();
            // A step of at most 0.2 per frame means the panel needs at least five frames to go
            // from clear to opaque, so a sudden jump fails.
            Assert.InRange(MathF.Abs(opacity - previousOpacity), 0, 0.2f);
            Assert.True(currentScene == visibleScene || opacity == 1, $"frame {frame}: the scene changes while the transition's opacity is only {opacity}");
            visibleScene = currentScene;
        }
        // The whole fade, in and out, has to fit in the 40 frames above.
        Assert.Equal(0, opacity);
        Assert.True(game.WaitForState(expectedState, 10), game.StateDescription);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Only_the_first_requested_scene_change_runs_and_a_failed_one_uncovers_the_screen()
    {
        game.World.RunForSeconds(1);
        List<string> completedChanges = [];
        game.RunInWorld(() =>
        {
            // The delay keeps the first change pending: the second request comes in the same call
            // and the third 0.3 seconds later, still before the 0.5 have passed. Both must be
            // dropped, not queued.
            SceneTransition.ChangeSceneWhileCovered(() => completedChanges.Add("first"), delaySeconds: 0.5f);
            SceneTransition.ChangeSceneWhileCovered(() => completedChanges.Add("second"));
        });
        game.World.RunForSeconds(0.3f);
        game.RunInWorld(() => SceneTransition.ChangeSceneWhileCovered(() => completedChanges.Add("third")));
        game.World.RunForSeconds(1);
        // This request comes after the first change has ended, so it does run. Its exception must
        // end up as one logged error, with the panel gone again.
        game.RunInWorld(() => SceneTransition.ChangeSceneWhileCovered(static () => throw new InvalidOperationException("broken")));
        game.World.RunForSeconds(1);
        Assert.Equal((0, "first"), (GetTransitionOpacity(), Assert.Single(completedChanges)));
        Assert.Contains("broken", Assert.Single(game.LoggedErrors));
    }

    private void OpenStartScreen(string screenName)
    {
        game.World.RunForSeconds(1);
        if (screenName == "map") game.RunInWorld(static () => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        else game.Start();
        if (screenName == "pause") game.Tap("btn_setting_gamPlay");
        if (screenName == "lost") game.RunInWorld(() => game.Manager.GameStatus = GameState.GameOver);
        if (screenName == "won") game.RunInWorld(() => game.Manager.GameStatus = GameState.Win);
        game.World.RunForSeconds(6);
    }

    /// <summary>
    /// Returns the current level manager and whether the map is visible. Reloading the scene creates a new level manager, so tests can detect a reload.
    /// </summary>
    private (LevelManager, bool) GetLevelManagerAndMapVisibility() =>
        game.RunInWorld(static () => (LevelManager.THIS, LevelManager.GetGameStatus == GameState.Map));

    /// <summary>
    /// A missing or inactive panel counts as opacity 0, so callers need not tell it from a fully
    /// faded one.
    /// </summary>
    private float GetTransitionOpacity() =>
        game.RunInWorld(() => game.World.Scenes.FindObject("Panel_relodScene") is Canvas { Active: true, Alpha: var alpha } ? alpha : 0);
}
