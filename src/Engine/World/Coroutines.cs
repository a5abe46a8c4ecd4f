using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Runs the coroutines of a world, in the order in which they were started.</summary>
public sealed class Coroutines
{
    /// <summary>Large enough for a board on which everything moves, so that the list needn't grow during play.</summary>
    private readonly List<Coroutine> running = new(512);
    private readonly Clock clock = World.Current.Clock;
    private bool resuming;

    private const int MaxCachedPauses = 256;

    /// <summary>Reused wait objects, since most pauses have one of a few lengths. Random lengths fill the cache, which is then cleared.</summary>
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

    /// <summary>Starts a coroutine. If the owner's object is inactive, logs a warning and returns null.</summary>
    public Coroutine? Start(Component owner, IEnumerator steps)
    {
        if (CanStart(owner)) return Begin(new Coroutine(this, owner, steps));
        (steps as IDisposable)?.Dispose();
        return null;
    }

    /// <summary>Starts a coroutine that belongs to no object, so that only the end of the world stops it early.</summary>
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

    /// <param name="owner">Null stops the coroutines that have no owner.</param>
    internal void StopAll(Component? owner)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner) running[i].Stop();
        }
    }

    /// <summary>Resumes all coroutines whose wait is over, except those that wait for the end of the frame.</summary>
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

    /// <summary>Resumes the coroutines that have waited for this one. They continue in the same frame, not in the next.</summary>
    internal void ResumeWaiters(Coroutine ended)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var routine = running[i];
            if (!routine.Done && routine.WaitingFor == ended && resuming) routine.Advance();
        }
    }
}
