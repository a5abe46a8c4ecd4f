namespace Tarnvik.Game.Tests.Month;

/// <param name="Minutes">Of play on each day.</param>
/// <param name="Won">Levels that count as won at the installation, for a short run that is to meet everything.</param>
/// <param name="Mishaps">The share of errands in or after which the game ends.</param>
internal sealed record Habits(int Seed, int Days, int Minutes = 60, int Won = 0, float Mishaps = 0.08f)
{
    /// <summary>Plays the three puzzles on the map, which bring more than all else.</summary>
    public bool Puzzles { get; init; } = true;

    /// <summary>The share of moves that are made without a thought.</summary>
    public float Mistakes { get; init; } = Forge.DecentPlayer.UsualMistakes;

    /// <summary>Closes each window by its cross, where it has one.</summary>
    public bool TakesCross { get; init; }
}

/// <summary>
/// A player who comes every day, takes what is offered and keeps a <see cref="Ledger"/>, which is audited after each errand and each start.
/// An errand begins wherever the last one has ended.
/// </summary>
internal sealed partial class Regular : IDisposable
{
    private const int MostFaults = 40;
    private static readonly DateTime Installed = new(2026, 3, 21, 18, 0, 0);

    private readonly KeptFolder folder = new();
    private readonly Habits habits;
    private readonly Action<string> tell;
    private readonly RandomStream random;
    private Sitting game;

    /// <summary>So many entries were written when the game was killed.</summary>
    private int certain;

    /// <summary>In this errand the player has touched something of the garden: the windows that follow may be its answer.</summary>
    private bool hasAsked;

    public Regular(Habits habits, Action<string> tell)
    {
        this.tell = tell;
        this.habits = habits;
        random = new RandomStream((ulong)habits.Seed);
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{habits.Seed:x32}");
        game = new Sitting(folder.Path, Installed, habits.Seed, habits.Seed, habits.Won);
        Write(new("first coins", (Goods.Coins, game.World.Do(static () => Prices.Current.FirstGems)), (Goods.Stars, 3 * habits.Won)));
    }

    public Ledger Ledger { get; } = new();
    public Diary Diary { get; } = new();

    private int Coins => Ledger[Goods.Coins];
    private int Won => game.World.Do(static () => Tarnvik.Progression.Main_marhaleHA.LevelsWon);

    public void Live()
    {
        for (var day = 0; day < habits.Days && Diary["faults"] < MostFaults; day++)
        {
            if (day > 0) Try(() => Restart(Installed.AddDays(day).AddMinutes(random.Range(-8 * 60, 5 * 60 + 40))));
            var end = game.Now.AddMinutes(habits.Minutes);
            foreach (var errand in Errands().TakeWhile(_ => game.Now < end && Diary["faults"] < MostFaults)) Try(() => Run(errand));
            tell($"day {day + 1}: level {Won}, {Coins} coins; {Diary}; coins so far: {Ledger.CoinsByCause}");
        }
    }

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>A month is long: a fault is told, and the player goes on from a new start.</summary>
    private void Try(Action deed)
    {
        try
        {
            deed();
        }
        catch (Exception error)
        {
            tell($"FAULT at {game.Now:s}, level {Won}, after {string.Join(", ", game.Trail)}\n{game.Sight}\n{error}");
            Diary.Count("faults");
            Open(game.Now.AddSeconds(10));
            Ledger.GiveIn(game.World);
        }
    }

    private void Run(Action errand)
    {
        if (random.Chance(habits.Mishaps)) game.KillAfter(random.Range(1, 12), () => certain = Ledger.Entries.Count);
        hasAsked = false;
        errand();
        AnswerWindows();
        if (!game.IsDead) Ledger.Audit(game.World);
        if (game.IsDead || random.Chance(habits.Mishaps / 4)) Restart(game.Now.AddSeconds(random.Range(3, 30)));
    }

    private IEnumerable<Action> Errands()
    {
        for (var round = 0; ; round++)
        {
            Action[] onPage = round % 3 == 0 ? [DailyCard, Chests, Shop, TenSteps, Group, Contests] : [Chests];
            foreach (var errand in onPage) yield return errand;
            for (var levels = random.Range(2, 5); levels > 0; levels--) yield return NextLevel;
            Action[] onMap = round % 3 == 0 ? [Festival, Escape, Rescue, Pins, .. habits.Puzzles ? [Puzzles] : (Action[])[]] : [];
            foreach (var errand in onMap) yield return errand;
            if (round == 1 && Won >= 12 && random.Chance(0.5f)) yield return Football;
        }
    }

    private void Restart(DateTime at)
    {
        game.Quit();
        var wasKilled = game.IsDead;
        Open(at);
        if (wasKilled) Ledger.StrikeWhatWasLost(game.World, certain);
        else Ledger.Audit(game.World);
        Diary.Count(wasKilled ? "kills" : "quits");
    }

    private void Open(DateTime at)
    {
        game.Dispose();
        game = new Sitting(folder.Path, at, random.Range(1, int.MaxValue), habits.Seed);
    }

    private void Write(Entry entry) => Ledger.Write(entry with { At = game.Now });

    /// <summary>Not what a killed game still shows.</summary>
    private void Count(string what, int times = 1) => Diary.Count(what, game.IsDead ? 0 : times);

    /// <summary>Coins that a window has to name.</summary>
    private (string, int) Promised(string window, int coins)
    {
        Assert.True(game.Says(window, $"{coins}") || game.Says(window, Figures.Grouped(coins)), $"{window} doesn't tell of {coins} coins");
        return (Goods.Coins, coins);
    }

    // ---- ways

    private void GoHome()
    {
        for (var tries = 0; ; tries++)
        {
            Assert.True(tries < 12, "no way leads home");
            Assert.True(game.Await(() => game.Scene is "main" or "game" or "football", 30), "the game doesn't start");
            if (game.Scene == "main" && tries > 0) game.Wait(4);
            AnswerWindows();
            if (game.Scene == "main" && game.Offers(StartButton)) return;
            if (game.Scene != "main" || tries > 0) StepBack();
            game.Wait(0.5f);
        }
    }

    /// <summary>Taps something of the garden, whatever comes in between. False when it isn't there.</summary>
    private bool TapAtHome(string name)
    {
        for (var tries = 0; tries < 5; tries++)
        {
            GoHome();
            if (!game.Shows(name)) return false;
            var touched = false;
            hasAsked = true;
            Action<Button> hear = _ => touched = true;
            game.World.Do(() => Button.Clicked.Add(hear));
            var tapped = game.TryTap(name, 1);
            if (tapped) MaybeAgain();
            game.World.Do(() => Button.Clicked.Remove(hear));
            if (touched || tapped && game.Front == null) return true;
            if (game.Front == null) StepBack();
        }
        throw new InvalidOperationException($"{name} can't be reached");
    }

    /// <summary>But not over the introduction of the ten steps, which brings something: it may have come a moment ago, and is to be read.</summary>
    private void StepBack()
    {
        if (!game.Shows("btn_introduced")) game.Escape();
    }
}

/// <summary>Counts what happens to the player.</summary>
internal sealed class Diary
{
    private readonly SortedDictionary<string, int> counts = [];

    public int this[string what] => counts.GetValueOrDefault(what);

    public void Count(string what, int times = 1) => counts[what] = this[what] + times;

    public override string ToString() => string.Join(", ", counts.Select(static pair => $"{pair.Value} {pair.Key}"));
}
