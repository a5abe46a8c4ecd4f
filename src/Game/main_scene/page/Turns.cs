namespace Tarnvik.MainPage;

/// <summary>Who may tell something when the page opens, in their order.</summary>
public enum Turn { Stars, DailyChallenge, TenSteps, Tournament, Battle, Last }

/// <summary>
/// The news of won levels, told one after the other. What is told has been credited before, so the page may be left at any
/// moment.
/// </summary>
public sealed class Turns : Component
{
    private readonly List<(Turn Turn, Func<IEnumerator> Tell)> turns = [];

    /// <summary>What an earlier visit has left untold comes first.</summary>
    public required Func<bool> MayBegin { private get; init; }

    public bool HasBegun { get; private set; }

    /// <summary>From the first frame on: nothing may come between the opening of the page and its news.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <param name="tell">Runs at every opening of the page, after all features have started. With nothing to tell it ends at once.</param>
    public void Add(Turn turn, Func<IEnumerator> tell) => turns.Add((turn, tell));

    protected override void OnStart() => Run(TellAll());

    private IEnumerator TellAll()
    {
        yield return null;
        while (!MayBegin()) yield return null;
        HasBegun = true;
        yield return Wait.Seconds(0.1f);
        // Each by itself, so that one that fails doesn't silence the rest.
        foreach (var (_, tell) in turns.OrderBy(static one => one.Turn)) yield return Run(tell());
        IsRunning = false;
    }
}
