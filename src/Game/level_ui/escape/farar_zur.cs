using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// The escape from the rising syrup, offered on the map. It borrows the level's controller and its board, and leaves
/// progress, hearts and the chosen level as it found them.
/// </summary>
public sealed class farar_zur : Component, IEscape
{
    /// <summary>New wins since the last escape, which the level's controller counts, and the day of the year on which it began.</summary>
    private const string WinsKey = LevelManager.WinsSinceEscapeKey, DayKey = "show_iconFararZur_date";

    private const string LevelKey = "level_zurFarar_random", CharacterKey = "chEntekhabShode_fararZur";

    /// <summary>Above 0: the next level scene plays the last escape again.</summary>
    private const string RetryKey = "retry_fararZur";

    private readonly LevelStage stage;
    private readonly OrientationGameCameraHandle fit;
    private readonly Element usualPanel;
    private readonly bool retry_level = Store.Int(RetryKey) > 0;
    private readonly int character;

    /// <summary>Time is short in an escape: what it is about is said before the clock runs.</summary>
    private readonly Window task;
    private EscapeRun? run;
    private Window? result;

    private farar_zur(LevelStage stage)
    {
        this.stage = stage;
        fit = Manager.Get<OrientationGameCameraHandle>()!;
        usualPanel = fit.topPanel!;
        if (retry_level)
        {
            // At once: whoever closes the game before the escape begins finds their next level tomorrow, not this.
            Store.Set(RetryKey, 0);
            Store.TrySave();
        }
        else
        {
            Store.Set(CharacterKey, World.Current.Decoration.Range(0, 2));
        }
        character = Math.Clamp(Store.Int(CharacterKey), 0, 1);
        task = EscapePanels.Task(character, Accept, CloseTask);
        task.Active = false;
        stage.AddScreen(task, CloseTask);
    }

    public bool IsDecided => run is { IsDecided: true };

    private static Store Store => World.Current.Store;
    private static int Today => World.Current.Clock.LocalNow.DayOfYear;
    private LevelManager Manager => stage.Manager;

    public static void Build(LevelStage stage)
    {
        var escape = stage.Root.Add(new SceneObject("farar_zur")).Add(new farar_zur(stage));
        stage.Manager.farar_zur_script = escape;
        var hero = new Image("hero", EscapeHero.Picture(escape.character, "scared")) { Size = (88, 110), Offset = (0, -12) };
        stage.AddIcon(MapPlace.Escape, new MapIcon("btn_escape", hero, "فرار", escape.ShowTask), static () =>
            EscapeRules.IsOffered(Player.HighestLevel, Store.Int(WinsKey), Store.Int(DayKey), Today));
    }

    private void ShowTask()
    {
        if (stage.IsMapFree) task.Active = true;
    }

    private void CloseTask() => task.Close();

    private void Accept() => Curtain.Behind(() =>
    {
        task.Active = false;
        load_step_farar();
    });

    public void load_step_farar()
    {
        if (stage.IsMapFree) Begin(EscapeRules.DrawLevel(World.Current.Rules, Store.Int(LevelKey)));
    }

    public void afzayesh_ghalb() => run?.AddHeart();

    public void Restart() => Retry_scene();

    private static void Retry_scene() => Curtain.Behind(static () =>
    {
        Store.Set(RetryKey, 3);
        World.Current.Scenes.Load(World.Current.Scenes.ActiveName);
    });

    public void Reload_scene()
    {
        result?.Close();
        stage.GoHome();
    }

    protected override void OnEnabled() => LevelManager.OnMapState += Leave;
    protected override void OnDisabled() => LevelManager.OnMapState -= Leave;

    protected override void OnStart()
    {
        if (retry_level) Run(Replay());
    }

    private IEnumerator Replay()
    {
        while (!Manager.HasStarted) yield return null;
        if (Manager.GameStatus != GameState.Map || !EscapeRules.IsEscape(Store.Int(LevelKey))) yield break;
        Log.Info("restart_fararZur");
        Begin(Store.Int(LevelKey));
    }

    private void Begin(int level)
    {
        var view = new EscapeView(character);
        run = view.Add(new EscapeRun(Manager, view, EscapeRules.TimesOf(level)));
        run.Earned.Add(Pay);
        run.Ended.Add(ShowResult);
        usualPanel.Active = false;
        usualPanel.Parent!.Add(view);
        fit.StayBetween(view, fit.bottomPanel);

        // What was chosen for another level, in a window that was closed again, stays with the player.
        foreach (var booster in Boosters.BeforePlay) Manager.TakeAlong(booster.Kind, 0);

        // One save for all, so that the escape's number never reaches the disk as the chosen level.
        using var _ = Store.Batch();
        var chosen = Store.Int(LevelManager.LevelKey, 1);
        Store.Set(WinsKey, 0);
        Store.Set(DayKey, Today);
        Store.Set(LevelKey, level);
        Store.Set(LevelManager.LevelKey, level);
        Manager.chalesh_fararZur_Active = true;
        Manager.GameStatus = GameState.PrepareGame;
        Store.Set(LevelManager.LevelKey, chosen);
        Store.TrySave();

        // Its clock can't be bought off.
        Manager.InGameBoosts.OfType<BoostIcon>().FirstOrDefault(static icon => icon.type == BoostType.ExtraTime)?.Object.Active = false;
    }

    /// <summary>Before the last jumps, so that who leaves during them has won all the same.</summary>
    private static void Pay()
    {
        using var _ = Store.Batch();
        Store.Set(LevelKey, -1);
        Wallet.Coins.Add(EscapeRules.Coins);
        Store.TrySave();
    }

    private void ShowResult(bool escaped)
    {
        if (!escaped) Manager.cashChallenge.Fail();
        // The server knows no other reasons.
        if (escaped) Manager.Attempts?.Finish("win", "targets_complete", 0);
        else Manager.Attempts?.Finish("loss", "game_over", 0);
        Manager.chalesh_fararZur_Active = false;
        Manager.GameStatus = GameState.BlockedGame;
        result = escaped
            ? EscapePanels.Escaped(character, Reload_scene)
            : EscapePanels.Lost(character, run!.Hearts, Retry_scene, Reload_scene);
        stage.AddScreen(result, Reload_scene);
        Audio.Play(escaped ? "complete_2" : "gameOver_1");
    }

    private void Leave()
    {
        if (run == null) return;
        run.Object.Destroy();
        result?.Destroy();
        run = null;
        result = null;
        Manager.chalesh_fararZur_Active = false;
        usualPanel.Active = true;
        fit.StayBetween(usualPanel, fit.bottomPanel);
    }
}
