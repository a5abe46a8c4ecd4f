using System.Collections;

namespace Tarnvik.Engine;

/// <summary>All running routines of a world, resumed in the order in which they were started.</summary>
public sealed class Coroutines
{
    /// <summary>There is room for those of a board in full motion.</summary>
    private readonly List<Coroutine> running = new(512);
    private readonly Clock clock = World.Current.Clock;
    private bool resuming;

    private const int MaxCachedPauses = 256;

    /// <summary>Most pauses are as long as others before them. Those of random lengths fill the room sooner or later: then it is cleared.</summary>
    private readonly Dictionary<(float, bool), TimedWait> cachedPauses = new(MaxCachedPauses);

    internal long Now => clock.FrameNumber;

    internal double TimeFor(TimedWait pause) => pause.IsRealTime ? clock.RealTime : clock.Time;

    internal TimedWait Pause(float seconds, bool isReal)
    {
        if (cachedPauses.TryGetValue((seconds, isReal), out var kept)) return kept;
        if (cachedPauses.Count == MaxCachedPauses) cachedPauses.Clear();
        return cachedPauses[(seconds, isReal)] = new TimedWait(seconds, isReal);
    }

    public int Count => running.Count(routine => !routine.Done);

    /// <summary>Starts a routine; null (and a log line) when its object is not active.</summary>
    public Coroutine? Start(Component owner, IEnumerator steps)
    {
        if (CanStart(owner)) return Begin(new Coroutine(this, owner, steps));
        (steps as IDisposable)?.Dispose();
        return null;
    }

    /// <summary>Starts a routine that belongs to no object and ends with the world.</summary>
    public Coroutine Start(IEnumerator steps) => Begin(new Coroutine(this, null, steps));

    internal static bool CanStart(Component owner)
    {
        if (!owner.IsDestroyed && owner.Object.ActiveInHierarchy) return true;
        Log.Warning($"{owner.Object} is not active: {owner.GetType().Name} can't start a routine.");
        return false;
    }

    internal bool Contains(Coroutine routine) => running.Contains(routine);

    internal Coroutine Begin(Coroutine routine)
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

    private bool IsDue(Coroutine routine, object? phase)
    {
        var waiting = routine.WaitingFor;
        if (phase != null) return waiting == phase;
        if (waiting == Wait.EndOfFrame || routine.WaitingSinceFrame == Now) return false;
        if (waiting is TimedWait pause) return TimeFor(pause) >= routine.DueTime - 1e-6;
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
    internal void ResumeWaiters(Coroutine ended)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var routine = running[i];
            if (!routine.Done && routine.WaitingFor == ended && resuming) routine.Advance();
        }
    }
}
