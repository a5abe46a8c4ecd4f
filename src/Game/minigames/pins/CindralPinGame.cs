using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>Controls the pin minigame, in which the player pulls pins to build a bridge for a duck.</summary>
public sealed class CindralPinGame(LevelMapUi levelMapUi, PinSettings settings, IReadOnlyList<PinStage> stages)
    : DuckMinigame("Pin Rescue: ", "pins"), IUpdate
{
    private static readonly SingleInstance<CindralPinGame> Instance = new("Keep exactly one CindralPinGame.");

    private readonly string loadedProfile = settings.profileId;

    public static CindralPinGame? Current => Instance.Current;

    public PinSettings Settings => settings;
    public LocalizedTexts Texts { get; } = new(PinText.Labels, settings.usePersian);

    /// <summary>The ID of the player's profile. If it changes, the minigame closes, so that no coins are paid to the wrong player.</summary>
    public string profileId { get; set; } = settings.profileId;

    /// <summary>The current stage or, while the minigame is closed, the last one. Null if no stage was played yet.</summary>
    public PinModel? Model { get; private set; }

    /// <summary>The minigame's screen. It becomes null in the first update after the minigame has closed, not at once.</summary>
    public PinView? View { get; private set; }

    public int StageIndex { get; private set; }
    public int StageCount => stages.Count;

    public bool IsOpen => Model is { State: not PinState.Closed };
    public bool HasNext => StageIndex + 1 < stages.Count;
    public bool Unlocked => Player.HighestLevel >= settings.unlockLevel - 1;

    /// <summary>The index of the first stage that the player hasn't won yet. 0 if all stages were won.</summary>
    public int NextStageIndex => Enumerable.Range(0, stages.Count).FirstOrDefault(index => !Completed(index, settings.practice));

    public static void AddToMap(LevelMapUi levelMapUi)
    {
        var settings = PinSettings.Read();
        var game = levelMapUi.Root.Add(new SceneObject("Pin Rescue")).Add(new CindralPinGame(levelMapUi, settings, PinStages.CreateDefaults()));
        var icon = new MapFeatureIcon("btn_pins", new Image("picture", "icon_pins") { Size = (84, 84), Offset = (0, -8) },
            game.Texts.Get("title"), () => game.OpenOrShowError(() => SceneTransition.ChangeSceneWhileCovered(() => game.OpenNextStage())));
        game.Texts.SetTextDirection(icon);
        game.AddMapIcon(levelMapUi, MapIconSlot.Pins, icon,
            () => Enumerable.Range(0, game.StageCount).All(index => game.Completed(index, settings.practice)),
            () => settings.showHomeButton && game.Unlocked && game.CanShowOnHome());
    }

    public static void PayPendingRewards() =>
        FirstWinRewards.PinRewards.PayPendingRewards(PinSettings.Read().profileId, PinStages.CreateDefaults().Select(static stage => stage.id));

    public bool Completed(int index, bool practice) => (uint)index < stages.Count && FirstWinRewards.Received(GetRewardKey(index, practice));

    public bool CanShowOnHome() => IsActive && settings.miniGameEnabled && (IsOpen ? levelMapUi.IsMapShownWithoutMenu : levelMapUi.IsMapFullyVisible);

    public bool OpenNextStage() => Open(NextStageIndex, settings.practice);

    public bool OpenStage(int index) => Open(index, practice: false);

    public void Begin()
    {
        if (Model?.Begin() == true) View!.HideOverlay();
    }

    /// <summary>Pulls a pin and starts the animation. The coins for a win are paid before the animation, so that they can't be lost.</summary>
    public void PullPin(int index)
    {
        if (View is not { InputReady: true } || !CanShowOnHome() || profileId != loadedProfile || Model!.Pull(index) is not { } move) return;
        if (move.result == PinState.Won) CommitReward(FirstWinRewards.PinRewards, GetRewardKey(StageIndex, Practice), Model.Stage.firstWinCoins);
        Audio.Play(MoveSoundName);
        View.Animate(move);
    }

    public void Hint()
    {
        if (IsOpen && !View!.Busy) View.Highlight(Model!.Hint());
    }

    public void TogglePause()
    {
        if (Model?.State != PinState.Paused)
        {
            Pause();
            return;
        }
        Model.Resume();
        View!.HideOverlay();
    }

    public void Retry()
    {
        if (IsOpen && (Model!.State != PinState.Won || View!.IsMessageShown)) OpenStageAgain(StageIndex);
    }

    public void NextStage()
    {
        if (Model?.State == PinState.Won && !View!.Busy && HasNext) OpenStageAgain(StageIndex + 1);
    }

    public override void CloseMiniGame()
    {
        if (!IsOpen) return;
        Model!.Close();
        View!.Close();
        onClosed.Raise();
        ReportUsageEvent("pins_closed");
    }

    public void Update()
    {
        if (profileId != loadedProfile)
        {
            CloseMiniGame();
            if (LastError == null) Fail("Reload Pin Rescue after switching accounts.");
        }
        if (IsOpen && !CanShowOnHome()) CloseMiniGame();
        if (!IsOpen)
        {
            // CloseMiniGame keeps the screen, because the next stage may open at once and reuse it. No stage has opened, so destroy the screen now.
            View?.Destroy();
            View = null;
            return;
        }
        if (View!.Busy || Finished) return;
        Model!.Tick(World.Current.Clock.RealDeltaTime);
        if (Model.State is not (PinState.Won or PinState.Lost)) return;
        var won = Model.State == PinState.Won;
        View.ShowResult();
        Finish(won, (won ? "pins_won:" : "pins_lost:") + Model.Stage.id);
    }

    protected override void OnCreated() => Instance.Register(this);

    protected override void OnStart() => RunAndRecordError(() =>
    {
        if (string.IsNullOrWhiteSpace(loadedProfile) || stages.Count == 0)
        {
            throw new InvalidDataException("Pin rescue requires a profile and stages.");
        }
        var ids = new HashSet<string>();
        foreach (var stage in stages)
        {
            var error = stage.Validate();
            if (error != null || !ids.Add(stage.id))
            {
                throw new InvalidDataException($"Invalid or duplicate pin rescue stage: {stage.id} / {error}");
            }
            if (!new PinModel(stage).CanWin()) throw new InvalidDataException("Pin rescue stage has no solution: " + stage.id);
        }
        FirstWinRewards.PinRewards.PayPendingRewards(loadedProfile, ids);
    });

    protected override void Pause()
    {
        if (Model?.State != PinState.Playing) return;
        Model.Pause();
        View!.ShowPause();
    }

    protected override IEnumerator PlayAutomatically() => PinAutoPlayer.Play(this);

    private string GetRewardKey(int index, bool practice) => FirstWinRewards.PinRewards.Key(loadedProfile, stages[index].id, practice);

    private bool Open(int index, bool practice)
    {
        if (!HasStarted || IsOpen || LastError != null || !CanShowOnHome() || profileId != loadedProfile) return false;
        if ((uint)index >= stages.Count || !practice && (!Unlocked || index > 0 && !Completed(index - 1, practice))) return false;
        if (View == null && !RunAndRecordError(() => View = levelMapUi.AddScreenOverMap(new PinView(this), () => View!.PauseOrClose()))) return false;
        Model = new PinModel(stages[index]);
        StageIndex = index;
        PrepareNewGame(practice);
        View!.Open();
        onOpened.Raise();
        ReportUsageEvent("pins_open:" + Model.Stage.id);
        return true;
    }

    private void OpenStageAgain(int index)
    {
        CloseMiniGame();
        Open(index, Practice);
    }
}
