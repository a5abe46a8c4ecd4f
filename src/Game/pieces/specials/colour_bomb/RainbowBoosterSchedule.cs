namespace Tarnvik.Pieces;

/// <summary>
/// Fires its members one by one at a fixed pace: at most one in each tick. It knows neither pieces nor boards;
/// whoever ticks it says which members are still good, which have gone, and does the firing.
/// </summary>
public sealed class RainbowBoosterSchedule<T> where T : class
{
    public enum Phase { Collecting, Running, Draining, Completed, Cancelled, TimedOut }

    public enum MemberState
    {
        Pending,
        Dispatched,

        /// <summary>Fired and gone.</summary>
        Settled,

        /// <summary>Fired, but it wouldn't go off.</summary>
        Rejected,

        /// <summary>No longer good when its turn came.</summary>
        Invalidated,
    }

    public sealed class Entry(T value)
    {
        public T Value => value;
        public MemberState State { get; internal set; }
    }

    private const double MaxCollectSeconds = 8;
    private const double MaxDrainSeconds = 5;

    private readonly List<Entry> entries = [];
    private readonly HashSet<T> unique = [];
    private double elapsed, nextDispatch, phaseStart;
    private int cursor;
    private bool ticking;

    public RainbowBoosterSchedule(float interval) => Interval = float.IsFinite(interval) ? Math.Clamp(interval, 0.04f, 0.5f) : 0.1f;

    public float Interval { get; }
    public Phase State { get; private set; }
    public int DispatchCount { get; private set; }
    public int RejectedCount { get; private set; }
    public int InvalidatedCount { get; private set; }
    public IReadOnlyList<Entry> Entries => entries;
    public bool Finished => State >= Phase.Completed;

    public bool Add(T? value)
    {
        if (value == null || State != Phase.Collecting || !unique.Add(value)) return false;
        entries.Add(new Entry(value));
        return true;
    }

    /// <summary>All members are in: the firing begins.</summary>
    public void Seal()
    {
        if (State != Phase.Collecting) return;
        State = Phase.Running;
        nextDispatch = phaseStart = elapsed;
    }

    public void Invalidate(T value)
    {
        if (entries.Find(entry => entry.Value == value) is not { } found) return;
        if (found.State == MemberState.Pending) Invalidate(found);
        else if (found.State == MemberState.Dispatched) found.State = MemberState.Settled;
    }

    public void Cancel()
    {
        if (!Finished) State = Phase.Cancelled;
    }

    public void Tick(float delta, bool paused, Func<T, bool> valid, Func<T, bool> settled, Func<T, bool> dispatch)
    {
        if (Finished || paused || ticking) return;
        ticking = true;
        try
        {
            Advance(delta, valid, settled, dispatch);
        }
        catch
        {
            Cancel();
            throw;
        }
        finally
        {
            ticking = false;
        }
    }

    private void Advance(float delta, Func<T, bool> valid, Func<T, bool> settled, Func<T, bool> dispatch)
    {
        if (float.IsFinite(delta) && delta > 0) elapsed += delta;
        if (State == Phase.Collecting)
        {
            if (elapsed >= MaxCollectSeconds) State = Phase.TimedOut;
            return;
        }

        foreach (var entry in entries)
        {
            if (entry.State == MemberState.Dispatched && settled(entry.Value)) entry.State = MemberState.Settled;
        }
        if (State == Phase.Running) DispatchNext(valid, dispatch);
        if (State == Phase.Draining) Drain(settled);
    }

    private void DispatchNext(Func<T, bool> valid, Func<T, bool> dispatch)
    {
        if (elapsed - phaseStart > (Interval + 0.5) * entries.Count + 5)
        {
            State = Phase.TimedOut;
            return;
        }
        if (elapsed + 1e-9 < nextDispatch) return;

        while (cursor < entries.Count)
        {
            var entry = entries[cursor++];
            if (entry.State != MemberState.Pending) continue;
            if (!valid(entry.Value))
            {
                Invalidate(entry);
                continue;
            }
            entry.State = MemberState.Dispatched;
            DispatchCount++;
            if (!dispatch(entry.Value))
            {
                entry.State = MemberState.Rejected;
                RejectedCount++;
            }
            if (Finished) return;
            nextDispatch = elapsed + Interval;
            break;
        }
        if (cursor < entries.Count) return;
        State = Phase.Draining;
        phaseStart = elapsed;
    }

    private void Drain(Func<T, bool> settled)
    {
        if (entries.TrueForAll(entry => entry.State != MemberState.Dispatched || settled(entry.Value))) State = Phase.Completed;
        else if (elapsed - phaseStart >= MaxDrainSeconds) State = Phase.TimedOut;
    }

    private void Invalidate(Entry entry)
    {
        entry.State = MemberState.Invalidated;
        InvalidatedCount++;
    }
}
