using System.Text.Json.Serialization.Metadata;
using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>
/// Owns the save of the three puzzles and their clock. Every change is made to a copy, which counts only once it is on disk;
/// whatever is handed out is a copy, too.
/// </summary>
public sealed partial class PuzzleTrioService(TrioSettings settings) : SideGame("Puzzle Trio: "), IUpdate
{
    private const double SecondsBetweenTicks = 0.15;

    private static readonly WorldLocal<PuzzleTrioService?> CurrentSlot = new();

    private TrioConfiguration? defaults;
    private TrioSaveFile? file;
    private TrioSave? save;
    private bool saving, notifying;
    private long serverOffset;
    private double nextTick;

    /// <summary>When a card was last turned, in seconds of frames.</summary>
    private double flippedAt;

    public static PuzzleTrioService? Current => CurrentSlot.Value.Live();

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
    public bool IsWaiting { get; private set; }

    /// <summary>Milliseconds since 1970. It never goes back.</summary>
    public long UtcNow => Math.Max(DeviceTime + serverOffset, save?.lastClock ?? 0);

    private static long DeviceTime => (World.Current.Clock.UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public RunState? Snapshot(string kind) => save?.Find(kind) is { } run ? Copy(run) : null;

    public void LoadProfile(string profile) => Try(() =>
    {
        if (string.IsNullOrWhiteSpace(profile)) throw new ArgumentException("A stable player profile ID is required.");
        file = new TrioSaveFile(profile, demoMode);
        save = null;
        HasTrustedClock = false;
        LastError = null;
        save = file.Read() ?? NewSave(profile);
        Notify();
    });

    /// <summary>Where no server tells the time, the device's will do.</summary>
    public void TrustDevice() => HasTrustedClock = true;

    /// <summary>The one way by which the clock can go back.</summary>
    public void SetServerTime(long utcMilliseconds)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(utcMilliseconds);
        serverOffset = utcMilliseconds - DeviceTime;
        HasTrustedClock = true;
        if (save == null) return;
        var copy = Copy(save);
        copy.lastClock = utcMilliseconds;
        foreach (var run in copy.games) run.lastSeen = Math.Max(utcMilliseconds, run.startedAt);
        if (Try(() => Adopt(copy))) Notify();
    }

    public bool SetPreferences(bool sound, bool reducedMotion) => Commit(copy =>
    {
        copy.sound = sound;
        copy.reducedMotion = reducedMotion;
        return Done("settings");
    });

    public void Update()
    {
        var time = World.Current.Clock.RealTime;
        if (time < nextTick || !CanPlay || saving) return;
        nextTick = time + SecondsBetweenTicks;
        foreach (var run in save!.games)
        {
            // After the device's time was set back the clock stands still, and two open cards must not wait for it.
            var now = (time - flippedAt) * 1000 >= run.config.memoryRevealMs ? Math.Max(UtcNow, run.resolveAt) : UtcNow;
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
        CurrentSlot.Value = this;
        Try(() =>
        {
            var text = World.Current.Assets.Text(settings.configuration) ?? throw new InvalidDataException("Configuration asset missing.");
            var read = Json.Read(text, MinigameForms.Default.TrioConfiguration);
            defaults = read?.IsValid() == true ? read : throw new InvalidDataException("Invalid Puzzle Trio configuration.");
            LoadProfile(settings.playerProfileId);
        });
    }

    protected override void OnPause(bool paused)
    {
        if (paused && IsReady && !saving) Commit(static _ => Done("saved"));
    }

    private void Tick(string kind, long now) => Play(copy => TrioCore.Tick(copy.Started(kind), now));

    /// <summary>A change that needs a clock which can be trusted.</summary>
    private bool Play(Func<TrioSave, OperationResult> change) => CanPlay ? Commit(change) : Answer(Refused("notReady"));

    private bool Commit(Func<TrioSave, OperationResult> change)
    {
        if (save == null || saving) return Answer(Refused(CanPlay ? "busy" : "notReady"));
        var result = Refused("saveFailed");
        saving = true;
        Try(() =>
        {
            var copy = Copy(save);
            copy.lastClock = UtcNow;
            var answer = change(copy);
            if (answer.ok) Adopt(copy);
            result = answer;
        });
        saving = false;
        if (result.ok) Notify();
        return Answer(result);
    }

    private bool Answer(OperationResult result)
    {
        Feedback.Raise(result);
        return result.ok;
    }

    private void Adopt(TrioSave next)
    {
        file!.Write(next);
        save = next;
    }

    private void Notify()
    {
        if (notifying) return;
        notifying = true;
        IsWaiting = save?.games.Exists(static run => run.IsOver() || TrioCore.CanMove(run)) == true;
        Changed.Raise();
        notifying = false;
    }

    private TrioSave NewSave(string profile) => new() { profileId = profile, lastClock = DeviceTime };

    private static T Copy<T>(T record) where T : class
    {
        var form = (JsonTypeInfo<T>)MinigameForms.Default.GetTypeInfo(typeof(T))!;
        return Json.Read(Json.Write(record, form), form)!;
    }

    private static string NewId() => Guid.NewGuid().ToString("N");
}
