/*
 * Checks the places where the game meets the platform around it: web links, the rating button,
 * reminders, analytics and a switch set by the server. Settings are appended in memory and
 * services are replaced while the world is being prepared, so they are in place when the page
 * starts. The results are then read from the simulated platform, the storage, the logged errors or
 * a recording service.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.MainScene;

public class PlatformIntegrationTests
{
    private const string AppStoreUrl = "https://example.org/game";

    /// <summary>
    /// Writes each call down as one text, so that a single joined string can check the number, the
    /// order and the arguments of the calls.
    /// </summary>
    private sealed class AnalyticsRecorder : IAnalytics
    {
        public List<string> RecordedCalls { get; } = [];

        public void Start(string appId, string storeName) => RecordedCalls.Add($"{appId} {storeName}");

        /// <summary>
        /// Of the attributes only Market is recorded. An event without it would throw here.
        /// </summary>
        public void SendEvent(string eventToken, IReadOnlyDictionary<string, string> attributes) => RecordedCalls.Add($"{eventToken} {attributes["Market"]}");
    }

    private sealed class FailingAnalytics : IAnalytics
    {
        /// <summary>
        /// The message is what the test looks for in the log, to be sure that this very failure was
        /// reported.
        /// </summary>
        public void Start(string appId, string storeName) => throw new InvalidOperationException("no such app");
    }

    [Theory]
    [InlineData(AppStoreUrl, true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("", false)]
    public void Only_web_links_are_opened_in_the_browser(string url, bool shouldOpen)
    {
        using var page = new MainPage();
        Assert.Equal(shouldOpen, page.RunInWorld(() => WebLinks.Open(url)));
        // A refused link must leave the platform untouched and also log an error, so both are
        // compared with the same flag.
        Assert.Equal((shouldOpen ? url : "", !shouldOpen), (page.World.Platform.LastOpenedLink, page.LoggedErrors.Any()));
    }

    /// <summary>
    /// The button needs both conditions. The first row has no store address, the second is already
    /// rated, and only the third shows the button.
    /// </summary>
    [Theory]
    [InlineData("", 0, false)]
    [InlineData(AppStoreUrl, 1, false)]
    [InlineData(AppStoreUrl, 0, true)]
    public void The_exit_window_asks_for_a_rating_only_if_a_store_is_set_and_the_game_is_not_rated_yet(string storeUrl, int storedRatedFlag, bool shouldAsk)
    {
        using var page = new MainPage(
            configureWorld: world => world.Assets.AppendLineInMemory("settings/Links", "Store = " + storeUrl), prepareStorage: newStorage =>
        {
            newStorage.Set("akharinMarhale", 12);
            newStorage.Set("Rated", storedRatedFlag);
        });
        page.RunInWorld(page.Navigation.Exit_panel);
        Assert.Equal((true, shouldAsk), (page.IsVisible("Panel_exit"), page.IsVisible("btn_rate")));
        // Without the button there is nothing more to press in the first two rows.
        if (!shouldAsk) return;
        page.PressButton("btn_rate");
        // Rating from the exit window still leaves the game: the link is opened and the quit is
        // requested by the same press.
        Assert.Equal((AppStoreUrl, true), (page.World.Platform.LastOpenedLink, page.World.Platform.IsQuitRequested));
        Assert.Equal((1, "false"), (page.Storage.GetInt("Rated"), page.Storage.GetText("like_in_baaazar_show")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_due_reminder_is_shown_once_and_only_if_reminders_are_switched_on(bool areRemindersOn)
    {
        // Text that cannot be read as reminders must not stop new ones from being scheduled.
        using var page = new MainPage(prepareStorage: static storage => storage.Set("reminders", "damaged"));
        page.RunInWorld(() =>
        {
            Reminders.AreRemindersOn = areRemindersOn;
            Reminders.Schedule("title", "chest", "early", 10);
            Reminders.Schedule("title", "chest", "late", 3600);
        });
        // The flash time must belong to the later reminder: 3600 seconds are 60 minutes, so it
        // lies beyond 59, while the early one is due after 10 seconds. With reminders off the time
        // is null, and comparing null gives false.
        Assert.Equal(areRemindersOn, page.World.Platform.AppWindowFlashTime > page.World.Clock.LocalTime.AddMinutes(59));
        Assert.Null(page.RunInWorld(Reminders.TakeDueReminder));
        page.World.Clock.ShiftWallClock(TimeSpan.FromHours(2));
        // After two hours both reminders are due, but only the later message is returned.
        Assert.Equal(areRemindersOn ? "late" : null, page.RunInWorld(Reminders.TakeDueReminder)?.Message);
        // Switching reminders on now shows that nothing was kept in secret: neither the early
        // message nor one scheduled while they were off turns up.
        page.RunInWorld(() => Reminders.AreRemindersOn = true);
        Assert.Null(page.RunInWorld(Reminders.TakeDueReminder));
        Assert.Null(page.World.Platform.AppWindowFlashTime);
    }

    /// <summary>
    /// The calls are joined with a bar: first the start with the app id, then the start event. An
    /// empty app id prevents both, even though an event is configured.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("game", "game bazaar|begun Cafebaazar")]
    public void Analytics_receives_one_start_event_and_none_without_an_app_id(string appId, string expectedCalls)
    {
        var recorder = new AnalyticsRecorder();
        using var page = new MainPage(configureWorld: world =>
        {
            world.Assets.AppendLineInMemory("settings/Analytics", $"StartEvent = begun\nAppId = {appId}");
            Analytics.AnalyticsService = recorder;
        });
        Assert.Equal(expectedCalls, string.Join('|', recorder.RecordedCalls));
    }

    [Fact]
    public void The_game_starts_even_if_the_analytics_service_fails()
    {
        using var page = new MainPage(configureWorld: static world =>
        {
            world.Assets.AppendLineInMemory("settings/Analytics", "AppId = game");
            Analytics.AnalyticsService = new FailingAnalytics();
        });
        // The exception ends as exactly one logged error, and the page still comes up with its
        // start button.
        Assert.Contains("no such app", Assert.Single(page.LoggedErrors));
        Assert.True(page.IsVisible("btnStart"));
    }

    [Fact]
    public void Rating_the_game_from_the_options_tab_is_remembered()
    {
        using var page = new MainPage(configureWorld: static world => world.Assets.AppendLineInMemory("settings/Links", "Store = " + AppStoreUrl));
        page.PressButton("tab_options");
        page.PressButton("Like");
        Assert.Equal((AppStoreUrl, 1), (page.World.Platform.LastOpenedLink, page.Storage.GetInt("Rated")));
    }

    [Fact]
    public void The_social_media_icon_appears_after_the_server_has_enabled_it()
    {
        // The link goes into the settings from the storage callback, through the current world. It
        // is there from the start, so the missing icon below is due to the server's switch alone.
        using var game = new TestGameWithLocalServer(
            prepareStorage: static _ => World.Current.Assets.AppendLineInMemory("settings/Links", "SocialPage = https://example.org"));
        Assert.False(game.IsVisible("icon_instagram"));
        game.ServerState.GetService<PlayerSyncService>().Settings.instaBtnStatus = 1;
        // Fetches the changed setting. The test then allows a second for the response and opens
        // the page again before it expects the icon.
        game.RunInWorld(game.ServerClient.start_displayGameProperties);
        game.World.RunForSeconds(1);
        game.ReopenMainPage();
        Assert.True(game.IsVisible("icon_instagram"));
    }
}
