namespace Tarnvik.Game.Tests.SimulatedDays;

/// <param name="LevelsWonAtStart">The number of levels that count as won from the beginning, so that even a short test reaches all features.</param>
/// <param name="InterruptionRate">The base probability, from 0 to 1, of interruptions such as a simulated crash or a double click.</param>
internal sealed record SimulatedPlayerHabits(int Seed, int DaysToPlay, int MinutesPerDay = 60, int LevelsWonAtStart = 0, float InterruptionRate = 0.08f)
{
    /// <summary>True if the player plays the three puzzles on the map. They give more coins than any other activity.</summary>
    public bool PlaysPuzzleMinigames { get; init; } = true;

    /// <summary>The fraction of moves, from 0 to 1, that the player chooses at random instead of looking for a good one.</summary>
    public float MistakeRate { get; init; } = Forge.SimulatedPlayer.TypicalMistakeRate;

    /// <summary>True if the player prefers to close windows with the cross in the corner, not with the main button or Escape.</summary>
    public bool UsesCloseButton { get; init; }
}

/// <summary>
/// Simulates a player who plays levels and minigames every day. After each activity, the saved game must match the rewards and prices in the
/// <see cref="Ledger"/>.
/// </summary>
internal sealed partial class SimulatedDailyPlayer : IDisposable
{
    private const int MaxErrors = 40;
    private static readonly DateTime GameInstalledAt = new(2026, 3, 21, 18, 0, 0);

    private readonly TemporaryFolder folder = new();
    private readonly SimulatedPlayerHabits habits;
    private readonly Action<string> writeLine;
    private readonly RandomStream random;
    private SimulatedGameSession game;

    /// <summary>The number of entries in the ledger when the game crashed. The restarted game must still contain the changes of all these entries.</summary>
    private int ledgerEntryCountAtCrash;

    /// <summary>
    /// True if the player has tapped the main page. Windows that open later count as opened by the player, not by the game. Reset before each activity, such as
    /// playing a level.
    /// </summary>
    private bool hasTappedMainPage;

    public SimulatedDailyPlayer(SimulatedPlayerHabits habits, Action<string> writeLine)
    {
        this.writeLine = writeLine;
        this.habits = habits;
        random = new RandomStream((ulong)habits.Seed);
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{habits.Seed:x32}");
        game = new SimulatedGameSession(folder.Path, GameInstalledAt, habits.Seed, habits.Seed, habits.LevelsWonAtStart);
        AddLedgerEntry(new("first coins", (PlayerInventory.CoinsItem, game.World.RunAsCurrentWorld(static () => Prices.Current.FirstGems)),
            (PlayerInventory.StarsItem, 3 * habits.LevelsWonAtStart)));
    }

    public InventoryLedger Ledger { get; } = new();
    public PlayerEventCounter EventCounts { get; } = new();

    private int ExpectedCoins => Ledger[PlayerInventory.CoinsItem];
    private int LevelsWon => game.World.RunAsCurrentWorld(static () => Tarnvik.Progression.Main_marhaleHA.WonLevelCount);

    public void PlayAllDays()
    {
        for (var day = 0; day < habits.DaysToPlay && EventCounts["faults"] < MaxErrors; day++)
        {
            if (day > 0) RunAndRestartAfterError(() => Restart(GameInstalledAt.AddDays(day).AddMinutes(random.NextInRange(-8 * 60, 5 * 60 + 40))));
            var dayEnd = game.Now.AddMinutes(habits.MinutesPerDay);
            foreach (var activity in PlanActivities().TakeWhile(_ => game.Now < dayEnd && EventCounts["faults"] < MaxErrors))
                RunAndRestartAfterError(() => RunActivityAndCheckInventory(activity));
            writeLine($"day {day + 1}: level {LevelsWon}, {ExpectedCoins} coins; {EventCounts}; coins so far: {Ledger.CoinTotalsByReasonText}");
        }
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>If the action fails, logs the error and restarts the game, so that a single error doesn't end a test of a whole month.</summary>
    private void RunAndRestartAfterError(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            writeLine($"FAULT at {game.Now:s}, level {LevelsWon}, after {string.Join(", ", game.RecentActions)}\n{game.ScreenDescription}\n{error}");
            EventCounts.Count("faults");
            StartGame(game.Now.AddSeconds(10));
            Ledger.AddCorrectionEntries(game.World);
        }
    }

    private void RunActivityAndCheckInventory(Action activity)
    {
        if (random.NextBool(habits.InterruptionRate))
            game.SimulateCrashAfterSaves(random.NextInRange(1, 12), () => ledgerEntryCountAtCrash = Ledger.Entries.Count);
        hasTappedMainPage = false;
        activity();
        CollectRewardsAndCloseWindows();
        if (!game.HasGameCrashed) Ledger.AssertTotalsMatchGame(game.World);
        if (game.HasGameCrashed || random.NextBool(habits.InterruptionRate / 4)) Restart(game.Now.AddSeconds(random.NextInRange(3, 30)));
    }

    private IEnumerable<Action> PlanActivities()
    {
        // Without a heart, the player can't open the map from the main page. So plan the map activities after the levels, when the player is usually on the map
        // already.
        for (var round = 0; ; round++)
        {
            Action[] mainPageActivities = round % 3 == 0
                ? [PickDailyCard, OpenMainPageChests, BuySmallestPack, StartTenStepChallenge, JoinGroupAndShareHearts, OpenContestWindows]
                : [OpenMainPageChests];
            foreach (var activity in mainPageActivities) yield return activity;
            for (var levelCount = random.NextInRange(2, 5); levelCount > 0; levelCount--) yield return PlayNextLevel;
            Action[] mapActivities = round % 3 == 0
                ? [CollectFestivalGifts, PlayAnimalEscapeLevel, PlayDuckRescue, PlayPinPuzzles,
                    .. habits.PlaysPuzzleMinigames ? [PlayThreePuzzles] : (Action[])[]]
                : [];
            foreach (var activity in mapActivities) yield return activity;
            if (round == 1 && LevelsWon >= 12 && random.NextBool(0.5f)) yield return PlayFootballMatches;
        }
    }

    private void Restart(DateTime startTime)
    {
        game.Quit();
        var hasCrashed = game.HasGameCrashed;
        StartGame(startTime);
        if (hasCrashed) Ledger.RemoveUnsavedEntries(game.World, ledgerEntryCountAtCrash);
        else Ledger.AssertTotalsMatchGame(game.World);
        EventCounts.Count(hasCrashed ? "kills" : "quits");
    }

    private void StartGame(DateTime startTime)
    {
        game.Dispose();
        game = new SimulatedGameSession(folder.Path, startTime, random.NextInRange(1, int.MaxValue), habits.Seed);
    }

    private void AddLedgerEntry(InventoryLedgerEntry entry) => Ledger.AddEntry(entry with { RecordedAt = game.Now });

    /// <summary>Counts an event for the test's summary. Events after a simulated crash don't count, because the game no longer saves their results.</summary>
    private void CountEvent(string eventName, int count = 1) => EventCounts.Count(eventName, game.HasGameCrashed ? 0 : count);

    private (string, int) CheckShownCoinReward(string windowName, int coins)
    {
        Assert.True(game.ContainsText(windowName, $"{coins}") || game.ContainsText(windowName, NumberAndTimeFormat.FormatThousands(coins)),
            $"{windowName} doesn't show {coins} coins");
        return (PlayerInventory.CoinsItem, coins);
    }

    // ---- navigation

    private void GoToMainPage()
    {
        for (var attempts = 0; ; attempts++)
        {
            Assert.True(attempts < 12, "can't get back to the main page");
            Assert.True(game.WaitUntil(() => game.SceneName is "main" or "game" or "football", 30), "the game doesn't start");
            if (game.SceneName == "main" && attempts > 0) game.Wait(4);
            CollectRewardsAndCloseWindows();
            if (game.SceneName == "main" && game.CanTap(LevelStartButtonName)) return;
            if (game.SceneName != "main" || attempts > 0) PressEscape();
            game.Wait(0.5f);
        }
    }

    /// <summary>Goes to the main page and taps an object there. Closes any window that opens in between. Returns false if the object isn't visible.</summary>
    private bool TapOnMainPage(string objectName)
    {
        for (var attempts = 0; attempts < 5; attempts++)
        {
            GoToMainPage();
            if (!game.IsVisible(objectName)) return false;
            var hasClickedButton = false;
            hasTappedMainPage = true;
            Action<Button> onClicked = _ => hasClickedButton = true;
            game.World.RunAsCurrentWorld(() => Button.AnyClicked.Add(onClicked));
            var hasTapped = game.TryTap(objectName, 1);
            if (hasTapped) SometimesDoubleClick();
            game.World.RunAsCurrentWorld(() => Button.AnyClicked.Remove(onClicked));
            if (hasClickedButton || hasTapped && game.FrontWindow == null) return true;
            if (game.FrontWindow == null) PressEscape();
        }
        throw new InvalidOperationException($"{objectName} can't be reached");
    }

    /// <summary>
    /// Presses Escape, but not while the introduction of the ten-step challenge is open. <see cref="CollectRewardsAndCloseWindows"/> closes the introduction
    /// and records the tickets that the player gets there.
    /// </summary>
    private void PressEscape()
    {
        if (!game.IsVisible("btn_introduced")) game.PressEscape();
    }
}

internal sealed class PlayerEventCounter
{
    private readonly SortedDictionary<string, int> counts = [];

    public int this[string eventName] => counts.GetValueOrDefault(eventName);

    public void Count(string eventName, int times = 1) => counts[eventName] = this[eventName] + times;

    public override string ToString() => string.Join(", ", counts.Select(static pair => $"{pair.Value} {pair.Key}"));
}
