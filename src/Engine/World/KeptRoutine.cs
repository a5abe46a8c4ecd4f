using System.Collections;

namespace Tarnvik.Engine;

/// <summary>
/// A resumable method that its owner runs again and again without garbage. The steps of an <see cref="IEnumerable"/> method that have
/// ended begin anew in the object that the compiler made for them, and so does the routine; only runs that overlap have one each.
/// </summary>
public sealed class KeptRoutine
{
    /// <summary>The next run often begins while the last one is ending.</summary>
    private const int Ready = 2;

    private readonly record struct Run(IEnumerable Steps, Routine Routine);

    private readonly Routines all = World.Current.Routines;
    private readonly Component owner;
    private readonly Func<IEnumerable> method;
    private readonly List<Run> runs = new(Ready);

    /// <param name="owner">With whose object it ends.</param>
    /// <param name="method">What it does. It takes nothing along: what changes from run to run lies in fields.</param>
    public KeptRoutine(Component owner, Func<IEnumerable> method)
    {
        this.owner = owner;
        this.method = method;
        while (runs.Count < Ready) Make();
    }

    public bool IsRunning => runs.Exists(static run => !run.Routine.Done);

    /// <summary>As <see cref="Component.Run"/>: the first stretch runs inside this call.</summary>
    public void Begin()
    {
        if (!Routines.MayStart(owner)) return;
        var (steps, routine) = FindFree() ?? Make();
        routine.Reuse(steps.GetEnumerator());
        all.Begin(routine);
    }

    public void Stop()
    {
        foreach (var run in runs) run.Routine.Stop();
    }

    private Run? FindFree()
    {
        foreach (var run in runs)
        {
            if (run.Routine.IsFree) return run;
        }
        return null;
    }

    private Run Make()
    {
        var run = new Run(method(), new Routine(all, owner, null));
        runs.Add(run);
        return run;
    }
}
