/*
 * Checks the news windows for the whole game and for the player's group, the reports of purchases
 * that feed them, and the announcement banner. News arrives as text in which '~' ends a record,
 * ';' separates fields and '|' separates lists; a NewsKind parses the records of its own list.
 * Most tests run a game with a local server, replace or delay chosen responses, and read what is
 * visible. Several move the device clock forward and back, because seen news, saved news and
 * simulated news must stay consistent when time isn't.
 */
using System.Net;
using Tarnvik.Game.Tests.Football;
using Tarnvik.Game.Tests.Progression;
using Record = Tarnvik.Net.ServerResponseRecord;

namespace Tarnvik.Game.Tests.Social;

public class NewsFeedTests
{
    /// <summary>
    /// Both records end with '~', so repeating them gives a valid list of any length.
    /// </summary>
    private const string SampleBattleNewsRecord = "1;a;b;الف;ب;12;0;3;10;0;5~", SamplePurchaseNewsRecord = "u;آوا;;....;baste_zur;100~";

    /// <summary>
    /// The age is rounded down to whole units: 90 seconds are 1 minute, 3900 seconds are 1 hour and
    /// 800 days are 2 years. Thirty days still count as days, while 40 days become 1 month. An age
    /// of 0 and the largest possible number give no text.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(1, "آپدیت: 1 ثانیه پیش ")]
    [InlineData(90, "آپدیت: 1 دقیقه پیش ")]
    [InlineData(3900, "آپدیت: 1 ساعت پیش ")]
    [InlineData(30 * 86_400, "آپدیت: 30 روز پیش ")]
    [InlineData(40 * 86_400, "آپدیت: 1 ماه پیش ")]
    [InlineData(800 * 86_400, "آپدیت: 2 سال پیش ")]
    [InlineData(long.MaxValue, null)]
    public void The_age_of_news_is_shown_in_its_largest_time_unit(long ageSeconds, string? expectedText) =>
        Assert.Equal(expectedText, NewsFeed.show_time_Tab_TV(ageSeconds));

    /// <summary>
    /// The index counts the global kinds first and then the group kinds. The rows pin down where
    /// the fields differ: an honour record (1) has its item in field 2 and the group name in field
    /// 4, an avatar purchase (2) has the group name in field 3 and the item in field 4. An unknown
    /// item or an unreadable time such as "soon" leaves its place empty instead of failing.
    /// </summary>
    [Theory]
    [InlineData(0, "1;a;town01;الف;ب;12;0;3;10;6;5", "الف 12:10 ب mine")]
    [InlineData(1, "me;سارا;Cup_Step;;زاگرس;7", "سارا زاگرس cup @7 mine")]
    [InlineData(1, "u;آوا;Chalesh_Friday1;;زاگرس;soon", "آوا زاگرس  @")]
    [InlineData(2, "u;آوا;;زاگرس;bazikon6;BazikonX;7", "آوا زاگرس avatar_06 @7")]
    [InlineData(3, "u;آوا;;زاگرس;baste_khafan;7", "آوا زاگرس coins_sack @7")]
    [InlineData(4, "u;آوا;me;سارا;g;زاگرس;h;دنا;3;0;7", "آوا 3:0 سارا mine")]
    [InlineData(5, "u;آوا;Cup_Step;;7", "آوا ....  @7")]
    [InlineData(5, "u;آوا;Chalesh_Sunday1;;7", "آوا .... honour_cherry @7")]
    [InlineData(6, "u;آوا;;;Bomb;7", "آوا .... booster_bomb @7")]
    [InlineData(6, "u;آوا;;;card17;7", "آوا .... of card17 @7")]
    [InlineData(7, "u;آوا;;;baste_unknown;7", "آوا ....  @7")]
    public void Each_kind_of_news_record_is_parsed_with_its_own_field_order(int kindIndex, string record, string expectedDescription)
    {
        using var world = new World();
        using var _ = world.Enter();
        // These two values decide which records are the player's own: "me" is compared with the
        // players in a record, and "town01" with the groups of a battle.
        Player.Id = "me";
        world.Storage.Set("code_GRP", "town01");
        var item = NewsKind.GlobalNewsKinds.Concat(NewsKind.CreateGroupNewsKinds(static card => new($"of {card}", ""))).ElementAt(kindIndex)
            .ParseItem(new ServerResponseRecord(record, 0));
        var description = item is MatchNews match
            ? $"{match.Left.Name} {match.Left.Score}:{match.Right.Score} {match.Right.Name}"
            : $"{((AcquisitionNews)item).Player.Name} {((AcquisitionNews)item).Player.GroupName} {((AcquisitionNews)item).Item?.SpriteName} @{item.Time}";
        Assert.Equal(expectedDescription, description + (item.IsMine ? " mine" : ""));
    }

    [Fact]
    public void A_players_purchases_appear_in_the_news_even_if_the_server_was_unavailable()
    {
        using var game = new TestGameWithLocalServer(
            groupCode: "town01", prepareStorage: static storage => storage.Set(("football_team", 0), ("coinNumber", 9000)));
        game.RunInWorld(static () => group_mgr.AddUnreportedPurchase("Option", "Bomb"));
        game.OpenFootballStadium().PressButton("btn_kharid_bazikon2");
        game.PressButton("btn_kharid");
        foreach (var button in (string[])["btn_options", "option_17", "btn_kharid"]) game.PressButton(button);
        // Two reports fail, so the purchases have to stay in kharid_untold until the page is
        // reopened later and they can be sent. An empty text there at the end proves that nothing
        // is left to report.
        game.ReplaceResponse(Endpoints.addKharidEverything, new("", HttpStatusCode.ServiceUnavailable), 2);
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        game.World.RunForSeconds(3);
        game.Storage.Set("coinNumber", 8000);
        game.ReopenMainPage(2);
        var boosterNews = game.SendRequest(Endpoints.displayKharidOptionGrpLater)!;
        // The pattern excludes '~', so the player's name and the item must stand in the same
        // record.
        Assert.All((string[])["Bomb", "card17"], name => Assert.Matches($"سارا;[^~]*;{name};", boosterNews));
        Assert.Matches("سارا;[^~]*;bazikon2;BazikonE;", game.SendRequest(Endpoints.displayKharidBazikonLater));
        Assert.Equal("", game.Storage.GetText("kharid_untold"));
    }

    [Fact]
    public void A_purchase_is_reported_once_even_if_the_player_is_synced_again_during_the_report()
    {
        using var game = new TestGameWithLocalServer();
        foreach (var booster in (string[])["Bomb", "Stripes"]) game.RunInWorld(() => group_mgr.AddUnreportedPurchase("Option", booster));
        // An answer takes 2 seconds, but the player is synced every 1.5 seconds. The second sync
        // therefore starts while the first report is still waiting, and must not send "Bomb"
        // again.
        game.ModifyResponse(Endpoints.addKharidEverything, static response => response with { Delay = TimeSpan.FromSeconds(2) });
        for (var i = 0; i < 3; i++)
        {
            game.RunInWorld(game.ServerClient.startupdateUser);
            game.World.RunForSeconds(1.5f);
        }
        Assert.Equal(["Bomb", "Stripes"], game.GetReceivedRequests(Endpoints.addKharidEverything).Select(static request => request["kharid_type"]));
    }

    /// <summary>The group battles in the news must have scores at any hour of the week, even if the simulated players have only just been created.</summary>
    [Fact]
    public void Simulated_battles_in_the_news_have_scores_and_simulated_players_have_varied_levels()
    {
        using var game = new TestGameWithLocalServer();
        // Takes a sample every 8 hours for 8 days, 24 in all, so that the whole week is covered.
        for (var hours = 0; hours < 8 * 24; hours += 8)
        {
            var battles = ServerResponseRecord.SplitRecords(game.SendRequest(Endpoints.displayTopGrpBattle)!, '~');
            Assert.NotEmpty(battles);
            // Adds up the six score fields, 5 to 10. A battle in which all of them are 0 fails,
            // and its record is shown as the message.
            Assert.All(battles, static battle => Assert.True(Enumerable.Range(5, 6).Sum(battle.ReadInt) > 0, battle.RecordText));
            game.SkipHours(8);
        }
        var levels = ServerResponseRecord.SplitRecords(game.SendRequest(Endpoints.displayUsersLeader)!, '~').Take(12).Select(static row => row.ReadInt(5));
        Assert.InRange(levels.Distinct().Count(), 6, 12);
    }

    /// <summary>
    /// The times grow by 0.4 seconds for each visible row: 4.4 for one battle and 4.8 for two, 4.9
    /// for one purchase and 7.3 for seven. In the last case both lists are shown in turn, and the
    /// nine purchases are cut to the seven that fit.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 4.4)]
    [InlineData(0, 1, 4.9)]
    [InlineData(2, 9, 4.8 + 7.3)]
    public void The_news_window_shows_all_valid_rows_that_fit_and_then_closes_by_itself(int battleCount, int purchaseCount, double expectedSeconds)
    {
        using var game = new TestGameWithLocalServer();
        // The battle list ends with a record that is too short. It must be skipped, so with no
        // valid battles the window goes straight to the purchases.
        string[] newsLists = [string.Concat(Enumerable.Repeat(SampleBattleNewsRecord, battleCount)) + "1;short~", "", "",
            string.Concat(Enumerable.Repeat(SamplePurchaseNewsRecord, purchaseCount))];
        game.ReplaceResponse(Endpoints.displayTV_Total, new(string.Join('|', newsLists)));
        // The same lists are also given to the separate endpoint of each kind, so the result
        // doesn't depend on which way the news is loaded.
        foreach (var (kind, responseText) in NewsKind.GlobalNewsKinds.Zip(newsLists)) game.ReplaceResponse(kind.Endpoint, new(responseText));
        game.ReopenMainPage();
        // Looks at the window 0.1 seconds before its expected end and again 0.5 seconds after it.
        game.PressButton("btn_news", (float)expectedSeconds - 0.1f);
        Assert.True(game.IsVisible($"news_{(purchaseCount > 0 ? Math.Min(purchaseCount, 7) : battleCount)}"));
        game.World.RunForSeconds(0.6f);
        Assert.False(game.IsVisible("panel_TV"));
    }

    /// <summary>Setting the device's clock two weeks ahead and back must not affect the badge.</summary>
    [Fact]
    public void The_news_icon_has_a_badge_until_the_player_opens_the_latest_news()
    {
        using var game = new TestGameWithLocalServer();
        game.ReopenMainPage();
        // Measured from the start, the rounds take place at hours 0, 2, 338, 2 and 4. News opened
        // at hour 338 must not keep the badge away when the clock is back at hour 2.
        foreach (var hours in (int[])[0, 2, 24 * 14, -24 * 14, 2])
        {
            game.SkipHours(hours);
            game.ReopenMainPage();
            Assert.True(game.IsVisible("btn_news/badge"));
            game.PressButton("btn_news");
            game.ReopenMainPage();
            Assert.False(game.IsVisible("btn_news/badge"));
        }
    }

    [Fact]
    public void News_saved_while_the_device_clock_was_ahead_does_not_hide_newer_news()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        foreach (var days in (int[])[14, -14])
        {
            game.SkipHours(24 * days);
            game.SendRequest(Endpoints.addKharidEverything, ("kharidCategory", "Option"), ("kharid_type", days > 0 ? "Stripes" : "Bomb"));
        }
        // The '^' demands that "Bomb", reported last, is the first record, ahead of "Stripes",
        // which was saved with the clock two weeks ahead.
        Assert.Matches($"^{game.PlayerOnServer.Code};[^~]*;Bomb;", game.SendRequest(Endpoints.displayKharidOptionGrpLater));
    }

    [Fact]
    public void News_is_not_repeated_after_the_device_clock_was_set_back()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // The clock goes to hour 24, back to 20 and to 24 again, so four hours are passed twice.
        // News from them must not appear a second time.
        foreach (var hours in (int[])[24, -4, 4])
        {
            game.SkipHours(hours);
            game.SendRequest(Endpoints.displayTV_Total);
        }
        foreach (var endpoint in (Endpoint[])[Endpoints.displayTV_Total, Endpoints.displayTV_Total_Grp])
        {
            Assert.All(ServerResponseRecord.SplitRecordLists(game.SendRequest(endpoint)!),
                static list => Assert.Distinct(list.Select(static record => record.RecordText)));
        }
    }

    [Fact]
    public void Group_news_disappears_when_the_player_changes_groups()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.SkipHours(24);
        // The test puts the group news button on the page itself, and keeps a reference to it so
        // that it can be switched off and on below.
        var button = game.RunInWorld(
            () => game.Page.PlaceInGarden(GardenPosition.Path, tvGroup_mgr.CreateNewsButton(game.Page, static _ => null, static _ => { })));
        game.World.RunForSeconds(1);
        game.PressButton("btn_news_group", 2);
        Assert.True(game.IsVisible("panel_baziOnline") && game.IsVisible("news_1"));
        // Each side has three kicks in a football match, so no player can score more goals.
        Assert.All(Record.SplitRecords(game.SendRequest(Endpoints.displayMyGrpOnlineResult)!, '~'),
            static match => Assert.InRange(Math.Max(match.ReadInt(8), match.ReadInt(9)), 0, 3));
        // Opening the group's news must record its own time of last viewing and leave that of the
        // global news at 0.
        Assert.Equal(("0", true), (game.Storage.GetText("last_Seen_TV"), long.Parse(game.Storage.GetText("last_Seen_TV_Grp")) > 0));

        game.PressButton("panel_TVG/btn_close");
        game.Storage.Set("code_GRP", "nowhere");
        // The button is switched off and on after the group code has changed, so that its
        // activation runs with the new group. That group has no news, and the old group's must not
        // remain.
        game.RunInWorld(() => button.Active = false);
        game.RunInWorld(() => button.Active = true);
        game.PressButton("btn_news_group");
        Assert.True(game.IsVisible("Panel_no_news"));
    }

    [Fact]
    public void The_group_news_names_each_daily_challenge_winner_once()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        for (var day = 0; day < 14; day++)
        {
            game.SkipHours(24);
            // The pair is the player and the honour. One player may win different challenges, but
            // the same win must not be listed twice.
            Assert.Distinct(ServerResponseRecord.SplitRecords(game.SendRequest(Endpoints.displayHonorGrpLater)!, '~')
                .Select(static record => (record.ReadText(0), record.ReadText(2))));
        }
    }

    [Fact]
    public void If_news_fails_to_load_one_error_is_shown_and_the_next_click_tries_again()
    {
        using var game = new TestGameWithLocalServer();
        // Makes the combined list and each separate list fail once. If every failure opened its
        // own error panel, another would still be visible after the press on btn_ok.
        foreach (var endpoint in NewsKind.GlobalNewsKinds.Select(static kind => kind.Endpoint).Append(Endpoints.displayTV_Total))
        {
            game.ReplaceResponse(endpoint, new(Status: HttpStatusCode.NotFound), requestCount: 1);
        }
        game.ReopenMainPage();
        game.PressButton("btn_news");
        Assert.False(game.IsVisible("panel_TV") || game.IsVisible("Panel_waite"));
        game.PressButton("panel_check_net/answers/btn_ok");
        Assert.False(game.IsVisible("panel_check_net"));
        // The failing responses are used up by now, so this click gets real news. It would fail if
        // the first error had left the window blocked.
        game.PressButton("btn_news");
        Assert.True(game.IsVisible("panel_TV"));
    }

    [Fact]
    public void Announcements_are_not_duplicated_by_a_refresh_and_keep_their_scroll_speed()
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponse(Endpoints.displayDeclaration, new("1;A~2;B~"));
        game.ReopenMainPage();
        var banner = game.FindComponent<massageUP_TV>();
        // The texts are joined with four spaces after a lead of twelve.
        Assert.Equal(new string(' ', 12) + "A    B", banner.MessageHa);
        Assert.Equal(30.4f, banner.time_reset, 0.001f);

        // Reads the announcements again while the text is scrolling. The message must not grow,
        // and the text must be at the same place 2 seconds later and after one more full period of
        // time_reset. A second scroll running beside the first would move it elsewhere.
        game.RunInWorld(() => game.Page.PlayerDataSync.Read_Option());
        game.World.RunForSeconds(2);
        Assert.Equal(new string(' ', 12) + "A    B", banner.MessageHa);
        float GetTextX() => game.RunInWorld(() => banner.Object.Find("slit/txt_Declaration")!.Position.X);
        Assert.Equal(140, GetTextX(), 5f);
        game.World.RunForSeconds(banner.time_reset);
        Assert.Equal(140, GetTextX(), 5f);
    }

    [Fact]
    public void Only_players_without_a_group_are_advised_to_join_one()
    {
        using var game = new TestGameWithLocalServer();
        var (banner, group) = (game.FindComponent<massageUP_TV>(), game.FindComponent<JoinedGroup>());
        bool ShowsAdvice() => banner.MessageHa.Contains("عضو یک گروه شو", StringComparison.Ordinal);
        Assert.True(ShowsAdvice());
        game.RunInWorld(() => group.Enter("town01", "باغ", GroupRole.Member));
        game.World.RunForSeconds(1);
        // The advice must go, but the banner must still have some other text. Leaving the group
        // brings the advice back.
        Assert.False(ShowsAdvice() || banner.MessageHa.Length == 0);
        game.RunInWorld(group.Leave);
        game.World.RunForSeconds(1);
        Assert.True(ShowsAdvice());
        // With no announcements and no advice there is nothing to show, so the banner has to
        // become fully transparent.
        game.ReplaceResponse(Endpoints.displayDeclaration, new(""));
        game.RunInWorld(() => group.Enter("town01", "باغ", GroupRole.Member));
        game.World.RunForSeconds(1);
        Assert.Equal(0, ((Element)banner.Object).Alpha);
    }
}
