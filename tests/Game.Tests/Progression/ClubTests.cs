/*
 * Tests the club: the days and badges of a member, the record that a server sends, and the page
 * that shows it. The first test reckons on a ClubMemberRecord alone, and the others play against a
 * TestGameWithLocalServer. There a test changes the stored values, the clock or a server response
 * first, then opens a page or window and reads the result.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Progression;

public class ClubTests
{
    /// <summary>
    /// The first statue takes 7 days, the second 30 and the third 100. So 36 days are 7 + 29, and
    /// 136 are 7 + 30 + 99. At 137 the third is finished, and from then on its number is the whole
    /// count of days, not 100.
    /// </summary>
    [Theory]
    [InlineData(5, 5, 0, 0, "کاربر حرفهای")]
    [InlineData(7, 7, 0, 0, "یار پلواری")]
    [InlineData(36, 7, 29, 0, "یار پلواری")]
    [InlineData(37, 7, 30, 0, "استاد پلواری")]
    [InlineData(136, 7, 30, 99, "استاد پلواری")]
    [InlineData(137, 7, 30, 137, "پادشاه پلواری")]
    public void Each_day_played_adds_to_the_first_unfinished_club_statue(
        int daysPlayed, int firstStatueDays, int secondStatueDays, int thirdStatueDays, string expectedTitle)
    {
        var member = new ClubMemberRecord(0, [0, 0, 0], daysPlayed);
        Assert.Equal((firstStatueDays, secondStatueDays, thirdStatueDays, expectedTitle),
            (member.CountDaysTowardsStatue(0), member.CountDaysTowardsStatue(1), member.CountDaysTowardsStatue(2), member.Title));
    }

    [Fact]
    public void Each_club_badge_for_daily_wins_is_given_at_most_once_a_day()
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(0);
        var days = game.Storage.GetInt("my_peyvastegi_Curr");
        (int, int, int[])[] visits = [(29, 0, [0, 0, 0]), (30, 0, [1, 0, 0]), (55, 0, [1, 1, 0]), (100, 1, [1, 1, 1]), (31, 5, [2, 1, 1])];
        foreach (var (wins, day, badges) in visits)
        {
            game.Storage.Set("win_inDay_gerefteShode", wins);
            game.OpenMainPageOnDay(day);
            Assert.Equal(badges, game.RunInWorld(static () => ClubMemberProgress.OwnMemberRecord.BadgeCounts));
        }
        // The win count is back at 0 after a new day. The days of play grew by two, for the visits
        // on days 1 and 5; the days between do not count.
        Assert.Equal([0, days + 2], game.Storage.ReadStoredNumbers("win_inDay_gerefteShode", "my_peyvastegi_Curr"));
    }

    /// <summary>
    /// An x in place of a number spoils the record as much as a missing field. For the player's own
    /// code that looks like no membership, while a cut record of somebody else offers a retry. The
    /// member flag is set just for the player's own complete record.
    /// </summary>
    [Theory]
    [InlineData(true, "user_not_found", "pelvariClub_karbar_notActive", 0)]
    [InlineData(true, "found;120;1;0;0;9", "pelvariClub_mainContent", 1)]
    [InlineData(true, "found;120;x;0;0;9", "pelvariClub_karbar_notActive", 0)]
    [InlineData(false, "user_not_found", "pelvariClub_other_notActive", 0)]
    [InlineData(false, "found;120;1;0;0;9", "pelvariClub_mainContent", 0)]
    [InlineData(false, "found;120", "btn_retry", 0)]
    public void Only_a_complete_record_from_the_server_makes_the_player_a_club_member(
        bool isOwnRecord, string recordText, string expectedElement, int expectedMemberFlag)
    {
        using var game = new TestGameWithLocalServer();
        var code = isOwnRecord ? game.PlayerOnServer.Code : "somebody_else";
        // An answer starts with the code it is about and ends with ~, so the record has to be
        // wrapped in both.
        game.ReplaceResponse(Endpoints.displaypelvariClub, new ServerResponse($"{code};{recordText}~"));
        game.RunInWorld(() => game.Page.Windows.Open(WindowBuilder.CreateWindow("club", "", (624, 910), game.FindComponent<pelvariClub>().Tab(code))));
        game.World.RunForSeconds(1);
        Assert.True(game.IsVisible(expectedElement));
        Assert.Equal(expectedMemberFlag, game.Storage.GetInt("my_pelvariClub_state"));
        // The code of a player must not get into the log, not even when the record cannot be read.
        Assert.DoesNotContain(game.World.Log.Lines, line => line.Text.Contains(code, StringComparison.Ordinal));
    }

    [Fact]
    public void Simulated_club_members_keep_their_badges_overnight()
    {
        // Ten minutes before midnight, so that skipping one hour leads into the next day.
        using var game = new TestGameWithLocalServer(prepareStorage: static _ => World.Current.Clock.SetLocalTime(new(2026, 1, 5, 23, 50, 0)));
        ServerPlayer[] members = [.. game.ServerState.SimulatedPlayers.Where(static player => player.IsVeteran).Take(60)];
        int[] CountBadges() => Array.ConvertAll(members, member =>
            new ServerResponseRecord(game.SendRequest(Endpoints.displaypelvariClub, ("code_user", member.Code))!, 0).ReadInt(3));
        var badgesBefore = CountBadges();
        game.SkipHours(1);
        // Badges may be added overnight, but no member may end up with fewer.
        Assert.All(badgesBefore.Zip(CountBadges()), static badges => Assert.InRange(badges.Second, badges.First, int.MaxValue));
    }

    [Fact]
    public void The_club_page_shows_zero_wins_today_after_midnight_has_passed()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 60);
        game.Storage.Set(("my_pelvariClub_state", 1), ("win_inDay_gerefteShode", 12));
        // Moves past midnight without opening the main page anew, so the club page itself must see
        // that the stored 12 wins belong to yesterday.
        game.SkipHours(24);
        game.PressButton("btn_club");
        Assert.Equal("0", game.GetLabelText("tex_other_winNeshan_inDay"));
    }
}
