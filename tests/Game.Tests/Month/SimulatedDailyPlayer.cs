namespace Tarnvik.Game.Tests.Month;

/// <param name="MinutesPerDay">Of play on each day.</param>
/// <param name="LevelsWonAtStart">Levels that count as won at the installation, for a short run that is to meet everything.</param>
/// <param name="InterruptionRate">The share of errands in or after which the game ends.</param>
internal sealed record SimulatedPlayerHabits(int Seed, int DaysToPlay, int MinutesPerDay = 60, int LevelsWonAtStart = 0, float InterruptionRate = 0.08f)
{
    /// <summary>Plays the three puzzles on the map, which bring more than all else.</summary>
    public bool PlaysPuzzles { get; init; } = true;

    /// <summary>The share of moves that are made without a thought.</summary>
    public float MistakeRate { get; init; } = Forge.SimulatedPlayer.TypicalMistakeRate;

    /// <summary>Closes each window by its cross, where it has one.</summary>
    public bool UsesCloseButton { get; init; }
}

/// <summary>
/// A player who comes every day, takes what is offered and keeps a <see cref="Ledger"/>, which is audited after each errand and each start.
/// An errand begins wherever the last one has ended.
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

    /// <summary>So many entries were written when the game was killed.</summary>
    private int ledgerEntriesBeforeKill;

    /// <summary>In this errand the player has touched something of the garden: the windows that follow may be its answer.</summary>
    private bool hasTappedMainPage;

    public SimulatedDailyPlayer(SimulatedPlayerHabits habits, Action<string> writeLine)
    {
        this.writeLine = writeLine;
        this.habits = habits;
        random = new RandomStream((ulong)habits.Seed);
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{habits.Seed:x32}");
        game = new SimulatedGameSession(folder.Path, GameInstalledAt, habits.Seed, habits.Seed, habits.LevelsWonAtStart);
        AddLedgerEntry(new("first coins", (PlayerInventory.CoinsItem, game.World.RunInWorld(static () => Prices.Current.FirstGems)), (PlayerInventory.StarsItem, 3 * habits.LevelsWonAtStart)));
    }

    public InventoryLedger Ledger { get; } = new();
    public PlayerEventCounter EventCounts { get; } = new();

    private int ExpectedCoins => Ledger[PlayerInventory.CoinsItem];
    private int LevelsWon => game.World.RunInWorld(static () => Tarnvik.Progression.Main_marhaleHA.WonLevelCount);

    public void PlayAllDays()
    {
        for (var day = 0; day < habits.DaysToPlay && EventCounts["faults"] < MaxErrors; day++)
        {
            if (day > 0) RunAndRestartAfterError(() => Restart(GameInstalledAt.AddDays(day).AddMinutes(random.NextInRange(-8 * 60, 5 * 60 + 40))));
            var dayEnd = game.Now.AddMinutes(habits.MinutesPerDay);
            foreach (var activity in PlanActivities().TakeWhile(_ => game.Now < dayEnd && EventCounts["faults"] < MaxErrors)) RunAndRestartAfterError(() => RunActivityAndCheckInventory(activity));
            writeLine($"day {day + 1}: level {LevelsWon}, {ExpectedCoins} coins; {EventCounts}; coins so far: {Ledger.CoinsByReason}");
        }
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>A month is long: a fault is told, and the player goes on from a new start.</summary>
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
            Ledger.AddCorrectionToMatchGame(game.World);
        }
    }

    private void RunActivityAndCheckInventory(Action activity)
    {
        if (random.NextBool(habits.InterruptionRate)) game.KillAfterSaves(random.NextInRange(1, 12), () => ledgerEntriesBeforeKill = Ledger.Entries.Count);
        hasTappedMainPage = false;
        activity();
        CollectRewardsAndCloseWindows();
        if (!game.IsKilled) Ledger.AssertMatchesGame(game.World);
        if (game.IsKilled || random.NextBool(habits.InterruptionRate / 4)) Restart(game.Now.AddSeconds(random.NextInRange(3, 30)));
    }

    private IEnumerable<Action> PlanActivities()
    {
        for (var round = 0; ; round++)
        {
            Action[] mainPageActivities = round % 3 == 0 ? [PickDailyCard, OpenMainPageChests, BuySmallestPack, StartTenSteps, JoinGroupAndShareHearts, OpenContests] : [OpenMainPageChests];
            foreach (var activity in mainPageActivities) yield return activity;
            for (var levelCount = random.NextInRange(2, 5); levelCount > 0; levelCount--) yield return PlayNextLevel;
            Action[] mapActivities = round % 3 == 0 ? [CollectFestivalGifts, PlayEscapeLevel, PlayDuckRescue, PlayPinPuzzles, .. habits.PlaysPuzzles ? [PlayThreePuzzles] : (Action[])[]] : [];
            foreach (var activity in mapActivities) yield return activity;
            if (round == 1 && LevelsWon >= 12 && random.NextBool(0.5f)) yield return PlayFootballMatches;
        }
    }

    private void Restart(DateTime startTime)
    {
        game.Quit();
        var wasKilled = game.IsKilled;
        StartGame(startTime);
        if (wasKilled) Ledger.RemoveEntriesLostInCrash(game.World, ledgerEntriesBeforeKill);
        else Ledger.AssertMatchesGame(game.World);
        EventCounts.Count(wasKilled ? "kills" : "quits");
    }

    private void StartGame(DateTime startTime)
    {
        game.Dispose();
        game = new SimulatedGameSession(folder.Path, startTime, random.NextInRange(1, int.MaxValue), habits.Seed);
    }

    private void AddLedgerEntry(InventoryLedgerEntry entry) => Ledger.AddEntry(entry with { RecordedAt = game.Now });

    /// <summary>Not what a killed game still shows.</summary>
    private void CountEvent(string eventName, int count = 1) => EventCounts.Count(eventName, game.IsKilled ? 0 : count);

    /// <summary>Coins that a window has to name.</summary>
    private (string, int) CheckShownCoinReward(string windowName, int coins)
    {
        Assert.True(game.ContainsText(windowName, $"{coins}") || game.ContainsText(windowName, NumberFormat.FormatThousands(coins)), $"{windowName} doesn't tell of {coins} coins");
        return (PlayerInventory.CoinsItem, coins);
    }

    // ---- ways

    private void GoToMainPage()
    {
        for (var attempts = 0; ; attempts++)
        {
            Assert.True(attempts < 12, "no way leads home");
            Assert.True(game.WaitUntil(() => game.SceneName is "main" or "game" or "football", 30), "the game doesn't start");
            if (game.SceneName == "main" && attempts > 0) game.Wait(4);
            CollectRewardsAndCloseWindows();
            if (game.SceneName == "main" && game.CanTap(StartButtonName)) return;
            if (game.SceneName != "main" || attempts > 0) PressEscape();
            game.Wait(0.5f);
        }
    }

    /// <summary>Taps something of the garden, whatever comes in between. False when it isn't there.</summary>
    private bool TapOnMainPage(string objectName)
    {
        for (var attempts = 0; attempts < 5; attempts++)
        {
            GoToMainPage();
            if (!game.IsVisible(objectName)) return false;
            var hasClickedButton = false;
            hasTappedMainPage = true;
            Action<Button> onClicked = _ => hasClickedButton = true;
            game.World.RunInWorld(() => Button.AnyClicked.Add(onClicked));
            var hasTapped = game.TryTap(objectName, 1);
            if (hasTapped) DoubleClickAtRandom();
            game.World.RunInWorld(() => Button.AnyClicked.Remove(onClicked));
            if (hasClickedButton || hasTapped && game.FrontWindow == null) return true;
            if (game.FrontWindow == null) PressEscape();
        }
        throw new InvalidOperationException($"{objectName} can't be reached");
    }

    /// <summary>But not over the introduction of the ten steps, which brings something: it may have come a moment ago, and is to be read.</summary>
    private void PressEscape()
    {
        if (!game.IsVisible("btn_introduced")) game.PressEscape();
    }
}

/// <summary>Counts what happens to the player.</summary>
internal sealed class PlayerEventCounter
{
    private readonly SortedDictionary<string, int> counts = [];

    public int this[string eventName] => counts.GetValueOrDefault(eventName);

    public void Count(string eventName, int times = 1) => counts[eventName] = this[eventName] + times;

    public override string ToString() => string.Join(", ", counts.Select(static pair => $"{pair.Value} {pair.Key}"));
}
