namespace Tarnvik.MainPage;

/// <summary>Who may tell something when the page opens, in their order.</summary>
public enum LevelResultOrder { Stars, DailyChallenge, TenSteps, Tournament, Battle, Last }

/// <summary>
/// The news of won levels, told one after the other. What is told has been credited before, so the page may be left at any
/// moment.
/// </summary>
public sealed class LevelResultSequence : Component
{
    private readonly List<(LevelResultOrder Order, Func<IEnumerator> ShowResult)> entries = [];

    /// <summary>What an earlier visit has left untold comes first.</summary>
    public required Func<bool> CanBegin { private get; init; }

    public bool HasBegun { get; private set; }

    /// <summary>From the first frame on: nothing may come between the opening of the page and its news.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <param name="showResult">Runs at every opening of the page, after all features have started. With nothing to tell it ends at once.</param>
    public void Add(LevelResultOrder order, Func<IEnumerator> showResult) => entries.Add((order, showResult));

    protected override void OnStart() => RunCoroutine(ShowAllResults());

    private IEnumerator ShowAllResults()
    {
        yield return null;
        while (!CanBegin()) yield return null;
        HasBegun = true;
        yield return Wait.Seconds(0.1f);
        // Each by itself, so that one that fails doesn't silence the rest.
        foreach (var (_, showResult) in entries.OrderBy(static candidate => candidate.Order)) yield return RunCoroutine(showResult());
        IsRunning = false;
    }
}
