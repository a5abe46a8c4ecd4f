namespace Tarnvik.Game.Tests.Social;

/// <summary>It is held in the week that begins on the first Saturday of a Persian month.</summary>
public class MakersCupTests
{
    private static Race CurrentCup(TestGameWithTown game) => game.Do(static () => RaceData.MakersCup.CurrentRace!);

    private static TestGameWithTown StartCup(TestGameWithTown game)
    {
        game.Do(static () => ContestSettings.Current.makersCup = true);
        game.ReopenMainPage();
        game.SetClockTo(CurrentCup(game).Start + 3600);
        game.ReopenMainPage();
        return game;
    }

    [Fact]
    public void It_keeps_its_own_counts_and_comes_in_the_first_week_of_a_month()
    {
        using var game = StartCup(new TestGameWithTown(group: "town01"));
        game.Store.Set("metrix1", 2);
        game.WinStars(3);
        game.ReopenMainPage();
        Assert.Equal((5, 3), (game.Store.Int("metrix1"), Assert.Single(game.RequestsTo(Endpoints.updateUserInTVKcup)).Int("metrix1_TVK")));

        // The first Saturday of Dey was the 27th of December, that of Bahman is the 24th of January.
        foreach (var (days, comes) in ((int, bool)[])[(7, false), (20, false), (1, true)])
        {
            game.SkipHours(24 * days);
            game.ReopenMainPage();
            Assert.Equal(comes, game.IsVisible("btn_makers_cup"));
        }
    }

    /// <summary>On the Friday after it, when its icon has gone, and after half a year; also when the last stars were never sent.</summary>
    [Theory]
    [InlineData(6.5, 9000, 1, 1000), InlineData(8, 9000, 1, 1000), InlineData(180, 9000, 1, 1000), InlineData(8, 1, 29, 0)]
    public void It_ends_with_a_place_and_pays_it_once(double days, int stars, int place, int coins)
    {
        using var game = StartCup(new TestGameWithTown());
        game.WinStars(stars);
        var (cup, before) = (CurrentCup(game), game.Coins);
        game.SetClockTo(cup.Start + (long)(days * 24 * 3600));
        game.ReopenMainPage(3);
        Assert.Equal((before + coins, $"رتبهٔ {place} در جام"), (game.Coins, game.TextOf("panel_TVKcup_end/ribbon/title")));
        game.PressButton("btn_ok", 1);
        game.SetClockTo(cup.Start + 3600);
        game.ReopenMainPage();
        game.WinStars(9000);
        game.SetClockTo(cup.End + 3600);
        game.ReopenMainPage(3);
        Assert.Equal((before + coins, false), (game.Coins, game.IsVisible("panel_TVKcup_end")));
    }

    [Fact]
    public void Killed_at_any_save_it_pays_once()
    {
        var before = 0;
        ContestActions.KillAtEachSave(5, null, (game, arm) =>
        {
            StartCup(game).WinStars(9000);
            before = game.Coins;
            arm();
            game.SkipHours(24 * 8);
            game.ReopenMainPage(3);
        }, game =>
        {
            game.World.Run(3);
            Assert.Equal((before + 1000, 1), (game.Coins, game.World.Scenes.AllObjects().Count(static one => one.ActiveInHierarchy && one.Name == "panel_TVKcup_end")));
        });
    }
}
