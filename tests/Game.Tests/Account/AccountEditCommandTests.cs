/*
 * Runs a game against a local server to check how edits to a player's account, sent by customer
 * support as semicolon-separated records, are applied, announced and acknowledged. The common path
 * is to queue records in AccountEditCommandService, let the client fetch them, run simulated time,
 * press OK on the notices, and compare balances and storage with the requests that reached the
 * server. Some tests skip the fetch and hand a record straight to userCtrl or
 * PlayerIdChangeCommand. The server object can outlive a game, so a second game started from the
 * saved values of CrashingStorage meets the same queue and request history.
 */
using Tarnvik.Game.Tests.Progression;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

/// <summary>
/// Fields of a record, counted from 0, as the cases below use them: 0 player code, 1 coins, 2
/// product, 3 level, 4 cup, 5 step, 6 value, 7 lock, 8 token, 10 Stripes, 11 Bomb, 15 Marmalade, 16
/// new player code. A record may end after the token. For example,
/// "sara;5;65;0;0;0;0;0;t;0;0;3;0;0;0;0" asks for 5 coins, product 65 and 3 bombs under the token
/// "t".
/// </summary>
public class AccountEditCommandTests
{
    /// <summary>
    /// The first window appears for a pack such as product 130. The second appears for coins, for a
    /// product such as 65 and for restored levels, so a test must pick the one that fits its
    /// record.
    /// </summary>
    private const string GiftPackNoticeWindowName = "payan_activePackKharid_server_off", GiftNoticeWindowName = "payan_hadie_server_off";

    /// <summary>
    /// Storage whose txt_help_num is already above 1 is left as it is. The restarted game in the
    /// crash test depends on this: setting the coins back to 100 there would hide a lost or doubled
    /// gift.
    /// </summary>
    private static TestGameWithLocalServer CreateGameWithTestAccount(KeyValueStorage? storage = null, LocalServer? server = null) =>
        new(storage: storage, server: server, prepareStorage: static storage =>
    {
        if (storage.GetInt("txt_help_num") > 1) return;
        storage.Set("code_user", "sara");
        storage.Set("coinNumber", 100);
    });

    /// <summary>
    /// Queues the commands on the server, makes the client ask for them and gives the exchange one
    /// simulated second. Commands are added to those already queued. Without arguments, the call is
    /// just another fetch.
    /// </summary>
    private static void SendSupportCommands(TestGameWithLocalServer game, params string[] commands)
    {
        game.ServerState.GetService<AccountEditCommandService>().CommandsAddedByTests.AddRange(commands);
        game.RunInWorld(() => game.ServerClient.startdisplayUserCtrl());
        game.World.RunForSeconds(1);
    }

    /// <summary>
    /// Closes each message with its OK button until <paramref name="shouldStop"/> returns true. By default, stops when the game has carried out all commands
    /// from customer support.
    /// </summary>
    private static void CloseAllNotices(TestGameWithLocalServer game, Func<bool>? shouldStop = null)
    {
        // The limit is 400 rounds of 0.25 seconds, so 100 simulated seconds. Reaching it raises no
        // error, so the caller's own assertions have to notice that the work is unfinished.
        for (var i = 0; i < 400 && shouldStop?.Invoke() != true; i++)
        {
            if (game.IsVisible("btn_ok")) game.PressButton("btn_ok", 0);
            game.World.RunForSeconds(0.25f);
            // This test runs after time has passed, so even a game that looks finished at the
            // start gets one round in which a notice can be closed.
            if (shouldStop == null && AreAllSupportCommandsDone(game)) return;
        }
    }

    /// <summary>
    /// Both sides must be finished: the game has no audit left to report, and the server has
    /// nothing left to send. The queue is looked up under "sara" even after a move to "sara_2",
    /// because the commands were addressed to the old code.
    /// </summary>
    private static bool AreAllSupportCommandsDone(TestGameWithLocalServer game) =>
        !game.RunInWorld(static () => AccountEditReport.HasPendingAudit)
            && game.ServerState.GetService<AccountEditCommandService>().GetCommandsToSend("sara").Length == 0;

    /// <summary>
    /// The position in the returned array is the index used in the expected changes, so a new value
    /// in the middle of the snapshot would shift the numbers in the test data.
    /// </summary>
    private static string[] ReadPlayerBalances(TestGameWithLocalServer game) => game.RunInWorld(AccountEditReport.CaptureAuditState).Split(',');

    /// <summary>
    /// The log order is kept, so the last element is the newest warning.
    /// </summary>
    private static string[] GetSupportCommandWarnings(TestGameWithLocalServer game) =>
        [.. game.World.Log.Lines.Select(static line => line.Text).Where(static text => text.StartsWith("userCtrl", StringComparison.Ordinal))];

    /// <param name="command">The command from customer support, with its fields separated by semicolons.</param>
    /// <param name="expectedAppliedFlags">The parts of the account that the command changes, as bits of <see cref="AccountChanges"/>.</param>
    /// <param name="expectedChanges">The changed values, as "index=value". The indices are those of
    /// <see cref="AccountEditReport.CaptureAuditState"/>.</param>
    /// <param name="expectedAlreadyAppliedFlags">The parts that stay unchanged because the command's token has already been used.</param>
    [Theory]
    [InlineData("sara;500;0;0;0;0;0;0;t", 65, "0=600")]
    [InlineData("sara;0;65;0;0;0;0;0;t;", 66, "15=5")]
    [InlineData("sara;0;683;0;0;0;0;0;t", 66, "16=3")]
    [InlineData("sara;0;0;770;4;0;0;0;t", 76, "2=770 3=4")]
    [InlineData("sara;0;0;0;0;3;20;0;t", 112, "4=3 5=11 6=12 7=20")]
    [InlineData("sara;0;0;0;0;0;0;0;t;0;0; +3;0;0;0;1", 64 + 512 + 8192, "19=3 23=1")]
    // The token "t" can be used for coins or for a product, but not for both. This command contains both, so the player gets only the coins.
    [InlineData("sara;7;131;0;0;0;0;0;t", 65, "0=107", 2)]
    public void A_support_command_changes_only_the_given_balances_and_is_acknowledged_once(
        string command, int expectedAppliedFlags, string expectedChanges, int expectedAlreadyAppliedFlags = 0)
    {
        using var game = CreateGameWithTestAccount();
        // These two values matter only to the case that restores step 3. Its snapshot must show 11
        // and 12 at positions 5 and 6, next to the step at 4 and the value at 7.
        game.Storage.Set("step1_param_ch_big", 11);
        game.Storage.Set("step2_param_ch_big", 12);
        var balancesBefore = ReadPlayerBalances(game);
        string[] expectedBalances = [.. balancesBefore];
        // Starts from the real snapshot and overwrites only the listed positions, so an unexpected
        // change anywhere else also fails the test. With 100 coins at the start, "0=600" stands
        // for a gift of 500.
        foreach (var change in expectedChanges.Split(' ').Select(static text => text.Split('='))) expectedBalances[int.Parse(change[0])] = change[1];

        SendSupportCommands(game, command);
        Assert.True(game.IsVisible(GiftNoticeWindowName));
        CloseAllNotices(game);
        // Delivers the same record again, past the server. It must change no balance, send no
        // second acknowledgement and leave no audit waiting.
        game.RunInWorld(() => game.FindComponent<userCtrl>().set_userCtrl(command, ServerAddress.Current));

        var acknowledgement = Assert.Single(game.GetReceivedRequests(Endpoints.updateUserCtrl6));
        Assert.Equal(expectedBalances, ReadPlayerBalances(game));
        // Coins are bit 1, the product 2, the level 4, the cup 8, the step 16 and the value 32.
        // Bit 64 is set in all these cases. Restoring level 770 with cup 4 therefore gives 4 + 8 +
        // 64 = 76.
        Assert.Equal((expectedAppliedFlags, expectedAlreadyAppliedFlags, "unchanged"),
            (acknowledgement.ReadInt("applied"), acknowledgement.ReadInt("already"), acknowledgement["code_status"]));
        Assert.Equal((string.Join(',', balancesBefore), string.Join(',', expectedBalances)), (acknowledgement["state_before"], acknowledgement["state_after"]));
        // The acknowledged record has 17 fields although the commands here have 9, 10 or 16, so
        // the game must fill it up to full length before sending it.
        Assert.Equal((17, true), (acknowledgement["record"].Split(';').Length, AreAllSupportCommandsDone(game)));
        Assert.Empty(game.LoggedErrors);
    }

    /// <summary>
    /// The records go directly to userCtrl, and each must be refused as a whole: a valid gift of 5
    /// coins next to a bad field must not be paid either.
    /// </summary>
    [Fact]
    public void An_invalid_support_command_changes_nothing_and_its_warning_contains_no_secrets()
    {
        using var game = CreateGameWithTestAccount();
        // Leaves room for one more bomb, so the case that gives two passes int.MaxValue. The coin
        // case works the same way: 100 + 2147483600 is 2147483700, above the limit of 2147483647.
        game.Storage.Set("Bomb", int.MaxValue - 1);
        (string Record, string Error)[] cases =
        [
            ("sara;5;0;0;0;0;0;secret", "incomplete"),
            ("sara;5;0;x;0;0;0;0;secret", "legacy numeric"),
            ("other;5;0;0;0;0;0;0;secret", "another player"),
            ("sara;5;0;0;0;0;0;0;secret|", "separator"),
            ($"sara;5;0;0;0;0;0;0;secret{new string('s', 27)}", "too long"),
            ("sara;2147483600;0;0;0;0;0;0;secret;1;0;0;0;0;0;0", "coin balance"),
            ("sara;5;0;1000001;0;0;0;0;secret", "level out of range"),
            ("sara;0;0;5;-3;0;0;0;secret", "cup out of range"),
            ("sara;0;0;0;0;2000000000;5;0;secret", "step or value out of range"),
            ("sara;0;0;0;0;3;-5;0;secret", "step or value out of range"),
            ("sara;5;0;0;0;0;0;0;secret;0;-1;0;0;0;0;0", "amount: Stripes"),
            ("sara;5;0;0;0;0;0;0;secret;1;0;2;0;0;0;0", "range: Bomb"),
            ("sara;5;0;0;0;0;0;0;000;1;0;0;0;0;0;0", "needs a new"),
            ("sara;5;0;0;0;0;0;0;secret;0;0;0;0;0;0;0;no good", "invalid code_user"),
            ("sara;5;135;0;0;0;0;0;secret;0;0;0;0;0;0;0;new", "separate commands"),
        ];
        // The number of keys is compared too, because a refused command could leave the balances
        // alone and still store something new, such as a mark for its token.
        var stateBefore = (string.Join(',', ReadPlayerBalances(game)), game.Storage.Keys.Count());
        foreach (var (record, expectedError) in cases)
        {
            game.RunInWorld(() => game.FindComponent<userCtrl>().set_userCtrl(record, ServerAddress.Current));
            // Looks only at the newest warning. A match anywhere in the list could come from an
            // earlier case, since two cases share the same error text.
            Assert.Contains(expectedError, GetSupportCommandWarnings(game)[^1]);
            Assert.Equal(stateBefore, (string.Join(',', ReadPlayerBalances(game)), game.Storage.Keys.Count()));
        }
        Assert.DoesNotContain(GetSupportCommandWarnings(game), static line => line.Contains("secret") || line.Contains("sara"));
    }

    /// <summary>
    /// Both commands use the token "t" and overlap in coins and bombs, so the test also shows that
    /// the second one adds only its product.
    /// </summary>
    [Fact]
    public void The_next_support_command_waits_until_the_server_has_confirmed_the_previous_one()
    {
        using var game = CreateGameWithTestAccount();
        // The first reply begins with OK but carries 64 zeros, which the game must not take as
        // confirmation of this command. It has to send the acknowledgement again.
        game.ReplaceResponse(Endpoints.updateUserCtrl6, new ServerResponse("OK;" + new string('0', 64)), 1);
        // A line break at the end of a reply must not stop it from being recognised.
        game.ModifyResponse(Endpoints.updateUserCtrl6, static response => response with { Text = response.Text + "\n" });
        SendSupportCommands(game, "sara;5;0;0;0;0;0;0;t;0;0;3;0;0;0;0", "sara;5;65;0;0;0;0;0;t;0;0;3;0;0;0;0");
        // With the game's time scale at zero, the repeated acknowledgement must still go out.
        game.World.Clock.SetTimeScaleFactor("pause", 0);
        game.World.RunForSeconds(13);
        // About 14 seconds after the fetch began there is still one request, and the product of
        // the second command has not arrived.
        Assert.Equal((1, 0), (game.GetReceivedRequests(Endpoints.updateUserCtrl6).Length, game.Storage.GetInt("ticket_offline")));
        game.World.RunForSeconds(3);
        SendSupportCommands(game);

        var acknowledgements = game.GetReceivedRequests(Endpoints.updateUserCtrl6);
        // The repeat has the same path and query as the first attempt, so the server receives the
        // same report and not a newly computed one.
        Assert.Equal((3, acknowledgements[0].PathAndQuery), (acknowledgements.Length, acknowledgements[1].PathAndQuery));
        // The second command reports its product as applied (2 + 64) and its coins and bombs as
        // already given (1 + 512).
        Assert.Equal((66, 1 + 512), (acknowledgements[2].ReadInt("applied"), acknowledgements[2].ReadInt("already")));
        // Coins and bombs were paid once, 100 + 5 and 3. The 5 offline tickets come from product
        // 65.
        Assert.Equal((105, 3, 5), (game.Coins, game.Storage.GetInt("Bomb"), game.Storage.GetInt("ticket_offline")));
    }

    /// <summary>A gift without a token is sent with "000" in place of the token.</summary>
    [Fact]
    public void A_second_gift_without_a_token_is_ignored_unless_another_gift_came_between()
    {
        using var game = CreateGameWithTestAccount();
        // Old versions of the game marked the token "000" as used after the first gift. This mark must not block new gifts.
        game.Storage.Set("purchaseTokenQevServer_000", 1);
        (string Command, int Coins)[] gifts =
        [
            ("sara;5;0;0;0;0;0;0;000", 105), ("sara;5;65;0;0;0;0;0;000", 105), ("sara;6;0;0;0;0;0;0;b", 111), ("sara;7;0;0;0;0;0;0;000", 118),
            ("sara;6;65;0;0;0;0;0;b", 118),
        ];
        // The coins go 105, 105, 111, 118, 118. The second "000" follows another "000" and pays
        // nothing, the third follows "b" and pays 7. The repeated "b" pays nothing although "000"
        // came between, so a real token stays used.
        foreach (var (command, expectedCoins) in gifts)
        {
            SendSupportCommands(game, command);
            CloseAllNotices(game);
            // The command stands on both sides only so that a failure message shows which gift
            // went wrong.
            Assert.Equal((command, expectedCoins), (command, game.Coins));
        }
    }

    /// <summary>
    /// The player has 100 coins, receives the gift below, then another 7 coins. Sending the first gift's token ({0}) again must not give more coins. A new
    /// booster in the repeated command still counts, because the game tracks boosters separately.
    /// </summary>
    [Theory]
    [InlineData("sara;50;0;0;0;0;0;0;{0}", 100 + 50 + 7)]
    [InlineData("sara;0;130;0;0;0;0;0;{0}", 100 + 300 + 7)]
    public void An_older_gift_token_cannot_be_used_a_second_time(string command, int expectedCoins)
    {
        using var game = CreateGameWithTestAccount();
        // Stores "old" as the last used token without a mark of its own. The first command in the
        // loop uses it and must pay nothing, as the expected totals have no room for a second
        // gift.
        game.Storage.Set("purchaseTokenQevServer", "old");
        // By the fourth command the last token is "t2", so comparing with the last token alone
        // would let "t1" pay again. That command also carries the one Marmalade that must still
        // arrive.
        foreach (var nextCommand in (string[])[
            command.Replace("{0}", "old"), command.Replace("{0}", "t1"), "sara;7;0;0;0;0;0;0;t2", command.Replace("{0}", "t1;0;0;0;0;0;0;1")])
        {
            SendSupportCommands(game, nextCommand);
            CloseAllNotices(game);
            game.ReopenMainPage();
        }
        CloseAllNotices(game);
        Assert.Equal((expectedCoins, 1), (game.Coins, game.Storage.GetInt("Marmalade")));
    }

    [Fact]
    public void Restoring_a_players_level_keeps_earned_stars_and_updates_the_chests_and_the_story()
    {
        // No crash is set up here. The class serves only to count the saves.
        var storage = new CrashingStorage();
        using var game = CreateGameWithTestAccount(storage);
        var savesBefore = storage.SaveCount;
        game.RunInWorld(() => game.FindComponent<userCtrl>().set_userCtrl("sara;0;0;120;0;0;0;0;t", ServerAddress.Current));
        // Filling in stars for levels up to 120 must share a few saves. One save per level would
        // go far beyond four.
        Assert.InRange(storage.SaveCount - savesBefore, 1, 4);
        // Level 30 keeps its three stars, level 120 is filled in with two, and level 121, which
        // the player has yet to win, has none.
        Assert.Equal((3, 2, 0), (storage.GetInt("Level.030.StarsCount"), storage.GetInt("Level.120.StarsCount"), storage.GetInt("Level.121.StarsCount")));
        Assert.Equal((130, 30), game.RunInWorld(static () => (LevelChest.NextRewardLevel, StarChest.RequiredStarCount)));
        // The player knows the restored chapters, so the next win announces only the chapter that begins at level 121.
        game.RunInWorld(static () => Player.HighestLevel = 121);
        Assert.Equal(4, game.RunInWorld(static () => StoryChapters.NextUnseenChapter?.Number));
    }

    [Theory]
    [InlineData(250, 20, 1)]
    [InlineData(790, 130, 4)]
    [InlineData(30, 4, 1)]
    public void Restoring_a_players_lower_level_does_not_reopen_chests_with_collected_rewards(int wonLevels, int restoredLevel, int expectedChapter)
    {
        // This game does not get the code "sara", which is why the command below is addressed to
        // "*".
        using var game = new TestGameWithLocalServer(
            wonLevels, prepareStorage: static storage => storage.Set(("numberMatris_openStar", 9), ("SandughSetare_Number", 29)));
        while (game.IsVisible("btn_ok")) game.PressButton("btn_ok");
        // Read before the restore, because the chest must still wait for this same level
        // afterwards. If it moved down with the player, chests that were already emptied could pay
        // again.
        var chestLevel = game.RunInWorld(static () => LevelChest.NextRewardLevel);
        SendSupportCommands(game, $"*;0;0;{restoredLevel};7;2;5;0;t");
        // Single also checks that exactly one button under this component is active.
        var startButton = game.FindComponent<LevelOrCupStartButton>().View.GetSelfAndDescendants().OfType<Button>().Single(static button => button.Active);
        // The button names the next level to play, so a restore to level 20 must show 21.
        Assert.Equal($"مرحله {restoredLevel + 1}", startButton.Text);
        Assert.Equal((chestLevel, 30, expectedChapter),
            game.RunInWorld(static () => (LevelChest.NextRewardLevel, StarChest.RequiredStarCount, StoryChapters.NewestShownChapter.Number)));
        Assert.False(game.RunInWorld(static () => LevelChest.IsOpen || StarChest.IsFull));

        game.PressButton("btn_ok", 4);
        game.PressButton("btn_ten_steps");
        // The restored step must count as a challenge in progress, so pressing the button does not
        // bring up the window for starting one.
        Assert.Equal((2, false), (game.Storage.GetInt("user_step_num_chbig"), game.IsVisible("Panel_tozih_Active_chalesh_Big")));
        game.PressButton("btnStart", 2);
        Assert.Equal(restoredLevel + 1, game.RunInWorld(() => game.FindComponent<LevelsMap>().GetLastestReachedLevel()));
        // The restored level was won before with three stars, and moving the player down must not
        // lower that.
        Assert.Equal(3, game.Storage.GetInt(Player.GetLevelStarsKey(restoredLevel)));
    }

    [Theory]
    [InlineData("sara;40;0;50;0;2;9;0;t;0;0;3;0;0;0;0", "sara", 140, 3, 637)]
    [InlineData("sara;0;139;50;0;2;9;0;t;0;0;3;0;0;0;0", "sara", 2800, 9, 638)]
    [InlineData("sara;0;139;0;0;0;0;0;t;0;0;3;0;0;0;0;sara_2", "sara_2", 2800, 9, 66 + 512 + 16384)]
    public void A_support_command_is_applied_exactly_once_even_if_the_game_crashes_while_saving(
        string command, string expectedPlayerCode, int expectedCoins, int expectedBombs, int expectedAppliedFlags)
    {
        // Each round lets one more save succeed before the crash: 0 stops the game at its first
        // save after the setup, 1 at the second. The loop ends with the first round in which the
        // command completes without a crash.
        for (var savesBeforeCrash = 0; ; savesBeforeCrash++)
        {
            var storage = new CrashingStorage();
            using var crashedGame = CreateGameWithTestAccount(storage);
            // Writes the prepared account first, so that the restarted game finds it and the saves
            // counted from here belong to the command.
            storage.Save();
            storage.SavesBeforeCrash = storage.SaveCount + savesBeforeCrash;
            // After the crash the connection drops without calling createResponse, since a game
            // that has stopped can no longer get an answer.
            crashedGame.Server.OverrideResponse("", createResponse => storage.HasCrashed ? new ServerResponse { DropsConnection = true } : createResponse());
            SendSupportCommands(crashedGame, command);
            // The crash has to be a stop condition as well, because the command cannot complete
            // once the connection is dropped.
            CloseAllNotices(crashedGame, () => storage.HasCrashed || AreAllSupportCommandsDone(crashedGame));
            if (!storage.HasCrashed)
            {
                // Here savesBeforeCrash is the number of saves a full run needs. Fewer than 4
                // would mean that hardly any interruption was tried, more than 40 that saves are
                // being wasted.
                Assert.InRange(savesBeforeCrash, 4, 40);
                return;
            }

            // After the restart, the connection fails twice for each kind of request, and the third response is slow. The game must repeat the requests.
            crashedGame.Server.ClearResponseOverrides();
            foreach (var endpoint in (Endpoint[])[Endpoints.updateUserCtrl6, Endpoints.updateUserCtrlCodeUser])
            {
                crashedGame.ModifyResponse(endpoint, static response => response with { DropsConnection = true }, 2);
                crashedGame.ModifyResponse(endpoint, static response => response with { Delay = TimeSpan.FromSeconds(3) }, 1);
            }
            // The old server is passed on, so the unacknowledged command is still queued there.
            // Only values saved before the crash come along in the storage.
            using var restartedGame = CreateGameWithTestAccount(storage.ReopenAfterCrash(), crashedGame.Server);
            CloseAllNotices(restartedGame);
            // The round number on both sides makes a failure show at which save the game was
            // stopped.
            Assert.Equal((savesBeforeCrash, true, expectedPlayerCode),
                (savesBeforeCrash, AreAllSupportCommandsDone(restartedGame), restartedGame.Storage.GetText("code_user")));
            // 140 is 100 + 40. Pack 139 adds 2700 coins and 6 bombs, which gives 2800 coins and,
            // with the 3 bombs of the command, 9.
            Assert.Equal((savesBeforeCrash, expectedCoins, expectedBombs), (savesBeforeCrash, restartedGame.Coins, restartedGame.Storage.GetInt("Bomb")));
            var acknowledgement = crashedGame.GetReceivedRequests(Endpoints.updateUserCtrl6)[^1];
            // Parts given before the crash must still be reported as applied, not as already
            // given. 637 is 1 + 4 + 8 + 16 + 32 + 64 + 512, and a pack in place of coins makes it
            // 638.
            Assert.Equal((savesBeforeCrash, expectedAppliedFlags, 0),
                (savesBeforeCrash, acknowledgement.ReadInt("applied"), acknowledgement.ReadInt("already")));
        }
    }

    [Theory]
    [InlineData(false, "sara_2", "applied")]
    [InlineData(true, "sara", "cancelled")]
    public void The_player_code_changes_only_after_the_gift_is_accepted_and_the_server_confirms(
        bool isCommandCancelled, string expectedPlayerCode, string expectedStatus)
    {
        using var game = CreateGameWithTestAccount();
        game.Storage.Set("code_support", "of sara");
        // The reply has to name the command's token, here "t". This one names another, so the game
        // must keep the old code and ask again.
        game.ReplaceResponse(Endpoints.updateUserCtrlCodeUser, new ServerResponse("OK;another"), 1);
        SendSupportCommands(game, "sara;0;130;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.RunForSeconds(20);
        Assert.True(game.IsVisible(GiftPackNoticeWindowName));
        // Twenty seconds with the notice open must not start the change, because the pack has to
        // be accepted under the old code first.
        Assert.Empty(game.GetReceivedRequests(Endpoints.updateUserCtrlCodeUser));

        game.PressButton("btn_ok", 10);
        Assert.Single(game.GetReceivedRequests(Endpoints.updateUserCtrlCodeUser));
        // The pack has paid its 300 coins, but the wrong reply has not moved the player.
        Assert.Equal(("sara", 400), (game.Storage.GetText("code_user"), game.Coins));
        // The command is withdrawn between the first request and the repeat, so the server no
        // longer confirms it.
        if (isCommandCancelled) game.ServerState.GetService<AccountEditCommandService>().CommandsAddedByTests.Clear();
        game.World.RunForSeconds(12);

        // One acknowledgement covers both the gift and the outcome of the code change, so it must
        // wait until that outcome is known.
        var acknowledgement = Assert.Single(game.GetReceivedRequests(Endpoints.updateUserCtrl6));
        Assert.Equal((expectedPlayerCode, expectedPlayerCode, expectedStatus),
            (game.Storage.GetText("code_user"), acknowledgement["effective_code_user"], acknowledgement["code_status"]));
        // The access code belongs to the account: it is replaced on a move and kept when the move
        // is cancelled.
        Assert.Equal(isCommandCancelled ? "of sara" : game.PlayerOnServer.AccessCode, game.Storage.GetText("code_support"));
    }

    [Theory]
    [InlineData("....", "town03", "Panel_let_in")]
    [InlineData("town01", "....", "Panel_not_member")]
    public void A_player_who_is_moved_to_another_account_gets_its_group_and_trophies(string oldGroup, string newGroup, string expectedNotice)
    {
        using var game = new TestGameWithLocalServer(groupCode: oldGroup, prepareStorage: static storage => storage.Set("code_user", "sara"));
        var otherAccount = game.ServerState.FindOrAddPlayer("sara_2");
        game.ServerState.RegisterPlayer(otherAccount);
        otherAccount.GroupCode = newGroup;
        otherAccount.Honors["Chalesh_Saturday1"] = 14;
        // Puts an entry with a non-numeric count in front of the real trophies. The entries after
        // it must still be read.
        game.ModifyResponse(Endpoints.displayHonor, static response => response with { Text = "setare1;unknown~" + response.Text });
        SendSupportCommands(game, "sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        CloseAllNotices(game, () => game.IsVisible(expectedNotice));
        Assert.Equal(("sara_2", newGroup, true), (game.Storage.GetText("code_user"), game.Storage.GetText("code_GRP"), game.IsVisible(expectedNotice)));
        // Winning the same challenge must raise the account's 14 trophies to 15. A count brought
        // along from the old account would give another number.
        game.RunInWorld(() => game.ServerClient.start_Post_CreateTurChaleshResult(new("Chalesh_Saturday", Rank: 1, DurationHours: 24, -1, 100, 0)));
        game.World.RunForSeconds(1);
        Assert.Equal(15, otherAccount.Honors["Chalesh_Saturday1"]);
    }

    [Fact]
    public void A_gift_sent_with_a_player_code_change_is_announced_even_if_the_shop_is_open()
    {
        using var game = CreateGameWithTestAccount();
        game.World.RunForSeconds(3);
        game.PressButton("tab_shop");
        SendSupportCommands(game, "sara;500;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.RunForSeconds(20);
        // The main page may have been reloaded after the move and show the main form already, so
        // the tab is pressed only if needed.
        if (!game.IsVisible("main_form")) game.PressButton("tab_main");
        game.World.RunForSeconds(3);
        Assert.Equal(("sara_2", 600, true), (game.Storage.GetText("code_user"), game.Coins, game.IsVisible(GiftNoticeWindowName)));
    }

    [Theory]
    [InlineData(0)] // The player becomes a club member only when the club page has asked the server.
    [InlineData(10)] // The player becomes a club member at once.
    public void A_player_who_is_moved_to_another_account_keeps_the_club_results_of_that_account(int restoredChallengeStep)
    {
        using var game = CreateGameWithTestAccount();
        var otherAccount = game.ServerState.FindOrAddPlayer("sara_2");
        game.ServerState.RegisterPlayer(otherAccount);
        otherAccount.Club = [0, 12, 3, 1, 90];
        SendSupportCommands(game, $"sara;0;0;60;0;{restoredChallengeStep};0;0;t;0;0;0;0;0;0;0;sara_2");
        // Stops as soon as the code has changed, before the command is necessarily acknowledged,
        // so the page is reopened early in the move.
        CloseAllNotices(game, () => game.Storage.GetText("code_user") == "sara_2");
        game.ReopenMainPage();
        game.RunInWorld(() => game.Page.Windows.Open(WindowBuilder.CreateWindow("club", "", (624, 910), game.FindComponent<pelvariClub>().Tab("sara_2"))));
        game.World.RunForSeconds(1);
        // Sends the player's data after the move. Results of the old account or of the restored
        // step must not replace the club values of "sara_2".
        game.RunInWorld(game.ServerClient.startupdateUser);
        game.World.RunForSeconds(1);
        Assert.Equal([0, 12, 3, 1, 90], otherAccount.Club);
    }

    [Fact]
    public void An_open_purchase_prompt_delays_reloading_the_main_page_after_the_player_code_changes()
    {
        using var game = CreateGameWithTestAccount();
        game.RunInWorld(() => game.FindComponent<InAppQev>().BuyProduct(0));
        SendSupportCommands(game, "sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.RunForSeconds(10);
        Assert.Equal(("sara_2", true), (game.Storage.GetText("code_user"), game.IsVisible("Panel_trial_store")));
        // Keeps the current page object, so the test can tell later whether it was replaced.
        var page = game.Page;
        game.PressButton("btn_yes", 5);
        // The purchase is completed first, 100 + 300 coins, and only then does the old page
        // disappear.
        Assert.Equal((400, false), (game.Coins, page.Exists()));
    }

    [Fact]
    public void The_game_confirms_a_player_code_change_even_if_the_player_already_has_that_code()
    {
        using var game = CreateGameWithTestAccount();
        game.ReplaceResponse(Endpoints.updateUserCtrlCodeUser, new ServerResponse("OK;t\n"));
        // Stores the change directly, as one left over from the code "old", although the player is
        // already "sara".
        game.RunInWorld(static () => PlayerIdChangeCommand.StoreCommand("old;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara", ServerAddress.Current, isReadyToSend: true));
        game.ReopenMainPage(2);

        var acknowledgement = Assert.Single(game.GetReceivedRequests(Endpoints.updateUserCtrl6));
        // Nothing was applied, so the report has the status "noop", no flags and no earlier state.
        Assert.Equal(("noop", 0, ""), (acknowledgement["code_status"], acknowledgement.ReadInt("applied"), acknowledgement["state_before"]));
        Assert.Equal((true, false), (AreAllSupportCommandsDone(game), game.IsVisible("Panel_account_moved")));
    }

    [Fact]
    public void If_the_player_code_changes_twice_a_late_reply_to_the_first_change_is_ignored()
    {
        using var game = CreateGameWithTestAccount();
        game.ModifyResponse(Endpoints.updateUserCtrlCodeUser, static response => response with { Delay = TimeSpan.FromSeconds(3) }, 1);
        SendSupportCommands(game, "sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        // The reply to the first change is still about two seconds away when this one takes its
        // place. Both use the token "t", so the token alone cannot tell them apart.
        game.RunInWorld(static () =>
            PlayerIdChangeCommand.StoreCommand("sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_3", ServerAddress.Current, isReadyToSend: true));
        game.World.RunForSeconds(5);
        // The late reply must neither move the player to "sara_2" nor clear the change to "sara_3"
        // that is still waiting.
        Assert.Equal(("sara", true), (game.Storage.GetText("code_user"), game.RunInWorld(static () => PlayerIdChangeCommand.IsPending)));
    }

    [Fact]
    public void The_server_is_told_when_a_gift_pack_is_accepted_even_if_its_support_command_is_missing()
    {
        using var game = CreateGameWithTestAccount();
        // Marks a pack as waiting without storing the command it came from.
        game.Storage.Set("packOrCoin", 0);
        game.ServerState.GetService<AccountEditCommandService>().CommandsAddedByTests.AddRange("sara;0;130;0;0;0;0;0;t1", "sara;0;131;0;0;0;0;0;t2");
        game.ReopenMainPage(2);
        game.PressButton("btn_ok", 5);
        // The acceptance is reported once through updateUserCtrlURL, not through the endpoint that
        // the other tests watch.
        Assert.Equal((400, 1), (game.Coins, game.GetReceivedRequests(Endpoints.updateUserCtrlURL).Length));
        // Only the first command may leave the queue. The second pack has not been accepted yet.
        Assert.EndsWith("t2", Assert.Single(game.ServerState.GetService<AccountEditCommandService>().GetCommandsToSend("sara")), StringComparison.Ordinal);
        game.RunInWorld(() => game.Page.TabSwitcher.PressTab(MainTab.Home));
        game.World.RunForSeconds(1);
        Assert.True(game.IsVisible("btnStart"));
    }

    [Fact]
    public void Support_commands_that_failed_to_load_are_applied_on_the_next_main_page_visit()
    {
        using var game = CreateGameWithTestAccount();
        // Records an earlier failed fetch, which makes the next main page ask for the commands
        // again.
        game.Storage.Set("displayUserCtrl_fail", 2);
        game.ServerState.GetService<AccountEditCommandService>().CommandsAddedByTests.Add("sara;5;0;0;0;0;0;0;t");
        game.PressButton("btnStart", 2);
        game.OpenMainPage(1);
        Assert.Equal(105, game.Coins);
    }

    [Fact]
    public void A_slow_response_with_support_commands_blocks_the_game_only_for_a_few_seconds()
    {
        using var game = CreateGameWithTestAccount();
        game.Storage.Set("displayUserCtrl_fail", 2);
        game.ServerState.GetService<AccountEditCommandService>().CommandsAddedByTests.Add("sara;5;0;0;0;0;0;0;t");
        game.ModifyResponse(Endpoints.UserCtrlURL, static response => response with { Delay = TimeSpan.FromSeconds(10) });
        game.ReopenMainPage(1);
        Assert.True(game.IsVisible("Panel_waite"));
        game.World.RunForSeconds(4);
        // After about 5 of the 10 seconds the player can go on, although the coins are not there
        // yet.
        Assert.Equal((false, 100), (game.IsVisible("Panel_waite"), game.Coins));
        game.World.RunForSeconds(6);
        // Giving up the wait does not discard the request: the late response still pays the 5
        // coins.
        Assert.Equal(105, game.Coins);
    }

    [Fact]
    public void Player_codes_and_access_codes_from_server_errors_are_never_logged()
    {
        using var game = CreateGameWithTestAccount();
        game.Storage.Set("code_support", "secret");
        // Repeats the player code and access code in the reply, as a server might in an error
        // text.
        game.ReplaceResponse(Endpoints.addProfile, new ServerResponse("unknown: sara, secret"), 1);
        game.RunInWorld(game.ServerClient.startPost_Profile);
        foreach (var endpoint in (Endpoint[])[Endpoints.updateUserCtrl6, Endpoints.updateUserCtrlCodeUser, Endpoints.UserCtrlURL])
        {
            game.ReplaceResponse(endpoint, new ServerResponse("sara;secret", System.Net.HttpStatusCode.InternalServerError), 1);
        }
        // The token is "secret" too, so the pattern below also finds it if a failed request is
        // logged with its record.
        SendSupportCommands(game, "sara;0;0;0;0;0;0;0;secret;0;0;0;0;0;0;0;sara_2");
        game.World.RunForSeconds(10);
        Assert.Equal("sara_2", game.Storage.GetText("code_user"));
        // Checks the whole log, not only the support command warnings. The pattern also matches
        // "sara_2".
        Assert.All(game.World.Log.Lines, static line => Assert.DoesNotMatch("secret|sara", line.Text));
    }

    [Fact]
    public void A_locked_account_can_still_be_unlocked_after_it_receives_a_gift_pack()
    {
        using var game = CreateGameWithTestAccount();
        SendSupportCommands(game, "sara;0;130;0;0;0;0;1;t");
        game.ReopenMainPage(3);
        // The lock panel and the pack notice must be open together, in this order, so that the
        // pack can still be accepted.
        Assert.Equal(["panel_qev", GiftPackNoticeWindowName],
            game.Page.Windows.Children.Where(static child => child.Active).Select(static child => child.Name));
        CloseAllNotices(game);
        // A zero in the lock field unlocks the account, so this otherwise empty command must reach
        // a locked game.
        SendSupportCommands(game, "sara;0;0;0;0;0;0;0;t2");
        Assert.Equal((400, false), (game.Coins, game.IsVisible("panel_qev")));
    }

    /// <summary>
    /// A storage that simulates a crash. After the given number of saves, nothing more is written. <see cref="ReopenAfterCrash"/> returns only the values that
    /// were saved before.
    /// </summary>
    private sealed class CrashingStorage : KeyValueStorage
    {
        /// <summary>
        /// A null value stands for a removed key. It has to be recorded, or a removal would be lost
        /// when the changes are written.
        /// </summary>
        private readonly Dictionary<string, object?> savedValues = [], unsavedValues = [];

        public int SaveCount { get; private set; }
        /// <summary>
        /// Compared with the total SaveCount, so a caller must add the saves already made. With the
        /// default, no crash happens.
        /// </summary>
        public int SavesBeforeCrash { get; set; } = int.MaxValue;
        public bool HasCrashed => SaveCount > SavesBeforeCrash;

        public CrashingStorage ReopenAfterCrash()
        {
            var reopenedStorage = new CrashingStorage();
            foreach (var (key, value) in savedValues.Where(static pair => pair.Value != null)) reopenedStorage.RestoreSavedValue(key, value!);
            return reopenedStorage;
        }

        protected override void OnValueChanged(string key, object? value) => unsavedValues[key] = value;

        protected override void WriteChanges()
        {
            // An empty save is not counted, because the check for changes comes first. With
            // SaveCount and SavesBeforeCrash both at 3, the next real save raises the count to 4
            // and writes nothing, and HasCrashed stays true from then on.
            if (unsavedValues.Count == 0 || ++SaveCount > SavesBeforeCrash) return;
            foreach (var (key, value) in unsavedValues) savedValues[key] = value;
            unsavedValues.Clear();
        }
    }
}
