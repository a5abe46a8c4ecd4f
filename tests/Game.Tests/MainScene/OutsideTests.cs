using Tarnvik.Server;

namespace Tarnvik.Game.Tests.MainScene;

/// <summary>What leaves the game: links, ratings, reminders and statistics.</summary>
public class OutsideTests
{
    private const string Address = "https://example.org/game";

    private sealed class Counting : IAnalytics
    {
        public List<string> Heard { get; } = [];

        public void Start(string appId, string storeName) => Heard.Add($"{appId} {storeName}");

        public void SendEvent(string token, IReadOnlyDictionary<string, string> attributes) => Heard.Add($"{token} {attributes["Market"]}");
    }

    private sealed class Failing : IAnalytics
    {
        public void Start(string appId, string storeName) => throw new InvalidOperationException("no such app");
    }

    [Theory]
    [InlineData(Address, true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_handed_to_the_machine(string address, bool opens)
    {
        using var page = new MainPage();
        Assert.Equal(opens, page.Do(() => Links.Open(address)));
        Assert.Equal((opens ? address : "", !opens), (page.World.Platform.LastLink, page.Errors.Any()));
    }

    [Theory]
    [InlineData("", 0, false)]
    [InlineData(Address, 1, false)]
    [InlineData(Address, 0, true)]
    public void The_way_out_asks_for_a_rating_only_where_there_is_a_store_and_until_it_is_given(string store, int rated, bool asks)
    {
        using var page = new MainPage(connect: world => world.Assets.Append("settings/Links", "Store = " + store), prepare: made =>
        {
            made.Set("akharinMarhale", 12);
            made.Set("Rated", rated);
        });
        page.Do(page.Hub.Exit_panel);
        Assert.Equal((true, asks), (page.Shows("Panel_exit"), page.Shows("btn_rate")));
        if (!asks) return;
        page.Press("btn_rate");
        Assert.Equal((Address, true), (page.World.Platform.LastLink, page.World.Platform.WantsQuit));
        Assert.Equal((1, "false"), (page.Store.Int("Rated"), page.Store.Text("like_in_baaazar_show")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_reminder_is_told_once_when_it_is_due_unless_they_are_off(bool isOn)
    {
        using var page = new MainPage(prepare: static store => store.Set("reminders", "damaged"));
        page.Do(() =>
        {
            Reminders.IsOn = isOn;
            Reminders.Schedule("title", "chest", "early", 10);
            Reminders.Schedule("title", "chest", "late", 3600);
        });
        Assert.Equal(isOn, page.World.Platform.Alarm > page.World.Clock.LocalNow.AddMinutes(59));
        Assert.Null(page.Do(Reminders.TakeDue));
        page.World.Clock.Turn(TimeSpan.FromHours(2));
        Assert.Equal(isOn ? "late" : null, page.Do(Reminders.TakeDue)?.Message);
        page.Do(() => Reminders.IsOn = true);
        Assert.Null(page.Do(Reminders.TakeDue));
        Assert.Null(page.World.Platform.Alarm);
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("game", "game bazaar|begun Cafebaazar")]
    public void A_service_hears_of_one_start_and_without_an_app_id_of_none(string appId, string heard)
    {
        var service = new Counting();
        using var page = new MainPage(connect: world =>
        {
            world.Assets.Append("settings/Analytics", $"StartEvent = begun\nAppId = {appId}");
            Analytics.Service = service;
        });
        Assert.Equal(heard, string.Join('|', service.Heard));
    }

    [Fact]
    public void A_service_that_fails_keeps_nobody_from_the_game()
    {
        using var page = new MainPage(connect: static world =>
        {
            world.Assets.Append("settings/Analytics", "AppId = game");
            Analytics.Service = new Failing();
        });
        Assert.Contains("no such app", Assert.Single(page.Errors));
        Assert.True(page.Shows("btnStart"));
    }

    [Fact]
    public void Who_has_rated_from_the_options_is_not_asked_again()
    {
        using var page = new MainPage(connect: static world => world.Assets.Append("settings/Links", "Store = " + Address));
        page.Press("tab_options");
        page.Press("Like");
        Assert.Equal((Address, 1), (page.World.Platform.LastLink, page.Store.Int("Rated")));
    }

    [Fact]
    public void The_social_page_has_its_icon_from_the_server_s_word_on()
    {
        using var game = new TownGame(prepare: static _ => World.Current.Assets.Append("settings/Links", "SocialPage = https://example.org"));
        Assert.False(game.Shows("icon_instagram"));
        game.Town.Office<RegistryOffice>().Settings.instaBtnStatus = 1;
        game.Do(game.Client.start_displayGameProperties);
        game.World.Run(1);
        game.Return();
        Assert.True(game.Shows("icon_instagram"));
    }
}
