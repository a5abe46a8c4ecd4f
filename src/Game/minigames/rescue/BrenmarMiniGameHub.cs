using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>The duck's rescue: opens attempts from the map, runs their clock, and pays for the first win.</summary>
public sealed class BrenmarMiniGameHub(LevelSceneContext stage, RescueSettings settings) : DuckGame("Rescue mini game: ", "rescue"), IUpdate
{
    /// <summary>Between the seeds of two attempts.</summary>
    private const int SeedStep = 7919;

    private static readonly FirstWinJournal RewardJournal = FirstWinJournal.RescueRewards;
    private static readonly SingleInstance<BrenmarMiniGameHub> Instance = new("Keep exactly one Mini Game Hub.");

    private readonly string loadedProfile = settings.profileId;
    private RescueMission[] missions = [];
    private int attempt;

    public static BrenmarMiniGameHub? Current => Instance.Current;

    public RescueSettings Settings => settings;

    /// <summary>The open attempt, and its screen.</summary>
    public RescueModel? Model { get; private set; }
    public RescueView? View { get; private set; }

    public bool IsOpen => Model != null;
    public bool Unlocked => Player.HighestLevel + 1 >= settings.unlockLevel;
    public bool CanShowOnHome => settings.miniGamesEnabled && stage.IsMapShowing;

    public static void AddToLevel(LevelSceneContext stage)
    {
        var hub = new BrenmarMiniGameHub(stage, RescueSettings.Read());
        stage.Root.Add(new SceneObject("Rescue") { Components = [hub] });
    }

    /// <summary>Finishes a payment that a kill has cut short.</summary>
    public static void RecoverRewards()
    {
        var settings = RescueSettings.Read();
        RewardJournal.FinishPendingPayments(settings.profileId, settings.ReadMissions().Select(static mission => mission.id));
    }

    public void Update()
    {
        if (settings.profileId != loadedProfile && LastError == null)
        {
            CloseMiniGame();
            Fail("Reload the Hub after an account switch.");
        }
        if (IsOpen && !CanShowOnHome) CloseMiniGame();
        // The clock stands still while a turn is shown, and the end waits for its last wave.
        if (Model == null || View!.Busy) return;
        Model.Tick(Clock.FrameSeconds);
        if (Finished || Model.State is not (RescueState.Won or RescueState.Lost)) return;
        var won = Model.State == RescueState.Won;
        View.ShowResult();
        Finish(won, (won ? "won:" : "lost:") + Model.Mission.id);
    }

    /// <summary>Practice is open below the unlock level, too.</summary>
    public bool Open(string id, bool practice)
    {
        if (IsOpen || LastError != null || !CanShowOnHome || !stage.IsMapFree || !practice && !Unlocked) return false;
        return TryOrFail(() =>
        {
            var mission = Array.Find(missions, one => one.id == id) ?? throw new ArgumentException("Unknown mini game mission: " + id);
            ResetRun(practice);
            var model = new RescueModel(mission, unchecked(mission.seed + attempt++ * SeedStep));
            var view = new RescueView(this, model, paid: FirstWinJournal.Received(RewardKey(mission)));
            View = stage.AddScreen(view, back: view.PauseOrClose);
            view.Add(Audio.MusicWhileActive("music_festival"));
            Model = model;
            onOpened.Raise();
            ReportMilestone("opened:" + id);
        });
    }

    public bool OpenMiniGame(string id) => Open(id, practice: false);

    public void Begin()
    {
        if (Model?.Begin() == true) View!.HideOverlay();
    }

    public void TogglePause()
    {
        if (Model?.Resume() == true) View!.HideOverlay();
        else Pause();
    }

    /// <summary>Null while no swap is allowed. A win is paid before it is shown.</summary>
    public RescueTurn? Swap(int a, int b)
    {
        if (Model is not { State: RescueState.Playing } || View!.Busy) return null;
        var turn = Model.TrySwap(a, b);
        if (Model.State == RescueState.Won) CommitReward(RewardJournal, RewardKey(Model.Mission), Model.Mission.firstWinCoins);
        return turn;
    }

    public void Retry()
    {
        if (Model is not { State: RescueState.Won or RescueState.Lost, Mission.id: var id }) return;
        CloseMiniGame();
        Open(id, Practice);
    }

    public override void CloseMiniGame()
    {
        if (Model == null) return;
        Model.Close();
        Model = null;
        View!.Destroy();
        View = null;
        onClosed.Raise();
        ReportMilestone("closed");
    }

    protected override void OnCreated() => Instance.Register(this);

    protected override void OnStart() => TryOrFail(() =>
    {
        if (string.IsNullOrWhiteSpace(loadedProfile)) throw new ArgumentException("Mini game profileId is required.");
        missions = settings.ReadMissions();
        if (missions.Length == 0) throw new ArgumentException("Add at least one rescue mission.");
        if (missions.Any(static one => one.Validate() != null) || missions.DistinctBy(static one => one.id).Count() < missions.Length)
        {
            throw new ArgumentException("Invalid or duplicate rescue mission ID.");
        }
        RewardJournal.FinishPendingPayments(loadedProfile, missions.Select(static mission => mission.id));
        AddIcon();
    });

    protected override void Pause()
    {
        if (Model?.Pause() == true) View!.ShowPause();
    }

    protected override IEnumerator PlayByHints() => RescueAutoPlayer.Play(this);

    private void AddIcon()
    {
        var words = new LocalizedTexts(RescueText.Labels, settings.usePersian);
        var duck = UiKit.Picture("Duck", 3, 8, 92, 108, "icon_rescue");
        var icon = new MapIcon("btn_rescue", duck, words.Get("rescue"), OpenFirstMission);
        words.SetTextDirection(icon);
        var prize = RewardJournal.Key(loadedProfile, missions[0].id, settings.practice);
        AddIcon(stage, MapIconSlot.Rescue, icon,
            () => FirstWinJournal.Received(prize),
            () => settings.showHomeButton && Unlocked && CanShowOnHome);
    }

    private void OpenFirstMission() => OpenUnlessFailed(() => SceneTransition.RunWhenCovered(() => Open(missions[0].id, settings.practice)));

    private string RewardKey(RescueMission mission) => RewardJournal.Key(loadedProfile, mission.id, Practice);
}
