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
            ((string[])["txt_Rank", "level_frame/txt_level", "cup_frame/txt_cup"]).Select(one => game.Text($"own/user_me/{one}")));
        game.Press("btn_close");
        game.Press("tab_leaderbord");
        game.Press("btn_chalesh_naghdi");
        Assert.True(game.Shows("champions/list"));
        Assert.Single(game.Heard(Endpoints.displayIranCup_users), static asked => !asked.Values.ContainsKey("code_user"));
    }
}
