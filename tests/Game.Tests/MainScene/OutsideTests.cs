/*
 * Checks what the game passes to the platform and to outside services. The tests build a MainPage,
 * act on it through page.Do or button presses, and read the outcome from World.Platform, the store
 * or the page's errors. Settings are appended in the connect callback and saved values set in
 * prepare, so both are in place when the page starts. The analytics tests put their own IAnalytics
 * into Analytics.Service, and the test of the social page runs against a town server whose
 * settings it changes.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.MainScene;

/// <summary>What leaves the game: links, ratings, reminders and statistics.</summary>
public class OutsideTests
{
    private const string GameAddress = "https://example.org/game";

    /// <summary>
    /// Turns each call into one line of text, so a test can compare order and count in a single
    /// string. An event without a Market attribute would throw at the indexer.
    /// </summary>
    private sealed class AnalyticsRecorder : IAnalytics
    {
        public List<string> Calls { get; } = [];

        public void Start(string appId, string storeName) => Calls.Add($"{appId} {storeName}");

        public void SendEvent(string token, IReadOnlyDictionary<string, string> attributes) => Calls.Add($"{token} {attributes["Market"]}");
    }

    /// <summary>
    /// Only Start is written here; SendEvent falls back on the interface's default body.
    /// </summary>
    private sealed class FailingAnalytics : IAnalytics
    {
        public void Start(string appId, string storeName) => throw new InvalidOperationException("no such app");
    }

    [Theory]
    [InlineData(GameAddress, true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_handed_to_the_machine(string address, bool opens)
    {
        using var page = new MainPage();
        Assert.Equal(opens, page.Do(() => Links.Open(address)));
        // A refused address must leave no link on the platform and must also be reported as an
        // error; an accepted one must report none.
        Assert.Equal((opens ? address : "", !opens), (page.World.Platform.LastLink, page.Errors.Any()));
    }

    /// <summary>
    /// The rows are no store, a store already rated, and a store not yet rated. Only the last may
    /// ask.
    /// </summary>
    [Theory]
    [InlineData("", 0, false)]
    [InlineData(GameAddress, 1, false)]
    [InlineData(GameAddress, 0, true)]
    public void The_way_out_asks_for_a_rating_only_where_there_is_a_store_and_until_it_is_given(string store, int rated, bool asks)
    {
        using var page = new MainPage(connect: world => world.Assets.AppendTextLine("settings/Links", "Store = " + store), prepare: made =>
        {
            made.Set("akharinMarhale", 12);
            made.Set("Rated", rated);
        });
        page.Do(page.Hub.Exit_panel);
        // The exit panel opens in all the rows; only its rating button depends on them.
        Assert.Equal((true, asks), (page.IsVisible("Panel_exit"), page.IsVisible("btn_rate")));
        if (!asks) return;
        page.PressButton("btn_rate");
        // One press opens the store, asks to quit and records the rating, which is what stops the
        // next request.
        Assert.Equal((GameAddress, true), (page.World.Platform.LastLink, page.World.Platform.WantsQuit));
        Assert.Equal((1, "false"), (page.Store.Int("Rated"), page.Store.Text("like_in_baaazar_show")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_reminder_is_told_once_when_it_is_due_unless_they_are_off(bool isOn)
    {
        // The saved reminders start out unreadable, and scheduling must work all the same.
        using var page = new MainPage(prepare: static store => store.Set("reminders", "damaged"));
        page.Do(() =>
        {
            Reminders.IsOn = isOn;
            Reminders.Schedule("title", "chest", "early", 10);
            Reminders.Schedule("title", "chest", "late", 3600);
        });
        // When reminders are off ReminderTime is null, and a comparison with null is false. When
        // on, the time must lie beyond 59 minutes, so it belongs to the reminder at 3600 seconds
        // and not to the one at 10.
        Assert.Equal(isOn, page.World.Platform.ReminderTime > page.World.Clock.LocalNow.AddMinutes(59));
        Assert.Null(page.Do(Reminders.TakeDue));
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(2));
        // After two hours both reminders are due, but one call hands out the later message and the
        // next gives null, so the early one is not told afterwards.
        Assert.Equal(isOn ? "late" : null, page.Do(Reminders.TakeDue)?.Message);
        // Switching reminders on afterwards must not bring back what was scheduled while they were
        // off.
        page.Do(() => Reminders.IsOn = true);
        Assert.Null(page.Do(Reminders.TakeDue));
        Assert.Null(page.World.Platform.ReminderTime);
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("game", "game bazaar|begun Cafebaazar")]
    public void A_service_hears_of_one_start_and_without_an_app_id_of_none(string appId, string heard)
    {
        var service = new AnalyticsRecorder();
        using var page = new MainPage(connect: world =>
        {
            world.Assets.AppendTextLine("settings/Analytics", $"StartEvent = begun\nAppId = {appId}");
            Analytics.Service = service;
        });
        Assert.Equal(heard, string.Join('|', service.Calls));
    }

    [Fact]
    public void A_service_that_fails_keeps_nobody_from_the_game()
    {
        using var page = new MainPage(connect: static world =>
        {
            world.Assets.AppendTextLine("settings/Analytics", "AppId = game");
            Analytics.Service = new FailingAnalytics();
        });
        // The exception from Start ends up as the page's single error, and the start button below
        // still appears.
        Assert.Contains("no such app", Assert.Single(page.Errors));
        Assert.True(page.IsVisible("btnStart"));
    }

    [Fact]
    public void Who_has_rated_from_the_options_is_not_asked_again()
    {
        using var page = new MainPage(connect: static world => world.Assets.AppendTextLine("settings/Links", "Store = " + GameAddress));
        page.PressButton("tab_options");
        page.PressButton("Like");
        // This is the same Rated value that keeps the exit panel from asking.
        Assert.Equal((GameAddress, 1), (page.World.Platform.LastLink, page.Store.Int("Rated")));
    }

    [Fact]
    public void The_social_page_has_its_icon_from_the_server_s_word_on()
    {
        // The callback ignores its store and writes through World.Current, so it relies on a world
        // being entered when prepare runs.
        using var game = new TestGameWithTown(prepare: static _ => World.Current.Assets.AppendTextLine("settings/Links", "SocialPage = https://example.org"));
        Assert.False(game.IsVisible("icon_instagram"));
        // The server's setting changes after the first page was built. The client must fetch it,
        // get a second for the answer, and build the page anew before the icon can show.
        game.Town.Service<RegistrationService>().Settings.instaBtnStatus = 1;
        game.Do(game.Client.start_displayGameProperties);
        game.World.Run(1);
        game.ReopenMainPage();
        Assert.True(game.IsVisible("icon_instagram"));
    }
}
