using System.Collections;

namespace Tarnvik.Engine;

/// <summary>
/// A coroutine that its owner can start again and again without allocating. It reuses the <see cref="Coroutine"/> and the object that the
/// compiler generates for an <see cref="IEnumerable"/> method. Runs that overlap get separate objects.
/// </summary>
public sealed class ReusableCoroutine
{
    /// <summary>Two, because the next run often begins while the previous one is still ending.</summary>
    private const int InitialRuns = 2;

    private readonly record struct Run(IEnumerable Steps, Coroutine Coroutine);

    private readonly Coroutines coroutines = World.Current.Coroutines;
    private readonly Component owner;
    private readonly Func<IEnumerable> method;
    private readonly List<Run> runs = new(InitialRuns);

    /// <param name="owner">The coroutine is stopped when this component's object becomes inactive.</param>
    /// <param name="method">An iterator method without parameters. Values that differ from run to run must be passed in fields.</param>
    public ReusableCoroutine(Component owner, Func<IEnumerable> method)
    {
        this.owner = owner;
        this.method = method;
        while (runs.Count < InitialRuns) AddRun();
    }

    public bool IsRunning => runs.Exists(static run => !run.Coroutine.Done);

    /// <summary>Starts a new run, up to its first yield. If the owner's object is inactive, only logs a warning.</summary>
    public void Begin()
    {
        if (!Coroutines.CanStart(owner)) return;
        var (steps, routine) = FindFree() ?? AddRun();
        routine.Reuse(steps.GetEnumerator());
        coroutines.Begin(routine);
    }

    public void Stop()
    {
        foreach (var run in runs) run.Coroutine.Stop();
    }

    private Run? FindFree()
    {
        foreach (var run in runs)
        {
            if (run.Coroutine.IsFree) return run;
        }
        return null;
    }

    private Run AddRun()
    {
        var run = new Run(method(), new Coroutine(coroutines, owner, null));
        runs.Add(run);
        return run;
    }
}
