namespace Tarnvik.Game.Tests.Month;

/// <param name="MinutesPerDay">Of play on each day.</param>
/// <param name="LevelsWonAtStart">Levels that count as won at the installation, for a short run that is to meet everything.</param>
/// <param name="InterruptionRate">The share of errands in or after which the game ends.</param>
internal sealed record PlayerHabits(int Seed, int Days, int MinutesPerDay = 60, int LevelsWonAtStart = 0, float InterruptionRate = 0.08f)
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
internal sealed partial class DailyPlayer : IDisposable
{
    private const int MaxFaults = 40;
    private static readonly DateTime InstalledAt = new(2026, 3, 21, 18, 0, 0);

    private readonly TemporaryFolder folder = new();
    private readonly PlayerHabits habits;
    private readonly Action<string> writeLine;
    private readonly RandomStream random;
    private GameSession game;

    /// <summary>So many entries were written when the game was killed.</summary>
    private int entriesBeforeKill;

    /// <summary>In this errand the player has touched something of the garden: the windows that follow may be its answer.</summary>
    private bool hasTouchedMainPage;

    public DailyPlayer(PlayerHabits habits, Action<string> tell)
    {
        this.writeLine = tell;
        this.habits = habits;
        random = new RandomStream((ulong)habits.Seed);
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{habits.Seed:x32}");
        game = new GameSession(folder.Path, InstalledAt, habits.Seed, habits.Seed, habits.LevelsWonAtStart);
        AddEntry(new("first coins", (Inventory.Coins, game.World.Do(static () => Prices.Current.FirstGems)), (Inventory.Stars, 3 * habits.LevelsWonAtStart)));
    }

    public Ledger Ledger { get; } = new();
    public EventCounter Events { get; } = new();

    private int Coins => Ledger[Inventory.Coins];
    private int LevelsWon => game.World.Do(static () => Tarnvik.Progression.Main_marhaleHA.LevelsWon);

    public void PlayAllDays()
    {
        for (var day = 0; day < habits.Days && Events["faults"] < MaxFaults; day++)
        {
            if (day > 0) RunAndRecover(() => Restart(InstalledAt.AddDays(day).AddMinutes(random.Range(-8 * 60, 5 * 60 + 40))));
            var end = game.Now.AddMinutes(habits.MinutesPerDay);
            foreach (var errand in PlanActivities().TakeWhile(_ => game.Now < end && Events["faults"] < MaxFaults)) RunAndRecover(() => RunActivity(errand));
            writeLine($"day {day + 1}: level {LevelsWon}, {Coins} coins; {Events}; coins so far: {Ledger.CoinsByCause}");
        }
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>A month is long: a fault is told, and the player goes on from a new start.</summary>
    private void RunAndRecover(Action deed)
    {
        try
        {
            deed();
        }
        catch (Exception error)
        {
            writeLine($"FAULT at {game.Now:s}, level {LevelsWon}, after {string.Join(", ", game.RecentActions)}\n{game.ScreenDescription}\n{error}");
            Events.Count("faults");
            StartGame(game.Now.AddSeconds(10));
            Ledger.AcceptGameState(game.World);
        }
    }

    private void RunActivity(Action errand)
    {
        if (random.Chance(habits.InterruptionRate)) game.KillAfterSaves(random.Range(1, 12), () => entriesBeforeKill = Ledger.Entries.Count);
        hasTouchedMainPage = false;
        errand();
        HandleWindows();
        if (!game.IsKilled) Ledger.AssertMatchesGame(game.World);
        if (game.IsKilled || random.Chance(habits.InterruptionRate / 4)) Restart(game.Now.AddSeconds(random.Range(3, 30)));
    }

    private IEnumerable<Action> PlanActivities()
    {
        for (var round = 0; ; round++)
        {
            Action[] onPage = round % 3 == 0 ? [PickDailyCard, OpenChests, BuyPack, StartTenSteps, VisitGroup, OpenContests] : [OpenChests];
            foreach (var errand in onPage) yield return errand;
            for (var levels = random.Range(2, 5); levels > 0; levels--) yield return PlayNextLevel;
            Action[] onMap = round % 3 == 0 ? [CollectFestivalGifts, PlayEscapeLevel, PlayRescue, PlayPins, .. habits.PlaysPuzzles ? [PlayPuzzles] : (Action[])[]] : [];
            foreach (var errand in onMap) yield return errand;
            if (round == 1 && LevelsWon >= 12 && random.Chance(0.5f)) yield return PlayFootball;
        }
    }

    private void Restart(DateTime at)
    {
        game.Quit();
        var wasKilled = game.IsKilled;
        StartGame(at);
        if (wasKilled) Ledger.RemoveLostEntries(game.World, entriesBeforeKill);
        else Ledger.AssertMatchesGame(game.World);
        Events.Count(wasKilled ? "kills" : "quits");
    }

    private void StartGame(DateTime at)
    {
        game.Dispose();
        game = new GameSession(folder.Path, at, random.Range(1, int.MaxValue), habits.Seed);
    }

    private void AddEntry(LedgerEntry entry) => Ledger.AddEntry(entry with { Time = game.Now });

    /// <summary>Not what a killed game still shows.</summary>
    private void CountEvent(string what, int times = 1) => Events.Count(what, game.IsKilled ? 0 : times);

    /// <summary>Coins that a window has to name.</summary>
    private (string, int) ExpectCoins(string window, int coins)
    {
        Assert.True(game.ContainsText(window, $"{coins}") || game.ContainsText(window, NumberFormat.Grouped(coins)), $"{window} doesn't tell of {coins} coins");
        return (Inventory.Coins, coins);
    }

    // ---- ways

    private void GoToMainPage()
    {
        for (var tries = 0; ; tries++)
        {
            Assert.True(tries < 12, "no way leads home");
            Assert.True(game.WaitUntil(() => game.SceneName is "main" or "game" or "football", 30), "the game doesn't start");
            if (game.SceneName == "main" && tries > 0) game.Wait(4);
            HandleWindows();
            if (game.SceneName == "main" && game.CanTap(StartButton)) return;
            if (game.SceneName != "main" || tries > 0) PressEscape();
            game.Wait(0.5f);
        }
    }

    /// <summary>Taps something of the garden, whatever comes in between. False when it isn't there.</summary>
    private bool TapOnMainPage(string name)
    {
        for (var tries = 0; tries < 5; tries++)
        {
            GoToMainPage();
            if (!game.IsVisible(name)) return false;
            var touched = false;
            hasTouchedMainPage = true;
            Action<Button> hear = _ => touched = true;
            game.World.Do(() => Button.AnyClicked.Add(hear));
            var tapped = game.TryTap(name, 1);
            if (tapped) MaybeDoubleClick();
            game.World.Do(() => Button.AnyClicked.Remove(hear));
            if (touched || tapped && game.FrontWindow == null) return true;
            if (game.FrontWindow == null) PressEscape();
        }
        throw new InvalidOperationException($"{name} can't be reached");
    }

    /// <summary>But not over the introduction of the ten steps, which brings something: it may have come a moment ago, and is to be read.</summary>
    private void PressEscape()
    {
        if (!game.IsVisible("btn_introduced")) game.PressEscape();
    }
}

/// <summary>Counts what happens to the player.</summary>
internal sealed class EventCounter
{
    private readonly SortedDictionary<string, int> counts = [];

    public int this[string what] => counts.GetValueOrDefault(what);

    public void Count(string what, int times = 1) => counts[what] = this[what] + times;

    public override string ToString() => string.Join(", ", counts.Select(static pair => $"{pair.Value} {pair.Key}"));
}
