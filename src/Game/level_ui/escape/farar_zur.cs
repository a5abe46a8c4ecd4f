using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// The escape, a timed bonus level: the player matches heart-shaped pieces to save a character from rising syrup. It costs no life and unlocks no new level.
/// </summary>
public sealed class farar_zur : Component, IEscapeGame
{
    /// <summary>
    /// <c>WinsSinceEscapeKey</c> stores how many levels the player has won since the last escape level, a bonus level. <c>LastEscapeDayKey</c> stores the day
    /// of the year (1 to 366) when the last escape level began.
    /// </summary>
    private const string WinsSinceEscapeKey = LevelManager.WinsSinceLastEscapeKey, LastEscapeDayKey = "show_iconFararZur_date";

    private const string LastEscapeLevelKey = "level_zurFarar_random", CharacterKey = "chEntekhabShode_fararZur";

    /// <summary>
    /// Stores whether the player wants to repeat the escape level. If the value is above 0, the most recent escape level starts again when the scene loads.
    /// </summary>
    private const string RetryEscapeKey = "retry_fararZur";

    private readonly LevelMapUi levelMapUi;
    private readonly OrientationGameCameraHandle boardCameraFitter;
    private readonly Element normalTopPanel;
    private readonly bool retry_level = Storage.GetInt(RetryEscapeKey) > 0;
    private readonly int characterIndex;

    /// <summary>Explains the task before the escape begins, because the player has no time to read during the escape.</summary>
    private readonly Window taskWindow;
    private EscapeLevelController? currentEscape;
    private Window? resultWindow;

    private farar_zur(LevelMapUi levelMapUi)
    {
        this.levelMapUi = levelMapUi;
        boardCameraFitter = Manager.Get<OrientationGameCameraHandle>()!;
        normalTopPanel = boardCameraFitter.topPanel!;
        if (retry_level)
        {
            // Clear the flag at once. If the player closes the game now, the escape level must not start by itself next time.
            Storage.Set(RetryEscapeKey, 0);
            Storage.TrySave();
        }
        else
        {
            Storage.Set(CharacterKey, World.Current.EffectsRandom.NextInRange(0, 2));
        }
        characterIndex = Math.Clamp(Storage.GetInt(CharacterKey), 0, 1);
        taskWindow = EscapeLevelWindows.CreateTaskWindow(characterIndex, StartEscape, CloseTaskWindow);
        taskWindow.Active = false;
        levelMapUi.AddScreenOverMap(taskWindow, CloseTaskWindow);
    }

    public bool IsWonOrLost => currentEscape is { IsOutcomeDecided: true };

    private static KeyValueStorage Storage => World.Current.Storage;
    private static int CurrentDayOfYear => World.Current.Clock.LocalTime.DayOfYear;
    private LevelManager Manager => levelMapUi.Manager;

    public static void Build(LevelMapUi levelMapUi)
    {
        var escape = levelMapUi.Root.Add(new SceneObject("farar_zur")).Add(new farar_zur(levelMapUi));
        levelMapUi.Manager.farar_zur_script = escape;
        var hero = new Image("hero", EscapeLevelHero.GetSpriteName(escape.characterIndex, "scared")) { Size = (88, 110), Offset = (0, -12) };
        levelMapUi.AddMapIcon(MapIconSlot.Escape, new MapFeatureIcon("btn_escape", hero, "فرار", escape.OpenTaskWindow), static () =>
            EscapeLevelRules.IsEscapeOffered(Player.HighestLevel, Storage.GetInt(WinsSinceEscapeKey), Storage.GetInt(LastEscapeDayKey), CurrentDayOfYear));
    }

    private void OpenTaskWindow()
    {
        if (levelMapUi.IsMapFullyVisible) taskWindow.Active = true;
    }

    private void CloseTaskWindow() => taskWindow.Close();

    private void StartEscape() => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        taskWindow.Active = false;
        load_step_farar();
    });

    public void load_step_farar()
    {
        if (levelMapUi.IsMapFullyVisible) BeginEscapeLevel(EscapeLevelRules.PickRandomLevel(World.Current.GameplayRandom, Storage.GetInt(LastEscapeLevelKey)));
    }

    public void afzayesh_ghalb() => currentEscape?.AddCollectedHeart();

    public void Restart() => Retry_scene();

    private static void Retry_scene() => SceneTransition.ChangeSceneWhileCovered(static () =>
    {
        Storage.Set(RetryEscapeKey, 3);
        World.Current.Scenes.LoadScene(World.Current.Scenes.ActiveSceneName);
    });

    public void Reload_scene()
    {
        resultWindow?.Close();
        levelMapUi.ReturnToMainPage();
    }

    protected override void OnEnabled() => LevelManager.OnMapState += EndEscape;
    protected override void OnDisabled() => LevelManager.OnMapState -= EndEscape;

    protected override void OnStart()
    {
        if (retry_level) RunCoroutine(ReplayEscape());
    }

    private IEnumerator ReplayEscape()
    {
        while (!Manager.HasStarted) yield return null;
        if (Manager.GameStatus != GameState.Map || !EscapeLevelRules.IsEscapeLevel(Storage.GetInt(LastEscapeLevelKey))) yield break;
        Log.Info("restart_fararZur");
        BeginEscapeLevel(Storage.GetInt(LastEscapeLevelKey));
    }

    private void BeginEscapeLevel(int level)
    {
        var view = new EscapeLevelView(characterIndex);
        currentEscape = view.Add(new EscapeLevelController(Manager, view, EscapeLevelRules.GetTimeLimits(level)));
        currentEscape.RewardEarned.Add(PayReward);
        currentEscape.EscapeEnded.Add(ShowResult);
        normalTopPanel.Active = false;
        normalTopPanel.Parent!.Add(view);
        boardCameraFitter.SetPanels(view, boardCameraFitter.bottomPanel);

        // Deselect the boosters that the player chose for a normal level, so that the escape level doesn't use them up.
        foreach (var booster in Boosters.BoostersUsableBeforeLevel) Manager.SetPreLevelBooster(booster.Kind, 0);

        // PrepareGame loads the level stored under ChosenLevelKey. So store the escape level under this key, and restore the chosen level afterwards.
        using var _ = Storage.BeginBatch();
        var selectedLevel = Storage.GetInt(LevelManager.ChosenLevelKey, 1);
        Storage.Set(WinsSinceEscapeKey, 0);
        Storage.Set(LastEscapeDayKey, CurrentDayOfYear);
        Storage.Set(LastEscapeLevelKey, level);
        Storage.Set(LevelManager.ChosenLevelKey, level);
        Manager.chalesh_fararZur_Active = true;
        Manager.GameStatus = GameState.PrepareGame;
        Storage.Set(LevelManager.ChosenLevelKey, selectedLevel);
        Storage.TrySave();

        // Hide the booster that adds time, because an escape level has a fixed time limit.
        Manager.InGameBoosts.OfType<BoostIcon>().FirstOrDefault(static icon => icon.type == BoostType.ExtraTime)?.Object.Active = false;
    }

    /// <summary>Pays the reward. Called before the hero's last jumps, so that the player gets the coins even if the game is closed during the jumps.</summary>
    private static void PayReward()
    {
        using var _ = Storage.BeginBatch();
        Storage.Set(LastEscapeLevelKey, -1);
        Wallet.Coins.Add(EscapeLevelRules.RewardCoins);
        Storage.TrySave();
    }

    private void ShowResult(bool escaped)
    {
        if (!escaped) Manager.cashChallenge.Fail();
        // Report the end of the escape with the same reasons as in normal levels, because a real server may reject unknown reasons.
        if (escaped) Manager.AttemptRecorder?.Finish("win", "targets_complete", 0);
        else Manager.AttemptRecorder?.Finish("loss", "game_over", 0);
        Manager.chalesh_fararZur_Active = false;
        Manager.GameStatus = GameState.BlockedGame;
        resultWindow = escaped
            ? EscapeLevelWindows.CreateWonWindow(characterIndex, Reload_scene)
            : EscapeLevelWindows.CreateLostWindow(characterIndex, currentEscape!.CollectedHeartCount, Retry_scene, Reload_scene);
        levelMapUi.AddScreenOverMap(resultWindow, Reload_scene);
        Audio.Play(escaped ? "complete_2" : "gameOver_1");
    }

    private void EndEscape()
    {
        if (currentEscape == null) return;
        currentEscape.Object.Destroy();
        resultWindow?.Destroy();
        currentEscape = null;
        resultWindow = null;
        Manager.chalesh_fararZur_Active = false;
        normalTopPanel.Active = true;
        boardCameraFitter.SetPanels(normalTopPanel, boardCameraFitter.bottomPanel);
    }
}
