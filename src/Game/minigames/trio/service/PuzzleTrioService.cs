using System.Text.Json.Serialization.Metadata;
using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>
/// Manages the saved state of the three puzzles, and their clock. Each change is made to a copy, which replaces the state only after it was written to disk.
/// </summary>
public sealed partial class PuzzleTrioService(PuzzleSettings settings) : Minigame("Puzzle Trio: "), IUpdate
{
    private const double SecondsBetweenTicks = 0.15, SecondsBetweenFailedTicks = 5;

    private static readonly PerWorldValue<PuzzleTrioService?> current = new();

    private TrioConfiguration? defaultConfiguration;
    private PuzzleTrioSaveFile? saveFile;
    private TrioSave? save;
    private bool isSaving, isNotifying;
    private long serverTimeOffsetMilliseconds;
    private double nextTick;

    /// <summary>The time at which a card was last turned over, in seconds since the start of the game. Unaffected by changes to the device's clock.</summary>
    private double lastCardFlipTime;

    public static PuzzleTrioService? Current => current.Value.NullIfDestroyed();

    /// <summary>Raised when the saved state of the puzzles has changed.</summary>
    public Signal Changed { get; } = new();

    /// <summary>
    /// Raised with the result of each action, even if the action was refused. If the action has changed something, <see cref="Changed"/> is raised first.
    /// </summary>
    public Signal<OperationResult> Feedback { get; } = new();

    public bool demoMode => settings.demoMode;
    public bool IsReady => save != null;
    public bool HasTrustedClock { get; private set; }
    public bool CanPlay => IsReady && (demoMode || !settings.requireServerClockInProduction || HasTrustedClock);
    public bool SoundEnabled => save is { sound: true };
    public bool ReducedMotion => save is { reducedMotion: true };

    /// <summary>True if the player can collect a reward, make a move or restart a finished puzzle.</summary>
    public bool HasAvailableAction { get; private set; }

    /// <summary>The current time in milliseconds since 1970. Never earlier than the last save, even if the player sets back the device's clock.</summary>
    public long UtcNow => Math.Max(DeviceUtcMilliseconds + serverTimeOffsetMilliseconds, save?.lastClock ?? 0);

    private static long DeviceUtcMilliseconds => (World.Current.Clock.UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>Returns a copy of a puzzle's state, so that callers can't change the saved state.</summary>
    public RunState? Snapshot(string kind) => save?.FindPuzzleRun(kind) is { } run ? Copy(run) : null;

    public void LoadProfile(string profile) => RunAndRecordError(() =>
    {
        if (string.IsNullOrWhiteSpace(profile)) throw new ArgumentException("A stable player profile ID is required.");
        saveFile = new PuzzleTrioSaveFile(profile, demoMode);
        save = null;
        HasTrustedClock = false;
        LastError = null;
        save = saveFile.Read() ?? CreateSave(profile);
        Notify();
    });

    /// <summary>Makes the puzzles use the device's clock. Call this if no server provides the time.</summary>
    public void TrustDeviceClock() => HasTrustedClock = true;

    /// <summary>Sets the clock of the puzzles to the server's time, even if this moves the clock back.</summary>
    public void SetServerTime(long utcMilliseconds)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(utcMilliseconds);
        serverTimeOffsetMilliseconds = utcMilliseconds - DeviceUtcMilliseconds;
        HasTrustedClock = true;
        if (save == null) return;
        var saveCopy = Copy(save);
        saveCopy.lastClock = utcMilliseconds;
        foreach (var run in saveCopy.games) run.lastSeen = Math.Max(utcMilliseconds, run.startedAt);
        if (RunAndRecordError(() => WriteAndReplaceSave(saveCopy))) Notify();
    }

    public bool SetPreferences(bool sound, bool reducedMotion) => Commit(saveCopy =>
    {
        saveCopy.sound = sound;
        saveCopy.reducedMotion = reducedMotion;
        return CreateSuccess("settings");
    });

    public void Update()
    {
        var time = World.Current.Clock.RealTime;
        if (time < nextTick || !CanPlay || isSaving) return;
        nextTick = time + SecondsBetweenTicks;
        foreach (var run in save!.games)
        {
            // Setting back the device's clock must not keep two open cards visible for longer than memoryRevealMs.
            var now = (time - lastCardFlipTime) * 1000 >= run.config.memoryRevealMs ? Math.Max(UtcNow, run.resolveAt) : UtcNow;
            if (!TrioCore.IsTickNeeded(run, now)) continue;
            // If the file is locked or the disk is full, each attempt to save can stop the game for a moment. So wait longer before the next one.
            if (!Tick(run.kind, now)) nextTick = time + SecondsBetweenFailedTicks;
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
        RunAndRecordError(() =>
        {
            var text = World.Current.Assets.FindText(settings.configuration) ?? throw new InvalidDataException("Configuration asset missing.");
            var configuration = Json.Read(text, MinigameJsonContext.Default.TrioConfiguration);
            defaultConfiguration = configuration?.IsValid() == true ? configuration : throw new InvalidDataException("Invalid Puzzle Trio configuration.");
            LoadProfile(settings.playerProfileId);
        });
    }

    protected override void OnPause(bool paused)
    {
        if (paused && IsReady && !isSaving) Commit(static _ => CreateSuccess("saved"));
    }

    private bool Tick(string kind, long now) => CommitChangeIfPlayable(saveCopy => TrioCore.Tick(saveCopy.GetRun(kind), now));

    private bool CommitChangeIfPlayable(Func<TrioSave, OperationResult> change) => CanPlay ? Commit(change) : ReportResult(CreateRefusal("notReady"));

    private bool Commit(Func<TrioSave, OperationResult> change)
    {
        if (save == null || isSaving) return ReportResult(CreateRefusal(CanPlay ? "busy" : "notReady"));
        var result = CreateRefusal("saveFailed");
        isSaving = true;
        RunAndRecordError(() =>
        {
            var saveCopy = Copy(save);
            saveCopy.lastClock = UtcNow;
            var changeResult = change(saveCopy);
            if (changeResult.ok) WriteAndReplaceSave(saveCopy);
            result = changeResult;
        });
        isSaving = false;
        if (result.ok) Notify();
        return ReportResult(result);
    }

    private bool ReportResult(OperationResult result)
    {
        Feedback.Raise(result);
        return result.ok;
    }

    private void WriteAndReplaceSave(TrioSave newSave)
    {
        saveFile!.Write(newSave);
        save = newSave;
    }

    private void Notify()
    {
        if (isNotifying) return;
        isNotifying = true;
        HasAvailableAction = save?.games.Exists(static run => run.IsRunOver() || TrioCore.HasAvailableMove(run)) == true;
        Changed.Raise();
        isNotifying = false;
    }

    private TrioSave CreateSave(string profile) => new() { profileId = profile, lastClock = DeviceUtcMilliseconds };

    private static T Copy<T>(T record) where T : class
    {
        var typeInfo = (JsonTypeInfo<T>)MinigameJsonContext.Default.GetTypeInfo(typeof(T))!;
        return Json.Read(Json.Write(record, typeInfo), typeInfo)!;
    }

    private static string CreateId() => Guid.NewGuid().ToString("N");
}
