namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>
/// Plays one player's game with random input. After each action, checks what must always be true, for example that no window is open twice.
/// </summary>
internal sealed class RandomPlaythrough : IDisposable
{
    private const int MaxRecentActions = 40, StepsBetweenMainPageReturns = 250, MaxMainPageReturnTries = 60;

    /// <summary>To leave a level, the stadium or a minigame, the test presses Escape and then one of these buttons.</summary>
    private static readonly string[] exitButtonNames = ["ways/btn_leave", "pause_plane/safheAsli_pause", "Secondary"];

    /// <summary>
    /// Log messages that contain one of these texts don't count as errors.
    /// They only say that the server has failed, or that a level has ended while the automatic player was playing it.
    /// </summary>
    private static readonly string[] expectedErrorTexts = ["[API ERROR]", ", Retryable=", nameof(ScriptException)];

    private static readonly string[] nonNegativeStorageKeys =
    [
        Common.Wallet.Coins.Key, Common.Wallet.Gems.Key, "heartPlayerMarhaleii", "Lifes", "ticket_offline",
        .. Boosters.AllBoosters.Select(static booster => booster.Kind.ToString()),
    ];

    private readonly Queue<string> recentActions = [];
    private readonly RandomGameSetup setup;
    private readonly RandomStream random;
    private readonly SimulatedPlayerDevice device;
    private readonly RandomServerBehaviour serverBehaviour;
    private readonly RandomPlayerInput input;
    private string? firstError;

    public RandomPlaythrough(int seed)
    {
        setup = RandomGameSetup.FromSeed(seed);
        random = new RandomStream(~(ulong)seed);
        device = new SimulatedPlayerDevice(setup, OnLogLine);
        serverBehaviour = new RandomServerBehaviour(device.Server, seed);
        input = new RandomPlayerInput(device, random, serverBehaviour);
    }

    public HashSet<string> VisitedWindowsAndScenes { get; } = [];

    public int StepCount { get; private set; }

    private World World => device.World;

    /// <summary>True if the player's account is locked. Only customer support can unlock it.</summary>
    private bool IsAccountLocked => World.Storage.GetInt("ghoflKarbar") != 0;

    /// <returns>The first error and the actions that led to it. Null if there was no error.</returns>
    public string? RunStepsUntilError(int maxSteps)
    {
        try
        {
            while (StepCount < maxSteps && firstError == null)
            {
                RecordActionAndCheckGame(
                    input.DoRandomAction(), random.PickItem([0, 0, 0.02f, 0.05f, 0.1f, 0.1f, 0.2f, 0.3f, 0.5f, random.NextBool(0.3f) ? 4 : 1]));
                // Sometimes return early if a counter on the screen is wrong. ReturnToMainPage waits for animations that may correct the number, and reports an
                // error if it stays wrong.
                var shouldReturn = ++StepCount % StepsBetweenMainPageReturns == 0
                    || random.NextBool(0.03f) && !World.RunAsCurrentWorld(AreDisplayedCountersCorrect);
                if (shouldReturn && firstError == null) ReturnToMainPage();
                if (IsAccountLocked && random.NextBool(0.1f)) UnlockPlayerAccount();
            }
        }
        catch (Exception error)
        {
            firstError ??= error.ToString();
        }
        return firstError == null
            ? null
            : $"Seed {setup.Seed}, step {StepCount}: {firstError}\n  after {string.Join(", ", recentActions)}\n  in {World.RunAsCurrentWorld(DescribeVisibleScene)}";
    }

    public void Dispose() => device.Dispose();

    private void RecordActionAndCheckGame(string actionDescription, float secondsToRun)
    {
        recentActions.Enqueue(actionDescription);
        if (recentActions.Count > MaxRecentActions) recentActions.Dequeue();
        World.RunForSeconds(secondsToRun);
        if (StepCount % (setup.ShouldLoadImages ? 25 : 10) == 0) device.DrawFrame();
        World.RunAsCurrentWorld(CheckGameForErrors);
    }

    private void OnLogLine(LogLine line)
    {
        if (line.Level == LogLevel.Error && !expectedErrorTexts.Any(line.Text.Contains)) firstError ??= line.Text;
    }

    private void CheckGameForErrors()
    {
        var windows = VisibleSceneInspector.FindActiveObjects().OfType<Window>().ToArray();
        VisitedWindowsAndScenes.Add(World.Scenes.ActiveSceneName);
        VisitedWindowsAndScenes.UnionWith(windows.Select(static window => window.Name));
        // Ignore windows that are closing, because the same window may already be opening again.
        foreach (var (name, count) in windows.Where(static window => window.IsInteractable).CountBy(static window => window.Name))
        {
            if (count > 1) firstError ??= $"{name} is open twice";
        }
        foreach (var key in nonNegativeStorageKeys)
        {
            if (World.Storage.GetInt(key) < 0) firstError ??= $"{key} is below zero";
        }
        if (VisibleSceneInspector.CurrentPage is { IsHomeViewFullyVisible: true } && World.Clock.TimeScale != 1)
            firstError ??= "the time is stopped although the main page is free";
    }

    private void ReturnToMainPage()
    {
        World.Input.PostReleaseOfAllKeys();
        RecordActionAndCheckGame("(return to the main page)", 0.1f);
        if (!World.RunUntil(IsBoardAtRest, 90)) firstError ??= "the board doesn't come to rest";
        if (!World.RunUntil(ArePiecesInTheirCells, 10)) firstError ??= "a piece isn't in its cell";
        // Check the counters, except on the main page. Its counters show new rewards only after all windows are closed, so they are checked later.
        if (!World.RunUntil(static () => VisibleSceneInspector.CurrentPage != null || AreDisplayedCountersCorrect(), 30)) firstError ??= "a counter is wrong";
        for (var tries = 0; tries < MaxMainPageReturnTries && firstError == null; tries++)
        {
            if (IsAccountLocked) UnlockPlayerAccount();
            if (World.Platform.IsQuitRequested) RecordActionAndCheckGame(input.Restart(), 0);
            if (World.RunAsCurrentWorld(static () => VisibleSceneInspector.CurrentPage is { IsHomeViewFullyVisible: true }))
            {
                // Wait for everything that begins only when no window is open, such as the animation of a reward.
                World.RunUntil(static () => VisibleSceneInspector.CurrentPage is not { IsHomeViewFullyVisible: true } || DescribeWhyPageIsBusy() == null, 40);
                if (!World.RunAsCurrentWorld(static () => VisibleSceneInspector.CurrentPage is { IsHomeViewFullyVisible: true })) continue;
                if (World.RunAsCurrentWorld(DescribeWhyPageIsBusy) is { } activity) firstError ??= $"the page doesn't come to rest: {activity}";
                return;
            }
            else RecordActionAndCheckGame(
                input.TapFirstAvailableControl(exitButtonNames) ?? (tries > 10 && tries % 3 == 0 ? input.TapRandomControl() : input.PressEscape()),
                tries > 10 ? 4 : 1);
        }
        firstError ??= "can't get back to the main page";
    }

    private static bool IsBoardAtRest() => LevelManager.THIS.NullIfDestroyed() is not { AllowedPlayerActions.FrontWindow: FrontWindowKind.None } level
        || level.GameStatus == GameState.Map
        || level.AllowedPlayerActions.CanMovePieces && !level.HasPendingBoardWork67();

    private static bool ArePiecesInTheirCells() =>
        LevelManager.THIS.NullIfDestroyed() is not { AllowedPlayerActions.IsLevelTimerRunning: true, field: { } board }
        || board.squaresArray.All(static cell => cell.Item is not { } piece
            || piece.square == cell && Vector2.Distance(piece.Object.WorldPosition, cell.Object.WorldPosition) < 0.2f);

    private static bool AreDisplayedCountersCorrect() =>
        VisibleSceneInspector.FindActiveObjects().OfType<BalanceCounter>().All(static pill => pill.Icon.Sprite?.Name switch
    {
        "coin" => pill.NumberText == NumberAndTimeFormat.FormatThousands(Common.Wallet.Coins.Amount),
        "gem" => pill.NumberText == NumberAndTimeFormat.FormatThousands(Common.Wallet.Gems.Amount),
        "heart_life" => pill.Icon.Find("txt_heart") is not Label count || count.Text == $"{Hearts.Count}",
        _ => true,
    });

    private static string? DescribeWhyPageIsBusy() => VisibleSceneInspector.CurrentPage switch
    {
        null => "it was closed",
        { LevelResultPresenter.AreResultsPending: true } => "a level result is still being shown",
        { Rewards.IsAnimating: true } => "a reward is still flying",
        // Windows may wait until the player has closed a lesson.
        { Windows.HasQueuedWindows: true } when !VisibleSceneInspector.FindActiveObjects().Any(IsLesson) => "a window waits",
        { SceneLoader.Panel_relodScene.Active: true } => "a scene transition covers it",
        { CurrencyBar.Alpha: < 1 } => "the counters are transparent",
        _ when !AreDisplayedCountersCorrect() => "a counter is wrong",
        _ when World.Current.Scenes.GetAllComponents<press_mainPage_navarPaiin>()[0].ChosenTab?.Name != "main" => "another tab is selected",
        _ => null,
    };

    private static bool IsLesson(SceneObject sceneObject) => sceneObject.Name.StartsWith("Panel_Amoozesh_", StringComparison.Ordinal);

    private void UnlockPlayerAccount()
    {
        device.WaitForServerResponses();
        RecordActionAndCheckGame(serverBehaviour.SendUnlockAccountCommand(), 0);
        RecordActionAndCheckGame(input.Restart(), 10);
    }

    private string DescribeVisibleScene() => string.Join(' ',
        [World.Scenes.ActiveSceneName, $"{LevelManager.THIS.NullIfDestroyed()?.AllowedPlayerActions}",
            .. VisibleSceneInspector.FindActiveObjects().OfType<Window>().Select(static window => window.Name)]);
}
