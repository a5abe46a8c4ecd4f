using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Anything a routine can wait for by yielding it; asked first in the next frame.</summary>
public interface IWait
{
    bool Done { get; }
}

/// <summary>What a routine may yield besides null (the next frame), another routine, or nested steps.</summary>
public static class Wait
{
    /// <summary>After drawing, at the end of this frame.</summary>
    public static readonly object EndOfFrame = new();

    public static Pause Seconds(float seconds) => World.Current.Routines.Pause(seconds, isReal: false);
    public static Pause RealSeconds(float seconds) => World.Current.Routines.Pause(seconds, isReal: true);
    public static IWait Until(Func<bool> condition) => new Condition(condition);

    private sealed class Condition(Func<bool> condition) : IWait
    {
        public bool Done => condition();
    }
}

/// <summary>Some time, counted from when it is yielded, so that one object serves all who wait that long.</summary>
public sealed record Pause(float Seconds, bool IsReal);

/// <summary>A running resumable method. Waiting for one that was stopped ends too.</summary>
public sealed class Routine : IWait
{
    private readonly Routines all;
    private IEnumerator? steps;

    /// <summary>Who waits for nested steps to end. Most routines have none.</summary>
    private Stack<IEnumerator>? callers;

    private bool advancing;

    /// <param name="all">Where it runs.</param>
    /// <param name="owner">With whose object it ends.</param>
    /// <param name="first">Null for one that has nothing to do yet.</param>
    internal Routine(Routines all, Component? owner, IEnumerator? first)
    {
        this.all = all;
        Owner = owner;
        steps = first;
        Done = first == null;
    }

    internal Component? Owner { get; }

    /// <summary>What the routine waits for: null for the next frame.</summary>
    internal object? Waiting { get; private set; }

    /// <summary>The frame in which it began to wait.</summary>
    internal long Since { get; private set; }

    /// <summary>When the <see cref="Pause"/> that it waits for is over.</summary>
    internal double Due { get; private set; }

    public bool Done { get; private set; }

    /// <summary>It has ended and begins something new. Only for one that nobody else holds.</summary>
    internal void Reuse(IEnumerator first)
    {
        steps = first;
        Waiting = null;
        Done = false;
    }

    /// <summary>It has ended, and its place among the running ones is cleared away.</summary>
    internal bool IsFree => Done && !all.Holds(this);

    /// <summary>Ends the routine and runs its clean-up blocks, innermost first.</summary>
    public void Stop()
    {
        if (Done) return;
        Done = true;
        // Inside its own step the clean-up must wait: the body still runs.
        if (!advancing) Clean();
    }

    internal void Advance()
    {
        advancing = true;
        try
        {
            while (!Done && steps is { } top)
            {
                if (!top.MoveNext())
                {
                    Leave(top);
                    continue;
                }
                if (top.Current is IEnumerator nested)
                {
                    (callers ??= new()).Push(top);
                    steps = nested;
                    continue;
                }
                if (top.Current is Routine { Done: true }) continue;
                Waiting = top.Current;
                Since = all.Now;
                if (Waiting is Pause pause) Due = all.Time(pause) + pause.Seconds;
                return;
            }
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
        finally
        {
            advancing = false;
            if (Done) Clean();
        }
        if (Done) return;
        Done = true;
        Clean();
        all.Ended(this);
    }

    private void Clean()
    {
        while (steps is { } top)
        {
            try { Leave(top); }
            catch (Exception error) { Log.Error(error); }
        }
    }

    private void Leave(IEnumerator top)
    {
        steps = callers is { Count: > 0 } ? callers.Pop() : null;
        (top as IDisposable)?.Dispose();
    }
}

/// <summary>All running routines of a world, resumed in the order in which they were started.</summary>
public sealed class Routines
{
    /// <summary>There is room for those of a board in full motion.</summary>
    private readonly List<Routine> running = new(512);
    private readonly Clock clock = World.Current.Clock;
    private bool resuming;

    private const int MostPauses = 256;

    /// <summary>Most pauses are as long as others before them. Those of random lengths fill the room sooner or later: then it is cleared.</summary>
    private readonly Dictionary<(float, bool), Pause> pauses = new(MostPauses);

    internal long Now => clock.FrameNumber;

    internal double Time(Pause pause) => pause.IsReal ? clock.RealTime : clock.Time;

    internal Pause Pause(float seconds, bool isReal)
    {
        if (pauses.TryGetValue((seconds, isReal), out var kept)) return kept;
        if (pauses.Count == MostPauses) pauses.Clear();
        return pauses[(seconds, isReal)] = new Pause(seconds, isReal);
    }

    public int Count => running.Count(routine => !routine.Done);

    /// <summary>Starts a routine; null (and a log line) when its object is not active.</summary>
    public Routine? Start(Component owner, IEnumerator steps)
    {
        if (MayStart(owner)) return Begin(new Routine(this, owner, steps));
        (steps as IDisposable)?.Dispose();
        return null;
    }

    /// <summary>Starts a routine that belongs to no object and ends with the world.</summary>
    public Routine Start(IEnumerator steps) => Begin(new Routine(this, null, steps));

    internal static bool MayStart(Component owner)
    {
        if (!owner.IsDestroyed && owner.Object.ActiveInHierarchy) return true;
        Log.Warning($"{owner.Object} is not active: {owner.GetType().Name} can't start a routine.");
        return false;
    }

    internal bool Holds(Routine routine) => running.Contains(routine);

    internal Routine Begin(Routine routine)
    {
        running.Add(routine);
        routine.Advance();
        return routine;
    }

    /// <param name="owner">Null for those that belong to nobody.</param>
    internal void StopAll(Component? owner)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner) running[i].Stop();
        }
    }

    /// <summary>Resumes what waits for a frame, a time, a condition or another routine.</summary>
    internal void Resume() => Resume(null);

    internal void ResumeAtEndOfFrame() => Resume(Wait.EndOfFrame);

    private void Resume(object? phase)
    {
        resuming = true;
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (!routine.Done && IsDue(routine, phase)) routine.Advance();
        }
        resuming = false;
        if (phase == null) running.RemoveAll(static routine => routine.Done);
    }

    private bool IsDue(Routine routine, object? phase)
    {
        var waiting = routine.Waiting;
        if (phase != null) return waiting == phase;
        if (waiting == Wait.EndOfFrame || routine.Since == Now) return false;
        if (waiting is Pause pause) return Time(pause) >= routine.Due - 1e-6;
        try
        {
            return waiting is not IWait wait || wait.Done;
        }
        catch (Exception error)
        {
            Log.Error(error);
            routine.Stop();
            return false;
        }
    }

    /// <summary>Whoever waited for this routine goes on at once, in the same frame.</summary>
    internal void Ended(Routine ended)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var routine = running[i];
            if (!routine.Done && routine.Waiting == ended && resuming) routine.Advance();
        }
    }
}
