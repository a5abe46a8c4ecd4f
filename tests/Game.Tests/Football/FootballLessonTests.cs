namespace Tarnvik.Game.Tests.Football;

public sealed class FootballLessonTests
{
    [Fact]
    public void Every_football_lesson_can_be_completed_and_then_the_game_runs_at_normal_speed()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(lessonSettings: Assets.Open(AssetLoadingMode.NoImages).FindText("Settings/Lessons")!)
            .OpenFootballStadium();
        game.OpenFootballLevel(1);
        for (var level = 1; level <= 20; level++)
        {
            game.PressButton("btn_okMamuriat");
            game.PlayAutomatically("champion");
            Assert.Equal((level, 1f), (game.Storage.GetInt("football_akharinMarhale"), game.World.Clock.TimeScale));
            game.PressButton("btn_marhale_baadi");
            if (!game.IsVisible("Panel_unlock_new_bazikon")) continue;
            game.PressButton("btn_ok", 3);
            game.OpenFootballLevel(level + 1);
        }
        Assert.Equal((22, 3), (game.Storage.GetInt("football_eventEg_arr.done"), game.Storage.GetInt("football_shirt")));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData("")]
    [InlineData("comes too late")]
    [InlineData("leaves")]
    public void The_players_first_penalty_kick_is_explained_and_always_scores(string firstAction)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium();
        for (var player = 0; player < 8; player++)
        {
            game.Storage.Set("Amoozesh_shoot_done", 0);
            game.OpenFootballStadium().PressButton("btn_tamrin");
            game.WaitForElement("Panel_Amoozesh_shoot");
            if (firstAction == "leaves")
            {
                game.OpenFootballStadium().PressButton("btn_tamrin");
                game.WaitForElement("Panel_Amoozesh_shoot");
            }
            if (firstAction == "comes too late")
            {
                game.Tap(360, 1000);
                game.World.RunForSeconds(8);
                // The player has waited too long and lost the turn, so the next kick is the opponent's.
                game.PlayAutomatically("kick");
            }
            game.PlayAutomatically("kick");
            game.World.RunForSeconds(3);
            Assert.Equal(("1", 1), (game.GetLabelText("txt_goal"), game.Storage.GetInt("Amoozesh_shoot_done")));
        }
    }

    [Theory]
    [InlineData("Panel_Amoozesh_btn_option", "1 learnOption_stp_aval_raand Amoozesh_separ 1", 1)]
    [InlineData("Panel_Amoozesh_defaei_faAl_shod", "1 learnOption_stp_aval_raand faAlShodan_kalagh 1", 1)]
    [InlineData("Panel_help_morabi", "", 0)]
    public void Leaving_the_stadium_during_a_lesson_restores_normal_game_speed(string lessonElement, string lessonSetting, int hasSeenCoach)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(
            storage => storage.Set("help_morabi_aval_nasb", hasSeenCoach), $"Football = {lessonSetting}")
            .OpenFootballStadium();
        game.StartFootballLevel(1);
        game.WaitForElement(lessonElement);
        Assert.Equal(0.001f, game.World.Clock.TimeScale);
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        game.World.RunForSeconds(1);
        Assert.Equal(1, game.World.Clock.TimeScale);
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(0, "Panel_unlock_new_bazikon")]
    [InlineData(1, "listMamuruat")]
    public void The_next_football_level_opens_unless_the_player_gets_a_new_footballer_first(int ownedFootballers, string expectedWindow)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(storage =>
        {
            storage.Set("football_akharinMarhale", 4);
            storage.Set("football_option_13", ownedFootballers);
        }, "Football = 5 selectBazikon_stp bazikon1 10").OpenFootballStadium();
        game.StartFootballLevel(5);
        game.PlayAutomatically("champion");
        game.PressButton("btn_marhale_baadi");
        Assert.True(game.IsVisible(expectedWindow));
    }
}
