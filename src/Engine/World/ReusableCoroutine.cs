using System.Collections;

namespace Tarnvik.Engine;

/// <summary>A coroutine that can be started again and again without allocating memory. If runs overlap, each uses its own <see cref="Coroutine"/>.</summary>
public sealed class ReusableCoroutine
{
    /// <summary>Two, because the next run often begins while the previous one is still ending.</summary>
    private const int PreallocatedRunCount = 2;

    private readonly record struct Run(IEnumerable Steps, Coroutine Coroutine);

    private readonly CoroutineRunner coroutineRunner = World.Current.Coroutines;
    private readonly Component owner;
    private readonly Func<IEnumerable> iteratorMethod;
    private readonly List<Run> runPool = new(PreallocatedRunCount);

    /// <param name="owner">The coroutine is stopped when this component's object becomes inactive.</param>
    /// <param name="iteratorMethod">An iterator method without parameters. Values that differ from run to run must be passed in fields.</param>
    public ReusableCoroutine(Component owner, Func<IEnumerable> iteratorMethod)
    {
        this.owner = owner;
        this.iteratorMethod = iteratorMethod;
        while (runPool.Count < PreallocatedRunCount) CreatePooledRun();
    }

    public bool IsRunning => runPool.Exists(static run => !run.Coroutine.IsDone);

    /// <summary>Starts a new run, which executes immediately up to its first yield. If the owner's object is inactive, logs a warning instead.</summary>
    public void StartRun()
    {
        if (!CoroutineRunner.CanStartCoroutine(owner)) return;
        var (steps, coroutine) = FindFreeRun() ?? CreatePooledRun();
        // GetEnumerator allocates nothing here: a compiler-generated IEnumerable returns itself as its enumerator if its previous run has ended.
        coroutine.RestartWith(steps.GetEnumerator());
        coroutineRunner.AddAndRun(coroutine);
    }

    public void StopAllRuns()
    {
        foreach (var run in runPool) run.Coroutine.Stop();
    }

    private Run? FindFreeRun()
    {
        foreach (var run in runPool)
        {
            if (run.Coroutine.IsReusable) return run;
        }
        return null;
    }

    private Run CreatePooledRun()
    {
        var run = new Run(iteratorMethod(), new Coroutine(coroutineRunner, owner, null));
        runPool.Add(run);
        return run;
    }
}
