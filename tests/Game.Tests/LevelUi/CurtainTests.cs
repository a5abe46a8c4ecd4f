/*
 * Drives a running test level through its map, pause, win and loss windows and checks that the
 * scene changes only behind a fully opaque transition panel. OpenScene brings the game to the
 * starting window, a button is pressed, and SceneState and TransitionOpacity are then sampled
 * after each world step. A second test calls SceneTransition directly with overlapping and
 * throwing callbacks. All of them share one TestLevel, which Dispose releases.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public sealed class CurtainTests : IDisposable
{
    private readonly TestLevel game = new($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.BoardText}\n");

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("map", "btn_play", GameState.Playing)]
    [InlineData("lost", "btn_again", GameState.Map)]
    [InlineData("lost", "btn_close", GameState.Map)]
    [InlineData("won", "btn_next", GameState.Map)]
    [InlineData("won", "btn_again", GameState.Playing)]
    [InlineData("pause", "btn_again", GameState.Playing)]
    [InlineData("pause", "btn_leave", GameState.Map)]
    public void Map_and_level_take_each_others_place_while_nobody_can_see_it(string from, string button, GameState to)
    {
        OpenScene(from);
        var (seen, veil) = (SceneState(), 0f);
        // Several objects can carry the same button name, so the last active one is pressed. It is
        // pressed directly, not through a tap on the screen.
        game.Do(() => game.World.Scenes.AllObjects().OfType<Button>().Last(one => one.Name == button && one.ActiveInHierarchy).Press());
        for (var frame = 0; frame < 40; frame++)
        {
            game.World.Step();
            var (now, before) = (SceneState(), veil);
            veil = TransitionOpacity();
            // The veil may move by at most 0.2 a step, so a full fade needs at least five steps
            // and a sudden cut fails here.
            Assert.InRange(MathF.Abs(veil - before), 0, 0.2f);
            // The state may differ from the step before only if the veil is exactly 1 after this
            // step. At 0.9 the player could still see the swap.
            Assert.True(now == seen || veil == 1, $"frame {frame}: it changes under a veil of {veil}");
            seen = now;
        }
        Assert.Equal(0, veil);
        Assert.True(game.WaitForState(to, 10), game.StateDescription);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Only_the_first_of_several_changes_counts_and_a_failed_one_leaves_nobody_in_the_dark()
    {
        game.World.Run(1);
        List<string> made = [];
        game.Do(() =>
        {
            SceneTransition.RunWhenCovered(() => made.Add("first"), after: 0.5f);
            SceneTransition.RunWhenCovered(() => made.Add("second"));
        });
        game.World.Run(0.3f);
        // This request comes 0.3 seconds in, while the first, with its 0.5 second delay, is still
        // waiting. It must be dropped like the second.
        game.Do(() => SceneTransition.RunWhenCovered(() => made.Add("third")));
        game.World.Run(1);
        game.Do(() => SceneTransition.RunWhenCovered(static () => throw new InvalidOperationException("broken")));
        game.World.Run(1);
        // An opacity of 0 shows that the veil lifted even though the last callback threw, and the
        // exception must appear once among the logged errors.
        Assert.Equal((0, "first"), (TransitionOpacity(), Assert.Single(made)));
        Assert.Contains("broken", Assert.Single(game.Errors));
    }

    private void OpenScene(string place)
    {
        game.World.Run(1);
        if (place == "map") game.Do(static () => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        else game.Start();
        if (place == "pause") game.Tap("btn_setting_gamPlay");
        if (place == "lost") game.Do(() => game.Manager.GameStatus = GameState.GameOver);
        if (place == "won") game.Do(() => game.Manager.GameStatus = GameState.Win);
        game.World.Run(6);
    }

    /// <summary>The scene, and whether it shows its map.</summary>
    private (LevelManager, bool) SceneState() => game.Do(static () => (LevelManager.THIS, LevelManager.GetGameStatus == GameState.Map));

    private float TransitionOpacity() => game.Do(() => game.World.Scenes.Find("Panel_relodScene") is Canvas { Active: true, Alpha: var alpha } ? alpha : 0);
}
