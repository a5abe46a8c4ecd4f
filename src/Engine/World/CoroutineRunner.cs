using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Runs the coroutines of the game, in the order in which they were started.</summary>
public sealed class CoroutineRunner
{
    /// <summary>The initial capacity is enough even when every piece on the board moves, so the list doesn't have to grow during play.</summary>
    private readonly List<Coroutine> running = new(512);
    private readonly Clock clock = World.Current.Clock;
    private bool isResuming;

    private const int MaxCachedWaits = 256;

    /// <summary>Coroutines share these <see cref="TimedWait"/> objects, because many of them wait for the same duration.</summary>
    private readonly Dictionary<(float, bool), TimedWait> cachedWaits = new(MaxCachedWaits);

    internal long CurrentFrame => clock.FrameNumber;

    internal double GetCurrentTimeFor(TimedWait timedWait) => timedWait.IsRealTime ? clock.RealTime : clock.GameTime;

    internal TimedWait GetTimedWait(float seconds, bool isRealTime)
    {
        if (cachedWaits.TryGetValue((seconds, isRealTime), out var cachedWait)) return cachedWait;
        // Waits of random duration would make the cache grow without limit, so empty it when it is full.
        if (cachedWaits.Count == MaxCachedWaits) cachedWaits.Clear();
        return cachedWaits[(seconds, isRealTime)] = new TimedWait(seconds, isRealTime);
    }

    public int RunningCoroutineCount => running.Count(coroutine => !coroutine.IsDone);

    /// <summary>Starts a coroutine. If the owner's object is inactive, logs a warning and returns null.</summary>
    public Coroutine? Start(Component owner, IEnumerator steps)
    {
        if (CanStartCoroutine(owner)) return AddAndRun(new Coroutine(this, owner, steps));
        (steps as IDisposable)?.Dispose();
        return null;
    }

    /// <summary>Starts a coroutine without an owner. Unless it finishes or is stopped, it runs until the game ends.</summary>
    public Coroutine Start(IEnumerator steps) => AddAndRun(new Coroutine(this, null, steps));

    internal static bool CanStartCoroutine(Component owner)
    {
        if (!owner.IsDestroyed && owner.Object.IsActiveInHierarchy) return true;
        Log.Warning($"{owner.Object} is not active, so {owner.GetType().Name} can't start a coroutine.");
        return false;
    }

    internal bool Contains(Coroutine coroutine) => running.Contains(coroutine);

    internal Coroutine AddAndRun(Coroutine coroutine)
    {
        running.Add(coroutine);
        coroutine.RunToNextWait();
        return coroutine;
    }

    /// <param name="owner">Null stops the coroutines that have no owner.</param>
    internal void StopAllOwnedBy(Component? owner)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner) running[i].Stop();
        }
    }

    /// <summary>Resumes all coroutines whose wait is over, except those that wait for the end of the frame.</summary>
    internal void ResumeDueCoroutines() => ResumeDueCoroutines(null);

    internal void ResumeEndOfFrameCoroutines() => ResumeDueCoroutines(Wait.EndOfFrame);

    private void ResumeDueCoroutines(object? framePhase)
    {
        isResuming = true;
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var coroutine = running[i];
            if (!coroutine.IsDone && IsDue(coroutine, framePhase)) coroutine.RunToNextWait();
        }
        isResuming = false;
        if (framePhase == null) running.RemoveAll(static coroutine => coroutine.IsDone);
    }

    private bool IsDue(Coroutine coroutine, object? framePhase)
    {
        var waiting = coroutine.WaitingFor;
        if (framePhase != null) return waiting == framePhase;
        if (waiting == Wait.EndOfFrame || coroutine.WaitingSinceFrame == CurrentFrame) return false;
        if (waiting is TimedWait timedWait) return GetCurrentTimeFor(timedWait) >= coroutine.WaitEndTime - 1e-6;
        try
        {
            return waiting is not IWait wait || wait.IsDone;
        }
        catch (Exception error)
        {
            Log.Error(error);
            coroutine.Stop();
            return false;
        }
    }

    /// <summary>Resumes the coroutines that were waiting for <paramref name="ended"/>, so that they continue in this frame and not in the next.</summary>
    internal void ResumeCoroutinesWaitingFor(Coroutine ended)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var coroutine = running[i];
            if (!coroutine.IsDone && coroutine.WaitingFor == ended && isResuming) coroutine.RunToNextWait();
        }
    }
}
