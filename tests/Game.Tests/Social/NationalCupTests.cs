using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;
using Record = Tarnvik.Net.Record;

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

        game.Press("icon_iranCup");
        Assert.Equal($"The entry in the national cup: number {game.Me.CupNumber}, 3 stars, level {game.Me.Level}",
            Assert.Single(game.World.Log.Lines, static line => line.Text.Contains("national cup")).Text);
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
    [InlineData(5000, 3, 1, 1000), InlineData(5000, 0, 1, 1000), InlineData(0, 3, 0, 0)]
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

        next.Press("icon_iranCup");
        next.Press(Join);
        Assert.True(next.Store.Int("user_IranCup_id") > number);
        next.Return(2);
        Assert.Equal((0, before + coins), (next.Me.CupStars, next.Coins));
        Assert.Empty(next.Errors);
    }

    /// <summary>Somebody who plays half an hour a day has rivals within an evening's stars, and who plays more stands before them.</summary>
    [Theory]
    [InlineData(0), InlineData(26)]
    public void Whoever_plays_has_somebody_just_before_and_just_behind(int weeksOfTown)
    {
        const int Usual = 18;
        // The first of Dey is the 22nd of December.
        var start = new DateTime(2026, 12, 22, 20, 0, 0).AddDays(-7 * weeksOfTown);
        using var game = new TownGame(won: 300, prepare: _ => World.Current.Clock.SetLocal(start));
        for (var week = 0; week < weeksOfTown; week++)
        {
            game.Later(24 * 7);
            game.Ask(Endpoints.updateUser);
        }
        game.Store.Set("user_IranCup_id", 9000);
        int[] places = [];
        for (var day = 1; day <= 29; day++)
        {
            places = Array.ConvertAll((int[])[Usual / 2, Usual, 2 * Usual], stars =>
            {
                game.Ask(Endpoints.updateIranCup_users, ("username1", 9000), ("round", 300), ("result1", stars * day));
                var others = Record.Split(game.Ask(Endpoints.displayIranCup_users)!, '~').Where(row => row.Text(0) != game.Me.Code).ToArray();
                Assert.All(others, static row => Assert.InRange(row.Int(4), 0, 3 * row.Int(5)));
                var ahead = others.Select(row => row.Int(4) - stars * day).ToArray();
                if (stars == Usual) Assert.True(ahead.Where(static lead => lead >= 0).Min() <= 2 * Usual && ahead.Where(static lead => lead <= 0).Max() >= -2 * Usual);
                return 1 + ahead.Count(static lead => lead > 0);
            });
            game.Later(24);
        }
        Assert.True(places[0] > 30 && places[1] is > 5 and < 20 && places[2] <= 5, string.Join(' ', places));
    }

    /// <summary>Whoever was first on a month's last evening stays first, also with the stars that the game had no time to send.</summary>
    [Theory]
    [InlineData(3, 0), InlineData(24, 0), InlineData(24 * 4, 3), InlineData(24 * 40, 3)]
    public void A_cup_stands_still_from_the_turn_of_the_month(double hoursAway, int unsent)
    {
        using var game = new TownGame(won: 40, prepare: static store =>
        {
            World.Current.Clock.SetLocal(new(2027, 1, 20, 22, 0, 0));
            store.Set("user_IranCup_id", 9000);
        });
        var best = Record.Split(game.Ask(Endpoints.displayIranCup_users)!, '~').Max(static row => row.Int(4));
        // Two hours are left to the others.
        game.Win(best + 5 - unsent);
        game.Return();
        game.Win(unsent);
        game.Later(hoursAway);
        using var next = new TownGame(server: game.Server, store: game.Store, prepare: _ => World.Current.Clock.SetLocal(game.World.Clock.LocalNow));
        next.World.Run(2);
        Assert.Equal("رتبهٔ 1 در جام", next.Text("panel_iranCup_end/ribbon/title"));
        Assert.StartsWith("سارا", next.Town.Office<CupOffice>().Champion);
    }

    [Fact]
    public void A_game_that_stands_open_at_the_turn_of_the_month_tells_the_end_by_itself()
    {
        using var game = new TownGame(won: 40, prepare: static store =>
        {
            World.Current.Clock.SetLocal(new(2027, 1, 20, 23, 0, 0));
            store.Set("user_IranCup_id", 9000);
        });
        game.Win(3);
        game.Return(3);
        Assert.False(game.Shows("panel_iranCup_end"));
        game.Later(1.1);
        game.World.Run(3);
        Assert.True(game.Shows("panel_iranCup_end"));
    }

    [Fact]
    public void The_residents_of_an_older_town_go_on_from_the_stars_that_they_have()
    {
        using var game = new TownGame();
        Citizen[] some = [.. game.Town.Residents.Take(20)];
        foreach (var (index, one) in some.Index()) one.CupStars = 7 * index;
        var now = game.Town.Now;
        var rivals = Rivals.With(game.Town, some, now - 9 * Town.Day, now + 20 * Town.Day);
        Assert.Equal(some.Select(static one => one.CupStars), some.Select(one => rivals.StarsOf(game.Town, one.Code, now)));
    }

    [Fact]
    public void A_false_clock_delays_no_end()
    {
        using var game = new TownGame(won: 40, prepare: static _ => World.Current.Clock.SetLocal(new(2026, 12, 20, 12, 0, 0)));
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
