using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class NationalCupTests
{
    private const string Join = "btn_inter_inter_to_iranCup";

    [Fact]
    public void Only_a_true_number_lets_the_player_in_and_stars_count_from_then_on()
    {
        using var game = new TownGame(won: 40);
        game.Win(3);
        game.Press("icon_iranCup");
        foreach (var reply in (Reply[])[new("", HttpStatusCode.Forbidden), new("<html>"), new("0")])
        {
            game.Order(Endpoints.addIranCup_users, reply, 1);
            game.Press(Join);
            Assert.Equal((0, false), (game.Store.Int("user_IranCup_id"), game.Shows("panel_check_net")));
        }
        game.Press(Join);
        Assert.Equal((game.Me.CupNumber, true), (game.Store.Int("user_IranCup_id"), game.Shows("btn_leaderboard_iranCup")));

        game.Win(2);
        game.Win(1);
        game.Return();
        game.Return();
        Assert.Equal((3, 1), (game.Me.CupStars, game.Heard(Endpoints.updateIranCup_users).Length));
    }

    [Fact]
    public void When_the_server_ends_a_cup_the_next_begins_from_nothing()
    {
        using var game = new TownGame(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.Win(3);
        game.Return();
        var running = game.Ask(Endpoints.displayGameProperties)!;
        foreach (var settings in (string[])[Regex.Replace(running, "(?<=iranCup_status\": ?)1", "-1"), running])
        {
            game.Do(() => game.Client.GameProperties_set_in_group_mgr.TryApplyResponse(settings));
            game.World.Step();
            Assert.Equal(settings == running, game.Shows("icon_iranCup"));
        }
        game.Press("icon_iranCup");
        game.Press(Join);
        Assert.Equal(0, game.Me.CupStars);
        game.Win(3);
        game.Return();
        Assert.Equal(3, game.Me.CupStars);
    }

    /// <summary>The first of a month, with the player's place at its end: both an upload and a plain start learn of it.</summary>
    [Theory]
    [InlineData(500, 3, 1, 1000), InlineData(500, 0, 1, 1000), InlineData(0, 3, 0, 0)]
    public void The_towns_cup_ends_with_the_month_pays_its_places_once_and_begins_anew(int stars, int late, int place, int coins)
    {
        using var game = new TownGame(won: 40);
        game.Press("icon_iranCup");
        game.Press(Join);
        game.Press("btn_leaderboard_iranCup", 2);
        game.Press("btn_close");
        game.Win(stars);
        game.Return();
        var (before, number) = (game.Coins, game.Store.Int("user_IranCup_id"));

        game.Later(31 * 24);
        if (late > 0) game.Win(late);
        using var next = new TownGame(server: game.Server, store: game.Store, prepare: _ => World.Current.Clock.SetLocal(game.World.Clock.LocalNow));
        next.World.Run(2);
        Assert.Equal((0, 0, before + coins), (next.Store.Int("user_IranCup_id"), next.Store.Int("star_user_IranCup"), next.Coins));
        Assert.True(next.Shows("panel_iranCup_end"));
        if (place > 0) Assert.Equal($"رتبهٔ {place} در جام", next.Text("panel_iranCup_end/ribbon/title"));
        next.Press("btn_ok", 1);
        Assert.Contains("IranCup", next.Ask(Endpoints.displayHonorLater));
        Assert.All(next.Town.Residents, static one => Assert.InRange(one.CupStars, 0, 3 * one.Level));

        next.Press("icon_iranCup");
        next.Press(Join);
        Assert.True(next.Store.Int("user_IranCup_id") > number);
        next.Return(2);
        Assert.Equal((0, before + coins), (next.Me.CupStars, next.Coins));
        Assert.Empty(next.Errors);
    }

    /// <summary>The last days of a month, when the residents have played for weeks; the clock was a year ahead for a moment.</summary>
    [Fact]
    public void Rivals_have_possible_scores_and_a_false_clock_delays_no_end()
    {
        using var game = new TownGame(won: 40, prepare: static _ => World.Current.Clock.SetLocal(new(2026, 12, 20, 12, 0, 0)));
        Assert.All(game.Town.Residents, static one => Assert.InRange(one.CupStars, 0, 3 * one.Level));
        foreach (var days in (int[])[400, -400, 3])
        {
            game.Store.Set("user_IranCup_id", 0);
            game.Press("icon_iranCup");
            game.Press(Join);
            game.Win(3);
            game.Return();
            game.Later(24 * days);
            game.Win(1);
            game.Return(3);
            Assert.Equal(days > 0, game.Shows("panel_iranCup_end"));
            if (days > 0) game.Press("btn_ok", 1);
        }
    }

    [Fact]
    public void Who_joins_from_the_board_of_an_ended_cup_gets_one_board_with_the_new_code()
    {
        using var game = new TownGame(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.Press("icon_iranCup");
        game.Store.Set("user_IranCup_id", 0);
        game.World.Run(3);
        foreach (var button in (string[])["btn_join_cup", Join, "btn_leaderboard_iranCup"]) game.Press(button);
        Assert.EndsWith($"{game.Me.CupNumber}", Assert.Single(game.Texts("txt_code_in_iranCup")));
    }

    [Fact]
    public void The_board_is_read_once_a_visit_for_the_window_and_the_tab()
    {
        using var game = new TownGame(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.Order(Endpoints.myRank_IranCup, new Reply("86;;سارا;8412;30;9~"));
        game.Press("icon_iranCup");
        Assert.Equal(["86", "30", "9"],
            ((string[])["txt_Rank", "level_frame/txt_level", "star_frame/txt_cup"]).Select(one => game.Text($"own/user_me/{one}")));
        game.Press("btn_close");
        game.Press("tab_leaderbord");
        game.Press("btn_chalesh_naghdi");
        Assert.True(game.Shows("champions/list"));
        Assert.Single(game.Heard(Endpoints.displayIranCup_users), static asked => !asked.Values.ContainsKey("code_user"));
    }
}
