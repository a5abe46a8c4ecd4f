namespace Tarnvik.Game.Tests.Social;

/// <summary>The maker's cup is a competition for stars. It takes place in the week that begins on the first Saturday of each Persian month.</summary>
public class MakersCupTests
{
    private static Contest GetCurrentMakersCup(TestGameWithLocalServer game) =>
        game.RunInWorld(static () => ContestRepository.MonthlyMakersCup.CurrentContest!);

    private static TestGameWithLocalServer EnterRunningMakersCup(TestGameWithLocalServer game)
    {
        game.RunInWorld(static () => ContestSettings.Current.makersCup = true);
        game.ReopenMainPage();
        game.SetDeviceClockTo(GetCurrentMakersCup(game).StartTime + 3600);
        game.ReopenMainPage();
        return game;
    }

    [Fact]
    public void The_makers_cup_runs_in_the_first_week_of_a_month_and_counts_its_own_stars()
    {
        using var game = EnterRunningMakersCup(new TestGameWithLocalServer(groupCode: "town01"));
        game.Storage.Set("metrix1", 2);
        game.WinStars(3);
        game.ReopenMainPage();
        Assert.Equal((5, 3), (game.Storage.GetInt("metrix1"), Assert.Single(game.GetReceivedRequests(Endpoints.updateUserInTVKcup)).ReadInt("metrix1_TVK")));

        // The cup starts on the first Saturday of each Persian month and ends within a week. This one started on 27 December, and the next one starts 28 days
        // later. In the other weeks there is no cup, even if the game has stayed open.
        var firstCup = GetCurrentMakersCup(game);
        foreach (var (days, isCupExpected) in ((int, bool)[])[(7, false), (20, false), (1, true)])
        {
            game.SkipHours(24 * days);
            game.World.RunForSeconds(1);
            Assert.Equal((isCupExpected, isCupExpected), (game.IsVisible("btn_makers_cup"), GetCurrentMakersCup(game) != firstCup));
            game.ReopenMainPage();
            Assert.Equal(isCupExpected, game.IsVisible("btn_makers_cup"));
        }
    }

    /// <summary>
    /// The player returns a day, a few days or half a year after the cup's end, or during the next cup. Only then does the server receive the player's stars.
    /// </summary>
    [Theory]
    [InlineData(6.5, 9000, 1, 1000), InlineData(8, 9000, 1, 1000), InlineData(180, 9000, 1, 1000), InlineData(30, 9000, 1, 1000), InlineData(8, 1, 29, 0)]
    public void The_final_rank_in_the_makers_cup_is_shown_and_rewarded_once(double daysAfterStart, int stars, int expectedRank, int expectedReward)
    {
        using var game = EnterRunningMakersCup(new TestGameWithLocalServer());
        game.WinStars(stars);
        var (cup, coinsBefore) = (GetCurrentMakersCup(game), game.Coins);
        game.SetDeviceClockTo(cup.StartTime + (long)(daysAfterStart * 24 * 3600));
        game.ReopenMainPage(3);
        Assert.Equal((coinsBefore + expectedReward, $"رتبهٔ {expectedRank} در جام"), (game.Coins, game.GetLabelText("panel_TVKcup_end/ribbon/title")));
        game.PressButton("btn_ok", 1);
        game.SetDeviceClockTo(cup.StartTime + 3600);
        game.ReopenMainPage();
        game.WinStars(9000);
        game.SetDeviceClockTo(cup.EndTime + 3600);
        game.ReopenMainPage(3);
        Assert.Equal((coinsBefore + expectedReward, false), (game.Coins, game.IsVisible("panel_TVKcup_end")));
    }

    [Fact]
    public void The_makers_cup_prize_is_paid_exactly_once_even_if_the_game_crashes_while_saving()
    {
        var coinsBefore = 0;
        ContestTestHelpers.RepeatWithCrashAtEachSave(5, null, (game, enableCrash) =>
        {
            EnterRunningMakersCup(game).WinStars(9000);
            coinsBefore = game.Coins;
            enableCrash();
            game.SkipHours(24 * 8);
            game.ReopenMainPage(3);
        }, game =>
        {
            game.World.RunForSeconds(3);
            Assert.Equal((coinsBefore + 1000, 1),
                (game.Coins, game.World.Scenes.GetAllObjects()
                    .Count(static sceneObject => sceneObject.IsActiveInHierarchy && sceneObject.Name == "panel_TVKcup_end")));
        });
    }
}
