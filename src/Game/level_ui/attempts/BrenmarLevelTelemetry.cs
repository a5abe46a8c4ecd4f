/*
 * Follows one attempt at a level at a time, in a record that is held in memory and saved as a
 * checkpoint. Configure must run first, because Begin does nothing without its data. Begin creates
 * the record, calls such as MoveUsed change it and set the dirty flag, and Finish closes it and
 * stores it among the unsent files for the uploader. A coroutine saves changes and restarts
 * uploads every 30 seconds; a pause or quit also saves. On creation, the component closes an
 * attempt that an earlier run left unfinished.
 */
using Tarnvik.Board;
using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>Sends statistics about each attempt at a level to the server. Errors are only logged and never interrupt the game.</summary>
public sealed class BrenmarLevelTelemetry : Component
{
    private const int MaxQueuedRecords = 10_000;
    private const float SaveIntervalSeconds = 30;

    /// <summary>The data needed to send records of level attempts to the server. Without this data, the game records no attempts.</summary>
    private sealed record TelemetryConfig(int Version, string BuildVersion, Func<string, string> SignPayload);

    private static readonly PerWorldValue<TelemetryConfig?> config = new();
    private static readonly PerWorldValue<BrenmarLevelTelemetry?> instance = new();

    private readonly LevelAttemptFiles attemptFiles = new(World.Current.DataFolder);
    /// <summary>
    /// Set in OnCreated. Configure uses it right after GetOrCreateInstance, so OnCreated must have
    /// run by the time the new object has been added to the scene.
    /// </summary>
    private LevelAttemptUploader uploader = null!;
    /// <summary>
    /// Null between attempts. Holds a finished record only until that is stored as unsent, which
    /// may take several tries.
    /// </summary>
    private BrenmarAttemptRecord? active;

    /// <summary>True if the current record has changed since it was last saved.</summary>
    private bool dirty;

    private static BrenmarAttemptRecord? ActiveRecord => instance.Value.NullIfDestroyed()?.active;

    // ---- called by the game

    /// <summary>Starts recording the player's attempts at levels. Call this only if there is a server to receive the records.</summary>
    public static void SetupBrenmarLevelTelemetry() => Configure(
        group_mgr.ThisVersion,
        typeof(BrenmarLevelTelemetry).Assembly.GetName().Version?.ToString(2) ?? "",
        static payload => SignatureScheme.ComputeHmacSha256(payload, ServerSettings.Current.secretKey2));

    public static void Configure(int version, string build, Func<string, string> sign) => RunAndLogErrors(() =>
    {
        config.Value = new TelemetryConfig(version, build, sign);
        GetOrCreateInstance().uploader.StartUploadIfIdle();
    });

    public static void Begin(LevelManager manager)
    {
        if (config.Value == null) return;
        RunAndLogErrors(() => GetOrCreateInstance().StartRecord(manager, config.Value));
    }

    public static void Finish(string result, string reason, int remainingMovesOrSeconds)
    {
        // Without a current record there is nothing to finish, so a second call after a successful
        // one has no effect.
        if (instance.Value.NullIfDestroyed() is not { active: { } record } telemetry) return;
        RunAndLogErrors(() =>
        {
            record.Finish(result, reason, remainingMovesOrSeconds, UtcNowText);
            // Set before queueing: if that throws, the flag stays true, and the regular save tries
            // again.
            telemetry.dirty = true;
            telemetry.QueueForUpload();
        });
    }

    public static void MoveUsed() => UpdateRecord(static record => record.UseMove());
    public static void SecondUsed() => UpdateRecord(static record => record.UseSecond());
    public static void PaidContinue(int cost) => UpdateRecord(record => record.PaidContinue(cost));
    public static void ContinueGranted(int movesOrSeconds) => UpdateRecord(record => record.ContinueGranted(movesOrSeconds));
    public static void ExtraGranted(int movesOrSeconds) => UpdateRecord(record => record.AddExtra(movesOrSeconds, isPaid: false));

    /// <summary>Marks the current attempt as a test, so that it isn't counted as normal play.</summary>
    public static void MarkTest()
    {
        if (ActiveRecord is { } record) record.is_test = 1;
    }

    /// <summary>
    /// Changes the record in memory only. The file follows at the next checkpoint, so a crash can
    /// lose up to about 30 seconds of changes.
    /// </summary>
    private static void UpdateRecord(Action<BrenmarAttemptRecord> change)
    {
        if (ActiveRecord is not { } record) return;
        change(record);
        instance.Value!.dirty = true;
    }

    // ---- lifecycle

    private static string UtcNowText => BrenmarAttemptRecord.FormatUtc(World.Current.Clock.UtcNow);

    private static BrenmarLevelTelemetry GetOrCreateInstance()
    {
        if (instance.Value.NullIfDestroyed() is { } existing) return existing;
        var telemetry = new BrenmarLevelTelemetry();
        instance.Value = telemetry;
        World.Current.Scenes.PersistentRoot.Add(new SceneObject(nameof(BrenmarLevelTelemetry)) { Components = [telemetry] });
        return telemetry;
    }

    protected override void OnCreated()
    {
        // The signing function reads the configuration at each call, so a later Configure also
        // applies to records that are already waiting.
        uploader = new LevelAttemptUploader(this, attemptFiles, static text => config.Value?.SignPayload(text) ?? "");
        // Must come before StartRecord, whose first checkpoint would otherwise take the place of
        // the interrupted attempt.
        RunAndLogErrors(RecoverInterruptedAttempt);
    }

    protected override void OnStart() => RunCoroutine(SaveAndUploadRegularly());

    /// <summary>If the game was closed during a level, records that attempt as interrupted.</summary>
    private void RecoverInterruptedAttempt()
    {
        if (attemptFiles.ReadActiveRecord() is not { } record) return;
        record.Finish(BrenmarAttemptRecord.Interrupted, "recovered_checkpoint", record.remaining, UtcNowText);
        attemptFiles.SaveAsUnsent(record);
    }

    private IEnumerator SaveAndUploadRegularly()
    {
        while (true)
        {
            yield return Wait.RealSeconds(SaveIntervalSeconds);
            if (dirty) RunAndLogErrors(SaveCheckpoint);
            if (uploader.HasUnsentRecords) uploader.StartUploadIfIdle();
        }
    }

    protected override void OnPause(bool paused)
    {
        // Saves now because the system may end a paused app without OnQuit being called.
        if (paused) RunAndLogErrors(SaveCheckpoint);
        else uploader.StartUploadIfIdle();
    }

    protected override void OnQuit() => RunAndLogErrors(SaveCheckpoint);

    // ---- the current record

    private void StartRecord(LevelManager manager, TelemetryConfig telemetryConfig)
    {
        // A record that is still here means the level was left without Finish, for example by a
        // restart. If storing it fails, the exception also skips the new attempt, and the old
        // record stays for another try.
        if (active is { } old)
        {
            old.Finish("quit", "restart", old.remaining, UtcNowText);
            QueueForUpload();
        }
        var storage = World.Current.Storage;
        var level = manager.levelData!;
        // Without a player ID no record is created, and later calls such as MoveUsed then do
        // nothing.
        if (Player.Id is not { Length: > 0 } player) return;
        if (attemptFiles.UnsentRecordCount >= MaxQueuedRecords)
        {
            Log.Warning("BrenmarTelemetry: queue full; new attempt not sampled.");
            return;
        }
        // Begin must be called before the first move, because level.limit is also read later as
        // what remains. If the configured limit is 30 and the level starts with 25, initial_limit
        // is 25 and cup_adjusted is 1.
        active = new BrenmarAttemptRecord
        {
            attempt_id = Guid.NewGuid().ToString("N"),
            code_user = player,
            level_number = manager.currentLevel,
            client_version = telemetryConfig.Version,
            build_version = telemetryConfig.BuildVersion,
            config_revision = level.brenmarConfigRevision.Length > 0 ? level.brenmarConfigRevision : "asset",
            mode = manager.IsCupRound ? "cup" : "normal",
            limit_kind = level.limitType == LIMIT.MOVES ? BrenmarAttemptRecord.MovesLimit : BrenmarAttemptRecord.TimeLimit,
            is_test = storage.GetInt(LevelManager.StartTestLevelKey) > 0 || manager.currentLevel >= LoadingManager.FirstOffMapLevel ? 1 : 0,
            cup_index = Player.CupRound + 1,
            cup_adjusted = level.limit != level.brenmarConfiguredLimit ? 1 : 0,
            asset_limit = level.brenmarAssetLimit,
            configured_limit = level.brenmarConfiguredLimit,
            initial_limit = level.limit,
            remaining = level.limit,
            started_utc = UtcNowText,
        };
        // Saves at once, so that an attempt cut off before the first regular save can still be
        // recovered.
        SaveCheckpoint();
    }

    private void SaveCheckpoint()
    {
        if (active is not { } record) return;
        // A finished record gets here only if storing it failed before. It is queued again rather
        // than saved as active, which would let its result be replaced by "interrupted".
        if (record.outcome != BrenmarAttemptRecord.Active)
        {
            QueueForUpload();
            return;
        }
        // A limit below zero is stored as 0. If no level is loaded, the last known value stays.
        if (LevelManager.THIS.NullIfDestroyed()?.levelData is { } level) record.remaining = Math.Max(0, level.limit);
        attemptFiles.SaveActive(record);
        dirty = false;
    }

    /// <summary>Moves the finished record to the files that wait for upload. If this throws an exception, the next save tries again.</summary>
    private void QueueForUpload()
    {
        // Must come first: if it throws, active still holds the record, so nothing is lost.
        attemptFiles.SaveAsUnsent(active!);
        active = null;
        dirty = false;
        uploader.StartUploadIfIdle();
    }

    /// <summary>
    /// Catches every exception, so callers in the game go on. The steps of the action after the
    /// failed one are skipped, so their order matters.
    /// </summary>
    private static void RunAndLogErrors(Action action)
    {
        try { action(); }
        catch (Exception error)
        {
            Log.Warning("BrenmarTelemetry: local telemetry operation failed; gameplay continues.");
            Log.Info(error.ToString());
        }
    }
}
