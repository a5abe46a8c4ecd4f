using System.Text.Json.Serialization.Metadata;
using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>
/// Owns the save of the three puzzles and their clock. Every change is made to a copy, which counts only once it is on disk;
/// whatever is handed out is a copy, too.
/// </summary>
public sealed partial class PuzzleTrioService(TrioSettings settings) : Minigame("Puzzle Trio: "), IUpdate
{
    private const double SecondsBetweenTicks = 0.15;

    private static readonly WorldLocal<PuzzleTrioService?> current = new();

    private TrioConfiguration? defaultConfiguration;
    private TrioSaveFile? saveFile;
    private TrioSave? save;
    private bool isSaving, isNotifying;
    private long serverOffsetMilliseconds;
    private double nextTick;

    /// <summary>When a card was last turned, in seconds of frames.</summary>
    private double lastFlipTime;

    public static PuzzleTrioService? Current => current.Value.Live();

    /// <summary>The save is another one now.</summary>
    public Signal Changed { get; } = new();

    /// <summary>The answer to every change that was asked for, also to a refused one; raised after <see cref="Changed"/>.</summary>
    public Signal<OperationResult> Feedback { get; } = new();

    public bool demoMode => settings.demoMode;
    public bool IsReady => save != null;
    public bool HasTrustedClock { get; private set; }
    public bool CanPlay => IsReady && (demoMode || !settings.requireServerClockInProduction || HasTrustedClock);
    public bool SoundEnabled => save is { sound: true };
    public bool ReducedMotion => save is { reducedMotion: true };

    /// <summary>A puzzle has a prize to take or enough for a move, or needs a new period before wins feed it again.</summary>
    public bool NeedsAttention { get; private set; }

    /// <summary>Milliseconds since 1970. It never goes back.</summary>
    public long UtcNow => Math.Max(DeviceUtcMilliseconds + serverOffsetMilliseconds, save?.lastClock ?? 0);

    private static long DeviceUtcMilliseconds => (World.Current.Clock.UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public RunState? Snapshot(string kind) => save?.FindRun(kind) is { } run ? Copy(run) : null;

    public void LoadProfile(string profile) => TryOrFail(() =>
    {
        if (string.IsNullOrWhiteSpace(profile)) throw new ArgumentException("A stable player profile ID is required.");
        saveFile = new TrioSaveFile(profile, demoMode);
        save = null;
        HasTrustedClock = false;
        LastError = null;
        save = saveFile.Read() ?? CreateSave(profile);
        Notify();
    });

    /// <summary>Where no server tells the time, the device's will do.</summary>
    public void TrustDeviceClock() => HasTrustedClock = true;

    /// <summary>The one way by which the clock can go back.</summary>
    public void SetServerTime(long utcMilliseconds)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(utcMilliseconds);
        serverOffsetMilliseconds = utcMilliseconds - DeviceUtcMilliseconds;
        HasTrustedClock = true;
        if (save == null) return;
        var copy = Copy(save);
        copy.lastClock = utcMilliseconds;
        foreach (var run in copy.games) run.lastSeen = Math.Max(utcMilliseconds, run.startedAt);
        if (TryOrFail(() => WriteAndReplaceSave(copy))) Notify();
    }

    public bool SetPreferences(bool sound, bool reducedMotion) => Commit(copy =>
    {
        copy.sound = sound;
        copy.reducedMotion = reducedMotion;
        return Success("settings");
    });

    public void Update()
    {
        var time = World.Current.Clock.RealTime;
        if (time < nextTick || !CanPlay || isSaving) return;
        nextTick = time + SecondsBetweenTicks;
        foreach (var run in save!.games)
        {
            // After the device's time was set back the clock stands still, and two open cards must not wait for it.
            var now = (time - lastFlipTime) * 1000 >= run.config.memoryRevealMs ? Math.Max(UtcNow, run.resolveAt) : UtcNow;
            if (!TrioCore.NeedsTick(run, now)) continue;
            Tick(run.kind, now);
            return;
        }
    }

    protected override void OnCreated()
    {
        if (Current != null)
        {
            Object.Destroy();
            return;
        }
        current.Value = this;
        TryOrFail(() =>
        {
            var text = World.Current.Assets.Text(settings.configuration) ?? throw new InvalidDataException("Configuration asset missing.");
            var read = Json.Read(text, MinigameJsonContext.Default.TrioConfiguration);
            defaultConfiguration = read?.IsValid() == true ? read : throw new InvalidDataException("Invalid Puzzle Trio configuration.");
            LoadProfile(settings.playerProfileId);
        });
    }

    protected override void OnPause(bool paused)
    {
        if (paused && IsReady && !isSaving) Commit(static _ => Success("saved"));
    }

    private void Tick(string kind, long now) => CommitIfPlayable(copy => TrioCore.Tick(copy.RequireRun(kind), now));

    /// <summary>A change that needs a clock which can be trusted.</summary>
    private bool CommitIfPlayable(Func<TrioSave, OperationResult> change) => CanPlay ? Commit(change) : RaiseFeedback(Refused("notReady"));

    private bool Commit(Func<TrioSave, OperationResult> change)
    {
        if (save == null || isSaving) return RaiseFeedback(Refused(CanPlay ? "busy" : "notReady"));
        var result = Refused("saveFailed");
        isSaving = true;
        TryOrFail(() =>
        {
            var copy = Copy(save);
            copy.lastClock = UtcNow;
            var answer = change(copy);
            if (answer.ok) WriteAndReplaceSave(copy);
            result = answer;
        });
        isSaving = false;
        if (result.ok) Notify();
        return RaiseFeedback(result);
    }

    private bool RaiseFeedback(OperationResult result)
    {
        Feedback.Raise(result);
        return result.ok;
    }

    private void WriteAndReplaceSave(TrioSave next)
    {
        saveFile!.Write(next);
        save = next;
    }

    private void Notify()
    {
        if (isNotifying) return;
        isNotifying = true;
        NeedsAttention = save?.games.Exists(static run => run.IsOver() || TrioCore.HasAvailableMove(run)) == true;
        Changed.Raise();
        isNotifying = false;
    }

    private TrioSave CreateSave(string profile) => new() { profileId = profile, lastClock = DeviceUtcMilliseconds };

    private static T Copy<T>(T record) where T : class
    {
        var form = (JsonTypeInfo<T>)MinigameJsonContext.Default.GetTypeInfo(typeof(T))!;
        return Json.Read(Json.Write(record, form), form)!;
    }

    private static string NewId() => Guid.NewGuid().ToString("N");
}
