/*
 * Tests the profile window, for other players and for the player's own, with a simulated server
 * whose responses are replaced where a test needs certain records. Profiles of others are opened
 * through OpenPlayerProfile, which sets one honors response and waits for it, while the own
 * profile is opened with its button. Simulated time has to run after each request, or the labels
 * would be read before the response is there.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class PlayerProfileTests
{
    private static readonly PlayerInfo firstPlayer = new("bot0001", "آوا", Player.NoGroupPlaceholder, 50), secondPlayer = new("bot0002", "نیما", "زاگرس", 70);

    [Fact]
    public void Challenge_progress_is_shown_as_badges_without_leftovers_of_the_previous_profile()
    {
        using var game = new TestGameWithLocalServer();
        (string Season, int Step, string Badge, int StairCount)[] cases =
        [
            ("ch_big2", 11, "neshn_winner", 10), ("ch_big2", 0, "sherakNakarde", 0), ("ch_big2", 6, "neshn_16", 6), ("ch_big2", 7, "neshn_79", 7),
            ("ch_big2", 10, "neshn_10", 10), ("ch_big2", 15, "neshn_all", 0), ("ch_big3", 15, "neshn_winner", 10), ("ch_big4", 21, "neshn_all", 0),
        ];
        // One game is used for all cases, and their order matters: ten stairs are followed by
        // none, twice. The meaning of a step depends on the season, as 15 is neshn_all in ch_big2
        // but neshn_winner in ch_big3.
        foreach (var (season, step, badge, expectedStairs) in cases)
        {
            OpenPlayerProfile(game, firstPlayer, $"{season};{step}~");
            Assert.True(game.IsVisible($"{season}/{badge}"), $"{season};{step}");
            // Counts stairs in all scenes, so those left active by another season's badge would
            // also make the number wrong.
            Assert.Equal(expectedStairs,
                game.RunInWorld(() => game.World.Scenes.GetAllObjects()
                    .Count(sceneObject => sceneObject is { Name: "pelekan_step", IsActiveInHierarchy: true })));
        }
    }

    [Fact]
    public void A_profile_shows_the_number_of_each_trophy_and_ignores_unreadable_records()
    {
        using var game = new TestGameWithLocalServer();
        // setare2 has a count that is no number, and setare3 has none. The last record has the
        // count 9 but no closing ~, and its trophy is expected to be off. None of them may disturb
        // the readable records between them.
        OpenPlayerProfile(game, firstPlayer, "setare1;2~setare2;x~unknown;x~setare3~cup_marhaleCup_12;3~Chalesh_Friday1;9");
        Assert.Equal(("2", "3"), (game.GetLabelText("setare1/num_txt"), game.GetLabelText("cup_marhaleCup_12/plate/num_txt")));
        Assert.True(game.IsVisible("setare2/place/off") && game.IsVisible("Chalesh_Friday1/off") && game.IsVisible("cup_marhaleCup_12/on"));
        Assert.False(game.IsVisible("code_pelvari_user"));
    }

    [Fact]
    public void A_late_response_for_one_player_is_not_shown_in_another_players_profile()
    {
        using var game = new TestGameWithLocalServer();
        // Only the first request gets the slow response. It arrives after 3 seconds, when the
        // second profile has been open for about 2, and the wait of 4 seconds below makes sure
        // that it has come.
        game.ReplaceResponse(Endpoints.displayHonor, new ServerResponse("setare1;7~") { Delay = TimeSpan.FromSeconds(3) }, requestCount: 1);
        game.RunInWorld(() => game.FindComponent<PlayerProfileUi>().Open(firstPlayer));
        game.World.RunForSeconds(1);
        OpenPlayerProfile(game, secondPlayer, "setare1;1~");
        game.World.RunForSeconds(4);
        Assert.Equal(("نیما", "1"), (game.GetLabelText("txt_UserName_in_profile"), game.GetLabelText("setare1/num_txt")));
    }

    [Fact]
    public void The_players_access_code_is_requested_at_most_once_a_minute_and_never_logged()
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage => storage.Set("code_support", "PV1"));
        // Moves the clock to the start of a minute, for example by 15 seconds at second 45.
        // Otherwise a new minute could begin between the two openings and allow a second request.
        game.World.Clock.ShiftWallClock(TimeSpan.FromSeconds(60 - game.World.Clock.LocalTime.Second));
        // The own record stands between two others, so taking the first or the last one would give
        // the wrong code.
        game.ReplaceResponse(Endpoints.displayProfile, new($"other;PV1~{game.PlayerOnServer.Code};PV42~other;PV3~"));
        for (var opening = 0; opening < 2; opening++) game.PressButton("btn_avatar_profile");
        Assert.Single(game.GetReceivedRequests(Endpoints.displayProfile));
        Assert.Equal(("PV42", "PV42"), (game.Storage.GetText("code_support"), game.GetLabelText("txt_pelvariCode")));
        Assert.DoesNotContain(game.World.Log.Lines, static line => $"{line}".Contains("PV42", StringComparison.Ordinal));

        game.SkipHours(1 / 60.0);
        game.PressButton("btn_avatar_profile");
        Assert.Equal(2, game.GetReceivedRequests(Endpoints.displayProfile).Length);
    }

    [Fact]
    public void Won_trophies_appear_in_the_players_profile_and_daily_ones_also_in_the_news()
    {
        using var game = new TestGameWithLocalServer();
        // Rank and name together form the trophy's key: "setare" with rank 2 is counted as
        // setare2.
        foreach (var (name, rank) in new[] { ("setare", 2), ("Chalesh_Monday", 1) })
        {
            game.RunInWorld(() => game.ServerClient.start_Post_CreateTurChaleshResult(new ContestResult(name, rank, 24, -1, 100, 0)));
            game.World.RunForSeconds(2);
        }
        game.PressButton("btn_avatar_profile");
        Assert.Equal(("1", "1"), (game.GetLabelText("setare2/num_txt"), game.GetLabelText("Chalesh_Monday1/plate/num_txt")));
        var news = game.SendRequest(Endpoints.displayHonorLater);
        Assert.StartsWith($"{game.PlayerOnServer.Code};سارا;Chalesh_Monday1;", news, StringComparison.Ordinal);
        Assert.DoesNotContain("setare", news, StringComparison.Ordinal);
    }

    private static void OpenPlayerProfile(TestGameWithLocalServer game, PlayerInfo player, string honorsResponse)
    {
        // The response must be replaced before the window opens and sends its request. It is used
        // once, so the next profile can't receive it.
        game.ReplaceResponse(Endpoints.displayHonor, new(honorsResponse), requestCount: 1);
        game.RunInWorld(() => game.FindComponent<PlayerProfileUi>().Open(player));
        game.World.RunForSeconds(0.5f);
    }
}
