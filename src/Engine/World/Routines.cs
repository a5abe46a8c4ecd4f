using System.Collections;

namespace Tarnvik.Engine;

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
