/*
 * Checks the news lists and the announcement banner against a simulated server: how records are
 * read, how long a showing lasts, when the icon blinks, and what happens if the server fails or
 * the clock jumps. The age texts are tested directly and the parsing inside an entered World. The
 * other tests drive a TestGameWithTown, let simulated time run, and then look at the screen, the
 * store or a server reply. Replaced replies have to be in place before the page or button that
 * asks for them.
 */
using System.Net;
using Tarnvik.Game.Tests.Football;
using Tarnvik.Game.Tests.Progression;
using Record = Tarnvik.Net.ServerRecord;

namespace Tarnvik.Game.Tests.Social;

public class NewsTests
{
    /// <summary>
    /// Both records can be read; they have eleven and six fields. Each ends in ~, so repeating the
    /// text gives a list.
    /// </summary>
    private const string BattleRecord = "1;a;b;الف;ب;12;0;3;10;0;5~", PackRecord = "u;آوا;;....;baste_zur;100~";

    /// <summary>
    /// Units are rounded down: 90 seconds are 1 minute, 3900 seconds 1 hour, 800 days 2 years.
    /// Thirty days are still told in days, forty as a month. Zero and the largest long give null.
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
    public void Age_is_told_in_its_largest_unit(long seconds, string? text) => Assert.Equal(text, NewsFeed.show_time_Tab_TV(seconds));

    /// <summary>
    /// The number picks a kind by its place in the global kinds followed by the group kinds. An
    /// empty group reads as four dots, an item that isn't found leaves two spaces, and "soon",
    /// which is no number, leaves nothing after the @. Cup_Step has a sprite in kind 1 but none in
    /// kind 5.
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
    public void Each_kind_has_its_own_order_of_fields(int kind, string record, string read)
    {
        using var world = new World();
        using var _ = world.Enter();
        // News can be the player's own through this code or through the group stored below: case 0
        // holds town01 but not "me".
        Player.Code = "me";
        world.Store.Set("code_GRP", "town01");
        var item = NewsKind.GlobalKinds.Concat(NewsKind.GroupKinds(static card => new($"of {card}", ""))).ElementAt(kind).ParseItem(new ServerRecord(record, 0));
        var told = item is MatchNews duel
            ? $"{duel.Left.Name} {duel.Left.Score}:{duel.Right.Score} {duel.Right.Name}"
            : $"{((AcquisitionNews)item).Player.Name} {((AcquisitionNews)item).Player.Group} {((AcquisitionNews)item).Item?.SpriteName} @{item.Time}";
        Assert.Equal(read, told + (item.IsMine ? " mine" : ""));
    }

    [Fact]
    public void What_the_player_buys_reaches_the_news_also_when_the_server_was_away()
    {
        using var game = new TestGameWithTown(group: "town01", prepare: static store => store.Set(("football_team", 0), ("coinNumber", 9000)));
        game.Do(static () => group_mgr.AddUnreportedPurchase("Option", "Bomb"));
        game.OpenStadium().PressButton("btn_kharid_bazikon2");
        game.PressButton("btn_kharid");
        foreach (var button in (string[])["btn_options", "option_17", "btn_kharid"]) game.PressButton(button);
        // Two replies of 503 stand in the way of reports sent from here on, so purchases must be
        // kept and sent again. The last assertion demands that none is left waiting.
        game.ReplaceReply(Endpoints.addKharidEverything, new("", HttpStatusCode.ServiceUnavailable), 2);
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(3);
        game.Store.Set("coinNumber", 8000);
        game.ReopenMainPage(2);
        var helps = game.SendRequest(Endpoints.displayKharidOptionGrpLater)!;
        // [^~]* cannot cross the end of a record, so the player's name and the item must stand in
        // the same one.
        Assert.All((string[])["Bomb", "card17"], name => Assert.Matches($"سارا;[^~]*;{name};", helps));
        Assert.Matches("سارا;[^~]*;bazikon2;BazikonE;", game.SendRequest(Endpoints.displayKharidBazikonLater));
        Assert.Equal("", game.Store.Text("kharid_untold"));
    }

    /// <summary>At any hour of the week, in a town that is new as in one that has been lived in.</summary>
    [Fact]
    public void The_town_looks_lived_in()
    {
        using var game = new TestGameWithTown();
        // Makes 24 looks, three a day for eight days, and so reaches each weekday. The first look
        // is at a new town.
        for (var hours = 0; hours < 8 * 24; hours += 8)
        {
            var battles = ServerRecord.Split(game.SendRequest(Endpoints.displayTopGrpBattle)!, '~');
            Assert.NotEmpty(battles);
            Assert.All(battles, static battle => Assert.True(Enumerable.Range(5, 6).Sum(battle.Int) > 0, battle.RawText));
            game.SkipHours(8);
        }
        var levels = ServerRecord.Split(game.SendRequest(Endpoints.displayUsersLeader)!, '~').Take(12).Select(static row => row.Int(5));
        // Twelve rows cannot hold more than twelve levels, so the lower bound does the work: at
        // least six must differ.
        Assert.InRange(levels.Distinct().Count(), 6, 12);
    }

    /// <summary>
    /// One battle takes 4.4 seconds and two take 4.8, so a further row costs 0.4. One pack takes
    /// 4.9, and nine take 4.9 + 6 * 0.4 = 7.3, because no more than seven rows have room.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 4.4)]
    [InlineData(0, 1, 4.9)]
    [InlineData(2, 9, 4.8 + 7.3)]
    public void A_cycle_takes_time_only_for_rows_that_can_be_read_and_have_room(int battles, int packs, double seconds)
    {
        using var game = new TestGameWithTown();
        // The short record has two fields and must add neither a row nor time. In the case without
        // battles it stands alone in its list, and the cycle still lasts 4.9 seconds.
        string[] feed = [string.Concat(Enumerable.Repeat(BattleRecord, battles)) + "1;short~", "", "", string.Concat(Enumerable.Repeat(PackRecord, packs))];
        game.ReplaceReply(Endpoints.displayTV_Total, new(string.Join('|', feed)));
        foreach (var (kind, answer) in NewsKind.GlobalKinds.Zip(feed)) game.ReplaceReply(kind.Endpoint, new(answer));
        game.ReopenMainPage();
        // Looks 0.1 seconds before the end, when the last row must still stand, and again 0.5
        // seconds after the end.
        game.PressButton("btn_news", (float)seconds - 0.1f);
        Assert.True(game.IsVisible($"news_{(packs > 0 ? Math.Min(packs, 7) : battles)}"));
        game.World.Run(0.6f);
        Assert.False(game.IsVisible("panel_TV"));
    }

    /// <summary>Also after a clock was two weeks ahead.</summary>
    [Fact]
    public void The_icon_blinks_for_what_has_happened_since_the_player_watched()
    {
        using var game = new TestGameWithTown();
        game.ReopenMainPage();
        // The third round watches the news with the clock two weeks ahead, and the fourth sets it
        // back. The time of the last watching then lies in the future, and must not keep the badge
        // away.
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
    public void What_a_clock_that_was_ahead_has_brought_hides_no_news()
    {
        using var game = new TestGameWithTown(group: "town01");
        foreach (var days in (int[])[14, -14])
        {
            game.SkipHours(24 * days);
            // Stripes is bought while the clock is ahead, and Bomb after it went back. Bomb must
            // head the reply all the same, which the ^ in the pattern below demands.
            game.SendRequest(Endpoints.addKharidEverything, ("kharidCategory", "Option"), ("kharid_type", days > 0 ? "Stripes" : "Bomb"));
        }
        Assert.Matches($"^{game.PlayerInTown.Code};[^~]*;Bomb;", game.SendRequest(Endpoints.displayKharidOptionGrpLater));
    }

    [Fact]
    public void The_news_of_a_group_is_its_own_and_does_not_follow_the_player_into_the_next()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.SkipHours(24);
        var button = game.Do(() => game.Page.PlaceInGarden(GardenPosition.Path, tvGroup_mgr.CreateButton(game.Page, static _ => null, static _ => { })));
        game.World.Run(1);
        game.PressButton("btn_news_group", 2);
        Assert.True(game.IsVisible("panel_baziOnline") && game.IsVisible("news_1"));
        // Watching the group's news sets the group's own mark and leaves the one of the global
        // news at 0.
        Assert.Equal(("0", true), (game.Store.Text("last_Seen_TV"), long.Parse(game.Store.Text("last_Seen_TV_Grp")) > 0));

        game.PressButton("panel_TVG/btn_close");
        game.Store.Set("code_GRP", "nowhere");
        // The button isn't made anew for the other group, so switching it off and on must be
        // enough to drop the old news.
        game.Do(() => button.Active = false);
        game.Do(() => button.Active = true);
        game.PressButton("btn_news_group");
        Assert.True(game.IsVisible("Panel_no_news"));
    }

    [Fact]
    public void A_server_that_is_away_is_told_once_and_the_next_press_tries_again()
    {
        using var game = new TestGameWithTown();
        foreach (var endpoint in NewsKind.GlobalKinds.Select(static kind => kind.Endpoint).Append(Endpoints.displayTV_Total))
        {
            game.ReplaceReply(endpoint, new(Status: HttpStatusCode.NotFound), times: 1);
        }
        game.ReopenMainPage();
        game.PressButton("btn_news");
        Assert.False(game.IsVisible("panel_TV") || game.IsVisible("Panel_waite"));
        game.PressButton("panel_check_net/answers/btn_ok");
        Assert.False(game.IsVisible("panel_check_net"));
        game.PressButton("btn_news");
        Assert.True(game.IsVisible("panel_TV"));
    }

    [Fact]
    public void Announcements_come_once_at_the_start_and_run_at_one_speed_after_every_refresh()
    {
        using var game = new TestGameWithTown();
        game.ReplaceReply(Endpoints.displayDeclaration, new("1;A~2;B~"));
        game.ReopenMainPage();
        var banner = game.FindComponent<massageUP_TV>();
        Assert.Equal(new string(' ', 12) + "A    B", banner.MessageHa);
        Assert.Equal(30.4f, banner.time_reset, 0.001f);

        game.Do(() => game.Page.Profile.Read_Option());
        game.World.Run(2);
        Assert.Equal(new string(' ', 12) + "A    B", banner.MessageHa);
        float Way() => game.Do(() => banner.Object.Find("slit/txt_Declaration")!.Position.X);
        Assert.Equal(140, Way(), 5f);
        // After time_reset seconds the text must be back at the same place, give or take 5. If a
        // refresh changed the speed, it would stand elsewhere.
        game.World.Run(banner.time_reset);
        Assert.Equal(140, Way(), 5f);
    }

    [Fact]
    public void Only_who_is_in_no_group_is_advised_to_join_one()
    {
        using var game = new TestGameWithTown();
        var (banner, group) = (game.FindComponent<massageUP_TV>(), game.FindComponent<OwnGroup>());
        bool Advises() => banner.MessageHa.Contains("عضو یک گروه شو", StringComparison.Ordinal);
        Assert.True(Advises());
        game.Do(() => group.Enter("town01", "باغ", GroupRole.Member));
        game.World.Run(1);
        Assert.False(Advises() || banner.MessageHa.Length == 0);
        game.Do(group.Leave);
        game.World.Run(1);
        Assert.True(Advises());
    }
}
