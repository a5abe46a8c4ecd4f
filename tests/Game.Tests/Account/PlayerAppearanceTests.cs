/*
 * Tests how a player's appearance is selected, saved on the server and displayed on the profile
 * page. The appearance is a single number, and the picker changes the parts of it that stand for
 * the face and the background. Tests press buttons in a game with a local server, let its clock
 * run and compare the displayed id with the one on the server. To simulate a faulty server, a test
 * modifies the next save response before it presses btn_save.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

public class PlayerAppearanceTests
{
    /// <summary>Opens the window in which players change their appearance. Selects another face and another background without saving the change.</summary>
    private static TestGameWithLocalServer OpenAppearancePickerWithChanges()
    {
        var game = new TestGameWithLocalServer();
        // option_2 selects a face because the background tab isn't open yet, and option_3 selects
        // a background after coverTab was pressed. The selection is then 102013, while the page
        // still displays 106010.
        foreach (var button in (string[])["btn_avatar_profile", "btn_change_look", "option_2", "coverTab", "option_3"]) game.PressButton(button, 0.5f);
        return game;
    }

    /// <summary>
    /// createResponse() lets the server process the request before the response is modified. The 1
    /// limits this to a single response, so the next save gets a normal one.
    /// </summary>
    private static void ModifyAppearanceSaveResponse(TestGameWithLocalServer game, Func<ServerResponse, ServerResponse> modify) =>
        game.Server.OverrideResponse(ServerAddress.PlayerAppearanceUploadPath, createResponse => modify(createResponse()), 1);

    /// <summary>
    /// Returns the id without replacing an unsupported one by the default. Single throws if the
    /// page has no IdentityView or more than one.
    /// </summary>
    private static int ReadDisplayedAppearanceId(TestGameWithLocalServer game) =>
        game.Page.main_form.GetSelfAndDescendants().OfType<IdentityView>().Single().RawKey;

    /// <summary>
    /// Each part of the id has its own range. 112063 is accepted, but 113000, 101070 and 101004
    /// each have one part that is too high and are displayed as 106010.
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
    public void An_unknown_appearance_id_is_displayed_as_the_default_appearance(int appearanceId, bool isKnown) =>
        Assert.Equal(isKnown ? appearanceId : 106010, IdentityKey.DisplayOrDefault(appearanceId).key);

    [Fact]
    public void The_game_displays_the_appearance_that_the_server_returned_after_saving()
    {
        using var game = OpenAppearancePickerWithChanges();
        var requestJson = "";
        game.FindComponent<IdentityProfileController>().SaveRequested.Add(json => requestJson = json);
        // The server answers with 103013 although 102013 was requested. This shows whether the
        // game uses the response or its own selection.
        ModifyAppearanceSaveResponse(game, static response => response with { Text = response.Text.Replace("102013", "103013") });
        game.PressButton("btn_save");
        const string ExpectedRequestStart = """^{"morvIdentityVisualKey":102013,"identityCatalogVersion":1,"identityChangedSlots":5,""";
        Assert.Matches(ExpectedRequestStart + """\"identityRevision":"1","requestId":"[0-9a-f]{32}"}$""", requestJson);
        Assert.Equal((103013, false), (ReadDisplayedAppearanceId(game), game.IsVisible("IdentityPicker")));

        // If the player saves without a change, the window closes and no request is sent.
        requestJson = "";
        game.PressButton("btn_change_look");
        game.PressButton("btn_save");
        Assert.Equal(("", false), (requestJson, game.IsVisible("IdentityPicker")));
        // Reopening the page shows that the id from the response was stored and not just displayed
        // once.
        game.ReopenMainPage();
        Assert.Equal(103013, ReadDisplayedAppearanceId(game));
    }

    [Theory]
    [InlineData(103021, true)]
    [InlineData(203021, false)]
    public void A_new_installation_shows_the_saved_appearance_but_can_edit_it_only_if_it_is_supported(int appearanceId, bool isSupported)
    {
        using var game = new TestGameWithLocalServer(playerName: null);
        game.PlayerOnServer.Look = appearanceId;
        game.PlayerOnServer.LookRevision = 5;
        game.PressButton("btn_avatar_profile");
        Assert.Equal(appearanceId, ReadDisplayedAppearanceId(game));
        game.ReopenMainPage();
        game.PressButton("btn_avatar_profile");
        // An unsupported id isn't replaced by the default. The button is hidden instead, so the
        // player can't edit an appearance that this game doesn't know.
        Assert.Equal((appearanceId, isSupported), (ReadDisplayedAppearanceId(game), game.IsVisible("btn_change_look")));
    }

    [Fact]
    public void Without_a_server_the_profile_has_no_button_to_change_the_appearance()
    {
        // This page gets a storage but no server connection. The profile panel must open all the
        // same.
        using var page = new MainScene.MainPage(new KeyValueStorage());
        page.PressButton("btn_avatar_profile");
        Assert.Equal((true, false), (page.IsVisible("panel_profileKarbar"), page.IsVisible("btn_change_look")));
    }

    /// <summary>
    /// The number is the time in seconds by which the error must be visible. A response with a
    /// different request id doesn't count as an answer to this save, so in the "foreign" case there
    /// is no error at 19 seconds, but there is one at 21.
    /// </summary>
    [Theory]
    [InlineData("refused", 1)]
    [InlineData("late", 16)]
    [InlineData("foreign", 21)]
    public void If_saving_the_appearance_is_not_confirmed_an_error_appears_and_it_is_reloaded(string errorType, float secondsUntilError)
    {
        using var game = OpenAppearancePickerWithChanges();
        ModifyAppearanceSaveResponse(game, response => errorType switch
        {
            "refused" => response with { Text = response.Text.Replace("true", "false") },
            "late" => response with { Delay = TimeSpan.FromSeconds(30) },
            _ => response with { Text = response.Text.Replace("\"requestId\":\"", "\"requestId\":\"x") },
        });
        game.PressButton("btn_save", 0);
        // The player can't cancel while the save is pending, so the picker stays open. The new
        // appearance isn't displayed before it is confirmed.
        game.PressButton("btn_cancel", secondsUntilError - 2);
        Assert.Equal((106010, true, false), (ReadDisplayedAppearanceId(game), game.IsVisible("IdentityPicker"), game.IsVisible("errorLabel")));

        game.World.RunForSeconds(2);
        // The server had stored 102013 before its response was modified, so reloading displays it
        // despite the error. The next save isn't modified and succeeds.
        Assert.Equal((102013, true), (ReadDisplayedAppearanceId(game), game.IsVisible("errorLabel")));
        game.PressButton("option_1");
        game.PressButton("btn_save");
        Assert.Equal((102011, 102011), (ReadDisplayedAppearanceId(game), game.PlayerOnServer.Look));
    }

    /// <summary>The device has stored revision 4 of the player's appearance from another server. This server has only an older revision.</summary>
    [Fact]
    public void An_appearance_change_is_saved_even_if_the_server_has_an_older_revision_than_the_device()
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage =>
        {
            storage.Set("morvIdentityVisualKey", 103021);
            storage.Set("identityRevision", "4");
        });
        foreach (var button in (string[])["btn_avatar_profile", "btn_change_look", "option_2", "btn_save"]) game.PressButton(button, 0.5f);
        // Selecting the second face changes 103021 to 102021. The picker therefore started from
        // the appearance stored on the device and not from the default 106010.
        Assert.Equal((102021, 102021, false), (ReadDisplayedAppearanceId(game), game.PlayerOnServer.Look, game.IsVisible("IdentityPicker")));
    }

    [Theory]
    [InlineData("http://town.invalid/identity", "")]
    [InlineData("https://town.invalid/identity", "a guess")]
    public void The_appearance_is_not_saved_over_plain_HTTP_or_with_a_wrong_access_code(string serverAddress, string expectedSentToken)
    {
        using var game = new TestGameWithLocalServer();
        var (sentToken, isRefused) = ("", false);
        // A missing header adds nothing to the string. Over plain HTTP it must stay empty, while
        // over HTTPS the wrong code is sent once and the server rejects it.
        game.Server.RequestReceived += request => sentToken += request.Headers.GetValueOrDefault("access_token");
        game.RunInWorld(() =>
        {
            var profile = game.Page.Add(new IdentityProfileController(static _ => { }));
            game.Page.Add(new IdentityHttpTransport(profile, serverAddress,
                () => new() { ["code_user"] = game.PlayerOnServer.Code, ["access_token"] = "a guess" }));
            profile.BindProfile(game.PlayerOnServer.Code, 106010, isSelf: true, "1");
            // The handler is added before RequestSave, because a refusal that comes immediately
            // would otherwise be missed.
            profile.onReloadRequired.Add(_ => isRefused = true);
            profile.RequestSave(101000);
        });
        game.World.RunForSeconds(1);
        Assert.Equal((expectedSentToken, true, 106010), (sentToken, isRefused, game.PlayerOnServer.Look));
    }
}
