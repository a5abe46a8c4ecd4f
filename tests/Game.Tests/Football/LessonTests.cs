namespace Tarnvik.Game.Tests.Football;

public sealed class LessonTests
{
    [Fact]
    public void Every_lesson_of_the_shipped_levels_runs_closes_and_gives_the_time_back()
    {
        using var game = FootballGame.OnPage(lessons: Assets.Open(AssetMode.NoPictures).Text("Settings/Lessons")!).InStadium();
        game.OpenLevel(1);
        for (var level = 1; level <= 20; level++)
        {
            game.Press("btn_okMamuriat");
            game.Play("champion");
            Assert.Equal((level, 1f), (game.Store.Int("football_akharinMarhale"), game.World.Clock.TimeScale));
            game.Press("btn_marhale_baadi");
            if (!game.Shows("Panel_unlock_new_bazikon")) continue;
            game.Press("btn_ok", 3);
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
        using var game = FootballGame.OnPage();
        for (var player = 0; player < 8; player++)
        {
            game.Store.Set("Amoozesh_shoot_done", 0);
            game.InStadium().Press("btn_tamrin");
            game.Until("Panel_Amoozesh_shoot");
            if (first == "leaves")
            {
                game.InStadium().Press("btn_tamrin");
                game.Until("Panel_Amoozesh_shoot");
            }
            if (first == "comes too late")
            {
                game.Tap(360, 1000);
                game.World.Run(8);
                // The other side's turn.
                game.Play("kick");
            }
            game.Play("kick");
            game.World.Run(3);
            Assert.Equal(("1", 1), (game.Text("txt_goal"), game.Store.Int("Amoozesh_shoot_done")));
        }
    }

    [Theory]
    [InlineData("Panel_Amoozesh_btn_option", "1 learnOption_stp_aval_raand Amoozesh_separ 1", 1)]
    [InlineData("Panel_Amoozesh_defaei_faAl_shod", "1 learnOption_stp_aval_raand faAlShodan_kalagh 1", 1)]
    [InlineData("Panel_help_morabi", "", 0)]
    public void Leaving_in_the_middle_of_a_lesson_gives_the_time_back(string shown, string step, int coachHeard)
    {
        using var game = FootballGame.OnPage(store => store.Set("help_morabi_aval_nasb", coachHeard), $"Football = {step}").InStadium();
        game.StartLevel(1);
        game.Until(shown);
        Assert.Equal(0.001f, game.World.Clock.TimeScale);
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(1);
        Assert.Equal(1, game.World.Clock.TimeScale);
        Assert.Empty(game.Errors);
    }
}
