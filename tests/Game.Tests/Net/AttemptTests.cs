/*
 * Checks the records of level attempts from the first count to their arrival at the server. Some
 * tests call the record directly for its counting rules; others put finished records into the
 * pending folder and let a connected game send them. The rest play a real level against a server
 * that answers 503, so that the record stays on the disk, where the test reads it. All share one
 * temporary folder per test, in which active.json holds the running attempt and pending and
 * rejected files the ended ones.
 */
using System.Net;
using Tarnvik.Game.Tests.Level;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public sealed class AttemptTests : IDisposable
{
    /// <summary>
    /// Compared character for character and also signed, so the order and names of the fields
    /// count. The numbers agree: 20 moves at first and 5 paid ones, less 22 used, leave 3.
    /// </summary>
    private const string WonAttemptJson = """{"schema_version":1,"attempt_id":"0123456789abcdef0123456789abcdef","code_user":"u1","level_number":7,"client_version":1335,"build_version":"1.0","config_revision":"asset","mode":"normal","limit_kind":"moves","is_test":0,"cup_index":1,"cup_adjusted":0,"asset_limit":20,"configured_limit":20,"initial_limit":20,"moves_used":22,"seconds_used":0,"paid_continues":1,"free_continues":0,"paid_extra_moves":5,"other_extra_moves":0,"paid_extra_seconds":0,"other_extra_seconds":0,"continue_cost":12,"remaining":3,"counts_complete":1,"outcome":"win","reason":"targets_complete","started_utc":"2026-01-02T03:04:05Z","finished_utc":"2026-01-02T03:06:05Z"}""";

    /// <summary>
    /// The limit stands in the first line, where the test about seconds exchanges the word "moves".
    /// That Replace changes the word wherever it occurs, so the board text mustn't contain it.
    /// </summary>
    private static string LevelTextWith(int moves) => $"""
        moves {moves}
        colours 5
        stars 100 200 300
        goal Hearts 90

        {TestLevel.BoardText}

        """;

    private readonly TemporaryFolder folder = new();

    /// <summary>
    /// A new object at each use, so the tests look at the folder as the game has left it.
    /// </summary>
    private AttemptFiles AttemptFiles => new(folder.Path);
    /// <summary>
    /// The folder needn't exist while nothing has been rejected; GetFiles would throw then.
    /// </summary>
    private string[] RejectedFiles => Directory.Exists(Path.Combine(AttemptsFolder, "rejected")) ? Directory.GetFiles(Path.Combine(AttemptsFolder, "rejected")) : [];
    private string AttemptsFolder => Path.Combine(folder.Path, "brenmar-level-telemetry-v1");

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The number becomes the attempt's id in 32 hexadecimal digits, so 3 gives 31 zeros and a 3,
    /// and the tests can turn the id back into the number.
    /// </summary>
    private static BrenmarAttemptRecord CreateRecord(int number = 1) => new()
    {
        attempt_id = $"{number:x32}", code_user = "u1", level_number = 7, client_version = 1335,
        build_version = "1.0", config_revision = "asset", mode = "normal",
        limit_kind = "moves", cup_index = 1, asset_limit = 20, configured_limit = 20, initial_limit = 20,
        remaining = 20, started_utc = "2026-01-02T03:04:05Z",
    };

    private void QueueFinished(BrenmarAttemptRecord record)
    {
        record.Finish("win", "win_state", 1, "2026-01-02T03:06:05Z");
        AttemptFiles.AddPending(record);
        // Pending files are listed by their time of writing, oldest first, so the one just added
        // is the last. It gets a time of its own, record 2 two minutes past midnight, because
        // files written in quick succession could share one. The id has to fit into an int, or
        // Convert.ToInt32 throws.
        File.SetLastWriteTimeUtc(AttemptFiles.ListPending()[^1], new DateTime(2026, 1, 1).AddMinutes(Convert.ToInt32(record.attempt_id, 16)));
    }

    [Fact]
    public void A_won_level_with_a_paid_continue_reads_like_this()
    {
        var record = CreateRecord();
        record.attempt_id = "0123456789abcdef0123456789abcdef";
        for (var i = 0; i < 22; i++)
        {
            // 20 moves are used by now, the whole limit; the 21st needs the continue, which costs
            // 12 and grants 5.
            if (i == 20)
            {
                record.PaidContinue(12);
                record.ContinueGranted(5);
            }
            record.UseMove();
        }
        // Neither call may leave a trace: the limit is one of moves, so seconds_used stays 0, and
        // a negative extra isn't counted, so other_extra_moves stays 0 too.
        record.UseSecond();
        record.AddExtra(-3, paid: false);
        Assert.True(record.Finish("win", "targets_complete", 3, "2026-01-02T03:06:05Z"));
        // It has ended: nothing changes it any more.
        Assert.False(record.Finish("loss", "game_over", 0, ""));
        record.UseMove();
        record.ContinueGranted(5);
        AttemptFiles.AddPending(record);
        Assert.Equal(WonAttemptJson, File.ReadAllText(Assert.Single(AttemptFiles.ListPending())));
        // The signature is taken over the exact text, so a change in how the record is written
        // shows here as well.
        Assert.Equal("a8ceff07674c111771aa138b7dc5c4d88823ae0908459e7b7150c2c027fac0b8", Signature.Hmac(WonAttemptJson, "abcdefghijklmnopqrst"));
    }

    [Fact]
    public void The_first_continue_after_a_payment_is_the_paid_one()
    {
        // One payment covers one grant: the 5 moves count as paid, and the 4 that follow without a
        // new payment as a free continue under other_extra_moves.
        var record = CreateRecord();
        record.PaidContinue(12);
        record.ContinueGranted(5);
        record.ContinueGranted(4);
        Assert.Equal((1, 1, 5, 4), (record.paid_continues, record.free_continues, record.paid_extra_moves, record.other_extra_moves));
    }

    [Fact]
    public void A_failing_server_is_asked_less_and_less_often()
    {
        QueueFinished(CreateRecord());
        using var game = new ConnectedTestGame(dataFolder: folder.Path);
        // Six failures, so the seventh request is the first to succeed.
        game.Server.OverrideReply("/log_game/addLevelAttempt.php", new Reply("", HttpStatusCode.InternalServerError), 6);
        game.OpenPage().World.Run(1000);
        var times = game.Server.Requests.Where(static asked => asked.Method == "POST").Select(static asked => asked.Time).ToArray();
        // Seven requests have six gaps. The wait doubles from 20 seconds, but 320 is cut to 300.
        // Together they take 900 seconds, which the 1000 above leave room for. A further request
        // after the success would add a gap and fail the test.
        Assert.Equal([20, 40, 80, 160, 300, 300], times.Zip(times.Skip(1), static (one, next) => (int)Math.Round((next - one).TotalSeconds)));
        Assert.Empty(AttemptFiles.ListPending());
        Assert.Equal(Json.Write(Finished(), TestJsonContext.Default.BrenmarAttemptRecord), Assert.Single(game.Server.Town.Service<RegistrationService>().Attempts).Value);

        // Builds the record again as QueueFinished does, to compare it with what has arrived; the
        // two have to use the same values.
        static BrenmarAttemptRecord Finished()
        {
            var record = CreateRecord();
            record.Finish("win", "win_state", 1, "2026-01-02T03:06:05Z");
            return record;
        }
    }

    [Fact]
    public void Records_go_out_in_their_order_and_bad_ones_don_t_hold_up_the_rest()
    {
        for (var i = 1; i <= 5; i++) QueueFinished(CreateRecord(i));
        // Spoils record 2. Writing also makes the file the newest, so the next line finds it at
        // the end of the list and sets its old time again, which puts it back in second place.
        File.WriteAllText(AttemptFiles.ListPending()[1], "half a rec");
        File.SetLastWriteTimeUtc(AttemptFiles.ListPending()[^1], new DateTime(2026, 1, 1).AddMinutes(2));
        using var game = new ConnectedTestGame(dataFolder: folder.Path);
        // Hides System.IO.Path within this method.
        const string Path = "/log_game/addLevelAttempt.php";
        // The second answer is one to another player's record.
        game.Server.OverrideReply(Path, new Reply("""{"status":"ok"}""", HttpStatusCode.Conflict), 1);
        game.Server.OverrideReply(Path, new Reply($$"""{"status":"ok","attempt_id":"{{3:x32}}","code_user":"u2"}"""), 1);
        game.OpenPage().World.Run(60);
        // Record 1 is refused with a conflict and not sent again. Record 2 can't be read and isn't
        // sent at all. Record 3 goes out twice, because the first answer names user u2 and so
        // doesn't confirm it.
        Assert.Equal([1, 3, 3, 4, 5], game.Server.Requests.Where(static asked => asked.Path == Path)
            .Select(static asked => Convert.ToInt32(AttemptFiles.Parse(asked["payload"])!.attempt_id, 16)));
        // Records 1 and 2 are set aside as rejected; 3, 4 and 5 have reached the server, and
        // nothing is left to send.
        Assert.Equal((0, 2, 3), (AttemptFiles.ListPending().Length, RejectedFiles.Length, game.Server.Town.Service<RegistrationService>().Attempts.Count));
        Assert.Contains("BrenmarTelemetry: server rejected one record; saved locally for review.", game.LogTexts);
        // The log may tell that a record was rejected, but not what was sent.
        Assert.DoesNotContain(game.LogTexts, static line =>
            line.Contains("payload", StringComparison.Ordinal) || line.Contains("secret", StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void A_level_that_the_end_of_the_program_cuts_is_recorded_at_the_next_start()
    {
        // Declared outside both games, so that the second start finds the same address.
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideReply("/log_game/addLevelAttempt.php", new Reply("", HttpStatusCode.ServiceUnavailable));
        using (var game = new TestLevel(LevelTextWith(20), dataFolder: folder.Path, server: server.Address))
        {
            game.Start();
            game.Do(() =>
            {
                BrenmarLevelTelemetry.MoveUsed();
                game.Data.limit = 12;
            });
            // Long enough for a checkpoint with one move and 12 left. The move after it isn't
            // saved any more, so the recovered record has moves_used 1 and marks its counts as
            // incomplete.
            game.World.Run(31);
            game.Do(static () => BrenmarLevelTelemetry.MoveUsed());
        }
        Assert.True(File.Exists(Path.Combine(AttemptsFolder, "active.json")));
        // The start alone turns active.json into a pending record; no level has to be begun.
        using (new TestLevel(LevelTextWith(20), dataFolder: folder.Path, server: server.Address))
        {
            Assert.False(File.Exists(Path.Combine(AttemptsFolder, "active.json")));
            var record = AttemptFiles.Parse(File.ReadAllText(Assert.Single(AttemptFiles.ListPending())))!;
            Assert.Equal(("interrupted", "recovered_checkpoint", 0, 1, 12),
                (record.outcome, record.reason, record.counts_complete, record.moves_used, record.remaining));
        }
    }

    [Fact]
    public void A_level_that_is_begun_anew_is_recorded_with_what_was_left()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideReply("/log_game/addLevelAttempt.php", new Reply("", HttpStatusCode.ServiceUnavailable));
        using var game = new TestLevel(LevelTextWith(20), dataFolder: folder.Path, server: server.Address).Start();
        // Set by hand without a move, so the 12 in the record must come from the level's limit at
        // the restart and not from a count of moves.
        game.Data.limit = 12;
        game.Do(game.Manager.RestartLevel);
        game.World.Run(1);
        // Single also shows that the attempt begun by the restart isn't among the pending ones
        // yet.
        var record = AttemptFiles.Parse(File.ReadAllText(Assert.Single(AttemptFiles.ListPending())))!;
        Assert.Equal(("quit", "restart", 12), (record.outcome, record.reason, record.remaining));
    }

    [Fact]
    public void Each_second_that_is_won_taken_bought_or_used_is_in_the_record()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideReply("/log_game/addLevelAttempt.php", new Reply("", HttpStatusCode.ServiceUnavailable));
        using var game = new TestLevel(LevelTextWith(20).Replace("moves", "seconds"), dataFolder: folder.Path, server: server.Address);
        // Provisions for the level: one ExtraTime boost, and coins for one continue at FailedCost.
        game.World.Store.Set("ExtraTime", 1);
        game.World.Store.Set("coinNumber", new Prices().FailedCost);
        game.Start().Swap(1, 1, Vector2.UnitY);
        game.WaitUntilSettled();
        game.Do(() => PlusFiveBonus.Create(game.Manager.field!.GetItems()[0]).Get<PlusFiveBonus>()!.Grant());
        game.Tap("Boost_ExtraTime");
        Assert.True(game.WaitForState(GameState.PreFailed, 60), game.StateDescription);
        game.World.Run(4);
        game.Tap("btn_continue").World.Run(5);
        // Leaving for the map ends the attempt, which puts its record among the pending files.
        game.Do(() => game.Manager.GameStatus = GameState.Map);

        var record = AttemptFiles.Parse(File.ReadAllText(Assert.Single(AttemptFiles.ListPending())))!;
        // The 30 paid seconds come from the continue. The swap counts as a move although time is
        // the limit here.
        Assert.Equal((20, 30, 1), (record.initial_limit, record.paid_extra_seconds, record.moves_used));
        // The swap may have won more than this one bonus.
        Assert.True(record.other_extra_seconds >= 5 + 30);
        // The balance has to hold whatever the swap has won: the first 20 seconds, the 30 paid and
        // the others, less those used, are what remains.
        Assert.Equal(record.remaining, 20 + 30 + record.other_extra_seconds - record.seconds_used);
    }

    [Fact]
    public void A_level_with_the_servers_and_the_cups_moves_is_one_record_however_it_ends()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideReply("/log_game/addLevelAttempt.php", new Reply("", HttpStatusCode.ServiceUnavailable));
        using var game = new TestLevel(LevelTextWith(35), dataFolder: folder.Path, server: server.Address);
        game.World.Store.Set("akharinMarhaleCUP", 2);
        // A constant, because the static lambda below can't capture a variable.
        const int trial = 20_900;
        game.World.Assets.ReplaceText($"Levels/Level_{trial}", LevelTextWith(35));
        game.World.Store.Set("OpenLevel", trial);
        game.Do(static () =>
        {
            // The sum is taken over a text that names the same level and moves as the entry; both
            // have to be changed together. This comes before Start, so that the level opens with
            // the replaced limit.
            BrenmarRemoteMoves.Entry[] entries = [new() { level = trial, moves = 28 }];
            Assert.True(BrenmarRemoteMoves.TryReplace(Signature.Sha256Sum($$"""[{"level":{{trial}},"moves":28}]"""), 1, entries));
        });
        game.Start();
        // The attempt ends here with 4 left. The GameOver that follows must neither add a second
        // record nor change the reason.
        game.Do(() => BrenmarLevelTelemetry.Finish("loss", "give_up", 4));
        game.Do(() => game.Manager.GameStatus = GameState.GameOver);
        var record = AttemptFiles.Parse(File.ReadAllText(Assert.Single(AttemptFiles.ListPending())))!;
        // The level's text gives 35 moves, the server's entry makes them 28, and the cup lowers
        // them to 21, with which the level begins. The stored cup 2 appears as cup_index 3.
        Assert.Equal((35, 28, 21, 1, 3), (record.asset_limit, record.configured_limit, record.initial_limit, record.cup_adjusted, record.cup_index));
        Assert.Equal(("loss", "give_up", 4, 1), (record.outcome, record.reason, record.remaining, record.is_test));
    }
}
