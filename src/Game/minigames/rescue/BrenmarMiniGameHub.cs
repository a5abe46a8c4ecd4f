using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>Controls the duck rescue, a minigame in which the player matches pieces to lift a duck out of rising syrup.</summary>
public sealed class BrenmarMiniGameHub(LevelMapUi levelMapUi, RescueSettings settings) : DuckMinigame("Rescue mini game: ", "rescue"), IUpdate
{
    /// <summary>The random seed increases by this number with each attempt since the scene was loaded, so that a retry has a different board.</summary>
    private const int SeedIncrementPerAttempt = 7919;

    private static readonly FirstWinRewards RescueRewards = FirstWinRewards.RescueRewards;
    private static readonly SingleInstance<BrenmarMiniGameHub> Instance = new("Keep exactly one Mini Game Hub.");

    private readonly string loadedProfile = settings.profileId;
    private RescueMission[] missions = [];
    private int attempt;

    public static BrenmarMiniGameHub? Current => Instance.Current;

    public RescueSettings Settings => settings;

    /// <summary>The attempt that is being played. Null while the minigame is closed.</summary>
    public RescueModel? Model { get; private set; }
    public RescueView? View { get; private set; }

    public bool IsOpen => Model != null;
    public bool Unlocked => Player.HighestLevel + 1 >= settings.unlockLevel;
    public bool CanShowOnHome => settings.miniGamesEnabled && levelMapUi.IsMapShownWithoutMenu;

    public static void AddToMap(LevelMapUi levelMapUi)
    {
        var hub = new BrenmarMiniGameHub(levelMapUi, RescueSettings.Read());
        levelMapUi.Root.Add(new SceneObject("Rescue") { Components = [hub] });
    }

    /// <summary>Pays the coins of earlier wins if the game was closed or crashed before the player received them. Called when the game starts.</summary>
    public static void PayPendingRewards()
    {
        var settings = RescueSettings.Read();
        RescueRewards.PayPendingRewards(settings.profileId, settings.ReadMissions().Select(static mission => mission.id));
    }

    public void Update()
    {
        if (settings.profileId != loadedProfile && LastError == null)
        {
            CloseMiniGame();
            Fail("Reload the Hub after an account switch.");
        }
        if (IsOpen && !CanShowOnHome) CloseMiniGame();
        // While a move is being animated, stop the timer, and don't show the result yet.
        if (Model == null || View!.Busy) return;
        Model.Tick(Clock.FrameSeconds);
        if (Finished || Model.State is not (RescueState.Won or RescueState.Lost)) return;
        var won = Model.State == RescueState.Won;
        View.ShowResult();
        Finish(won, (won ? "won:" : "lost:") + Model.Mission.id);
    }

    /// <summary>Opens a mission, which is one level of this minigame.</summary>
    /// <param name="practice">If true, the minigame needn't be unlocked yet, but the player wins no real coins.</param>
    public bool Open(string id, bool practice)
    {
        if (IsOpen || LastError != null || !CanShowOnHome || !levelMapUi.IsMapFullyVisible || !practice && !Unlocked) return false;
        return RunAndRecordError(() =>
        {
            var mission = Array.Find(missions, candidate => candidate.id == id) ?? throw new ArgumentException("Unknown mini game mission: " + id);
            PrepareNewGame(practice);
            var model = new RescueModel(mission, unchecked(mission.seed + attempt++ * SeedIncrementPerAttempt));
            var view = new RescueView(this, model, isRewardPaid: FirstWinRewards.Received(GetRewardKey(mission)));
            View = levelMapUi.AddScreenOverMap(view, onBack: view.PauseOrClose);
            view.Add(Audio.CreateMusicComponent("music_festival"));
            Model = model;
            onOpened.Raise();
            ReportUsageEvent("opened:" + id);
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

    /// <summary>
    /// Swaps two pieces if this makes a match. Returns null if the player can't move now. The coins for a win are paid before the animation starts.
    /// </summary>
    public RescueTurn? Swap(int a, int b)
    {
        if (Model is not { State: RescueState.Playing } || View!.Busy) return null;
        var turn = Model.TrySwap(a, b);
        if (Model.State == RescueState.Won) CommitReward(RescueRewards, GetRewardKey(Model.Mission), Model.Mission.firstWinCoins);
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
        ReportUsageEvent("closed");
    }

    protected override void OnCreated() => Instance.Register(this);

    protected override void OnStart() => RunAndRecordError(() =>
    {
        if (string.IsNullOrWhiteSpace(loadedProfile)) throw new ArgumentException("Mini game profileId is required.");
        missions = settings.ReadMissions();
        if (missions.Length == 0) throw new ArgumentException("Add at least one rescue mission.");
        if (missions.Any(static candidate => candidate.Validate() != null) || missions.DistinctBy(static candidate => candidate.id).Count() < missions.Length)
        {
            throw new ArgumentException("Invalid or duplicate rescue mission ID.");
        }
        RescueRewards.PayPendingRewards(loadedProfile, missions.Select(static mission => mission.id));
        CreateMapIcon();
    });

    protected override void Pause()
    {
        if (Model?.Pause() == true) View!.ShowPause();
    }

    protected override IEnumerator PlayAutomatically() => RescueAutoPlayer.Play(this);

    private void CreateMapIcon()
    {
        var texts = new LocalizedTexts(RescueText.Labels, settings.usePersian);
        var duck = MinigameUi.Picture("Duck", 3, 8, 92, 108, "icon_rescue");
        var icon = new MapFeatureIcon("btn_rescue", duck, texts.Get("rescue"), OpenFirstMission);
        texts.SetTextDirection(icon);
        var rewardKey = RescueRewards.Key(loadedProfile, missions[0].id, settings.practice);
        AddMapIcon(levelMapUi, MapIconSlot.Rescue, icon,
            () => FirstWinRewards.Received(rewardKey),
            () => settings.showHomeButton && Unlocked && CanShowOnHome);
    }

    private void OpenFirstMission() => OpenOrShowError(() => SceneTransition.ChangeSceneWhileCovered(() => Open(missions[0].id, settings.practice)));

    private string GetRewardKey(RescueMission mission) => RescueRewards.Key(loadedProfile, mission.id, Practice);
}
