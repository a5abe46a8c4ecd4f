/*
 * Runs one seeded game under random input and stops at the first fault. Each round of RunSteps
 * takes an action from RandomInput and hands it to FinishStep, which lets the game run and checks
 * it; now and then ReturnToMainPage proves that the game can still get home and settle. Log
 * errors, broken checks and exceptions all end up in the field fault, which is set only with ??=
 * so that the earliest cause stays.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Lets the hands loose on one player's game, and says after each step what must hold whatever they did.</summary>
internal sealed class RandomPlaythrough : IDisposable
{
    private const int MaxRecentActions = 40, StepsBetweenReturns = 250, MaxReturnTries = 60;

    /// <summary>The ways out where Escape only asks.</summary>
    private static readonly string[] exitButtons = ["ways/btn_leave", "pause_plane/safheAsli_pause", "Secondary"];

    /// <summary>The road's lines about a failed request, and the automatic player's when its game has gone.</summary>
    private static readonly string[] expectedErrors = ["[API ERROR]", ", Retryable=", nameof(ScriptException)];

    private static readonly string[] balanceKeys =
    [
        Common.Wallet.Coins.Key, Common.Wallet.Gems.Key, "heartPlayerMarhaleii", "Lifes", "ticket_offline",
        .. Boosters.All.Select(static one => one.Kind.ToString()),
    ];

    private readonly Queue<string> recentActions = [];
    private readonly RandomGameSetup setup;
    private readonly RandomStream random;
    private readonly TestDevice device;
    private readonly ServerFaultInjector serverFaults;
    private readonly RandomInput input;
    private string? fault;

    public RandomPlaythrough(int seed)
    {
        setup = RandomGameSetup.FromSeed(seed);
        // The complement keeps this stream apart from the setup's. RandomInput shares it, so draws
        // made here shift its choices too.
        random = new RandomStream(~(ulong)seed);
        device = new TestDevice(setup, OnLogLine);
        serverFaults = new ServerFaultInjector(device.Server, seed);
        input = new RandomInput(device, random, serverFaults);
    }

    /// <summary>The names of the scenes and windows that were shown.</summary>
    public HashSet<string> SeenWindowsAndScenes { get; } = [];

    public int StepCount { get; private set; }

    private World World => device.World;

    /// <summary>Only support can open a closed account.</summary>
    private bool IsLockedOut => World.Store.Int("ghoflKarbar") != 0;

    /// <returns>The first fault with the steps that led to it; null when there was none.</returns>
    public string? RunSteps(int steps)
    {
        try
        {
            while (StepCount < steps && fault == null)
            {
                FinishStep(input.DoRandomAction(), random.Pick([0, 0, 0.02f, 0.05f, 0.1f, 0.1f, 0.2f, 0.3f, 0.5f, random.Chance(0.3f) ? 4 : 1]));
                // A counter that lags is followed up soon: the next change of scene would put it right.
                var isDue = ++StepCount % StepsBetweenReturns == 0 || random.Chance(0.03f) && !World.Do(AreCountersRight);
                if (isDue && fault == null) ReturnToMainPage();
                if (IsLockedOut && random.Chance(0.1f)) UnlockAccount();
            }
        }
        catch (Exception error)
        {
            // An exception ends the run, such as the one a double click throws after a purchase,
            // but an error logged before it stays the reported one.
            fault ??= error.ToString();
        }
        return fault == null ? null : $"Seed {setup.Seed}, step {StepCount}: {fault}\n  after {string.Join(", ", recentActions)}\n  in {World.Do(DescribeLocation)}";
    }

    public void Dispose() => device.Dispose();

    private void FinishStep(string deed, float rest)
    {
        // Recorded before the game runs, so a fault during this step finds its action in the
        // report.
        recentActions.Enqueue(deed);
        if (recentActions.Count > MaxRecentActions) recentActions.Dequeue();
        World.Run(rest);
        // While ReturnToMainPage runs at a multiple of 250, StepCount stands still on a multiple
        // of both 10 and 25, so each of its actions draws a frame.
        if (StepCount % (setup.HasImages ? 25 : 10) == 0) device.DrawFrame();
        World.Do(CheckInvariants);
    }

    private void OnLogLine(LogLine line)
    {
        if (line.Level == LogLevel.Error && !expectedErrors.Any(line.Text.Contains)) fault ??= line.Text;
    }

    private void CheckInvariants()
    {
        var windows = VisibleScene.FindActiveObjects().OfType<Window>().ToArray();
        SeenWindowsAndScenes.Add(World.Scenes.ActiveName);
        SeenWindowsAndScenes.UnionWith(windows.Select(static window => window.Name));
        // One that is closing may meet its successor.
        foreach (var (name, count) in windows.Where(static window => window.Interactable).CountBy(static window => window.Name))
        {
            if (count > 1) fault ??= $"{name} is open twice";
        }
        foreach (var key in balanceKeys)
        {
            if (World.Store.Int(key) < 0) fault ??= $"{key} is below zero";
        }
        if (VisibleScene.Page is { IsHomeUncovered: true } && World.Clock.TimeScale != 1) fault ??= "time doesn't run on the free page";
    }

    private void ReturnToMainPage()
    {
        World.Input.PostReleaseAll();
        FinishStep("(homewards)", 0.1f);
        // The board has to finish before the counters are compared. A failed wait doesn't skip the
        // next, but the loop below needs a null fault to start.
        if (!World.RunUntil(IsBoardAtRest, 90)) fault ??= "the board doesn't come to rest";
        if (!World.RunUntil(ArePiecesInPlace, 10)) fault ??= "a piece is beside its cell";
        // On the page a reward waits behind the windows, and is not counted until then.
        if (!World.RunUntil(static () => VisibleScene.Page != null || AreCountersRight(), 30)) fault ??= "a counter is wrong";
        // Exit buttons come first, then Escape. Once tries is above 10, each action rests 4
        // instead of 1, and at 12, 15, 18 and so on a random control replaces Escape, for places
        // that Escape doesn't leave.
        for (var tries = 0; tries < MaxReturnTries && fault == null; tries++)
        {
            if (IsLockedOut) UnlockAccount();
            if (World.Platform.WantsQuit) FinishStep(input.Restart(), 0);
            if (World.Do(static () => VisibleScene.Page is { IsHomeUncovered: true }))
            {
                // Whatever has waited for the free page comes now.
                World.RunUntil(static () => VisibleScene.Page is not { IsHomeUncovered: true } || FindPageActivity() == null, 40);
                // Something may have covered the page during the wait; then the loop goes on to
                // clear it, at the cost of one try.
                if (!World.Do(static () => VisibleScene.Page is { IsHomeUncovered: true })) continue;
                if (World.Do(FindPageActivity) is { } unrest) fault ??= $"the page doesn't come to rest: {unrest}";
                return;
            }
            else FinishStep(input.TapOneOf(exitButtons) ?? (tries > 10 && tries % 3 == 0 ? input.TapRandomControl() : input.PressEscape()), tries > 10 ? 4 : 1);
        }
        fault ??= "nothing leads back to the free page";
    }

    /// <summary>
    /// Besides a quiet board, no level at all, an open front window or the map count as rest, so
    /// the wait doesn't hang on a board that nobody can play.
    /// </summary>
    private static bool IsBoardAtRest() => LevelManager.THIS.Live() is not { PlayState.FrontWindow: FrontWindow.None } level
        || level.GameStatus == GameState.Map
        || level.PlayState.CanMovePieces && !level.HasPendingBoardWork67();

    /// <summary>
    /// The cell's piece must point back to the cell and lie within 0.2 of it: an offset of 0.1
    /// passes, 0.25 fails. Empty cells pass, and so does everything while the level's clock stands
    /// still.
    /// </summary>
    private static bool ArePiecesInPlace() => LevelManager.THIS.Live() is not { PlayState.IsClockRunning: true, field: { } board }
        || board.squaresArray.All(static cell => cell.Item is not { } piece
            || piece.square == cell && Vector2.Distance(piece.Object.WorldPosition, cell.Object.WorldPosition) < 0.2f);

    /// <summary>
    /// Compares the shown text with the current amounts. Pills with another icon, hearts without a
    /// label and a scene without pills count as right.
    /// </summary>
    private static bool AreCountersRight() => VisibleScene.FindActiveObjects().OfType<CounterPill>().All(static pill => pill.Icon.Sprite?.Name switch
    {
        "coin" => pill.Text == NumberFormat.Grouped(Common.Wallet.Coins.Amount),
        "gem" => pill.Text == NumberFormat.Grouped(Common.Wallet.Gems.Amount),
        "heart_life" => pill.Icon.Find("txt_heart") is not Label count || count.Text == $"{Hearts.Count}",
        _ => true,
    });

    /// <summary>
    /// Returns the first reason why the page is still busy, or null at rest. The missing page comes
    /// first and yields a text, so it is never taken for a calm one.
    /// </summary>
    private static string? FindPageActivity() => VisibleScene.Page switch
    {
        null => "it is gone",
        { Results.IsRunning: true } => "something is still being told",
        { Rewards.IsAnimating: true } => "a reward still flies",
        { Windows.HasQueued: true } => "a window waits",
        { SceneLoader.Panel_relodScene.Active: true } => "the curtain is down",
        { CurrencyBar.Alpha: < 1 } => "the counters are faded",
        _ when !AreCountersRight() => "a counter is wrong",
        _ when World.Current.Scenes.AllComponents<press_mainPage_navarPaiin>()[0].ChosenTab?.Name != "main" => "another tab is lit",
        _ => null,
    };

    private void UnlockAccount()
    {
        // Both actions below go through FinishStep, so they are listed in the report and checked
        // like the others.
        device.WaitForServer();
        FinishStep(serverFaults.UnlockAccount(), 0);
        FinishStep(input.Restart(), 10);
    }

    private string DescribeLocation() => string.Join(' ',
        [World.Scenes.ActiveName, $"{LevelManager.THIS.Live()?.PlayState}", .. VisibleScene.FindActiveObjects().OfType<Window>().Select(static window => window.Name)]);
}
