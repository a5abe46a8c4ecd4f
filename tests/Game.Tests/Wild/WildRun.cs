/*
 * Plays one seeded game with random deeds until the steps are used up or something is wrong. Go
 * lets the hands act, and Step then notes the deed, runs the world and has Look check it; now and
 * then WalkHome leads back to the free page and checks that it comes to rest. Log lines, checks
 * and exceptions set the same fault field with ??=, so the first one is kept, and it ends the
 * loops.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Lets the hands loose on one player's game, and says after each step what must hold whatever they did.</summary>
internal sealed class WildRun : IDisposable
{
    private const int TrailLength = 40, StepsBetweenWalksHome = 250, TriesToGetHome = 60;

    /// <summary>The ways out where Escape only asks.</summary>
    private static readonly string[] exits = ["ways/btn_leave", "pause_plane/safheAsli_pause", "Secondary"];

    /// <summary>The road's lines about a failed request, and the automatic player's when its game has gone.</summary>
    private static readonly string[] complaints = ["[API ERROR]", ", Retryable=", nameof(ScriptException)];

    private static readonly string[] balances =
    [
        Common.Wallet.Coins.Key, Common.Wallet.Gems.Key, "heartPlayerMarhaleii", "Lifes", "ticket_offline",
        .. Boosters.All.Select(static one => one.Kind.ToString()),
    ];

    private readonly Queue<string> trail = [];
    private readonly Plan plan;
    private readonly RandomStream dice;
    private readonly Device device;
    private readonly Moods moods;
    private readonly Hands hands;
    private string? fault;

    public WildRun(int seed)
    {
        plan = Plan.Of(seed);
        // The complement gives the hands another stream than the moods, which get the seed itself:
        // 4 becomes 18446744073709551611.
        dice = new RandomStream(~(ulong)seed);
        // Comes first, since the moods and the hands are built on it. Hear can set a fault during
        // this call already; Go then reports it at step 0.
        device = new Device(plan, Hear);
        moods = new Moods(device.Server, seed);
        hands = new Hands(device, dice, moods);
    }

    /// <summary>The names of the scenes and windows that were shown.</summary>
    public HashSet<string> Seen { get; } = [];

    public int Steps { get; private set; }

    private World World => device.World;

    /// <summary>Only support can open a closed account.</summary>
    private bool IsLockedOut => World.Store.Int("ghoflKarbar") != 0;

    /// <returns>The first fault with the steps that led to it; null when there was none.</returns>
    public string? Go(int steps)
    {
        try
        {
            // Steps is a total for the life of the run, so a second Go(500) after a full first one
            // takes no further step.
            while (Steps < steps && fault == null)
            {
                // Arguments run from left to right, so the deed is done before the rest is rolled;
                // both use the same dice, and swapping them would change what a seed plays. The
                // last of the ten entries is 4 in three rolls of ten, so about 3 rests in 100 are
                // that long.
                Step(hands.DoAnything(), dice.Pick([0, 0, 0.02f, 0.05f, 0.1f, 0.1f, 0.2f, 0.3f, 0.5f, dice.Chance(0.3f) ? 4 : 1]));
                // A counter that lags is followed up soon: the next change of scene would put it right.
                var isDue = ++Steps % StepsBetweenWalksHome == 0 || dice.Chance(0.03f) && !World.Do(AreCountersRight);
                if (isDue && fault == null) WalkHome();
                if (IsLockedOut && dice.Chance(0.1f)) Unlock();
            }
        }
        catch (Exception error)
        {
            fault ??= error.ToString();
        }
        return fault == null ? null : $"Seed {plan.Seed}, step {Steps}: {fault}\n  after {string.Join(", ", trail)}\n  in {World.Do(Place)}";
    }

    public void Dispose() => device.Dispose();

    private void Step(string deed, float rest)
    {
        trail.Enqueue(deed);
        if (trail.Count > TrailLength) trail.Dequeue();
        World.Run(rest);
        // Steps stands still during a walk home, so a walk that starts at step 250 draws after
        // each of its own steps.
        if (Steps % (plan.HasPictures ? 25 : 10) == 0) device.Draw();
        World.Do(Look);
    }

    private void Hear(LogLine line)
    {
        if (line.Level == LogLevel.Error && !complaints.Any(line.Text.Contains)) fault ??= line.Text;
    }

    private void Look()
    {
        var windows = Eyes.Shown().OfType<Window>().ToArray();
        Seen.Add(World.Scenes.ActiveName);
        Seen.UnionWith(windows.Select(static window => window.Name));
        // One that is closing may meet its successor.
        foreach (var (name, count) in windows.Where(static window => window.Interactable).CountBy(static window => window.Name))
        {
            if (count > 1) fault ??= $"{name} is open twice";
        }
        foreach (var key in balances)
        {
            if (World.Store.Int(key) < 0) fault ??= $"{key} is below zero";
        }
        if (Eyes.Page is { IsHome: true } && World.Clock.TimeScale != 1) fault ??= "time doesn't run on the free page";
    }

    private void WalkHome()
    {
        World.Input.PostRelease();
        Step("(homewards)", 0.1f);
        if (!World.RunUntil(IsBoardAtRest, 90)) fault ??= "the board doesn't come to rest";
        if (!World.RunUntil(ArePiecesInPlace, 10)) fault ??= "a piece is beside its cell";
        // On the page a reward waits behind the windows, and is not counted until then.
        if (!World.RunUntil(static () => Eyes.Page != null || AreCountersRight(), 30)) fault ??= "a counter is wrong";
        // Each try taps an exit if it can, else Escape; from try 12 on, each third try taps some
        // control in place of Escape, and from try 11 the rest grows from 1 to 4.
        for (var tries = 0; tries < TriesToGetHome && fault == null; tries++)
        {
            if (IsLockedOut) Unlock();
            if (World.Platform.WantsQuit) Step(hands.Restart(), 0);
            if (World.Do(static () => Eyes.Page is { IsHome: true }))
            {
                // Whatever has waited for the free page comes now.
                World.RunUntil(static () => Eyes.Page is not { IsHome: true } || Unrest() == null, 40);
                // The wait also ends when the page is left, and then the way home is tried again.
                if (!World.Do(static () => Eyes.Page is { IsHome: true })) continue;
                if (World.Do(Unrest) is { } unrest) fault ??= $"the page doesn't come to rest: {unrest}";
                return;
            }
            else Step(hands.Tap(exits) ?? (tries > 10 && tries % 3 == 0 ? hands.TapControl() : hands.Escape()), tries > 10 ? 4 : 1);
        }
        fault ??= "nothing leads back to the free page";
    }

    /// <summary>
    /// A level that isn't live or has something in front counts as at rest, and so does the map;
    /// otherwise a move must be allowed with no board work pending.
    /// </summary>
    private static bool IsBoardAtRest() => LevelManager.THIS.Live() is not { Now.InFront: InFront.Nothing } level
        || level.GameStatus == GameState.Map
        || level.Now.MayMove && !level.HasPendingBoardWork67();

    /// <summary>
    /// Empty cells pass. A piece must name the cell as its own and lie less than 0.2 from it: 0.15
    /// passes, 0.2 doesn't.
    /// </summary>
    private static bool ArePiecesInPlace() => LevelManager.THIS.Live() is not { Now.ClockRuns: true, field: { } board }
        || board.squaresArray.All(static cell => cell.Item is not { } piece
            || piece.square == cell && Vector2.Distance(piece.Object.WorldPosition, cell.Object.WorldPosition) < 0.2f);

    /// <summary>
    /// Pills with another icon pass, and so does a scene that shows no pills.
    /// </summary>
    private static bool AreCountersRight() => Eyes.Shown().OfType<CounterPill>().All(static pill => pill.Icon.Sprite?.Name switch
    {
        "coin" => pill.Text == Figures.Grouped(Common.Wallet.Coins.Amount),
        "gem" => pill.Text == Figures.Grouped(Common.Wallet.Gems.Amount),
        "heart_life" => pill.Icon.Find("txt_heart") is not Label count || count.Text == $"{Hearts.Count}",
        _ => true,
    });

    private static string? Unrest() => Eyes.Page switch
    {
        null => "it is gone",
        { Turns.IsRunning: true } => "something is still being told",
        { Rewards.IsFlying: true } => "a reward still flies",
        { Windows.HasAnnounced: true } => "a window waits",
        { Levels.Panel_relodScene.Active: true } => "the curtain is down",
        { Counters.Alpha: < 1 } => "the counters are faded",
        _ when !AreCountersRight() => "a counter is wrong",
        _ when World.Current.Scenes.All<press_mainPage_navarPaiin>()[0].Chosen?.Name != "main" => "another tab is lit",
        _ => null,
    };

    private void Unlock()
    {
        // The server has to finish before its data is changed; the restart comes last, so that the
        // new game starts with the command already waiting.
        device.Settle();
        Step(moods.Unlock(), 0);
        Step(hands.Restart(), 10);
    }

    private string Place() => string.Join(' ',
        [World.Scenes.ActiveName, $"{LevelManager.THIS.Live()?.Now}", .. Eyes.Shown().OfType<Window>().Select(static window => window.Name)]);
}
