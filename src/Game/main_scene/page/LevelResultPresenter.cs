namespace Tarnvik.MainPage;

/// <summary>The order in which the main page shows the results of won levels.</summary>
public enum LevelResultOrder { Stars, DailyChallenge, TenSteps, Tournament, Battle, Last }

/// <summary>Shows the results of won levels on the main page, such as new stars, one after the other.</summary>
public sealed class LevelResultPresenter : Component
{
    private readonly List<(LevelResultOrder Order, Func<IEnumerator> ShowResult)> entries = [];

    /// <summary>Returns false while something else must be shown before the results, such as a gift that the player hasn't seen yet.</summary>
    public required Func<bool> CanStartShowingResults { private get; init; }

    /// <summary>Returns false while a window or another tab hides the place where the results are shown.</summary>
    public required Func<bool> AreResultsVisible { private get; init; }

    public bool HasStartedShowingResults { get; private set; }

    /// <summary>True from the moment the page opens until all results have been shown. Most queued windows wait until then.</summary>
    public bool AreResultsPending { get; private set; } = true;

    /// <param name="showResult">Called each time the page opens, after all features have started. If there is nothing to show, the coroutine must end at
    /// once.</param>
    public void Add(LevelResultOrder order, Func<IEnumerator> showResult) => entries.Add((order, showResult));

    protected override void OnStart() => RunCoroutine(ShowAllResults());

    private IEnumerator ShowAllResults()
    {
        yield return null;
        while (!CanStartShowingResults()) yield return null;
        HasStartedShowingResults = true;
        yield return Wait.Seconds(0.1f);
        foreach (var (_, showResult) in entries.OrderBy(static candidate => candidate.Order))
        {
            while (!AreResultsVisible()) yield return null;
            // Show each result in a coroutine of its own, so that an error in one doesn't prevent the others.
            yield return RunCoroutine(showResult());
        }
        AreResultsPending = false;
    }
}
