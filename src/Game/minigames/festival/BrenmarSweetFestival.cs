using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>Controls the festival, an event in which the player earns three gifts by winning levels.</summary>
public sealed class BrenmarSweetFestival(LevelMapUi levelMapUi, FestivalSettings settings) : Minigame("Sweet Festival paused: "), IUpdate
{
    private static readonly SingleInstance<BrenmarSweetFestival> Instance = new("Only one Sweet Festival controller is allowed.");

    private FestivalStore? store;
    private FestivalClock? clock;
    private double nextTick;

    /// <summary>When to check the festival's schedule again, in seconds since 1970.</summary>
    private long nextScheduleCheckUtc;

    public static BrenmarSweetFestival? Current => Instance.Current;

    public FestivalSettings Settings => settings;

    /// <summary>The progress and rules of the festival. Null until the saved progress has been loaded successfully.</summary>
    public FestivalModel? Model { get; private set; }

    /// <summary>Raised when the festival has changed, and also once a second, because the remaining time changes.</summary>
    public Signal Changed { get; } = new();

    /// <summary>Raised when the player has received a gift, with the gift's index from 0 to 2.</summary>
    public Signal<int> RewardGranted { get; } = new();

    public Signal onProgress { get; } = new();
    public Signal onRewardGranted { get; } = new();
    public Signal onEventCompleted { get; } = new();

    public bool Ready => Model != null && LastError == null;
    public bool ClockReady => clock is { ClockReady: true };
    public long NowUtc => clock?.NowUtc ?? 0;

    public FestivalStatus Status => Ready && ClockReady ? Model!.Status(NowUtc, PlayerLevel) : FestivalStatus.Unconfigured;

    /// <summary>The first level that the player hasn't won yet.</summary>
    private static int PlayerLevel => Math.Max(1, Player.HighestLevel + 1);

    private bool IsRunning => Ready && ClockReady && settings.eventEnabled;

    public static void AddToMap(LevelMapUi levelMapUi)
    {
        var festival = new BrenmarSweetFestival(levelMapUi, FestivalSettings.Read());
        levelMapUi.Root.Add(new SceneObject("Sweet Festival") { Components = [festival, new FestivalView(levelMapUi, festival)] });
        levelMapUi.Manager.WinStarted.Add(festival.RecordLevelWin);
    }

    /// <summary>Called when the game starts. If a crash interrupted the collection of a gift, gives the gift to the player.</summary>
    public static void PayPendingClaim()
    {
        var store = new FestivalStore(World.Current.DataFolder, FestivalSettings.Read().profileId);
        if (store.Load() is { localTest: false } state) FestivalClaims.PayPendingClaim(new FestivalModel(state), store.Save);
    }

    public void Update()
    {
        if (!Ready || !settings.eventEnabled) return;
        if (settings.profileId != Model!.State.profile)
        {
            Fail("Change profile by loading the scene again; live account switches require a new controller.");
            return;
        }
        clock!.RefreshClockWhenDue();
        var now = World.Current.Clock.RealTime;
        if (now < nextTick || !ClockReady) return;
        nextTick = now + 1;
        store!.RetryFailedSave();
        if (settings.scheduleEnabled && Model.IsInconsistentWithClock(clock.ServerOrDeviceUtcSeconds)) RestoreFestivalForClock();
        if (settings.scheduleEnabled && NowUtc >= nextScheduleCheckUtc) TrySchedule();
        Changed.Raise();
    }

    /// <summary>Adds a sweet to the jar for a newly won level or cup round. Repeated levels don't count. Call this before the win is saved.</summary>
    public void RecordLevelWin(LevelWin win)
    {
        if (!IsActive || win.Level <= 0 || settings.ignoreLevelsAtOrAbove > 0 && win.Level >= settings.ignoreLevelsAtOrAbove) return;
        var reached = Math.Max(PlayerLevel, win.Level);
        if (win.IsFirstWin) RegisterWin($"level:{win.Level}", reached);
        else if (win is { IsCupLevel: true, CupRound: > 0 } && settings.includeCupRounds) RegisterWin($"cup:{win.CupRound}", reached);
    }

    public bool RegisterWin(string uniqueKey, int reachedLevel)
    {
        var isCounted = ApplyAndSaveChange("progress", model => model.RecordWin(uniqueKey, NowUtc, reachedLevel));
        if (isCounted) onProgress.Raise();
        return isCounted;
    }

    public bool StartEvent(FestivalDefinition definition) => ApplyAndSaveChange("event_started", model =>
    {
        if (!model.Start(definition, NowUtc)) return false;
        model.MarkGiftsPaid(FestivalClaims.CountPaidStageGifts(model.State));
        return true;
    });

    public bool CanClaim(int gift) => IsRunning && Model!.CanClaim(gift, NowUtc);

    public bool Claim(int gift)
    {
        if (!levelMapUi.IsMapShownWithoutMenu || !CanClaim(gift) || !RunAndRecordError(() => FestivalClaims.Claim(Model!, gift, store!.Save))) return false;
        ReportUsageEvent($"reward_claimed:{gift}");
        Changed.Raise();
        onRewardGranted.Raise();
        RewardGranted.Raise(gift);
        if (!Model!.AllClaimed) return true;
        ReportUsageEvent("completed");
        onEventCompleted.Raise();
        return true;
    }

    /// <summary>Gives the player all uncollected gifts of earlier festivals. Returns them as one combined gift to show, or null if there were none.</summary>
    public Gift? PayUnclaimedGifts(string windowTitle)
    {
        Gift? gift = null;
        if (IsRunning) RunAndRecordError(() => gift = UnclaimedFestivalGifts.GiveAllUnclaimedGifts(Model!.State, NowUtc, windowTitle));
        return gift;
    }

    public void ReportUiOpen() => ReportUsageEvent("opened");

    public static void PlaySound(string name) => Audio.Play($"BrenmarSweetFestival/{name}");

    protected override void OnCreated() => Instance.Register(this);

    protected override void OnStart() => RunAndRecordError(Load);

    protected override void OnPause(bool paused)
    {
        if (paused) RunAndRecordError(SaveLastObservedTime);
    }

    protected override void OnQuit() => SaveLastObservedTime();

    protected override void Fail(string message)
    {
        base.Fail(message);
        Changed.Raise();
    }

    private void Load()
    {
        if (string.IsNullOrWhiteSpace(settings.profileId)) throw new ArgumentException("Profile ID is required.");
        store = new FestivalStore(World.Current.DataFolder, settings.profileId);
        Model = new FestivalModel(store.Load());
        if (Model.State.localTest)
        {
            Model.ResetTestState();
            store.Save(Model.State);
        }
        FestivalClaims.PayPendingClaim(Model, store.Save);
        clock = Object.Add(new FestivalClock(settings, Model.State));
        clock.ServerTimeReceived.Add(Changed.Raise);
        clock.RefreshClock();
        Changed.Raise();
    }

    /// <summary>Starts the scheduled festival, unless it is already running or gifts of the previous one can still be collected.</summary>
    private void TrySchedule() => RunAndRecordError(() =>
    {
        if (settings.GetScheduledFestival(NowUtc) is { } scheduledFestival) StartEvent(scheduledFestival);
        // No other festival can start while gifts of the current one can still be collected, so don't check the schedule again until that period ends.
        nextScheduleCheckUtc = Model!.State.definition?.ClaimPeriodEndsUtc ?? 0;
    });

    private void RestoreFestivalForClock() => RunAndRecordError(() =>
    {
        var now = clock!.ServerOrDeviceUtcSeconds;
        if (!Model!.RestoreFestivalForClock(now, settings.GetScheduledFestival(now))) return;
        if (Model.State.definition != null) Model.MarkGiftsPaid(FestivalClaims.CountPaidStageGifts(Model.State));
        store!.TrySave(Model.State);
        nextScheduleCheckUtc = 0;
    });

    private bool ApplyAndSaveChange(string milestone, Func<FestivalModel, bool> change) => IsRunning && RunAndRecordError(() =>
    {
        if (!change(Model!)) return false;
        store!.TrySave(Model!.State);
        ReportUsageEvent(milestone);
        Changed.Raise();
        return true;
    });

    /// <summary>Saves the current time, so that the festival's clock doesn't go back after the game was restarted.</summary>
    private void SaveLastObservedTime()
    {
        if (!Ready || !ClockReady) return;
        Model!.State.lastObservedUtc = NowUtc;
        store!.TrySave(Model.State);
    }
}
