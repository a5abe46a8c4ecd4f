/*
 * Plays through account commands, which are records with semicolons between their fields, in a
 * game connected to a local server. SendCommands queues them and triggers a fetch, AcceptNotices
 * presses OK while time passes, and the assertions compare the store with the requests that
 * arrived at the server. Invalid records and repeated ones go directly to userCtrl, and two tests
 * store a pending code change themselves. For crashes, CrashingStore separates saved from unsaved
 * values, and a second game continues with the saved ones on the same server.
 */
using Tarnvik.Game.Tests.Progression;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

/// <summary>
/// Read a record by position, from 0: player code, coins, product, level, cup, step, value, lock,
/// token. After that the cases use 10 for Stripes, 11 for Bomb, 15 for Marmalade and 16 for a new
/// player code. A token lets a gift be paid once, so "sara;5;0;0;0;0;0;0;t" adds 5 coins the first
/// time and nothing on a repeat.
/// </summary>
public class CommandTests
{
    private const string PackNotice = "payan_activePackKharid_server_off", GiftNotice = "payan_hadie_server_off";

    /// <summary>
    /// The early return protects a store that already holds a played game. Without it, the game
    /// restarted after a crash would begin again with 100 coins and the code "sara".
    /// </summary>
    private static TestGameWithTown CreateGameOfSara(Store? store = null, LocalServer? server = null) => new(store: store, server: server, prepare: static store =>
    {
        if (store.Int("txt_help_num") > 1) return;
        store.Set("code_user", "sara");
        store.Set("coinNumber", 100);
    });

    /// <summary>
    /// Commands stay queued until the server drops them, so a later call adds to what is there. A
    /// call without commands only fetches again.
    /// </summary>
    private static void SendCommands(TestGameWithTown game, params string[] commands)
    {
        game.Town.Service<AccountCommandService>().ExtraCommands.AddRange(commands);
        game.Do(() => game.Client.startdisplayUserCtrl());
        game.World.Run(1);
    }

    /// <summary>Says yes to every notice until nothing is open.</summary>
    private static void AcceptNotices(TestGameWithTown game, Func<bool>? until = null)
    {
        // Ends when the caller's condition holds or, without one, when the commands are done on
        // both sides. After 100 simulated seconds (400 times 0.25) it gives up silently, and the
        // test must detect that itself.
        for (var i = 0; i < 400 && until?.Invoke() != true; i++)
        {
            if (game.IsVisible("btn_ok")) game.PressButton("btn_ok", 0);
            game.World.Run(0.25f);
            if (until == null && AreAllCommandsDone(game)) return;
        }
    }

    /// <summary>
    /// An empty queue alone is not enough, as the game may still owe a report, and a game without a
    /// report may not have fetched its commands yet. The commands are addressed to "sara", so that
    /// code is asked for even after a move.
    /// </summary>
    private static bool AreAllCommandsDone(TestGameWithTown game) =>
        !game.Do(static () => AuditJournal.HasPendingAudit) && game.Town.Service<AccountCommandService>().PendingRecords("sara").Length == 0;

    /// <summary>
    /// The values stay text, and their positions are the ones named in the test data.
    /// </summary>
    private static string[] ReadBalances(TestGameWithTown game) => game.Do(AuditJournal.CaptureAuditState).Split(',');

    private static string[] CommandWarnings(TestGameWithTown game) =>
        [.. game.World.Log.Lines.Select(static line => line.Text).Where(static text => text.StartsWith("userCtrl", StringComparison.Ordinal))];

    /// <param name="changes">Places in the snapshot, and their new values.</param>
    /// <param name="already">Coins use up the token of a pack that comes with them.</param>
    [Theory]
    [InlineData("sara;500;0;0;0;0;0;0;t", 65, "0=600")]
    [InlineData("sara;0;65;0;0;0;0;0;t;", 66, "15=5")]
    [InlineData("sara;0;683;0;0;0;0;0;t", 66, "16=3")]
    [InlineData("sara;0;0;770;4;0;0;0;t", 76, "2=770 3=4")]
    [InlineData("sara;0;0;0;0;3;20;0;t", 112, "4=3 5=11 6=12 7=20")]
    [InlineData("sara;0;0;0;0;0;0;0;t;0;0; +3;0;0;0;1", 64 + 512 + 8192, "19=3 23=1")]
    [InlineData("sara;7;131;0;0;0;0;0;t", 65, "0=107", 2)]
    public void A_command_changes_what_it_names_and_is_acknowledged_once(string command, int applied, string changes, int already = 0)
    {
        using var game = CreateGameOfSara();
        // Used by the case with step 3, where the snapshot must show these two numbers at
        // positions 5 and 6.
        game.Store.Set("step1_param_ch_big", 11);
        game.Store.Set("step2_param_ch_big", 12);
        var before = ReadBalances(game);
        string[] after = [.. before];
        // Only the listed positions differ from the snapshot taken before, so a side effect on
        // another balance fails the comparison.
        foreach (var change in changes.Split(' ').Select(static one => one.Split('='))) after[int.Parse(change[0])] = change[1];

        SendCommands(game, command);
        Assert.True(game.IsVisible(GiftNotice));
        AcceptNotices(game);
        // Hands over the same record a second time. The single request and the unchanged balances
        // below prove that the repeat does nothing.
        game.Do(() => game.FindComponent<userCtrl>().set_userCtrl(command, ServerAddress.Current));

        var told = Assert.Single(game.RequestsTo(Endpoints.updateUserCtrl6));
        Assert.Equal(after, ReadBalances(game));
        // The flags add up by part: coins 1, product 2, level 4, cup 8, step 16, value 32, bombs
        // 512 and Marmalade 8192, with 64 present in all these cases. Step 3 with value 20 gives
        // 16 + 32 + 64 = 112.
        Assert.Equal((applied, already, "unchanged"), (told.Int("applied"), told.Int("already"), told["code_status"]));
        Assert.Equal((string.Join(',', before), string.Join(',', after)), (told["state_before"], told["state_after"]));
        // Shorter records are reported with all 17 fields.
        Assert.Equal((17, true), (told["record"].Split(';').Length, AreAllCommandsDone(game)));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_is_unsound_changes_nothing_and_is_named_without_its_secrets()
    {
        using var game = CreateGameOfSara();
        // One below the maximum, so a gift of two bombs is out of range. A gift of 2147483600
        // coins fails in the same way on top of the 100 in the account.
        game.Store.Set("Bomb", int.MaxValue - 1);
        (string Record, string Fault)[] cases =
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
        // Counting the keys catches a refused record that leaves a trace in the store without
        // touching a balance.
        var before = (string.Join(',', ReadBalances(game)), game.Store.Keys.Count());
        foreach (var (record, fault) in cases)
        {
            game.Do(() => game.FindComponent<userCtrl>().set_userCtrl(record, ServerAddress.Current));
            // The newest warning belongs to the record just sent, so an earlier one with the same
            // text cannot satisfy the check.
            Assert.Contains(fault, CommandWarnings(game)[^1]);
            Assert.Equal(before, (string.Join(',', ReadBalances(game)), game.Store.Keys.Count()));
        }
        Assert.DoesNotContain(CommandWarnings(game), static line => line.Contains("secret") || line.Contains("sara"));
    }

    [Fact]
    public void A_token_gives_once_and_a_second_command_waits_for_the_right_receipt()
    {
        using var game = CreateGameOfSara();
        // An OK followed by 64 zeros is the wrong receipt. The game must keep the command open and
        // send the same report again.
        game.ReplaceReply(Endpoints.updateUserCtrl6, new Reply("OK;" + new string('0', 64)), 1);
        game.ChangeReply(Endpoints.updateUserCtrl6, static reply => reply with { Text = reply.Text + "\n" });
        SendCommands(game, "sara;5;0;0;0;0;0;0;t;0;0;3;0;0;0;0", "sara;5;65;0;0;0;0;0;t;0;0;3;0;0;0;0");
        // Stops the game's own time, which must not stop the repeat.
        game.World.Clock.SetTimeFactor("pause", 0);
        game.World.Run(13);
        // After about 14 seconds the report has been sent once, and the 5 tickets of the second
        // command are still missing.
        Assert.Equal((1, 0), (game.RequestsTo(Endpoints.updateUserCtrl6).Length, game.Store.Int("ticket_offline")));
        game.World.Run(3);
        SendCommands(game);

        var told = game.RequestsTo(Endpoints.updateUserCtrl6);
        Assert.Equal((3, told[0].PathAndQuery), (told.Length, told[1].PathAndQuery));
        // The first two requests were for the first command. In this third one only the product is
        // new (2 + 64), while coins and bombs (1 + 512) were paid under the same token.
        Assert.Equal((66, 1 + 512), (told[2].Int("applied"), told[2].Int("already")));
        Assert.Equal((105, 3, 5), (game.Coins, game.Store.Int("Bomb"), game.Store.Int("ticket_offline")));
    }

    /// <summary>Also for a player who had one before, when it was used up for ever.</summary>
    [Fact]
    public void Gifts_without_a_token_arrive_as_long_as_another_command_gives_between_them()
    {
        using var game = CreateGameOfSara();
        // A stored mark for "000" must not block the gifts below, since "000" is what a gift
        // without a token carries.
        game.Store.Set("purchaseTokenQevServer_000", 1);
        (string Command, int Coins)[] gifts =
        [
            ("sara;5;0;0;0;0;0;0;000", 105), ("sara;5;65;0;0;0;0;0;000", 105), ("sara;6;0;0;0;0;0;0;b", 111), ("sara;7;0;0;0;0;0;0;000", 118),
            ("sara;6;65;0;0;0;0;0;b", 118),
        ];
        // A "000" directly after another pays nothing, so the coins stay at 105. After the 6 coins
        // of "b", the next "000" adds 7 and makes 118. Repeating "b" adds nothing, even with "000"
        // in between.
        foreach (var (command, coins) in gifts)
        {
            SendCommands(game, command);
            AcceptNotices(game);
            Assert.Equal((command, coins), (command, game.Coins));
        }
    }

    /// <summary>Support corrects an earlier command when others have come since.</summary>
    [Theory]
    [InlineData("sara;50;0;0;0;0;0;0;{0}", 100 + 50 + 7)]
    [InlineData("sara;0;130;0;0;0;0;0;{0}", 100 + 300 + 7)]
    public void A_token_that_was_not_the_last_gives_nothing_again(string command, int coins)
    {
        using var game = CreateGameOfSara();
        // With "old" as the last token, the first command in the loop must pay nothing. The
        // expected sums count the gift once.
        game.Store.Set("purchaseTokenQevServer", "old");
        // The last record repeats "t1" after "t2" has taken its place as the last token. Its coins
        // or pack must not be paid again, but its one Marmalade is new and must arrive.
        foreach (var one in (string[])[command.Replace("{0}", "old"), command.Replace("{0}", "t1"), "sara;7;0;0;0;0;0;0;t2", command.Replace("{0}", "t1;0;0;0;0;0;0;1")])
        {
            SendCommands(game, one);
            AcceptNotices(game);
            game.ReopenMainPage();
        }
        AcceptNotices(game);
        Assert.Equal((coins, 1), (game.Coins, game.Store.Int("Marmalade")));
    }

    [Fact]
    public void A_restore_keeps_earned_stars_takes_one_save_and_moves_the_chests()
    {
        var store = new CrashingStore();
        using var game = CreateGameOfSara(store);
        // Read after the game has started, so its own saves are not counted.
        var saves = store.SaveCount;
        game.Do(() => game.FindComponent<userCtrl>().set_userCtrl("sara;0;0;120;0;0;0;0;t", ServerAddress.Current));
        Assert.InRange(store.SaveCount - saves, 1, 4);
        // Three stars on level 30 survive, level 120 is filled in with two, and level 121 stays at
        // zero.
        Assert.Equal((3, 2, 0), (store.Int("Level.030.StarsCount"), store.Int("Level.120.StarsCount"), store.Int("Level.121.StarsCount")));
        Assert.Equal((130, 30), game.Do(static () => (LevelChest.OpensAtLevel, StarChest.RequiredStars)));
    }

    [Theory]
    [InlineData(250, 20, 1)]
    [InlineData(790, 130, 4)]
    [InlineData(30, 4, 1)]
    public void After_a_restore_to_a_lower_level_page_and_map_agree_and_no_chest_pays_twice(int won, int level, int chapter)
    {
        // The player has won more levels than the restore will leave, and the command uses "*"
        // because this game is not set up as "sara".
        using var game = new TestGameWithTown(won, prepare: static store => store.Set(("numberMatris_openStar", 9), ("SandughSetare_Number", 29)));
        while (game.IsVisible("btn_ok")) game.PressButton("btn_ok");
        // The chest must still open at this level after the restore. A lower level would offer
        // rewards that were already collected.
        var chestAt = game.Do(static () => LevelChest.OpensAtLevel);
        SendCommands(game, $"*;0;0;{level};7;2;5;0;t");
        var start = game.FindComponent<StartButton>().View.SelfAndDescendants().OfType<Button>().Single(static button => button.Active);
        // Shows the level after the restored one, for example 131 after a restore to 130.
        Assert.Equal($"مرحله {level + 1}", start.Text);
        Assert.Equal((chestAt, 30, chapter), game.Do(static () => (LevelChest.OpensAtLevel, StarChest.RequiredStars, Chapters.NewestTold.Number)));
        Assert.False(game.Do(static () => LevelChest.IsOpen || StarChest.IsFull));

        game.PressButton("btn_ok", 4);
        game.PressButton("btn_ten_steps");
        // The challenge is already at step 2, so the button must not ask the player to activate
        // it.
        Assert.Equal((2, false), (game.Store.Int("user_step_num_chbig"), game.IsVisible("Panel_tozih_Active_chalesh_Big")));
        game.PressButton("btnStart", 2);
        // The map must agree with the start button about the next level.
        Assert.Equal(level + 1, game.Do(() => game.FindComponent<LevelsMap>().GetLastestReachedLevel()));
        Assert.Equal(3, game.Store.Int(Player.StarsKey(level)));
    }

    [Theory]
    [InlineData("sara;40;0;50;0;2;9;0;t;0;0;3;0;0;0;0", "sara", 140, 3, 637)]
    [InlineData("sara;0;139;50;0;2;9;0;t;0;0;3;0;0;0;0", "sara", 2800, 9, 638)]
    [InlineData("sara;0;139;0;0;0;0;0;t;0;0;3;0;0;0;0;sara_2", "sara_2", 2800, 9, 66 + 512 + 16384)]
    public void Killed_at_any_save_everything_is_given_once_and_acknowledged(string command, string code, int coins, int bombs, int applied)
    {
        // Tries the crash at the first save, then at the second, and so on, until the command gets
        // through without reaching the limit.
        for (var saves = 0; ; saves++)
        {
            var store = new CrashingStore();
            using var first = CreateGameOfSara(store);
            // Puts the starting account on the simulated disk, so a crash at the very next save
            // still leaves something to reopen.
            store.Save();
            store.SavesBeforeCrash = store.SaveCount + saves;
            // Once the store has crashed, no answer reaches the game, so it cannot carry on as if
            // it were still running.
            first.Server.OverrideReply("", truth => store.HasCrashed ? new Reply { DropsConnection = true } : truth());
            SendCommands(first, command);
            AcceptNotices(first, () => store.HasCrashed || AreAllCommandsDone(first));
            if (!store.HasCrashed)
            {
                // At this point saves equals the number of saves that the whole command took. The
                // lower bound makes sure that several interruptions were really tested.
                Assert.InRange(saves, 4, 40);
                return;
            }

            // The next start meets a server that is away at first, and then slow.
            first.Server.ClearOverrides();
            // Two dropped connections and one slow answer for each endpoint, so both the report
            // and the code change must survive repeats.
            foreach (var endpoint in (Endpoint[])[Endpoints.updateUserCtrl6, Endpoints.updateUserCtrlCodeUser])
            {
                first.ChangeReply(endpoint, static reply => reply with { DropsConnection = true }, 2);
                first.ChangeReply(endpoint, static reply => reply with { Delay = TimeSpan.FromSeconds(3) }, 1);
            }
            // Starts from the saved values only, but on the same server, which still holds what
            // has not been acknowledged.
            using var next = CreateGameOfSara(store.ReopenAfterCrash(), first.Server);
            AcceptNotices(next);
            Assert.Equal((saves, true, code), (saves, AreAllCommandsDone(next), next.Store.Text("code_user")));
            // Pack 139 brings 2700 coins and 6 bombs, so 100 and 3 grow to 2800 and 9. A total
            // above that means something was paid on both sides of the crash.
            Assert.Equal((saves, coins, bombs), (saves, next.Coins, next.Store.Int("Bomb")));
            var told = first.RequestsTo(Endpoints.updateUserCtrl6)[^1];
            // The last report must list as applied all that the command gave, including what was
            // given before the crash. For the move that is 2 + 64 + 512 + 16384.
            Assert.Equal((saves, applied, 0), (saves, told.Int("applied"), told.Int("already")));
        }
    }

    [Theory]
    [InlineData(false, "sara_2", "applied")]
    [InlineData(true, "sara", "cancelled")]
    public void The_identity_changes_only_after_the_pack_and_the_server_s_word(bool withdrawn, string code, string status)
    {
        using var game = CreateGameOfSara();
        game.Store.Set("code_support", "of sara");
        // Confirms a token other than "t", so the first answer must not move the player.
        game.ReplaceReply(Endpoints.updateUserCtrlCodeUser, new Reply("OK;another"), 1);
        SendCommands(game, "sara;0;130;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.Run(20);
        Assert.True(game.IsVisible(PackNotice));
        // The pack notice is still open, and the change may not be requested before the player
        // accepts it.
        Assert.Empty(game.RequestsTo(Endpoints.updateUserCtrlCodeUser));

        game.PressButton("btn_ok", 10);
        Assert.Single(game.RequestsTo(Endpoints.updateUserCtrlCodeUser));
        Assert.Equal(("sara", 400), (game.Store.Text("code_user"), game.Coins));
        // Withdraws the command before the game asks again, which leads to the "cancelled" case.
        if (withdrawn) game.Town.Service<AccountCommandService>().ExtraCommands.Clear();
        game.World.Run(12);

        var told = Assert.Single(game.RequestsTo(Endpoints.updateUserCtrl6));
        Assert.Equal((code, code, status), (game.Store.Text("code_user"), told["effective_code_user"], told["code_status"]));
        // The access code changes together with the player code or not at all.
        Assert.Equal(withdrawn ? "of sara" : game.PlayerInTown.AccessCode, game.Store.Text("code_support"));
    }

    [Fact]
    public void A_gift_that_comes_with_a_move_is_told_although_the_player_is_elsewhere_on_the_page()
    {
        using var game = CreateGameOfSara();
        game.World.Run(3);
        game.PressButton("tab_shop");
        SendCommands(game, "sara;500;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.Run(20);
        // The page may have been rebuilt with the main form in front, and then there is no tab to
        // press.
        if (!game.IsVisible("main_form")) game.PressButton("tab_main");
        game.World.Run(3);
        Assert.Equal(("sara_2", 600, true), (game.Store.Text("code_user"), game.Coins, game.IsVisible(GiftNotice)));
    }

    [Fact]
    public void A_move_waits_for_the_answer_to_the_question_of_the_store()
    {
        using var game = CreateGameOfSara();
        // Opens the store's question first, so the move happens while it is waiting for an answer.
        game.Do(() => game.FindComponent<InAppQev>().BuyProduct(0));
        SendCommands(game, "sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        game.World.Run(10);
        Assert.Equal(("sara_2", true), (game.Store.Text("code_user"), game.IsVisible("Panel_trial_store")));
        // The reference is kept to check that this very page is gone after the answer, once the
        // purchase has added its 300 coins.
        var page = game.Page;
        game.PressButton("btn_yes", 5);
        Assert.Equal((400, false), (game.Coins, page.Exists()));
    }

    [Fact]
    public void A_move_that_has_been_made_already_is_told_as_none_although_its_entry_was_lost()
    {
        using var game = CreateGameOfSara();
        game.ReplaceReply(Endpoints.updateUserCtrlCodeUser, new Reply("OK;t\n"));
        // A leftover change whose target is the code the player already has. The game must report
        // it as "noop" and show no moved notice.
        game.Do(static () => PlayerCodeChange.StorePending("old;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara", ServerAddress.Current, ready: true));
        game.ReopenMainPage(2);

        var told = Assert.Single(game.RequestsTo(Endpoints.updateUserCtrl6));
        Assert.Equal(("noop", 0, ""), (told["code_status"], told.Int("applied"), told["state_before"]));
        Assert.Equal((true, false), (AreAllCommandsDone(game), game.IsVisible("Panel_account_moved")));
    }

    [Fact]
    public void A_yes_to_a_move_that_was_replaced_meanwhile_moves_nobody()
    {
        using var game = CreateGameOfSara();
        game.ChangeReply(Endpoints.updateUserCtrlCodeUser, static reply => reply with { Delay = TimeSpan.FromSeconds(3) }, 1);
        SendCommands(game, "sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_2");
        // Replaces the pending change while the delayed answer to the first is still on its way.
        // The token is the same, so only the new code differs.
        game.Do(static () => PlayerCodeChange.StorePending("sara;0;0;0;0;0;0;0;t;0;0;0;0;0;0;0;sara_3", ServerAddress.Current, ready: true));
        game.World.Run(5);
        Assert.Equal(("sara", true), (game.Store.Text("code_user"), game.Do(static () => PlayerCodeChange.IsPending)));
    }

    [Fact]
    public void A_pack_without_an_entry_is_acknowledged_the_old_way_and_the_garden_is_one_tap_away()
    {
        using var game = CreateGameOfSara();
        // The store says that a pack is waiting, but no entry about its command exists. Accepting
        // it must send one request to updateUserCtrlURL and leave the command with "t2" in the
        // queue.
        game.Store.Set("packOrCoin", 0);
        game.Town.Service<AccountCommandService>().ExtraCommands.AddRange("sara;0;130;0;0;0;0;0;t1", "sara;0;131;0;0;0;0;0;t2");
        game.ReopenMainPage(2);
        game.PressButton("btn_ok", 5);
        Assert.Equal((400, 1), (game.Coins, game.RequestsTo(Endpoints.updateUserCtrlURL).Length));
        Assert.EndsWith("t2", Assert.Single(game.Town.Service<AccountCommandService>().PendingRecords("sara")), StringComparison.Ordinal);
        game.Do(() => game.Page.Views.Press(MainTab.Main));
        game.World.Run(1);
        Assert.True(game.IsVisible("btnStart"));
    }

    [Fact]
    public void Commands_that_could_not_be_fetched_wait_for_the_page_that_obeys_them()
    {
        using var game = CreateGameOfSara();
        // Notes a failed fetch. The commands must then be fetched when the main page opens after
        // the visit to a level.
        game.Store.Set("displayUserCtrl_fail", 2);
        game.Town.Service<AccountCommandService>().ExtraCommands.Add("sara;5;0;0;0;0;0;0;t");
        game.PressButton("btnStart", 2);
        game.OpenMainPage(1);
        Assert.Equal(105, game.Coins);
    }

    [Fact]
    public void A_server_that_keeps_its_commands_to_itself_does_not_keep_the_player_from_playing()
    {
        using var game = CreateGameOfSara();
        game.Store.Set("displayUserCtrl_fail", 2);
        game.Town.Service<AccountCommandService>().ExtraCommands.Add("sara;5;0;0;0;0;0;0;t");
        game.ChangeReply(Endpoints.UserCtrlURL, static reply => reply with { Delay = TimeSpan.FromSeconds(10) });
        game.ReopenMainPage(1);
        Assert.True(game.IsVisible("Panel_waite"));
        game.World.Run(4);
        // The waiting panel is gone halfway through the 10 seconds, and the gift arrives later
        // without another fetch by the test.
        Assert.Equal((false, 100), (game.IsVisible("Panel_waite"), game.Coins));
        game.World.Run(6);
        Assert.Equal(105, game.Coins);
    }

    [Fact]
    public void No_code_reaches_the_log_from_a_server_that_fails_or_repeats_what_it_hears()
    {
        using var game = CreateGameOfSara();
        game.Store.Set("code_support", "secret");
        // The server's answer contains both codes, so logging it unchanged would fail the check at
        // the end.
        game.ReplaceReply(Endpoints.addProfile, new Reply("unknown: sara, secret"), 1);
        game.Do(game.Client.startPost_Profile);
        foreach (var endpoint in (Endpoint[])[Endpoints.updateUserCtrl6, Endpoints.updateUserCtrlCodeUser, Endpoints.UserCtrlURL])
        {
            // One failure for each endpoint. The move must still succeed afterwards, which shows
            // that the failures were met and repeated.
            game.ReplaceReply(endpoint, new Reply("sara;secret", System.Net.HttpStatusCode.InternalServerError), 1);
        }
        SendCommands(game, "sara;0;0;0;0;0;0;0;secret;0;0;0;0;0;0;0;sara_2");
        game.World.Run(10);
        Assert.Equal("sara_2", game.Store.Text("code_user"));
        Assert.All(game.World.Log.Lines, static line => Assert.DoesNotMatch("secret|sara", line.Text));
    }

    [Fact]
    public void A_pack_for_a_locked_player_doesn_t_stand_in_the_way_of_the_unlocking()
    {
        using var game = CreateGameOfSara();
        // Gives a pack and sets the lock in the same command. The notice must stay reachable
        // although the lock panel is open.
        SendCommands(game, "sara;0;130;0;0;0;0;1;t");
        game.ReopenMainPage(3);
        Assert.Equal(["panel_qev", PackNotice], game.Page.Windows.Children.Where(static one => one.Active).Select(static one => one.Name));
        AcceptNotices(game);
        // Needs the first command to be finished, since commands are handled one after the other.
        // Its zero in the lock field removes the panel.
        SendCommands(game, "sara;0;0;0;0;0;0;0;t2");
        Assert.Equal((400, false), (game.Coins, game.IsVisible("panel_qev")));
    }

    /// <summary>Keeps what has been saved apart, until the game is killed in one of its saves.</summary>
    private sealed class CrashingStore : Store
    {
        /// <summary>
        /// Only what has moved to disk survives ReopenAfterCrash. A null value marks a removed key,
        /// which is left out when the store is reopened.
        /// </summary>
        private readonly Dictionary<string, object?> disk = [], unsaved = [];

        public int SaveCount { get; private set; }
        /// <summary>
        /// A total and not a remainder: set it to SaveCount + 2 to let two more saves succeed.
        /// </summary>
        public int SavesBeforeCrash { get; set; } = int.MaxValue;
        public bool HasCrashed => SaveCount > SavesBeforeCrash;

        public CrashingStore ReopenAfterCrash()
        {
            var next = new CrashingStore();
            foreach (var (key, value) in disk.Where(static pair => pair.Value != null)) next.Restore(key, value!);
            return next;
        }

        protected override void Changed(string key, object? value) => unsaved[key] = value;

        protected override void Write()
        {
            // Saves without changes do not count towards the crash. A save beyond the limit is
            // still counted, so HasCrashed turns true, but its changes never reach disk.
            if (unsaved.Count == 0 || ++SaveCount > SavesBeforeCrash) return;
            foreach (var (key, value) in unsaved) disk[key] = value;
            unsaved.Clear();
        }
    }
}
