/*
 * Checks how a player's look, a single number, is chosen in the picker, sent to the town and shown
 * on the profile. OpenPickerWithChanges presses its way to an unsaved choice. A test can then bend
 * the next save reply with ChangeReply, which has to happen before btn_save is pressed, and read
 * the key on the page, the open windows and the look in the town. The test for addresses and
 * access codes builds the controller and its transport by hand instead.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

public class LookTests
{
    /// <summary>The picker is open, with another face and another cover chosen.</summary>
    private static TestGameWithTown OpenPickerWithChanges()
    {
        var game = new TestGameWithTown();
        // The order matters, since an option acts on the tab that is open. From 106010 this leads
        // to 102013: the face changes 106 to 102, and the cover changes the last digit to 3.
        foreach (var button in (string[])["btn_avatar_profile", "btn_change_look", "option_2", "coverTab", "option_3"]) game.PressButton(button, 0.5f);
        return game;
    }

    /// <summary>
    /// The town handles the save as usual when truth() runs, and only its reply is changed. So the
    /// look can be stored in the town while the game hears of a failure.
    /// </summary>
    private static void ChangeReply(TestGameWithTown game, Func<Reply, Reply> change) =>
        game.Server.OverrideReply(ServerAddress.LookSavePath, truth => change(truth()), 1);

    private static int LookKeyOnPage(TestGameWithTown game) => game.Page.main_form.SelfAndDescendants().OfType<IdentityView>().Single().RawKey;

    /// <summary>
    /// The false rows go just past the edges: 113 in front where 112 is accepted, 7 in the tens
    /// where 6 is accepted, and 4 at the end where 3 is accepted.
    /// </summary>
    [Theory]
    [InlineData(101000, true)]
    [InlineData(112063, true)]
    [InlineData(100999, false)]
    [InlineData(101070, false)]
    [InlineData(101110, false)]
    [InlineData(101004, false)]
    [InlineData(113000, false)]
    [InlineData(int.MinValue, false)]
    public void An_unknown_key_is_drawn_as_the_default(int key, bool known) =>
        Assert.Equal(known ? key : 106010, IdentityKey.DisplayOrDefault(key).key);

    [Fact]
    public void A_look_is_saved_as_the_server_has_it_and_stays()
    {
        using var game = OpenPickerWithChanges();
        var sent = "";
        game.FindComponent<IdentityProfileController>().SaveRequested.Add(json => sent = json);
        // The reply names another look than the one that was sent, and the page must follow the
        // reply.
        ChangeReply(game, static reply => reply with { Text = reply.Text.Replace("102013", "103013") });
        game.PressButton("btn_save");
        const string Change = """^{"morvIdentityVisualKey":102013,"identityCatalogVersion":1,"identityChangedSlots":5,""";
        // The backslash keeps the quote apart from the three that open the raw string, and the
        // pattern reads the pair as a plain quote.
        Assert.Matches(Change + """\"identityRevision":"1","requestId":"[0-9a-f]{32}"}$""", sent);
        Assert.Equal((103013, false), (LookKeyOnPage(game), game.IsVisible("IdentityPicker")));

        // What is unchanged is not sent.
        sent = "";
        game.PressButton("btn_change_look");
        game.PressButton("btn_save");
        Assert.Equal(("", false), (sent, game.IsVisible("IdentityPicker")));
        game.ReopenMainPage();
        Assert.Equal(103013, LookKeyOnPage(game));
    }

    [Theory]
    [InlineData(103021, true)]
    [InlineData(203021, false)]
    public void A_new_install_learns_the_saved_look_and_offers_to_change_it_if_it_knows_it(int key, bool known)
    {
        using var game = new TestGameWithTown(name: null);
        game.PlayerInTown.Look = key;
        game.PlayerInTown.LookRevision = 5;
        game.PressButton("btn_avatar_profile");
        Assert.Equal(key, LookKeyOnPage(game));
        game.ReopenMainPage();
        game.PressButton("btn_avatar_profile");
        // The unknown 203021 stays on the page as it is, but no change is offered for it.
        Assert.Equal((key, known), (LookKeyOnPage(game), game.IsVisible("btn_change_look")));
    }

    [Fact]
    public void Where_nobody_saves_a_look_none_is_offered()
    {
        using var page = new MainScene.MainPage(new Store());
        page.PressButton("btn_avatar_profile");
        Assert.Equal((true, false), (page.IsVisible("panel_profileKarbar"), page.IsVisible("btn_change_look")));
    }

    [Theory]
    [InlineData("refused", 1)]
    [InlineData("late", 16)]
    [InlineData("foreign", 21)]
    public void A_save_without_its_own_yes_fails_and_the_server_is_asked_what_it_has(string fault, float seconds)
    {
        using var game = OpenPickerWithChanges();
        ChangeReply(game, reply => fault switch
        {
            "refused" => reply with { Text = reply.Text.Replace("true", "false") },
            "late" => reply with { Delay = TimeSpan.FromSeconds(30) },
            _ => reply with { Text = reply.Text.Replace("\"requestId\":\"", "\"requestId\":\"x") },
        });
        game.PressButton("btn_save", 0);
        // Cancel doesn't close the picker while the save is under way. In the "late" case this
        // looks at 14 seconds, and the error must be there at 16, long before the reply.
        game.PressButton("btn_cancel", seconds - 2);
        Assert.Equal((106010, true, false), (LookKeyOnPage(game), game.IsVisible("IdentityPicker"), game.IsVisible("errorLabel")));

        game.World.Run(2);
        // The town did store 102013, so asking it brings that look along with the error. The cover
        // tab is still open, so option_1 then changes the last digit and gives 102011.
        Assert.Equal((102013, true), (LookKeyOnPage(game), game.IsVisible("errorLabel")));
        game.PressButton("option_1");
        game.PressButton("btn_save");
        Assert.Equal((102011, 102011), (LookKeyOnPage(game), game.PlayerInTown.Look));
    }

    /// <summary>There the player still has the first look, while the device has saved some in its own town.</summary>
    [Fact]
    public void In_another_town_the_first_change_is_saved_too()
    {
        using var game = new TestGameWithTown(prepare: static store =>
        {
            store.Set("morvIdentityVisualKey", 103021);
            store.Set("identityRevision", "4");
        });
        foreach (var button in (string[])["btn_avatar_profile", "btn_change_look", "option_2", "btn_save"]) game.PressButton(button, 0.5f);
        // The new face is put on the device's 103021, which gives 102021, and the town takes it.
        Assert.Equal((102021, 102021, false), (LookKeyOnPage(game), game.PlayerInTown.Look, game.IsVisible("IdentityPicker")));
    }

    [Theory]
    [InlineData("http://town.invalid/identity", "")]
    [InlineData("https://town.invalid/identity", "a guess")]
    public void Nothing_is_saved_over_plain_http_or_with_a_wrong_access_code(string address, string heard)
    {
        using var game = new TestGameWithTown();
        var (token, refused) = ("", false);
        // The headers of all requests are joined, so an empty string at the end proves that none
        // carried the code.
        game.Server.RequestReceived += asked => token += asked.Headers.GetValueOrDefault("access_token");
        game.Do(() =>
        {
            var profile = game.Page.Add(new IdentityProfileController(static _ => { }));
            game.Page.Add(new IdentityHttpTransport(profile, address,
                () => new() { ["code_user"] = game.PlayerInTown.Code, ["access_token"] = "a guess" }));
            profile.BindProfile(game.PlayerInTown.Code, 106010, isSelf: true, "1");
            profile.onReloadRequired.Add(_ => refused = true);
            profile.RequestSave(101000);
        });
        game.World.Run(1);
        Assert.Equal((heard, true, 106010), (token, refused, game.PlayerInTown.Look));
    }
}
