using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Progression;

public class ClubTests
{
    [Theory]
    [InlineData(5, 5, 0, 0, "کاربر حرفهای")]
    [InlineData(7, 7, 0, 0, "یار پلواری")]
    [InlineData(36, 7, 29, 0, "یار پلواری")]
    [InlineData(37, 7, 30, 0, "استاد پلواری")]
    [InlineData(136, 7, 30, 99, "استاد پلواری")]
    [InlineData(137, 7, 30, 137, "پادشاه پلواری")]
    public void Days_fill_the_statues_one_after_the_other(int days, int first, int second, int third, string title)
    {
        var member = new ClubRecord(0, [0, 0, 0], days);
        Assert.Equal((first, second, third, title), (member.DaysForStatue(0), member.DaysForStatue(1), member.DaysForStatue(2), member.Title));
    }

    [Fact]
    public void A_badge_comes_once_a_day_also_when_the_page_is_next_seen_tomorrow()
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(0);
        var days = game.Store.Int("my_peyvastegi_Curr");
        (int, int, int[])[] visits = [(29, 0, [0, 0, 0]), (30, 0, [1, 0, 0]), (55, 0, [1, 1, 0]), (100, 1, [1, 1, 1]), (31, 5, [2, 1, 1])];
        foreach (var (wins, day, badges) in visits)
        {
            game.Store.Set("win_inDay_gerefteShode", wins);
            game.OpenMainPageOnDay(day);
            Assert.Equal(badges, game.Do(static () => ClubProgress.OwnRecord.BadgeCounts));
        }
        Assert.Equal([0, days + 2], game.Store.GetInts("win_inDay_gerefteShode", "my_peyvastegi_Curr"));
    }

    [Theory]
    [InlineData(true, "user_not_found", "pelvariClub_karbar_notActive", 0)]
    [InlineData(true, "found;120;1;0;0;9", "pelvariClub_mainContent", 1)]
    [InlineData(true, "found;120;x;0;0;9", "pelvariClub_karbar_notActive", 0)]
    [InlineData(false, "user_not_found", "pelvariClub_other_notActive", 0)]
    [InlineData(false, "found;120;1;0;0;9", "pelvariClub_mainContent", 0)]
    [InlineData(false, "found;120", "btn_retry", 0)]
    public void Only_a_whole_record_of_the_player_makes_a_member(bool own, string record, string shown, int member)
    {
        using var game = new TestGameWithTown();
        var code = own ? game.PlayerInTown.Code : "somebody_else";
        game.ReplaceReply(Endpoints.displaypelvariClub, new Reply($"{code};{record}~"));
        game.Do(() => game.Page.Windows.Open(Panels.Window("club", "", (624, 910), game.FindComponent<pelvariClub>().Tab(code))));
        game.World.Run(1);
        Assert.True(game.IsVisible(shown));
        Assert.Equal(member, game.Store.Int("my_pelvariClub_state"));
        Assert.DoesNotContain(game.World.Log.Lines, line => line.Text.Contains(code, StringComparison.Ordinal));
    }

    [Fact]
    public void A_page_that_stood_open_over_midnight_shows_the_wins_of_the_new_day()
    {
        using var game = new TestGameWithTown(won: 60);
        game.Store.Set(("my_pelvariClub_state", 1), ("win_inDay_gerefteShode", 12));
        game.SkipHours(24);
        game.PressButton("btn_club");
        Assert.Equal("0", game.TextOf("tex_other_winNeshan_inDay"));
    }
}
