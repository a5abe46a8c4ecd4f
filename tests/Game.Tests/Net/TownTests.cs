/*
 * Plays the game against a local town server and checks how residents behave as simulated time
 * passes, and how the town is kept on disk. Most tests build a TestGameWithTown, move time on with
 * SkipHours, then read lists through RequestRecords and check columns by position. Tests about
 * saving pass in a server from CreateServerOnDisk, which works on town.json in a temporary folder.
 * State lives in three places: the server's town, the game's Store and that file, and the tests on
 * damage and reloading carry some of them from one game to the next.
 */
using System.Net;
using Tarnvik.Server;
using Record = Tarnvik.Net.ServerRecord;

namespace Tarnvik.Game.Tests.Net;

public sealed class TownTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no two cases share this
    /// folder, and Dispose runs after each one.
    /// </summary>
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// Calls within one test open the same folder, so a later server finds the town that an earlier
    /// one wrote. The world is disposed on return, so the server must not depend on it afterwards.
    /// </summary>
    private LocalServer CreateServerOnDisk()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        return LocalServer.For(world, folder: folder.Path);
    }

    private static ServerRecord[] RequestRecords(TestGameWithTown game, Endpoint endpoint, params (string, object)[] values) =>
        ServerRecord.Split(game.SendRequest(endpoint, values)!, endpoint.RecordSeparator);

    /// <summary>
    /// Time 0 asks for the chat from its beginning. Tests that want only new lines send an earlier
    /// clock reading instead.
    /// </summary>
    private static ServerRecord[] ReadChat(TestGameWithTown game) => RequestRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", 0));

    /// <summary>
    /// The reply is empty even on success, so what the request brings about has to be read from
    /// other lists after some time has passed.
    /// </summary>
    private static void AskForHearts(TestGameWithTown game, Endpoint endpoint, string group) =>
        Assert.Equal("", game.SendRequest(endpoint, ("code_GRP", group), ("help_Req_counter", 0), ("time_heart", game.Do(static () => DeviceClock.Now))));

    /// <summary>The page itself shows whatever the server switches on.</summary>
    [Theory]
    [InlineData(24, false, false)]
    [InlineData(25, true, false)]
    [InlineData(37, true, true)]
    public void Battles_and_the_national_cup_are_switched_on_for_whom_their_time_has_come(int won, bool battle, bool cup)
    {
        // The cases lie around the limits: 24 wins show neither icon, 25 bring the battle button,
        // and 37 show the cup as well.
        using var game = new TestGameWithTown(won);
        (bool, bool) Icons()
        {
            game.Do(game.Client.start_displayGameProperties);
            // The answer is applied only while the world runs, so the icons may be read only after
            // this.
            game.World.Run(0.1f);
            return (game.IsVisible("btn_battle"), game.IsVisible("icon_iranCup"));
        }
        Assert.Equal((battle, cup), (game.IsVisible("btn_battle"), game.IsVisible("icon_iranCup")));
        // Who has joined goes on seeing the cup.
        game.PlayerInTown.CupNumber = 8412;
        // With 24 wins the pair goes from (false, false) to (false, true): joining affects the cup
        // alone.
        Assert.Equal((battle, true), Icons());
        var settings = game.Town.Service<RegistrationService>().Settings;
        // The server's settings outrank everything else: at 0, even a player with 37 wins and a
        // cup number sees neither icon.
        settings.GrpBattle_status = settings.iranCup_status = 0;
        Assert.Equal((false, false), Icons());
    }

    [Fact]
    public void Residents_let_in_greet_help_and_live_on_while_nobody_asks()
    {
        using var game = new TestGameWithTown();
        // Asks to be let into town02. The 0.1 hours that follow are six minutes for the residents
        // to decide, and the client must then fetch its user again before the store names the new
        // group.
        AskForHearts(game, Endpoints.addHeart_Req_row_GRP_private, "town02");
        game.SkipHours(0.1);
        game.Do(game.Client.startdisplayMyUser);
        game.World.Run(0.1f);
        Assert.Equal("town02", game.Store.Text("code_GRP"));
        Assert.Contains(ReadChat(game), static line => line.Text(0).StartsWith("bot", StringComparison.Ordinal) && line.Text(2).Contains("سارا"));
        Assert.NotEmpty(RequestRecords(game, Endpoints.heartGroupURL));

        AskForHearts(game, Endpoints.addHeart_Req_row, "town02");
        // The inbox is checked while still empty, so the five entries found nine minutes later
        // must come from this request for hearts.
        Assert.Empty(RequestRecords(game, Endpoints.displayInbox));
        game.SkipHours(0.15);
        Assert.Equal(5, RequestRecords(game, Endpoints.displayInbox).Length);

        var battle = ("id_Battle", (object)RequestRecords(game, Endpoints.myGrpBattle_)[0].Int(0));
        // Takes one number from each of five areas: chat lines, battle result, cup points summed
        // over all rows, the first group in the ranking, and honours. The order must stay fixed,
        // because Zip later pairs the readings by position.
        int[] Life() =>
        [
            ReadChat(game).Length, RequestRecords(game, Endpoints.displayResultMyGrpBattle, battle)[0].Int(1),
            RequestRecords(game, Endpoints.displayIranCup_users).Sum(static row => row.Int(4)), RequestRecords(game, Endpoints.displayGroupsLeader)[0].Int(2),
            RequestRecords(game, Endpoints.displayHonorLater)[0].Int(5),
        ];
        var before = Life();
        // The test sends nothing during these twenty hours, yet each of the five numbers must have
        // strictly grown; an equal one fails.
        game.SkipHours(20);
        Assert.All(before.Zip(Life()), static pair => Assert.True(pair.Second > pair.First));
        foreach (var feed in (Endpoint[])[Endpoints.displayTV_Total, Endpoints.displayTV_Total_Grp])
        {
            // Comparing with four true values also fixes the number of sections: a missing or an
            // extra one fails just as an empty one does.
            Assert.Equal([true, true, true, true], ServerRecord.SplitSections(game.SendRequest(feed)!).Select(static list => list.Length > 0));
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Residents_talk_of_what_happens_never_the_same_twice_in_a_week_and_answer_questions()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.SkipHours(1);
        var (said, since) = (new List<string>(), 0L);
        for (var day = 0; day < 6; day++)
        {
            game.SendRequest(Endpoints.myGrpBattle_);
            // Read before the skip, so that each round collects only its own day. Overlapping days
            // would add the same line twice and fail the check for repetitions below.
            since = game.Do(static () => DeviceClock.Now);
            game.SkipHours(24);
            said.AddRange(RequestRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", since)).Select(static line => line.Text(2))
                .Where(static text => !text.EndsWith("_fLage", StringComparison.Ordinal)));
        }
        // Over six days this allows 2.5 to 10 lines a day on average, so both silence and chatter
        // fail.
        Assert.InRange(said.Count, 15, 60);
        // Numbers alone don't make another sentence.
        Assert.Equal(said.Count, said.Select(static text => string.Concat(text.Where(static letter => !char.IsDigit(letter)))).Distinct().Count());
        Assert.Contains(said, static text => text.Contains('«'));

        var now = game.Do(static () => DeviceClock.Now);
        game.SendRequest(Endpoints.addChat_row, ("payam", "نبرد چطور است؟"), ("time_payam", now));
        // Three minutes are enough for an answer. The request below starts at the time of the
        // question, so an older line that opens with the same address can't pass for it.
        game.SkipHours(0.05);
        Assert.Contains(RequestRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", now)), static line => line.Text(2).StartsWith("سارا جان", StringComparison.Ordinal));

        // Who was away for long finds them talking, and so it goes on.
        game.SkipHours(24 * 9);
        for (var day = 0; day < 4; day++)
        {
            game.SkipHours(24);
            // The clock counts seconds, so 86,400 goes back exactly over the day just skipped.
            // Each of the four days must therefore bring talk of its own.
            since = game.Do(static () => DeviceClock.Now) - 86_400;
            Assert.NotEmpty(RequestRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", since)));
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Nobody_talks_of_players_before_they_come()
    {
        using var game = new TestGameWithTown(name: "تازه‌وارد");
        var before = new List<string>();
        foreach (var number in Enumerable.Range(1, 12))
        {
            // The format 00 pads the number, giving town01 to town12, so the player passes through
            // twelve groups in turn.
            game.SendRequest(Endpoints.JoinGroup_2func, ("code_GRP", $"town{number:00}"), ("name_GRP", ""));
            game.SkipHours(0.01);
            game.SendRequest(Endpoints.chatGroupURL2, ("time_payam_akhar", 0));
            // Reads the town's own chat because the time of each line is needed: only those from
            // before the player joined count.
            before.AddRange(game.Town.GroupOf(game.PlayerInTown)!.Chat.Where(line => line.Time < game.PlayerInTown.Joined).Select(static line => line.Text));
        }
        // At least one line per group on average, so that the check for the name below can't pass
        // on an empty list.
        Assert.InRange(before.Count, 12, int.MaxValue);
        Assert.DoesNotContain(before, static text => text.Contains("تازه‌وارد"));
    }

    [Fact]
    public void Who_comes_back_to_a_young_group_finds_talk_only_since_it_was_founded()
    {
        using var game = new TestGameWithTown();
        // Taken before the first group is created, so it is a lower limit that holds for all
        // twelve.
        var founded = game.Do(static () => DeviceClock.Now);
        foreach (var name in Enumerable.Range(1, 12).Select(static number => $"mine{number}"))
        {
            game.SendRequest(Endpoints.CreateGroups_2func, ("code_GRP", name), ("name_GRP", "ما"), ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0), ("ad_rank", 20));
            game.SkipHours(0.3);
            // The founder leaves after 18 minutes and joins again at once, and that return must
            // not fill the chat with lines older than the group.
            game.SendRequest(Endpoints.UserLeaveGroup_2func, ("code_GRP", name), ("code_user_jaaneshin_admin", ""));
            Assert.NotNull(game.SendRequest(Endpoints.JoinGroup_2func, ("code_GRP", name), ("name_GRP", "")));
            Assert.All(game.Town.GroupOf(name)!.Chat, line => Assert.InRange(line.Time, founded, long.MaxValue));
        }
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0, 16, 0)]
    [InlineData(1, 1, 3)]
    public void Residents_come_to_a_new_group_and_knock_at_a_private_one(int isPrivate, int members, int knocking)
    {
        using var game = new TestGameWithTown();
        (string, object)[] at = [("code_GRP", "mine"), ("name_GRP", "ما")];
        game.SendRequest(Endpoints.CreateGroups_2func, [.. at, ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", isPrivate), ("ad_rank", 20)]);
        // After a day an open group has sixteen members and nobody waiting. A private one still
        // has a single member, while three wishes marked -10 wait for an answer.
        game.SkipHours(24);
        Assert.Equal(members, RequestRecords(game, Endpoints.searchUsersOfGroupURL, at).Length);
        Assert.Equal(knocking, RequestRecords(game, Endpoints.heartGroupURL, at).Count(static wish => wish.Int(2) == -10));
    }

    [Fact]
    public void A_town_that_is_read_from_disk_after_every_step_lives_like_one_that_is_not()
    {
        // Plays three rounds and returns the raw replies. When the factory gives null, the server
        // of the previous round is used again, so it must outlive its game; otherwise each round
        // reads the town anew from disk.
        string[] Play(Func<LocalServer?> server)
        {
            var (store, said) = (new Store(), new List<string>());
            LocalServer? last = null;
            foreach (var hours in (double[])[0, 0.05, 30])
            {
                using var game = new TestGameWithTown(group: "town01", server: server() ?? last, store: store);
                last = game.Server;
                game.SkipHours(hours);
                var battle = ("id_Battle", (object)RequestRecords(game, Endpoints.myGrpBattle_)[0].Int(0));
                Endpoint[] lists =
                [
                    Endpoints.chatGroupURL2, Endpoints.heartGroupURL, Endpoints.displayInbox, Endpoints.displayUsersLeader, Endpoints.displayTV_Total,
                    Endpoints.displayTV_Total_Grp, Endpoints.displayResultMyGrpBattle, Endpoints.searchUsersOfGroupURL, Endpoints.displayHonor,
                ];
                // The same values go to all nine lists, which gives 27 replies over the three
                // rounds.
                said.AddRange(lists.Select(list => game.SendRequest(list, battle, ("time_payam_akhar", 0))!));
                // The score and the request for hearts change the town at the end of a round, so
                // the next round shows whether such changes survive the reading from disk.
                game.SendRequest(Endpoints.updateUserInGrpBattle, battle, ("metrix1", 7), ("metrix2", 0), ("metrix3", 0));
                AskForHearts(game, Endpoints.addHeart_Req_row, "town01");
                Assert.Empty(game.Errors);
            }
            return [.. said];
        }

        // The replies are compared as whole texts, so a resident's different choice or a shifted
        // time is enough to fail.
        Assert.Equal(Play(static () => null), Play(CreateServerOnDisk));
    }

    /// <summary>It asks every eight seconds, and each town is a third of a megabyte.</summary>
    [Fact]
    public void An_open_chat_writes_the_town_only_when_something_has_happened()
    {
        using var game = new TestGameWithTown(group: "town01", server: CreateServerOnDisk());
        var (file, written) = (Path.Combine(folder.Path, "town.json"), new HashSet<string>());
        // Ten minutes in steps of eight seconds make 75 rounds, each with two requests.
        for (var second = 0; second < 600; second += 8)
        {
            // The divisor must be a double: 8 / 3600 in whole numbers is 0, and time would stand
            // still.
            game.SkipHours(8 / 3600.0);
            game.SendRequest(Endpoints.chatGroupURL2, ("time_payam_akhar", 0));
            game.SendRequest(Endpoints.heartGroupURL);
            // The last 64 characters stand for the whole file, and the set drops repeats, so its
            // size tells how many different endings were seen.
            written.Add(File.ReadAllText(file)[^64..]);
        }
        // At least two, since something does happen within ten minutes, but far fewer than the 75
        // rounds.
        Assert.InRange(written.Count, 2, 5);
    }

    [Theory]
    [InlineData("town01", "town01")]
    [InlineData("mine", "....")]
    public void After_a_damaged_town_the_game_finds_its_feet(string group, string after)
    {
        // Both games share this store, so it is what remains of the player once the town's file is
        // spoilt.
        var store = new Store();
        using (var game = new TestGameWithTown(group: "town01", server: CreateServerOnDisk(), store: store, prepare: static store => store.Set("coinNumber", 777)))
        {
            store.Set("code_GRP", group);
            store.Set("code_support", "of the old town");
        }
        var file = Path.Combine(folder.Path, "town.json");
        // The text stays well formed and only a number changes, so the damage must be noticed from
        // the content. The second game must then show 777 coins, from the store, and not 778.
        File.WriteAllText(file, File.ReadAllText(file).Replace("777", "778"));

        using var next = new TestGameWithTown(server: CreateServerOnDisk(), store: store, prepare: static store => store.Set("niaz_be_updateUser", "yes"));
        Assert.Single(Directory.GetFiles(folder.Path, "town.json.damaged-*"));
        // The player is rebuilt from the store. The group town01 exists in the new town too and is
        // kept, while "mine" does not, so its code becomes "....".
        Assert.Equal(("سارا", 30, 777, after), (next.PlayerInTown.Name, next.PlayerInTown.Level, next.PlayerInTown.Coins, next.PlayerInTown.GroupCode));
        Assert.Equal((777, after), (store.Int("coinNumber"), store.Text("code_GRP")));
        next.Do(next.Client.startupdateUser);
        next.World.Run(0.1f);
        // The store held the old town's code until the client updated its user; from then on it
        // must match the new town's.
        Assert.Equal(next.PlayerInTown.AccessCode, store.Text("code_support"));
        Assert.Empty(next.Errors);
    }

    [Fact]
    public void A_town_whose_file_is_in_use_is_asked_again_and_not_begun_anew()
    {
        string code;
        using (var game = new TestGameWithTown(server: CreateServerOnDisk()))
        {
            game.SendRequest(Endpoints.updateUser);
            code = game.PlayerInTown.Code;
        }
        var file = Path.Combine(folder.Path, "town.json");
        var before = File.ReadAllText(file);
        using var server = CreateServerOnDisk();
        // The server was created without trouble, so the file is read only when Town is asked for.
        // The failure must not be remembered, as the next line asks the same server again.
        using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Throws<IOException>(() => server.Town);
        Assert.Equal("سارا", server.Town.FindOrAdd(code).Name);
        // Single also fails if a damaged copy or a second file was left behind, and the town's
        // file must be unchanged to the letter.
        Assert.Equal((file, before), (Directory.GetFiles(folder.Path).Single(), File.ReadAllText(file)));
    }

    [Fact]
    public void A_town_that_found_no_room_is_written_when_the_game_closes()
    {
        var file = Path.Combine(folder.Path, "town.json");
        // A folder with this name blocks the way of saving, so the town stays unwritten until it
        // is deleted.
        var inTheWay = Directory.CreateDirectory(file + ".tmp");
        using var server = CreateServerOnDisk();
        using var game = new TestGameWithTown(server: server);
        Assert.False(File.Exists(file));
        inTheWay.Delete();
        // The using declarations dispose the game and then the server again at the end, so a
        // second Dispose must do no harm.
        server.Dispose();
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void What_needs_https_is_answered_too()
    {
        using var game = new TestGameWithTown();
        var said = new List<string>();
        game.Do(() =>
        {
            Assert.All([ServerAddress.TimeUrl, ServerAddress.LookSaveUrl, ServerAddress.ScoresUrl], static address => Assert.StartsWith("https://", address));
            const string Look = """{"morvIdentityVisualKey":107010,"identityChangedSlots":1,"identityRevision":"1","requestId":"r"}""";
            var who = new Dictionary<string, string> { ["code_user"] = Player.Code, ["access_token"] = game.PlayerInTown.AccessCode };
            // Only this request and the last one add to the list, and the check below expects them
            // in the order sent. The one between has no callback and shows its effect in the
            // player's Look.
            game.Client.RunCoroutine(group_mgr.ApiClient.Get(ServerAddress.TimeUrl, said.Add, null));
            game.Client.RunCoroutine(group_mgr.ApiClient.PostJson(ServerAddress.LookSaveUrl, Look, null, null, headers: who));
            game.Client.SendRequest(new(ScoreEndpoints.highscoreURL) { ServerUrl = ServerAddress.ScoresUrl, Answered = said.Add });
        });
        // Read before the world runs, because the reply must carry this same second.
        var utc = new DateTimeOffset(game.World.Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds();
        game.World.Run(0.1f);
        Assert.Equal(($$"""{"utcUnixSeconds":{{utc}}}""", "1;", 107010), (said[0], said[1][..2], game.PlayerInTown.Look));
    }

    [Fact]
    public void A_control_comes_back_however_its_request_ends_and_an_old_answer_is_dropped()
    {
        using var game = new TestGameWithTown();
        var button = game.Do(static () => new Button("btn", Skin.GreenButton));
        var told = new List<string>();
        game.Client.ServerWaitChanged.Add(waits => told.Add(waits ? "waits" : "free"));
        // The button is also the replacement key, so a second request made while the first is
        // pending takes its place.
        void Ask(string name) => game.Do(() => game.Client.SendRequest(new(Endpoints.creditView, ("action", "get"))
        {
            ButtonToDisable = button, ReplacementKey = button, ShowsWaiting = true, Answered = _ => told.Add(name), ErrorReceived = error => told.Add(error.Body),
        }));

        // Delays two replies by five seconds. The old one is due at second 5 and the new one, sent
        // at second 3, at second 8. So at second 6 the button is still locked, and at second 9 it
        // is free.
        game.ChangeReply(Endpoints.creditView, static reply => reply with { Delay = TimeSpan.FromSeconds(5) }, 2);
        Ask("old");
        game.World.Run(3);
        Ask("new");
        game.World.Run(3);
        Assert.False(button.Interactable);
        game.World.Run(3);
        game.ReplaceReply(Endpoints.creditView, new Reply("why", HttpStatusCode.Forbidden), 1);
        Ask("refused");
        game.World.Run(1);
        Assert.True(button.Interactable);
        // "old" is missing because its answer was dropped, though its waiting still ended when it
        // was replaced. In each finished request "free" comes before the answer or the error, so a
        // handler already finds the control released.
        Assert.Equal(["waits", "free", "waits", "free", "new", "waits", "free", "why"], told);
        Assert.Equal("POST", game.RequestsTo(Endpoints.creditView)[^1].Method);
    }
}
