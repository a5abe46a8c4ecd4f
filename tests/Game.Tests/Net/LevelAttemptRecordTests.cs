/*
 * Checks the records of level attempts from counting to delivery. Some tests drive a
 * BrenmarAttemptRecord directly and others play a TestLevel, while LevelAttemptFiles reads and
 * writes the unsent files in a temporary folder. Where a test inspects a file after play, the
 * server answers 503 so that the record stays in the folder. The sending tests fill that folder
 * first and then start a game on it, so the game finds the queue when it opens its main scene.
 */
using System.Net;
using Tarnvik.Game.Tests.Level;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

public sealed class LevelAttemptRecordTests : IDisposable
{
    /// <summary>
    /// This is the exact text, including field order, that the file must contain. Its numbers
    /// balance: 20 initial moves + 5 paid moves - 22 used moves = 3 remaining.
    /// </summary>
    private const string WonAttemptRecordJson =
        """{"schema_version":1,"attempt_id":"0123456789abcdef0123456789abcdef","code_user":"u1","level_number":7,"client_version":1335,"build_version":"1.0","config_revision":"asset","mode":"normal","limit_kind":"moves","is_test":0,"cup_index":1,"cup_adjusted":0,"asset_limit":20,"configured_limit":20,"initial_limit":20,"moves_used":22,"seconds_used":0,"paid_continues":1,"free_continues":0,"paid_extra_moves":5,"other_extra_moves":0,"paid_extra_seconds":0,"other_extra_seconds":0,"continue_cost":12,"remaining":3,"counts_complete":1,"outcome":"win","reason":"targets_complete","started_utc":"2026-01-02T03:04:05Z","finished_utc":"2026-01-02T03:06:05Z"}""";

    /// <summary>
    /// Builds a level in which only the limit varies. The timed test turns it into a seconds level
    /// by replacing the word "moves", so that word must not be needed elsewhere in the text.
    /// </summary>
    private static string CreateLevelText(int moveLimit) => $"""
        moves {moveLimit}
        colours 5
        stars 100 200 300
        goal Hearts 90

        {TestLevel.DefaultBoardLayout}

        """;

    private readonly TemporaryFolder folder = new();

    private LevelAttemptFiles AttemptFiles => new(folder.Path);
    /// <summary>
    /// Directory.GetFiles throws if the folder doesn't exist, so a missing folder counts as no
    /// rejected files.
    /// </summary>
    private string[] RejectedAttemptFiles =>
        Directory.Exists(Path.Combine(AttemptRecordsFolder, "rejected")) ? Directory.GetFiles(Path.Combine(AttemptRecordsFolder, "rejected")) : [];
    private string AttemptRecordsFolder => Path.Combine(folder.Path, "brenmar-level-telemetry-v1");

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The attempt number becomes a 32-digit hexadecimal ID, for example 1 becomes 31 zeros and a
    /// 1. Tests convert the ID back to a number to check the order of sending.
    /// </summary>
    private static BrenmarAttemptRecord CreateAttemptRecord(int attemptNumber = 1) => new()
    {
        attempt_id = $"{attemptNumber:x32}", code_user = "u1", level_number = 7, client_version = 1335,
        build_version = "1.0", config_revision = "asset", mode = "normal",
        limit_kind = "moves", cup_index = 1, asset_limit = 20, configured_limit = 20, initial_limit = 20,
        remaining = 20, started_utc = "2026-01-02T03:04:05Z",
    };

    /// <summary>
    /// Finishes the record, saves it as unsent and gives its file a made-up age, so that the queue
    /// order follows the attempt number and not the speed of the test.
    /// </summary>
    private void AddWonAttemptToSendQueue(BrenmarAttemptRecord record)
    {
        record.Finish("win", "win_state", 1, "2026-01-02T03:06:05Z");
        AttemptFiles.SaveAsUnsent(record);
        // The list is ordered by write time, so the file just saved is the last one. Record 3 gets
        // the time 00:03 and therefore comes after record 2 at 00:02. This must happen before the
        // next record is saved.
        File.SetLastWriteTimeUtc(AttemptFiles.ListUnsentFiles()[^1], new DateTime(2026, 1, 1).AddMinutes(Convert.ToInt32(record.attempt_id, 16)));
    }

    [Fact]
    public void A_won_level_with_a_paid_continuation_has_the_expected_JSON_record()
    {
        var record = CreateAttemptRecord();
        record.attempt_id = "0123456789abcdef0123456789abcdef";
        for (var i = 0; i < 22; i++)
        {
            // The first 20 moves use up the limit. The continuation then adds 5, and the last two
            // moves leave 3.
            if (i == 20)
            {
                // The payment has to come before the grant, because it's what makes the granted
                // moves count as paid.
                record.PaidContinue(12);
                record.ContinueGranted(5);
            }
            record.UseMove();
        }
        // This record has a move limit, so the second isn't counted, and the negative extra below
        // is ignored too: the expected JSON has 0 for both seconds_used and other_extra_moves.
        record.UseSecond();
        record.AddExtra(-3, isPaid: false);
        Assert.True(record.Finish("win", "targets_complete", 3, "2026-01-02T03:06:05Z"));
        // The attempt has ended, so none of these calls may change the record.
        Assert.False(record.Finish("loss", "game_over", 0, ""));
        record.UseMove();
        record.ContinueGranted(5);
        AttemptFiles.SaveAsUnsent(record);
        Assert.Equal(WonAttemptRecordJson, File.ReadAllText(Assert.Single(AttemptFiles.ListUnsentFiles())));
        // The signature covers the exact text, so a different field order or number format would
        // change it even if the values stayed equal.
        Assert.Equal("a8ceff07674c111771aa138b7dc5c4d88823ae0908459e7b7150c2c027fac0b8",
            SignatureScheme.ComputeHmacSha256(WonAttemptRecordJson, "abcdefghijklmnopqrst"));
    }

    [Fact]
    public void Each_payment_covers_only_one_continuation_of_a_level()
    {
        var record = CreateAttemptRecord();
        record.PaidContinue(12);
        record.ContinueGranted(5);
        // The payment was used up by the first grant, so these 4 moves count as a free
        // continuation.
        record.ContinueGranted(4);
        Assert.Equal((1, 1, 5, 4), (record.paid_continues, record.free_continues, record.paid_extra_moves, record.other_extra_moves));
    }

    [Fact]
    public void Attempt_records_are_resent_to_a_failing_server_at_growing_intervals()
    {
        AddWonAttemptToSendQueue(CreateAttemptRecord());
        using var game = new ServerRequestTestGame(dataFolder: folder.Path);
        // Six failures are followed by a normal answer, which makes seven requests with six
        // intervals between them.
        game.Server.OverrideResponse("/log_game/addLevelAttempt.php", new ServerResponse("", HttpStatusCode.InternalServerError), 6);
        // The intervals add up to 20 + 40 + 80 + 160 + 300 + 300 = 900 seconds, so 1000 seconds
        // leave room for the seventh request.
        game.OpenMainScene().World.RunForSeconds(1000);
        var requestTimes = game.Server.ReceivedRequests.Where(static request => request.Method == "POST").Select(static request => request.Time).ToArray();
        // Pairs each request with the next one. The wait doubles from 20 seconds until 320 would
        // be due, where it is held at 300.
        Assert.Equal([20, 40, 80, 160, 300, 300], requestTimes.Zip(requestTimes.Skip(1), static (time, next) => (int)Math.Round((next - time).TotalSeconds)));
        Assert.Empty(AttemptFiles.ListUnsentFiles());
        // The server must hold the same JSON that a freshly built record gives, so the failed
        // attempts to send it have not altered it.
        Assert.Equal(Json.Write(CreateFinishedRecord(), TestJsonContext.Default.BrenmarAttemptRecord),
            Assert.Single(game.Server.State.GetService<PlayerSyncService>().LevelReportsById).Value);

        static BrenmarAttemptRecord CreateFinishedRecord()
        {
            var record = CreateAttemptRecord();
            record.Finish("win", "win_state", 1, "2026-01-02T03:06:05Z");
            return record;
        }
    }

    [Fact]
    public void Attempt_records_are_sent_in_order_and_invalid_ones_do_not_block_the_others()
    {
        for (var i = 1; i <= 5; i++) AddWonAttemptToSendQueue(CreateAttemptRecord(i));
        // Index 1 is record 2, the second oldest. Writing to it makes it the newest file, so the
        // next line finds it at the end of the list and gives it back its old time and place.
        File.WriteAllText(AttemptFiles.ListUnsentFiles()[1], "half a rec");
        File.SetLastWriteTimeUtc(AttemptFiles.ListUnsentFiles()[^1], new DateTime(2026, 1, 1).AddMinutes(2));
        using var game = new ServerRequestTestGame(dataFolder: folder.Path);
        // Within this method the constant hides the Path class, so file paths can't be built here
        // with Path.Combine.
        const string Path = "/log_game/addLevelAttempt.php";
        // The server rejects record 1. Its first response to record 3 names the wrong player, so the game sends record 3 again. Record 2 is damaged and never
        // sent.
        game.Server.OverrideResponse(Path, new ServerResponse("""{"status":"ok"}""", HttpStatusCode.Conflict), 1);
        game.Server.OverrideResponse(Path, new ServerResponse($$"""{"status":"ok","attempt_id":"{{3:x32}}","code_user":"u2"}"""), 1);
        game.OpenMainScene().World.RunForSeconds(60);
        // Record 1 is sent once and not repeated after its rejection, while record 3 appears twice
        // because its first confirmation didn't count.
        Assert.Equal([1, 3, 3, 4, 5], game.Server.ReceivedRequests.Where(static request => request.Path == Path)
            .Select(static request => Convert.ToInt32(LevelAttemptFiles.ParseRecord(request["payload"])!.attempt_id, 16)));
        // Nothing is left to send, records 1 and 2 are in the rejected folder, and records 3, 4
        // and 5 are on the server.
        Assert.Equal((0, 2, 3), (AttemptFiles.ListUnsentFiles().Length, RejectedAttemptFiles.Length,
            game.Server.State.GetService<PlayerSyncService>().LevelReportsById.Count));
        Assert.Contains("BrenmarTelemetry: server rejected one record; saved locally for review.", game.LogMessages);
        Assert.DoesNotContain(game.LogMessages, static line =>
            line.Contains("payload", StringComparison.Ordinal) || line.Contains("secret", StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void A_level_interrupted_by_closing_the_game_is_recorded_at_the_next_start()
    {
        using var server = new RecordingServer(new ServerSettings());
        // While the server is unavailable, the recovered record stays in the unsent files, where
        // the test can read it.
        server.OverrideResponse("/log_game/addLevelAttempt.php", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        using (var game = new TestLevel(CreateLevelText(20), dataFolder: folder.Path, server: server.ServerUrl))
        {
            game.Start();
            game.RunInWorld(() =>
            {
                BrenmarLevelTelemetry.MoveUsed();
                // The limit is changed without telling the telemetry. The expected 12 remaining
                // moves show that the checkpoint reads the level's current limit and doesn't
                // subtract moves from 20.
                game.LevelData.limit = 12;
            });
            // A checkpoint is saved during these 31 seconds. The move after it is not in the file
            // when the game closes, so the recovered record has one move instead of two and
            // counts_complete is 0.
            game.World.RunForSeconds(31);
            game.RunInWorld(static () => BrenmarLevelTelemetry.MoveUsed());
        }
        Assert.True(File.Exists(Path.Combine(AttemptRecordsFolder, "active.json")));
        // Creating the game is enough for the recovery; the level isn't started. The active file
        // is gone afterwards and its attempt is among the unsent files.
        using (new TestLevel(CreateLevelText(20), dataFolder: folder.Path, server: server.ServerUrl))
        {
            Assert.False(File.Exists(Path.Combine(AttemptRecordsFolder, "active.json")));
            var record = LevelAttemptFiles.ParseRecord(File.ReadAllText(Assert.Single(AttemptFiles.ListUnsentFiles())))!;
            Assert.Equal(("interrupted", "recovered_checkpoint", 0, 1, 12),
                (record.outcome, record.reason, record.counts_complete, record.moves_used, record.remaining));
        }
    }

    [Fact]
    public void Restarting_a_level_records_the_abandoned_attempt_with_its_remaining_moves()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideResponse("/log_game/addLevelAttempt.php", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        using var game = new TestLevel(CreateLevelText(20), dataFolder: folder.Path, server: server.ServerUrl).Start();
        // No move is reported here, so the 12 in the record must come from the level's limit at
        // the moment of the restart.
        game.LevelData.limit = 12;
        game.RunInWorld(game.Manager.RestartLevel);
        game.World.RunForSeconds(1);
        var record = LevelAttemptFiles.ParseRecord(File.ReadAllText(Assert.Single(AttemptFiles.ListUnsentFiles())))!;
        Assert.Equal(("quit", "restart", 12), (record.outcome, record.reason, record.remaining));
    }

    [Fact]
    public void The_record_of_a_timed_level_counts_used_bought_and_bonus_seconds()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideResponse("/log_game/addLevelAttempt.php", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        // Replacing the word turns the limit of 20 moves into 20 seconds.
        using var game = new TestLevel(CreateLevelText(20).Replace("moves", "seconds"), dataFolder: folder.Path, server: server.ServerUrl);
        // The player owns one time boost and has just enough coins for one continuation. Both
        // values must be stored before the level starts.
        game.World.Storage.Set("ExtraTime", 1);
        game.World.Storage.Set("coinNumber", new Prices().FailedCost);
        game.Start().Swap(1, 1, Vector2.UnitY);
        game.WaitUntilBoardSettles();
        // Grants a bonus directly, because the test can't rely on one appearing on the board.
        game.RunInWorld(() => PlusFiveBonus.Create(game.Manager.field!.GetItems()[0]).Get<PlusFiveBonus>()!.Grant());
        game.Tap("Boost_ExtraTime");
        Assert.True(game.WaitForState(GameState.PreFailed, 60), game.StateDescription);
        game.World.RunForSeconds(4);
        game.Tap("btn_continue").World.RunForSeconds(5);
        // Leaving for the map ends the attempt, which writes the record that is read below.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);

        var record = LevelAttemptFiles.ParseRecord(File.ReadAllText(Assert.Single(AttemptFiles.ListUnsentFiles())))!;
        // The 30 paid seconds come from the continuation bought with coins. The boost and the
        // bonus count as other extra seconds, checked below.
        Assert.Equal((20, 30, 1), (record.initial_limit, record.paid_extra_seconds, record.moves_used));
        // The swap may have brought further time bonuses, so check only the minimum.
        Assert.True(record.other_extra_seconds >= 5 + 30);
        // Whatever the swap brought, the sums must agree. With the minimum of 35 other seconds,
        // for example, 85 seconds less the used ones must remain.
        Assert.Equal(record.remaining, 20 + 30 + record.other_extra_seconds - record.seconds_used);
    }

    [Fact]
    public void A_cup_level_with_adjusted_move_limits_gets_exactly_one_attempt_record()
    {
        using var server = new RecordingServer(new ServerSettings());
        server.OverrideResponse("/log_game/addLevelAttempt.php", new ServerResponse("", HttpStatusCode.ServiceUnavailable));
        using var game = new TestLevel(CreateLevelText(35), dataFolder: folder.Path, server: server.ServerUrl);
        // With 2 stored here, the attempt is expected to have cup_index 3.
        game.World.Storage.Set("akharinMarhaleCUP", 2);
        const int testLevelNumber = 20_900;
        game.World.Assets.OverwriteTextInMemory($"Levels/Level_{testLevelNumber}", CreateLevelText(35));
        game.World.Storage.Set("OpenLevel", testLevelNumber);
        game.RunInWorld(static () =>
        {
            // The same level and moves appear in the JSON text whose checksum is passed below, so
            // both must be changed together. The entries have to be in place before the level
            // starts, because the limit is worked out then.
            BrenmarRemoteMoves.Entry[] entries = [new() { level = testLevelNumber, moves = 28 }];
            Assert.True(BrenmarRemoteMoves.TryReplace(SignatureScheme.Sha256Sum($$"""[{"level":{{testLevelNumber}},"moves":28}]"""), 1, entries));
        });
        game.Start();
        // The attempt ends here with its own reason. The game over that follows must neither write
        // a second file nor replace "give_up" and the 4 remaining moves.
        game.RunInWorld(() => BrenmarLevelTelemetry.Finish("loss", "give_up", 4));
        game.RunInWorld(() => game.Manager.GameStatus = GameState.GameOver);
        var record = LevelAttemptFiles.ParseRecord(File.ReadAllText(Assert.Single(AttemptFiles.ListUnsentFiles())))!;
        // The three limits are steps of one calculation: the level text gives 35, the remote entry
        // lowers that to 28, and the cup adjustment lowers it to 21.
        Assert.Equal((35, 28, 21, 1, 3), (record.asset_limit, record.configured_limit, record.initial_limit, record.cup_adjusted, record.cup_index));
        Assert.Equal(("loss", "give_up", 4, 1), (record.outcome, record.reason, record.remaining, record.is_test));
    }
}
