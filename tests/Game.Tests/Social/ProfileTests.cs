/*
 * Opens profiles in a simulated town and checks the badges, cups, names and access code they show.
 * The private OpenProfile prepares one honours reply, opens the window and runs half a second, so
 * that callers can read the labels at once. The own profile is reached through its button instead,
 * and there the tests also look at the requests, the log and the news.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class ProfileTests
{
    private static readonly PlayerInfo ava = new("bot0001", "آوا", Player.NoGroup, 50), nima = new("bot0002", "نیما", "زاگرس", 70);

    [Fact]
    public void Steps_become_badges_and_nothing_stays_of_the_profile_before()
    {
        using var game = new TestGameWithTown();
        (string Season, int Step, string Badge, int Stairs)[] cases =
        [
            ("ch_big2", 11, "neshn_winner", 10), ("ch_big2", 0, "sherakNakarde", 0), ("ch_big2", 6, "neshn_16", 6), ("ch_big2", 7, "neshn_79", 7),
            ("ch_big2", 10, "neshn_10", 10), ("ch_big2", 15, "neshn_all", 0), ("ch_big3", 15, "neshn_winner", 10), ("ch_big4", 21, "neshn_all", 0),
        ];
        // The profiles follow each other in the same game, so a badge or stair that isn't cleared
        // spoils the next case. Steps 10 and 11 both show ten stairs and differ in the badge
        // alone.
        foreach (var (season, step, badge, stairs) in cases)
        {
            OpenProfile(game, ava, $"{season};{step}~");
            Assert.True(game.IsVisible($"{season}/{badge}"), $"{season};{step}");
            // The last case expects 0 right after a profile with 10 stairs in another season, and
            // the count covers both.
            Assert.Equal(stairs,
                game.Do(() => game.World.Scenes.AllObjects().Count(one => one is { Name: "pelekan_step", ActiveInHierarchy: true })));
        }
    }

    [Fact]
    public void Cups_are_counted_and_what_cannot_be_read_is_left_out()
    {
        using var game = new TestGameWithTown();
        // Two records can be read and shown: setare1 with 2 and cup_marhaleCup_12 with 3. The
        // others have a count that is no number, no count, or, at the end, no closing ~, and must
        // neither light a cup nor stop the reading.
        OpenProfile(game, ava, "setare1;2~setare2;x~unknown;x~setare3~cup_marhaleCup_12;3~Chalesh_Friday1;9");
        Assert.Equal(("2", "3"), (game.TextOf("setare1/num_txt"), game.TextOf("cup_marhaleCup_12/plate/num_txt")));
        Assert.True(game.IsVisible("setare2/place/off") && game.IsVisible("Chalesh_Friday1/off") && game.IsVisible("cup_marhaleCup_12/on"));
        Assert.False(game.IsVisible("code_pelvari_user"));
    }

    [Fact]
    public void A_late_answer_never_stands_under_the_next_name()
    {
        using var game = new TestGameWithTown();
        // The slow reply is limited to one request, so that nima's goes through at once. It comes
        // in while her profile is open, and must change neither the name nor the count.
        game.ReplaceReply(Endpoints.displayHonor, new Reply("setare1;7~") { Delay = TimeSpan.FromSeconds(3) }, times: 1);
        game.Do(() => game.FindComponent<Profiles>().Open(ava));
        game.World.Run(1);
        OpenProfile(game, nima, "setare1;1~");
        game.World.Run(4);
        Assert.Equal(("نیما", "1"), (game.TextOf("txt_UserName_in_profile"), game.TextOf("setare1/num_txt")));
    }

    [Fact]
    public void The_access_code_is_asked_for_once_a_minute_and_only_the_own_is_kept()
    {
        using var game = new TestGameWithTown(prepare: static store => store.Set("code_support", "PV1"));
        // Starts at a full minute, so that both presses fall into the same one. Skipping 1/60 of
        // an hour later brings the next minute, and with it the second request.
        game.World.Clock.ShiftWallClock(TimeSpan.FromSeconds(60 - game.World.Clock.LocalNow.Second));
        game.ReplaceReply(Endpoints.displayProfile, new($"other;PV1~{game.PlayerInTown.Code};PV42~other;PV3~"));
        for (var opening = 0; opening < 2; opening++) game.PressButton("btn_avatar_profile");
        Assert.Single(game.RequestsTo(Endpoints.displayProfile));
        // PV1 was stored before, and "other" also has a record with PV1 in the reply. PV42 proves
        // that the player's own record was taken.
        Assert.Equal(("PV42", "PV42"), (game.Store.Text("code_support"), game.TextOf("txt_pelvariCode")));
        Assert.DoesNotContain(game.World.Log.Lines, static line => $"{line}".Contains("PV42", StringComparison.Ordinal));

        game.SkipHours(1 / 60.0);
        game.PressButton("btn_avatar_profile");
        Assert.Equal(2, game.RequestsTo(Endpoints.displayProfile).Length);
    }

    [Fact]
    public void Won_trophies_stand_in_the_own_profile_and_a_daily_one_in_the_news()
    {
        using var game = new TestGameWithTown();
        // Both results must reach the profile, but the news may name just Chalesh_Monday1, the
        // daily one.
        foreach (var (name, rank) in new[] { ("setare", 2), ("Chalesh_Monday", 1) })
        {
            game.Do(() => game.Client.start_Post_CreateTurChaleshResult(new ContestResult(name, rank, 24, -1, 100, 0)));
            game.World.Run(2);
        }
        game.PressButton("btn_avatar_profile");
        Assert.Equal(("1", "1"), (game.TextOf("setare2/num_txt"), game.TextOf("Chalesh_Monday1/plate/num_txt")));
        var news = game.SendRequest(Endpoints.displayHonorLater);
        Assert.StartsWith($"{game.PlayerInTown.Code};سارا;Chalesh_Monday1;", news, StringComparison.Ordinal);
        Assert.DoesNotContain("setare", news, StringComparison.Ordinal);
    }

    private static void OpenProfile(TestGameWithTown game, PlayerInfo who, string honours)
    {
        // Has to come before Open, which asks for the honours.
        game.ReplaceReply(Endpoints.displayHonor, new(honours), times: 1);
        game.Do(() => game.FindComponent<Profiles>().Open(who));
        game.World.Run(0.5f);
    }
}
