/*
 * Plays the football game through its page, as a user would, to show that lessons neither block
 * play nor leave the clock slowed. Lessons come from the shipped settings, from the page's
 * defaults or from a single written step. Each test creates its own page, whose store carries
 * progress from one level or round to the next.
 */
namespace Tarnvik.Game.Tests.Football;

public sealed class LessonTests
{
    [Fact]
    public void Every_lesson_of_the_shipped_levels_runs_closes_and_gives_the_time_back()
    {
        using var game = FootballActions.CreateMainPage(lessons: Assets.Open(AssetMode.NoPictures).Text("Settings/Lessons")!).OpenStadium();
        game.OpenLevel(1);
        for (var level = 1; level <= 20; level++)
        {
            game.PressButton("btn_okMamuriat");
            game.AutoPlay("champion");
            Assert.Equal((level, 1f), (game.Store.Int("football_akharinMarhale"), game.World.Clock.TimeScale));
            game.PressButton("btn_marhale_baadi");
            // Without the unlock panel, the button above has already led on to the next level;
            // with it, the panel must be confirmed and that level opened here.
            if (!game.IsVisible("Panel_unlock_new_bazikon")) continue;
            game.PressButton("btn_ok", 3);
            game.OpenLevel(level + 1);
        }
        Assert.Equal((22, 3), (game.Store.Int("football_eventEg_arr.done"), game.Store.Int("football_shirt")));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("")]
    [InlineData("comes too late")]
    [InlineData("leaves")]
    public void The_first_kick_that_the_player_takes_is_taught_and_goes_in(string first)
    {
        using var game = FootballActions.CreateMainPage();
        for (var player = 0; player < 8; player++)
        {
            // The eight rounds share one store, so the flag must be cleared for the lesson to show
            // again.
            game.Store.Set("Amoozesh_shoot_done", 0);
            game.OpenStadium().PressButton("btn_tamrin");
            game.WaitFor("Panel_Amoozesh_shoot");
            if (first == "leaves")
            {
                // No kick has been taken yet, so reopening the stadium must bring the same lesson
                // back.
                game.OpenStadium().PressButton("btn_tamrin");
                game.WaitFor("Panel_Amoozesh_shoot");
            }
            if (first == "comes too late")
            {
                game.Tap(360, 1000);
                game.World.Run(8);
                // The other side's turn.
                game.AutoPlay("kick");
            }
            game.AutoPlay("kick");
            game.World.Run(3);
            Assert.Equal(("1", 1), (game.TextOf("txt_goal"), game.Store.Int("Amoozesh_shoot_done")));
        }
    }

    [Theory]
    [InlineData("Panel_Amoozesh_btn_option", "1 learnOption_stp_aval_raand Amoozesh_separ 1", 1)]
    [InlineData("Panel_Amoozesh_defaei_faAl_shod", "1 learnOption_stp_aval_raand faAlShodan_kalagh 1", 1)]
    [InlineData("Panel_help_morabi", "", 0)]
    public void Leaving_in_the_middle_of_a_lesson_gives_the_time_back(string shown, string step, int coachHeard)
    {
        using var game = FootballActions.CreateMainPage(store => store.Set("help_morabi_aval_nasb", coachHeard), $"Football = {step}").OpenStadium();
        game.StartLevel(1);
        game.WaitFor(shown);
        Assert.Equal(0.001f, game.World.Clock.TimeScale);
        // The scene changes while the scale is still 0.001, so leaving alone has to restore it to
        // 1.
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(1);
        Assert.Equal(1, game.World.Clock.TimeScale);
        Assert.Empty(game.Errors);
    }
}
