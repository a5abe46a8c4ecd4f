using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;
using Record = Tarnvik.Net.ServerRecord;

namespace Tarnvik.Game.Tests.Social;

public class NationalCupTests
{
    private const string JoinButton = "btn_inter_inter_to_iranCup";

    [Fact]
    public void Only_a_true_number_lets_the_player_in_and_stars_count_from_then_on()
    {
        using var game = new TestGameWithTown(won: 40);
        game.WinStars(3);
        game.PressButton("icon_iranCup");
        foreach (var reply in (Reply[])[new("", HttpStatusCode.Forbidden), new("<html>"), new("0")])
        {
            game.ReplaceReply(Endpoints.addIranCup_users, reply, 1);
            game.PressButton(JoinButton);
            Assert.Equal((0, false), (game.Store.Int("user_IranCup_id"), game.IsVisible("panel_check_net")));
        }
        game.PressButton(JoinButton);
        Assert.Equal((game.PlayerInTown.CupNumber, true), (game.Store.Int("user_IranCup_id"), game.IsVisible("btn_leaderboard_iranCup")));

        game.WinStars(2);
        game.WinStars(1);
        game.ReopenMainPage();
        game.ReopenMainPage();
        Assert.Equal((3, 1), (game.PlayerInTown.CupStars, game.RequestsTo(Endpoints.updateIranCup_users).Length));

        game.PressButton("icon_iranCup");
        Assert.Equal($"The entry in the national cup: number {game.PlayerInTown.CupNumber}, 3 stars, level {game.PlayerInTown.Level}",
            Assert.Single(game.World.Log.Lines, static line => line.Text.Contains("national cup")).Text);
    }

    [Fact]
    public void When_the_server_ends_a_cup_the_next_begins_from_nothing()
    {
        using var game = new TestGameWithTown(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.WinStars(3);
        game.ReopenMainPage();
        var running = game.SendRequest(Endpoints.displayGameProperties)!;
        foreach (var settings in (string[])[Regex.Replace(running, "(?<=iranCup_status\": ?)1", "-1"), running])
        {
            game.Do(() => game.Client.SettingsApplier.TryApplyResponse(settings));
            game.World.Step();
            Assert.Equal(settings == running, game.IsVisible("icon_iranCup"));
        }
        game.PressButton("icon_iranCup");
        game.PressButton(JoinButton);
        Assert.Equal(0, game.PlayerInTown.CupStars);
        game.WinStars(3);
        game.ReopenMainPage();
        Assert.Equal(3, game.PlayerInTown.CupStars);
    }

    /// <summary>The first of a month, with the player's place at its end: both an upload and a plain start learn of it.</summary>
    [Theory]
    [InlineData(5000, 3, 1, 1000), InlineData(5000, 0, 1, 1000), InlineData(0, 3, 0, 0)]
    public void The_towns_cup_ends_with_the_month_pays_its_places_once_and_begins_anew(int stars, int late, int place, int coins)
    {
        using var game = new TestGameWithTown(won: 40);
        game.PressButton("icon_iranCup");
        game.PressButton(JoinButton);
        game.PressButton("btn_leaderboard_iranCup", 2);
        game.PressButton("btn_close");
        game.WinStars(stars);
        game.ReopenMainPage();
        var (before, number) = (game.Coins, game.Store.Int("user_IranCup_id"));

        game.SkipHours(31 * 24);
        if (late > 0) game.WinStars(late);
        using var next = new TestGameWithTown(server: game.Server, store: game.Store, prepare: _ => World.Current.Clock.SetLocalTime(game.World.Clock.LocalNow));
        next.World.Run(2);
        Assert.Equal((0, 0, before + coins), (next.Store.Int("user_IranCup_id"), next.Store.Int("star_user_IranCup"), next.Coins));
        Assert.True(next.IsVisible("panel_iranCup_end"));
        if (place > 0) Assert.Equal($"رتبهٔ {place} در جام", next.TextOf("panel_iranCup_end/ribbon/title"));
        next.PressButton("btn_ok", 1);
        Assert.Contains("IranCup", next.SendRequest(Endpoints.displayHonorLater));

        next.PressButton("icon_iranCup");
        next.PressButton(JoinButton);
        Assert.True(next.Store.Int("user_IranCup_id") > number);
        next.ReopenMainPage(2);
        Assert.Equal((0, before + coins), (next.PlayerInTown.CupStars, next.Coins));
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
        using var game = new TestGameWithTown(won: 300, prepare: _ => World.Current.Clock.SetLocalTime(start));
        for (var week = 0; week < weeksOfTown; week++)
        {
            game.SkipHours(24 * 7);
            game.SendRequest(Endpoints.updateUser);
        }
        game.Store.Set("user_IranCup_id", 9000);
        int[] places = [];
        for (var day = 1; day <= 29; day++)
        {
            places = Array.ConvertAll((int[])[Usual / 2, Usual, 2 * Usual], stars =>
            {
                game.SendRequest(Endpoints.updateIranCup_users, ("username1", 9000), ("round", 300), ("result1", stars * day));
                var others = ServerRecord.Split(game.SendRequest(Endpoints.displayIranCup_users)!, '~').Where(row => row.Text(0) != game.PlayerInTown.Code).ToArray();
                Assert.All(others, static row => Assert.InRange(row.Int(4), 0, 3 * row.Int(5)));
                var ahead = others.Select(row => row.Int(4) - stars * day).ToArray();
                if (stars == Usual) Assert.True(ahead.Where(static lead => lead >= 0).Min() <= 2 * Usual && ahead.Where(static lead => lead <= 0).Max() >= -2 * Usual);
                return 1 + ahead.Count(static lead => lead > 0);
            });
            game.SkipHours(24);
        }
        Assert.True(places[0] > 30 && places[1] is > 5 and < 20 && places[2] <= 5, string.Join(' ', places));
    }

    /// <summary>Whoever was first on a month's last evening stays first, also with the stars that the game had no time to send.</summary>
    [Theory]
    [InlineData(3, 0), InlineData(24, 0), InlineData(24 * 4, 3), InlineData(24 * 40, 3)]
    public void A_cup_stands_still_from_the_turn_of_the_month(double hoursAway, int unsent)
    {
        using var game = new TestGameWithTown(won: 40, prepare: static store =>
        {
            World.Current.Clock.SetLocalTime(new(2027, 1, 20, 22, 0, 0));
            store.Set("user_IranCup_id", 9000);
        });
        var best = ServerRecord.Split(game.SendRequest(Endpoints.displayIranCup_users)!, '~').Max(static row => row.Int(4));
        // Two hours are left to the others.
        game.WinStars(best + 5 - unsent);
        game.ReopenMainPage();
        game.WinStars(unsent);
        game.SkipHours(hoursAway);
        using var next = new TestGameWithTown(server: game.Server, store: game.Store, prepare: _ => World.Current.Clock.SetLocalTime(game.World.Clock.LocalNow));
        next.World.Run(2);
        Assert.Equal("رتبهٔ 1 در جام", next.TextOf("panel_iranCup_end/ribbon/title"));
        Assert.StartsWith("سارا", next.Town.Service<CupService>().LastChampion);
    }

    [Fact]
    public void A_game_that_stands_open_at_the_turn_of_the_month_tells_the_end_by_itself()
    {
        using var game = new TestGameWithTown(won: 40, prepare: static store =>
        {
            World.Current.Clock.SetLocalTime(new(2027, 1, 20, 23, 0, 0));
            store.Set("user_IranCup_id", 9000);
        });
        game.WinStars(3);
        game.ReopenMainPage(3);
        Assert.False(game.IsVisible("panel_iranCup_end"));
        game.SkipHours(1.1);
        game.World.Run(3);
        Assert.True(game.IsVisible("panel_iranCup_end"));
    }

    [Fact]
    public void The_residents_of_an_older_town_go_on_from_the_stars_that_they_have()
    {
        using var game = new TestGameWithTown();
        Citizen[] some = [.. game.Town.Residents.Take(20)];
        foreach (var (index, one) in some.Index()) one.CupStars = 7 * index;
        var now = game.Town.Now;
        var rivals = Rivals.FromCurrentStars(game.Town, some, now - 9 * Town.Day, now + 20 * Town.Day);
        Assert.Equal(some.Select(static one => one.CupStars), some.Select(one => rivals.StarsOf(game.Town, one.Code, now)));
    }

    [Fact]
    public void A_false_clock_delays_no_end()
    {
        using var game = new TestGameWithTown(won: 40, prepare: static _ => World.Current.Clock.SetLocalTime(new(2026, 12, 20, 12, 0, 0)));
        foreach (var days in (int[])[400, -400, 3])
        {
            game.Store.Set("user_IranCup_id", 0);
            game.PressButton("icon_iranCup");
            game.PressButton(JoinButton);
            game.WinStars(3);
            game.ReopenMainPage();
            game.SkipHours(24 * days);
            game.WinStars(1);
            game.ReopenMainPage(3);
            Assert.Equal(days > 0, game.IsVisible("panel_iranCup_end"));
            if (days > 0) game.PressButton("btn_ok", 1);
        }
    }

    [Fact]
    public void Who_joins_from_the_board_of_an_ended_cup_gets_one_board_with_the_new_code()
    {
        using var game = new TestGameWithTown(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.PressButton("icon_iranCup");
        game.Store.Set("user_IranCup_id", 0);
        game.World.Run(3);
        foreach (var button in (string[])["btn_join_cup", JoinButton, "btn_leaderboard_iranCup"]) game.PressButton(button);
        Assert.EndsWith($"{game.PlayerInTown.CupNumber}", Assert.Single(game.VisibleTexts("txt_code_in_iranCup")));
    }

    [Fact]
    public void The_board_is_read_once_a_visit_for_the_window_and_the_tab()
    {
        using var game = new TestGameWithTown(won: 40, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.ReplaceReply(Endpoints.myRank_IranCup, new Reply("86;;سارا;8412;30;9~"));
        game.PressButton("icon_iranCup");
        Assert.Equal(["86", "30", "9"],
            ((string[])["txt_Rank", "level_frame/txt_level", "star_frame/txt_cup"]).Select(one => game.TextOf($"own/user_me/{one}")));
        game.PressButton("btn_close");
        game.PressButton("tab_leaderbord");
        game.PressButton("btn_chalesh_naghdi");
        Assert.True(game.IsVisible("champions/list"));
        Assert.Single(game.RequestsTo(Endpoints.displayIranCup_users), static asked => !asked.Values.ContainsKey("code_user"));
    }
}
