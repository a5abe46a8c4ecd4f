/*
 * Plays against the local server and checks its answers, its simulated players and its state file.
 * Most tests start a TestGameWithLocalServer, send requests to endpoints, move the clock with
 * SkipHours and then read the records in the answers or the server's state directly. Time comes
 * from the game's clock, so days pass without waiting. Tests of saving use a server whose
 * town.json lies in a temporary folder, and open a second server on that folder to see what was
 * kept.
 */
using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;
using Record = Tarnvik.Net.ServerResponseRecord;

namespace Tarnvik.Game.Tests.Net;

public sealed class LocalServerTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The world is needed only while the server is created and is disposed on return. Each call
    /// gives a new server on the same folder, so a later one reads what an earlier one saved.
    /// </summary>
    private LocalServer CreateServerWithStateFile()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        return LocalServer.CreateForGame(world, dataFolder: folder.Path);
    }

    /// <summary>
    /// Splits the answer with the endpoint's own separator, since endpoints can differ in it. A
    /// request that gets no answer makes the test fail here.
    /// </summary>
    private static ServerResponseRecord[] SendRequestForRecords(TestGameWithLocalServer game, Endpoint endpoint, params (string, object)[] values) =>
        ServerResponseRecord.SplitRecords(game.SendRequest(endpoint, values)!, endpoint.RecordSeparator);

    /// <summary>
    /// The time is a lower bound for the messages, so 0 asks for the whole chat.
    /// </summary>
    private static ServerResponseRecord[] RequestChatMessages(TestGameWithLocalServer game) =>
        SendRequestForRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", 0));

    /// <summary>
    /// The time is read inside the game's world, so it includes the hours a test has skipped. An
    /// accepted request has an empty answer.
    /// </summary>
    private static void SendHeartRequest(TestGameWithLocalServer game, Endpoint endpoint, string groupCode) =>
        Assert.Equal("", game.SendRequest(
            endpoint, ("code_GRP", groupCode), ("help_Req_counter", 0), ("time_heart", game.RunInWorld(static () => DeviceClock.Now))));

    /// <summary>The server, not the main page, decides from the player's level which icons are visible.</summary>
    [Theory]
    [InlineData(24, false, false)]
    [InlineData(25, true, false)]
    [InlineData(37, true, true)]
    public void The_icons_of_battle_and_national_cup_appear_after_enough_won_levels(int wonLevels, bool isBattleVisible, bool isCupVisible)
    {
        // The three cases show both thresholds: 24 levels give neither icon, 25 give the battle
        // and 37 give the cup as well.
        using var game = new TestGameWithLocalServer(wonLevels);
        (bool, bool) ReadIconVisibility()
        {
            // The answer arrives a moment after the request, so the world has to run briefly
            // before the icons are read.
            game.RunInWorld(game.ServerClient.start_displayGameProperties);
            game.World.RunForSeconds(0.1f);
            return (game.IsVisible("btn_battle"), game.IsVisible("icon_iranCup"));
        }
        Assert.Equal((isBattleVisible, isCupVisible), (game.IsVisible("btn_battle"), game.IsVisible("icon_iranCup")));
        // A player who takes part in the cup keeps seeing its icon, whatever their level.
        game.PlayerOnServer.CupNumber = 8412;
        Assert.Equal((isBattleVisible, true), ReadIconVisibility());
        var settings = game.ServerState.GetService<PlayerSyncService>().Settings;
        // With both settings at 0 the icons vanish even for this player, who has enough levels or
        // a cup number. The settings therefore come before both rules.
        settings.GrpBattle_status = settings.iranCup_status = 0;
        Assert.Equal((false, false), ReadIconVisibility());
    }

    [Fact]
    public void Simulated_players_accept_greet_and_help_a_real_player_and_stay_active()
    {
        using var game = new TestGameWithLocalServer();
        // Asks to enter a private group. Simulated members need some time to accept, hence the six
        // minutes skipped next.
        SendHeartRequest(game, Endpoints.addHeart_Req_row_GRP_private, "town02");
        game.SkipHours(0.1);
        // The game learns of its new group by loading its own user again, which puts the group
        // code into local storage.
        game.RunInWorld(game.ServerClient.startdisplayMyUser);
        game.World.RunForSeconds(0.1f);
        Assert.Equal("town02", game.Storage.GetText("code_GRP"));
        // Looks for a greeting: a message whose sender code starts with "bot" and whose text
        // contains the player's name.
        Assert.Contains(RequestChatMessages(game),
            static line => line.ReadText(0).StartsWith("bot", StringComparison.Ordinal) && line.ReadText(2).Contains("سارا"));
        Assert.NotEmpty(SendRequestForRecords(game, Endpoints.heartGroupURL));

        SendHeartRequest(game, Endpoints.addHeart_Req_row, "town02");
        // Help must not arrive at once. The inbox is empty right after the request and holds five
        // entries nine minutes later.
        Assert.Empty(SendRequestForRecords(game, Endpoints.displayInbox));
        game.SkipHours(0.15);
        Assert.Equal(5, SendRequestForRecords(game, Endpoints.displayInbox).Length);

        var battleValue = ("id_Battle", (object)SendRequestForRecords(game, Endpoints.myGrpBattle_)[0].ReadInt(0));
        // Reads five numbers in a fixed order, one for each kind of activity, so that two calls
        // can be compared position by position.
        int[] ReadActivityCounts() =>
        [
            RequestChatMessages(game).Length, SendRequestForRecords(game, Endpoints.displayResultMyGrpBattle, battleValue)[0].ReadInt(1),
            SendRequestForRecords(game, Endpoints.displayIranCup_users).Sum(static row => row.ReadInt(4)),
            SendRequestForRecords(game, Endpoints.displayGroupsLeader)[0].ReadInt(2),
            SendRequestForRecords(game, Endpoints.displayHonorLater)[0].ReadInt(5),
        ];
        var countsBefore = ReadActivityCounts();
        game.SkipHours(20);
        // Every number must have grown, not just their sum, so a single kind of activity that
        // stands still fails the test.
        Assert.All(countsBefore.Zip(ReadActivityCounts()), static pair => Assert.True(pair.Second > pair.First));
        foreach (var newsEndpoint in (Endpoint[])[Endpoints.displayTV_Total, Endpoints.displayTV_Total_Grp])
        {
            // Each news answer holds four lists, and none of them may be empty.
            Assert.Equal([true, true, true, true],
                ServerResponseRecord.SplitRecordLists(game.SendRequest(newsEndpoint)!).Select(static list => list.Length > 0));
        }
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Simulated_players_chat_about_events_without_repeating_themselves_and_answer_questions()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.SkipHours(1);
        var (messages, startTime) = (new List<string>(), 0L);
        for (var day = 0; day < 6; day++)
        {
            game.SendRequest(Endpoints.myGrpBattle_);
            // Taken before the day is skipped, so the request below returns the messages of that
            // day and none are collected twice.
            startTime = game.RunInWorld(static () => DeviceClock.Now);
            game.SkipHours(24);
            messages.AddRange(SendRequestForRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", startTime)).Select(static line => line.ReadText(2))
                .Where(static text => !text.EndsWith("_fLage", StringComparison.Ordinal)));
        }
        // Over six days the chat must be neither silent nor flooded. The lower bound also keeps
        // the check for repeats from passing on an almost empty list.
        Assert.InRange(messages.Count, 15, 60);
        // Two messages that differ only in their numbers count as the same message.
        Assert.Equal(messages.Count, messages.Select(static text => string.Concat(text.Where(static letter => !char.IsDigit(letter)))).Distinct().Count());
        Assert.Contains(messages, static text => text.Contains('«'));

        // Simulated players have special answers to questions about battles and levels. In the second question, «نبردم» means "I didn't win".
        // The third question gets a general answer. The last message isn't a question, although it contains the letters of «آیا».
        foreach (var (message, expectedAnswer) in new (string, string?)[]
            { ("نبرد چطور است؟", "ستاره"), ("چرا این مرحله رو نبردم؟", "صفحه|ویژه"), ("این چیه؟", ""), ("خدایا شکرت", null) })
        {
            // The time is taken before the question is sent, so an answer to an earlier question
            // can't be mistaken for an answer to this one.
            var now = game.RunInWorld(static () => DeviceClock.Now);
            game.SendRequest(Endpoints.addChat_row, ("payam", message), ("time_payam", now));
            game.SkipHours(0.05);
            // An answer is recognised by the way it addresses the player. Array.Find gives null if
            // there is none, which is what the last message expects.
            var answer = Array.Find(Array.ConvertAll(SendRequestForRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", now)),
                static line => line.ReadText(2)), static text => text.Contains("سارا جان", StringComparison.Ordinal));
            // The expected text is a pattern: "|" separates alternatives, and an empty pattern
            // accepts any answer but still fails if there is none.
            if (expectedAnswer == null) Assert.Null(answer);
            else Assert.Matches(expectedAnswer, answer);
        }

        // Even after the player has been away for nine days, the simulated players write new messages every day.
        game.SkipHours(24 * 9);
        for (var day = 0; day < 4; day++)
        {
            game.SkipHours(24);
            // Goes back 86,400 seconds, which is one day, so messages from earlier days can't
            // satisfy the check.
            startTime = game.RunInWorld(static () => DeviceClock.Now) - 86_400;
            Assert.NotEmpty(SendRequestForRecords(game, Endpoints.chatGroupURL2, ("time_payam_akhar", startTime)));
        }
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Lists_of_players_show_the_award_for_football_levels_won_in_a_row()
    {
        // The award value 2 is put into storage before the game starts, and the lists must show
        // the same value.
        using var game = new TestGameWithLocalServer(
            wonLevels: 700, groupCode: "town01", prepareStorage: static storage => storage.Set("numberEftekhar", 2));
        game.SendRequest(Endpoints.updateUser, ("access_token", game.PlayerOnServer.AccessCode));
        game.SendRequest(Endpoints.updateIranCup_users, ("username1", 9000), ("round", 700), ("result1", 5000));
        // The award stands at a different position in each kind of answer, so every endpoint is
        // paired with the index of its field.
        foreach (var (endpoint, awardField) in
            new[] { (Endpoints.displayUsersLeader, 6), (Endpoints.searchUsersOfGroupURL, 9), (Endpoints.displayIranCup_users, 6) })
        {
            // First throws if the player isn't in the list, so this also checks that the player is
            // listed.
            Assert.Equal(2, SendRequestForRecords(game, endpoint).First(row => row.ReadText(0) == game.PlayerOnServer.Code).ReadInt(awardField));
        }
    }

    [Fact]
    public void Chat_messages_from_before_a_player_joined_never_mention_that_player()
    {
        using var game = new TestGameWithLocalServer(playerName: "تازه‌وارد");
        var earlierMessages = new List<string>();
        foreach (var groupNumber in Enumerable.Range(1, 12))
        {
            // The player moves through the groups town01 to town12, so the check covers twelve
            // chats and not one lucky case.
            game.SendRequest(Endpoints.JoinGroup_2func, ("code_GRP", $"town{groupNumber:00}"), ("name_GRP", ""));
            game.SkipHours(0.01);
            game.SendRequest(Endpoints.chatGroupURL2, ("time_payam_akhar", 0));
            // Reads the server's state directly and keeps the lines that are older than the
            // player.
            earlierMessages.AddRange(
                game.ServerState.FindGroup(game.PlayerOnServer)!.Chat.Where(line => line.Time < game.PlayerOnServer.Joined).Select(static line => line.Text));
        }
        // Without this minimum, the next check would pass even if there were no earlier messages
        // at all.
        Assert.InRange(earlierMessages.Count, 12, int.MaxValue);
        Assert.DoesNotContain(earlierMessages, static text => text.Contains("تازه‌وارد"));
    }

    [Fact]
    public void The_chat_of_a_new_group_has_no_messages_from_before_its_creation()
    {
        using var game = new TestGameWithLocalServer();
        // Taken before the first group exists, so it is a valid lower bound for the messages of
        // all twelve groups.
        var createdAt = game.RunInWorld(static () => DeviceClock.Now);
        foreach (var groupCode in Enumerable.Range(1, 12).Select(static number => $"mine{number}"))
        {
            game.SendRequest(Endpoints.CreateGroups_2func, ("code_GRP", groupCode), ("name_GRP", "ما"), ("avator", 1), ("disc_GRP", ""), ("level_need", 0),
                ("type_GRP", 0), ("ad_rank", 20));
            game.SkipHours(0.3);
            // The player leaves and joins again, because entering a group must not fill its chat
            // with an invented past. The join must also get an answer, so the group has to outlast
            // the departure of its creator.
            game.SendRequest(Endpoints.UserLeaveGroup_2func, ("code_GRP", groupCode), ("code_user_jaaneshin_admin", ""));
            Assert.NotNull(game.SendRequest(Endpoints.JoinGroup_2func, ("code_GRP", groupCode), ("name_GRP", "")));
            Assert.All(game.ServerState.FindGroup(groupCode)!.Chat, line => Assert.InRange(line.Time, createdAt, long.MaxValue));
        }
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Simulated_players_never_talk_about_zero_hearts_or_about_overtaking_somebody_far_ahead()
    {
        using var game = new TestGameWithLocalServer();
        foreach (var groupCode in Enumerable.Range(1, 12).Select(static number => $"mine{number}"))
        {
            game.SendRequest(Endpoints.CreateGroups_2func, ("code_GRP", groupCode), ("name_GRP", "ما"), ("avator", 1), ("disc_GRP", ""), ("level_need", 0),
                ("type_GRP", 0), ("ad_rank", 20));
            // A full day gives the simulated players time to join the new group and write.
            game.SkipHours(24);
            game.SendRequest(Endpoints.heartGroupURL);
            foreach (var line in game.ServerState.FindGroup(groupCode)!.Chat)
            {
                // The word boundary keeps 10 or 20 hearts from matching, since there is no
                // boundary between the two digits.
                Assert.DoesNotMatch(@"\b0 تا قلب", line.Text);
                // Matches a gap of 30 or more before these phrases: 25 is allowed, while 30 and
                // 120 are not.
                Assert.DoesNotMatch(@"([3-9]\d|\d{3}) (تا جلوتر از منه|تا مونده|مرحله بیشتر نیست)", line.Text);
            }
        }
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Simulated_players_congratulate_a_real_player_only_on_newly_won_levels(int levelsWonPerDay, bool isMentioned)
    {
        using var game = new TestGameWithLocalServer(wonLevels: 300, groupCode: "town01");
        for (var day = 1; day <= 30; day++)
        {
            game.SkipHours(24);
            // With 0 levels a day the player reports level 300 thirty times, and with 1 the
            // reports run from 301 to 330. A report without progress must not lead to
            // congratulations.
            Assert.NotNull(game.SendRequest(
                Endpoints.updateUser, ("level", 300 + day * levelsWonPerDay), ("access_token", game.PlayerOnServer.AccessCode)));
        }
        // Looks for the player's name followed by a number from 300 to 399, which covers every
        // level reported above.
        Assert.Equal(isMentioned, game.ServerState.GetExistingGroup("town01").Chat.Exists(static line => Regex.IsMatch(line.Text, @"سارا.* 3\d\d\b")));
    }

    [Fact]
    public void Simulated_players_who_have_won_all_levels_do_not_talk_about_new_ones()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Has to happen before any time passes, or the players could still write about levels on
        // the way to the last one.
        foreach (var player in game.ServerState.SimulatedPlayers) (player.Level, player.Cup) = (LeaderboardService.LastNormalLevel, 20);
        for (var day = 0; day < 20; day++)
        {
            game.SkipHours(24);
            game.SendRequest(Endpoints.heartGroupURL);
        }
        var chat = game.ServerState.GetExistingGroup("town01").Chat;
        // The players must still have talked about other things. An empty chat would let the next
        // check pass without showing anything.
        Assert.InRange(chat.Count, 30, 200);
        Assert.DoesNotContain(chat, static line => line.Text.Contains("760") || line.Text.Contains("761"));
    }

    [Theory]
    [InlineData(0, 16, 0)]
    [InlineData(1, 1, 3)]
    public void Simulated_players_join_a_new_public_group_and_request_entry_to_a_private_one(int isPrivate, int expectedMembers, int expectedEntryRequests)
    {
        // A public group grows to 16 members without entry requests. A private one keeps its
        // creator as the single member, and three players wait for entry.
        using var game = new TestGameWithLocalServer();
        (string, object)[] groupValues = [("code_GRP", "mine"), ("name_GRP", "ما")];
        game.SendRequest(Endpoints.CreateGroups_2func,
            [.. groupValues, ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", isPrivate), ("ad_rank", 20)]);
        game.SkipHours(24);
        Assert.Equal(expectedMembers, SendRequestForRecords(game, Endpoints.searchUsersOfGroupURL, groupValues).Length);
        // Entry requests come in the same list as requests for hearts and are marked by -10 in
        // field 2, where heart requests have 0 or more.
        Assert.Equal(expectedEntryRequests,
            SendRequestForRecords(game, Endpoints.heartGroupURL, groupValues).Count(static request => request.ReadInt(2) == -10));

        // Members ask for hearts, even if new requests to join the group are waiting for the admin.
        foreach (var request in SendRequestForRecords(game, Endpoints.heartGroupURL, groupValues).Where(static request => request.ReadInt(2) == -10))
            game.SendRequest(Endpoints.JoinGroup_2func_GRP_private, [.. groupValues, ("code_user", request.ReadText(0))]);
        game.SkipHours(24);
        Assert.Contains(SendRequestForRecords(game, Endpoints.heartGroupURL, groupValues), static request => request.ReadInt(2) >= 0);
    }

    [Fact]
    public void Members_of_a_group_created_while_the_clock_was_ahead_have_valid_battle_scores()
    {
        // Battles last from Saturday to Thursday, and the test starts on a Thursday.
        using var game = new TestGameWithLocalServer();
        // Five of these days remain after the clock goes back by 30. Thursday plus five days is
        // Tuesday, which lies within a battle.
        game.SkipHours(24 * (5 + 30));
        (string, object)[] groupValues = [("code_GRP", "mine"), ("name_GRP", "ما")];
        game.SendRequest(
            Endpoints.CreateGroups_2func, [.. groupValues, ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0), ("ad_rank", 20)]);
        game.SkipHours(1);
        game.SendRequest(Endpoints.MyUserURL);
        // The group and its members now have times that lie about a month in the future, which
        // must not upset the scores worked out from them.
        game.SkipHours(-24 * 30);
        var battleValue = ("id_Battle", (object)SendRequestForRecords(game, Endpoints.myGrpBattle_, groupValues)[0].ReadInt(0));
        // A score based on a negative or huge time span would fall outside this range.
        Assert.InRange(SendRequestForRecords(game, Endpoints.displayResultMyGrpBattle, battleValue)[0].ReadInt(1), 0, 200);
    }

    [Fact]
    public void A_server_reloaded_from_disk_after_each_step_behaves_like_one_kept_in_memory()
    {
        // Plays three rounds and returns all answers. If createServer gives null, the server of
        // the previous round is used again; otherwise each round starts with a server that has to
        // load its state from disk.
        string[] PlayAndCollectResponses(Func<LocalServer?> createServer)
        {
            // All rounds share the storage, so the same player returns each time.
            var (storage, responses) = (new KeyValueStorage(), new List<string>());
            LocalServer? lastServer = null;
            // The rounds cover a fresh start, three minutes in which little happens, and more than
            // a day.
            foreach (var hours in (double[])[0, 0.05, 30])
            {
                using var game = new TestGameWithLocalServer(groupCode: "town01", server: createServer() ?? lastServer, storage: storage);
                lastServer = game.Server;
                game.SkipHours(hours);
                var battleValue = ("id_Battle", (object)SendRequestForRecords(game, Endpoints.myGrpBattle_)[0].ReadInt(0));
                Endpoint[] endpoints =
                [
                    Endpoints.chatGroupURL2, Endpoints.heartGroupURL, Endpoints.displayInbox, Endpoints.displayUsersLeader, Endpoints.displayTV_Total,
                    Endpoints.displayTV_Total_Grp, Endpoints.displayResultMyGrpBattle, Endpoints.searchUsersOfGroupURL, Endpoints.displayHonor,
                ];
                responses.AddRange(endpoints.Select(endpoint => game.SendRequest(endpoint, battleValue, ("time_payam_akhar", 0))!));
                // These changes come after the answers are collected, so the next round shows
                // whether they were saved.
                game.SendRequest(Endpoints.updateUserInGrpBattle, battleValue, ("metrix1", 7), ("metrix2", 0), ("metrix3", 0));
                SendHeartRequest(game, Endpoints.addHeart_Req_row, "town01");
                Assert.Empty(game.LoggedErrors);
            }
            return [.. responses];
        }

        // The first run stays in memory and the second reloads. Equal answers also require the
        // simulated players to act the same way in two separate runs.
        Assert.Equal(PlayAndCollectResponses(static () => null), PlayAndCollectResponses(CreateServerWithStateFile));
    }

    /// <summary>An open chat sends a request every eight seconds. Saving all server data (about 400 kB) after each request would be slow.</summary>
    [Fact]
    public void Polling_an_open_chat_saves_the_state_only_when_it_has_changed()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01", server: CreateServerWithStateFile());
        var (file, savedVersions) = (Path.Combine(folder.Path, "town.json"), new HashSet<string>());
        // Ten minutes of polling make 75 rounds of requests.
        for (var second = 0; second < 600; second += 8)
        {
            game.SkipHours(8 / 3600.0);
            game.SendRequest(Endpoints.chatGroupURL2, ("time_payam_akhar", 0));
            game.SendRequest(Endpoints.heartGroupURL);
            // The last 64 characters serve as the mark of a saved version, and the set counts how
            // many different ones appeared.
            savedVersions.Add(File.ReadAllText(file)[^64..]);
        }
        // At least two versions show that real changes are saved, and at most five show that 75
        // polls don't each cause a save.
        Assert.InRange(savedVersions.Count, 2, 5);
    }

    [Theory]
    [InlineData("town01", "town01")]
    [InlineData("mine", "....")]
    public void A_new_server_state_includes_the_player_if_the_old_file_is_damaged(string storedGroup, string expectedGroup)
    {
        var storage = new KeyValueStorage();
        using (var game = new TestGameWithLocalServer(
            groupCode: "town01", server: CreateServerWithStateFile(), storage: storage, prepareStorage: static storage => storage.Set("coinNumber", 777)))
        {
            // Changed after the game has started, so the storage can name a group the next server
            // doesn't know. A new state contains town01 but not "mine", which is why the expected
            // code becomes "....".
            storage.Set("code_GRP", storedGroup);
            storage.Set("code_support", "of the old town");
        }
        var file = Path.Combine(folder.Path, "town.json");
        // The file can still be read as text, but one number no longer fits the rest. The server
        // has to notice this, and the 777 expected below must come from the player's storage and
        // not from the file.
        File.WriteAllText(file, File.ReadAllText(file).Replace("777", "778"));

        using var nextGame = new TestGameWithLocalServer(
            server: CreateServerWithStateFile(), storage: storage, prepareStorage: static storage => storage.Set("niaz_be_updateUser", "yes"));
        // The damaged file is kept under another name and isn't deleted.
        Assert.Single(Directory.GetFiles(folder.Path, "town.json.damaged-*"));
        Assert.Equal(("سارا", 30, 777, expectedGroup),
            (nextGame.PlayerOnServer.Name, nextGame.PlayerOnServer.Level, nextGame.PlayerOnServer.Coins, nextGame.PlayerOnServer.GroupCode));
        Assert.Equal((777, expectedGroup), (storage.GetInt("coinNumber"), storage.GetText("code_GRP")));
        // The new server gave the player a new access code. This update must bring it into storage
        // in place of the old text.
        nextGame.RunInWorld(nextGame.ServerClient.startupdateUser);
        nextGame.World.RunForSeconds(0.1f);
        Assert.Equal(nextGame.PlayerOnServer.AccessCode, storage.GetText("code_support"));
        Assert.Empty(nextGame.LoggedErrors);
    }

    [Fact]
    public void A_state_file_that_was_locked_is_loaded_on_the_next_attempt_and_not_replaced()
    {
        string playerCode;
        using (var game = new TestGameWithLocalServer(server: CreateServerWithStateFile()))
        {
            game.SendRequest(Endpoints.updateUser);
            playerCode = game.PlayerOnServer.Code;
        }
        var file = Path.Combine(folder.Path, "town.json");
        // Keeps the text so that the end of the test can show that not a single character was
        // changed.
        var textBefore = File.ReadAllText(file);
        using var server = CreateServerWithStateFile();
        // The state is loaded when it is first read, not when the server is created. A lock must
        // raise an error here, because treating the file as damaged would cost the player the
        // saved town.
        using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Throws<IOException>(() => server.State);
        // FindOrAddPlayer would add a player if the code were unknown, so the name is what proves
        // that the saved state was loaded.
        Assert.Equal("سارا", server.State.FindOrAddPlayer(playerCode).Name);
        // A single unchanged file also means that no damaged copy was put aside.
        Assert.Equal((file, textBefore), (Directory.GetFiles(folder.Path).Single(), File.ReadAllText(file)));
    }

    [Fact]
    public void A_state_that_could_not_be_saved_is_saved_when_the_server_closes()
    {
        var file = Path.Combine(folder.Path, "town.json");
        // The server writes to this name before it replaces town.json. A folder in its place makes
        // each save fail until it is deleted.
        var blockingFolder = Directory.CreateDirectory(file + ".tmp");
        using var server = CreateServerWithStateFile();
        using var game = new TestGameWithLocalServer(server: server);
        Assert.False(File.Exists(file));
        blockingFolder.Delete();
        // The using declaration disposes the server again at the end of the test, so a second call
        // must do no harm.
        server.Dispose();
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void The_local_server_also_answers_requests_that_require_HTTPS()
    {
        using var game = new TestGameWithLocalServer();
        var responses = new List<string>();
        game.RunInWorld(() =>
        {
            Assert.All([ServerAddress.ServerTimeUrl, ServerAddress.PlayerAppearanceUploadUrl, ServerAddress.ScoreServerUrl],
                static address => Assert.StartsWith("https://", address));
            const string Look = """{"morvIdentityVisualKey":107010,"identityChangedSlots":1,"identityRevision":"1","requestId":"r"}""";
            // The upload identifies the player by these headers and not by the body, so both
            // values must belong to the player on this server.
            var playerHeaders = new Dictionary<string, string> { ["code_user"] = Player.Id, ["access_token"] = game.PlayerOnServer.AccessCode };
            game.ServerClient.RunCoroutine(group_mgr.ApiClient.Get(ServerAddress.ServerTimeUrl, responses.Add, null));
            game.ServerClient.RunCoroutine(group_mgr.ApiClient.PostJson(ServerAddress.PlayerAppearanceUploadUrl, Look, null, null, headers: playerHeaders));
            game.ServerClient.SendRequest(new(ScoreEndpoints.highscoreURL) { ServerUrl = ServerAddress.ScoreServerUrl, ResponseReceived = responses.Add });
        });
        // Read before the world runs on, so it is the time at which the requests were sent.
        var expectedTime = new DateTimeOffset(game.World.Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds();
        game.World.RunForSeconds(0.1f);
        // The time answer must be exact, the score answer is checked by its first two characters,
        // and the upload is checked by its effect on the player.
        Assert.Equal(($$"""{"utcUnixSeconds":{{expectedTime}}}""", "1;", 107010), (responses[0], responses[1][..2], game.PlayerOnServer.Look));
    }

    [Fact]
    public void A_button_stays_disabled_until_its_latest_request_is_answered()
    {
        using var game = new TestGameWithLocalServer();
        var button = game.RunInWorld(static () => new Button("btn", Skin.GreenButton));
        var events = new List<string>();
        // Waiting changes, answers and errors go into one list, so their order can be checked as
        // well.
        game.ServerClient.ServerWaitChanged.Add(isWaiting => events.Add(isWaiting ? "waits" : "free"));
        // All requests share the button as their cancellation key, so a new request replaces one
        // that is still open.
        void SendCreditRequest(string requestName) => game.RunInWorld(() => game.ServerClient.SendRequest(new(Endpoints.creditView, ("action", "get"))
        {
            ButtonToDisable = button, CancellationKey = button, ShowsWaitIndicator = true, ResponseReceived = _ => events.Add(requestName),
            ErrorReceived = error => events.Add(error.ResponseBody),
        }));

        // The delay applies to the first two requests, so the third is answered without it.
        game.ModifyResponse(Endpoints.creditView, static response => response with { Delay = TimeSpan.FromSeconds(5) }, 2);
        SendCreditRequest("old");
        game.World.RunForSeconds(3);
        SendCreditRequest("new");
        game.World.RunForSeconds(3);
        // Six seconds have passed. The old request's answer would have come after five, but the
        // new one, sent at three, is due at eight, so the button must still be disabled.
        Assert.False(button.IsInteractable);
        game.World.RunForSeconds(3);
        game.ReplaceResponse(Endpoints.creditView, new ServerResponse("why", HttpStatusCode.Forbidden), 1);
        SendCreditRequest("refused");
        game.World.RunForSeconds(1);
        // An answer with an error must free the button too.
        Assert.True(button.IsInteractable);
        // "old" is missing because its request was cancelled, which still ends its wait. In the
        // other two requests the wait ends before the answer or the error is handed over.
        Assert.Equal(["waits", "free", "waits", "free", "new", "waits", "free", "why"], events);
        Assert.Equal("POST", game.GetReceivedRequests(Endpoints.creditView)[^1].Method);
    }
}
