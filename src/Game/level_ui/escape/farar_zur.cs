using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// The escape from the rising syrup, offered on the map. It borrows the level's controller and its board, and leaves
/// progress, hearts and the chosen level as it found them.
/// </summary>
public sealed class farar_zur : Component, IEscapeGame
{
    /// <summary>New wins since the last escape, which the level's controller counts, and the day of the year on which it began.</summary>
    private const string WinsSinceEscapeKey = LevelManager.WinsSinceEscapeKey, LastEscapeDayKey = "show_iconFararZur_date";

    private const string EscapeLevelKey = "level_zurFarar_random", CharacterKey = "chEntekhabShode_fararZur";

    /// <summary>Above 0: the next level scene plays the last escape again.</summary>
    private const string RetryKey = "retry_fararZur";

    private readonly LevelSceneContext stage;
    private readonly OrientationGameCameraHandle boardFitter;
    private readonly Element normalTopPanel;
    private readonly bool retry_level = Store.Int(RetryKey) > 0;
    private readonly int characterIndex;

    /// <summary>Time is short in an escape: what it is about is said before the clock runs.</summary>
    private readonly Window taskWindow;
    private EscapeRun? currentRun;
    private Window? resultWindow;

    private farar_zur(LevelSceneContext stage)
    {
        this.stage = stage;
        boardFitter = Manager.Get<OrientationGameCameraHandle>()!;
        normalTopPanel = boardFitter.topPanel!;
        if (retry_level)
        {
            // At once: whoever closes the game before the escape begins finds their next level tomorrow, not this.
            Store.Set(RetryKey, 0);
            Store.TrySave();
        }
        else
        {
            Store.Set(CharacterKey, World.Current.CosmeticRandom.Range(0, 2));
        }
        characterIndex = Math.Clamp(Store.Int(CharacterKey), 0, 1);
        taskWindow = EscapeWindows.TaskWindow(characterIndex, StartEscape, CloseTaskWindow);
        taskWindow.Active = false;
        stage.AddScreen(taskWindow, CloseTaskWindow);
    }

    public bool IsOver => currentRun is { IsDecided: true };

    private static Store Store => World.Current.Store;
    private static int DayOfYear => World.Current.Clock.LocalNow.DayOfYear;
    private LevelManager Manager => stage.Manager;

    public static void Build(LevelSceneContext stage)
    {
        var escape = stage.Root.Add(new SceneObject("farar_zur")).Add(new farar_zur(stage));
        stage.Manager.farar_zur_script = escape;
        var hero = new Image("hero", EscapeHero.SpriteName(escape.characterIndex, "scared")) { Size = (88, 110), Offset = (0, -12) };
        stage.AddIcon(MapIconSlot.Escape, new MapIcon("btn_escape", hero, "فرار", escape.OpenTaskWindow), static () =>
            EscapeRules.IsOffered(Player.HighestLevel, Store.Int(WinsSinceEscapeKey), Store.Int(LastEscapeDayKey), DayOfYear));
    }

    private void OpenTaskWindow()
    {
        if (stage.IsMapFree) taskWindow.Active = true;
    }

    private void CloseTaskWindow() => taskWindow.Close();

    private void StartEscape() => SceneTransition.RunWhenCovered(() =>
    {
        taskWindow.Active = false;
        load_step_farar();
    });

    public void load_step_farar()
    {
        if (stage.IsMapFree) BeginLevel(EscapeRules.PickRandomLevel(World.Current.GameRandom, Store.Int(EscapeLevelKey)));
    }

    public void afzayesh_ghalb() => currentRun?.AddHeart();

    public void Restart() => Retry_scene();

    private static void Retry_scene() => SceneTransition.RunWhenCovered(static () =>
    {
        Store.Set(RetryKey, 3);
        World.Current.Scenes.Load(World.Current.Scenes.ActiveName);
    });

    public void Reload_scene()
    {
        resultWindow?.Close();
        stage.GoHome();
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
        if (Manager.GameStatus != GameState.Map || !EscapeRules.IsEscapeLevel(Store.Int(EscapeLevelKey))) yield break;
        Log.Info("restart_fararZur");
        BeginLevel(Store.Int(EscapeLevelKey));
    }

    private void BeginLevel(int level)
    {
        var view = new EscapeView(characterIndex);
        currentRun = view.Add(new EscapeRun(Manager, view, EscapeRules.TimesOf(level)));
        currentRun.RewardEarned.Add(PayReward);
        currentRun.Ended.Add(ShowResult);
        normalTopPanel.Active = false;
        normalTopPanel.Parent!.Add(view);
        boardFitter.SetPanels(view, boardFitter.bottomPanel);

        // What was chosen for another level, in a window that was closed again, stays with the player.
        foreach (var booster in Boosters.BeforePlay) Manager.SetPreLevelBooster(booster.Kind, 0);

        // One save for all, so that the escape's number never reaches the disk as the chosen level.
        using var _ = Store.Batch();
        var chosen = Store.Int(LevelManager.OpenLevelKey, 1);
        Store.Set(WinsSinceEscapeKey, 0);
        Store.Set(LastEscapeDayKey, DayOfYear);
        Store.Set(EscapeLevelKey, level);
        Store.Set(LevelManager.OpenLevelKey, level);
        Manager.chalesh_fararZur_Active = true;
        Manager.GameStatus = GameState.PrepareGame;
        Store.Set(LevelManager.OpenLevelKey, chosen);
        Store.TrySave();

        // Its clock can't be bought off.
        Manager.InGameBoosts.OfType<BoostIcon>().FirstOrDefault(static icon => icon.type == BoostType.ExtraTime)?.Object.Active = false;
    }

    /// <summary>Before the last jumps, so that who leaves during them has won all the same.</summary>
    private static void PayReward()
    {
        using var _ = Store.Batch();
        Store.Set(EscapeLevelKey, -1);
        Wallet.Coins.Add(EscapeRules.RewardCoins);
        Store.TrySave();
    }

    private void ShowResult(bool escaped)
    {
        if (!escaped) Manager.cashChallenge.Fail();
        // The server knows no other reasons.
        if (escaped) Manager.AttemptRecorder?.Finish("win", "targets_complete", 0);
        else Manager.AttemptRecorder?.Finish("loss", "game_over", 0);
        Manager.chalesh_fararZur_Active = false;
        Manager.GameStatus = GameState.BlockedGame;
        resultWindow = escaped
            ? EscapeWindows.WonWindow(characterIndex, Reload_scene)
            : EscapeWindows.LostWindow(characterIndex, currentRun!.CollectedHearts, Retry_scene, Reload_scene);
        stage.AddScreen(resultWindow, Reload_scene);
        Audio.Play(escaped ? "complete_2" : "gameOver_1");
    }

    private void EndEscape()
    {
        if (currentRun == null) return;
        currentRun.Object.Destroy();
        resultWindow?.Destroy();
        currentRun = null;
        resultWindow = null;
        Manager.chalesh_fararZur_Active = false;
        normalTopPanel.Active = true;
        boardFitter.SetPanels(normalTopPanel, boardFitter.bottomPanel);
    }
}
