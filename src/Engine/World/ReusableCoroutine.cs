using System.Collections;

namespace Tarnvik.Engine;

/// <summary>
/// A resumable method that its owner runs again and again without garbage. The steps of an <see cref="IEnumerable"/> method that have
/// ended begin anew in the object that the compiler made for them, and so does the routine; only runs that overlap have one each.
/// </summary>
public sealed class ReusableCoroutine
{
    /// <summary>The next run often begins while the last one is ending.</summary>
    private const int InitialRuns = 2;

    private readonly record struct Run(IEnumerable Steps, Coroutine Coroutine);

    private readonly Coroutines coroutines = World.Current.Coroutines;
    private readonly Component owner;
    private readonly Func<IEnumerable> method;
    private readonly List<Run> runs = new(InitialRuns);

    /// <param name="owner">With whose object it ends.</param>
    /// <param name="method">What it does. It takes nothing along: what changes from run to run lies in fields.</param>
    public ReusableCoroutine(Component owner, Func<IEnumerable> method)
    {
        this.owner = owner;
        this.method = method;
        while (runs.Count < InitialRuns) AddRun();
    }

    public bool IsRunning => runs.Exists(static run => !run.Coroutine.Done);

    /// <summary>As <see cref="Component.RunCoroutine"/>: the first stretch runs inside this call.</summary>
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
