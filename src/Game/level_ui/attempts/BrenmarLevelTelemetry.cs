using Tarnvik.Board;
using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>
/// Records each try at a level for the people who design levels, and sends the records when it can. Nothing in the game waits for
/// it, and no failure here reaches the game.
/// </summary>
public sealed class BrenmarLevelTelemetry : Component
{
    private const int MostWaiting = 10_000;
    private const float Pause = 30;

    /// <summary>What the server client gives; null while there is no server, and so nobody who would read the records.</summary>
    private sealed record Setup(int Version, string Build, Func<string, string> Sign);

    private static readonly WorldLocal<Setup?> setup = new();
    private static readonly WorldLocal<BrenmarLevelTelemetry?> instance = new();

    private readonly AttemptFiles files = new(World.Current.DataFolder);
    private AttemptUploader uploader = null!;
    private BrenmarAttemptRecord? active;

    /// <summary>The running record has changed since its last checkpoint.</summary>
    private bool dirty;

    private static BrenmarAttemptRecord? Running => instance.Value.Live()?.active;

    // ---- what the game tells

    /// <summary>Gives the records of levels what they need. Only once there is a server: without one nobody would read them.</summary>
    public static void SetupBrenmarLevelTelemetry() => Configure(
        group_mgr.ThisVersion,
        typeof(BrenmarLevelTelemetry).Assembly.GetName().Version?.ToString(2) ?? "",
        static payload => Signature.Hmac(payload, ServerSettings.Current.secretKey2));

    public static void Configure(int version, string build, Func<string, string> sign) => Safely(() =>
    {
        setup.Value = new Setup(version, build, sign);
        Ensure().uploader.Wake();
    });

    public static void Begin(LevelManager manager)
    {
        if (setup.Value == null) return;
        Safely(() => Ensure().Start(manager, setup.Value));
    }

    public static void Finish(string result, string reason, int remaining)
    {
        if (instance.Value.Live() is not { active: { } record } keeper) return;
        Safely(() =>
        {
            record.Finish(result, reason, remaining, Now);
            keeper.dirty = true;
            keeper.Commit();
        });
    }

    public static void MoveUsed() => Count(static record => record.UseMove());
    public static void SecondUsed() => Count(static record => record.UseSecond());
    public static void PaidContinue(int cost) => Count(record => record.PaidContinue(cost));
    public static void ContinueGranted(int units) => Count(record => record.ContinueGranted(units));
    public static void ExtraGranted(int units) => Count(record => record.AddExtra(units, paid: false));

    /// <summary>Somebody tests the level instead of playing it.</summary>
    public static void MarkTest()
    {
        if (Running is { } record) record.is_test = 1;
    }

    private static void Count(Action<BrenmarAttemptRecord> change)
    {
        if (Running is not { } record) return;
        change(record);
        instance.Value!.dirty = true;
    }

    // ---- its life

    private static string Now => BrenmarAttemptRecord.Utc(World.Current.Clock.UtcNow);

    private static BrenmarLevelTelemetry Ensure()
    {
        if (instance.Value.Live() is { } existing) return existing;
        var keeper = new BrenmarLevelTelemetry();
        instance.Value = keeper;
        World.Current.Scenes.Lasting.Add(new SceneObject(nameof(BrenmarLevelTelemetry)) { Components = [keeper] });
        return keeper;
    }

    protected override void OnCreated()
    {
        uploader = new AttemptUploader(this, files, static text => setup.Value?.Sign(text) ?? "");
        Safely(Recover);
    }

    protected override void OnStart() => Run(Maintain());

    /// <summary>The program ended in the middle of a level.</summary>
    private void Recover()
    {
        if (files.ReadActive() is not { } record) return;
        record.Finish(BrenmarAttemptRecord.Interrupted, "recovered_checkpoint", record.remaining, Now);
        files.Queue(record);
    }

    private IEnumerator Maintain()
    {
        while (true)
        {
            yield return Wait.RealSeconds(Pause);
            if (dirty) Safely(Checkpoint);
            if (uploader.HasMore) uploader.Wake();
        }
    }

    protected override void OnPause(bool paused)
    {
        if (paused) Safely(Checkpoint);
        else uploader.Wake();
    }

    protected override void OnQuit() => Safely(Checkpoint);

    // ---- a record

    private void Start(LevelManager manager, Setup with)
    {
        if (active is { } old)
        {
            old.Finish("quit", "restart", old.remaining, Now);
            Commit();
        }
        var store = World.Current.Store;
        var level = manager.levelData!;
        if (Player.Code is not { Length: > 0 } player) return;
        if (files.Waiting >= MostWaiting)
        {
            Log.Warning("BrenmarTelemetry: queue full; new attempt not sampled.");
            return;
        }
        active = new BrenmarAttemptRecord
        {
            attempt_id = Guid.NewGuid().ToString("N"),
            code_user = player,
            level_number = manager.currentLevel,
            client_version = with.Version,
            build_version = with.Build,
            config_revision = level.brenmarConfigRevision.Length > 0 ? level.brenmarConfigRevision : "asset",
            mode = manager.IsCupRound ? "cup" : "normal",
            limit_kind = level.limitType == LIMIT.MOVES ? BrenmarAttemptRecord.MovesLimit : BrenmarAttemptRecord.TimeLimit,
            is_test = store.Int(LevelManager.LevelTestKey) > 0 || manager.currentLevel >= LoadingManager.FirstBesideMap ? 1 : 0,
            cup_index = Player.CupStep + 1,
            cup_adjusted = level.limit != level.brenmarConfiguredLimit ? 1 : 0,
            asset_limit = level.brenmarAssetLimit,
            configured_limit = level.brenmarConfiguredLimit,
            initial_limit = level.limit,
            remaining = level.limit,
            started_utc = Now,
        };
        Checkpoint();
    }

    private void Checkpoint()
    {
        if (active is not { } record) return;
        if (record.outcome != BrenmarAttemptRecord.Active)
        {
            Commit();
            return;
        }
        if (LevelManager.THIS.Live()?.levelData is { } level) record.remaining = Math.Max(0, level.limit);
        files.Checkpoint(record);
        dirty = false;
    }

    /// <summary>A record that can't be written stays here, and the next checkpoint tries again.</summary>
    private void Commit()
    {
        files.Queue(active!);
        active = null;
        dirty = false;
        uploader.Wake();
    }

    private static void Safely(Action action)
    {
        try { action(); }
        catch (Exception error)
        {
            Log.Warning("BrenmarTelemetry: local telemetry operation failed; gameplay continues.");
            Log.Info(error.ToString());
        }
    }
}
