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
    public void The_bar_has_four_stages(int wins, int needed, int stage) => Assert.Equal(stage, WinChest.BarStage(wins, needed));

    [Theory]
    [InlineData(23, true)]
    [InlineData(25, false)]
    public void Only_wins_within_the_period_open_it_and_only_an_open_one_gives_cards(int lastWinAfterHours, bool opens)
    {
        using var page = new Page(connect: static world => world.Assets.AppendTextLine("settings/WinChest", "sandughBordZ_active = true"));
        for (var win = 1; win < 10; win++) page.Do(WinChest.CountWin);
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(lastWinAfterHours));
        page.Do(WinChest.CountWin);
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(30));

        page.PressButton("SandughBordZamandar");
        page.PressButton("btn_daryaft");
        Assert.Equal((opens, opens), (page.IsVisible("motavayeSandugh"), page.Coins > 150));
        Assert.Equal((0, false, false), page.Do(static () => (WinChest.Wins, WinChest.IsOpen, WinChest.sandughBordZ_etmamTime)));
    }
}
