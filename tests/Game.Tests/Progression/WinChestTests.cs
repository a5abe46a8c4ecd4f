/*
 * Checks how the win chest fills its progress bar and when it pays out. The first test calls the
 * bar calculation directly, while the second plays ten wins on a simulated page, moving the wall
 * clock to place the last one just inside or outside the limit.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class WinChestTests
{
    [Theory]
    [InlineData(0, 10, 0)]
    [InlineData(2, 10, 1)]
    [InlineData(3, 10, 2)]
    [InlineData(5, 10, 3)]
    [InlineData(7, 10, 4)]
    [InlineData(0, 0, 4)]
    public void The_progress_bar_of_the_win_chest_has_four_stages(int wins, int requiredWins, int expectedStage) =>
        Assert.Equal(expectedStage, TimedWinChest.CountFilledBarSegments(wins, requiredWins));

    [Theory]
    [InlineData(23, true)]
    [InlineData(25, false)]
    public void The_win_chest_opens_and_gives_cards_only_if_all_wins_are_within_its_time_limit(int lastWinAfterHours, bool shouldOpen)
    {
        using var page = new Page(configureWorld: static world => world.Assets.AppendLineInMemory("settings/WinChest", "sandughBordZ_active = true"));
        // The loop counts nine wins, so the tenth comes only after the clock has moved.
        for (var win = 1; win < 10; win++) page.RunInWorld(TimedWinChest.CountWin);
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(lastWinAfterHours));
        page.RunInWorld(TimedWinChest.CountWin);
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(30));

        page.PressButton("SandughBordZamandar");
        page.PressButton("btn_daryaft");
        Assert.Equal((shouldOpen, shouldOpen), (page.IsVisible("motavayeSandugh"), page.Coins > 150));
        // The win count is back to zero in both cases, so an expired chest starts over too.
        Assert.Equal((0, false, false), page.RunInWorld(static () => (TimedWinChest.WinCount, TimedWinChest.IsOpen, TimedWinChest.sandughBordZ_etmamTime)));
    }
}
