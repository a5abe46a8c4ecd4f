/*
 * Spreads the handling of queued values over several ticks, using the time passed to Tick. The
 * owner adds values, calls Seal, and then calls Tick until Finished is true. Each tick marks
 * settled entries and hands at most one entry to tryDispatch. After the last entry, the queue
 * waits until the dispatched ones have settled. Time limits end the collecting, running and
 * draining phases if they last too long.
 */
namespace Tarnvik.Pieces;

/// <summary>A queue that processes its entries one by one, with a fixed delay between them. Used for special pieces that explode one after another.</summary>
public sealed class RainbowBoosterSchedule<T> where T : class
{
    /// <summary>
    /// The order matters: Finished treats Completed and everything after it as final, so a new
    /// phase that isn't final must come before Completed.
    /// </summary>
    public enum Phase { Collecting, Running, Draining, Completed, Cancelled, TimedOut }

    public enum MemberState
    {
        Pending,
        Dispatched,

        /// <summary>The queued special piece has exploded, and its effect is over.</summary>
        Settled,

        /// <summary>The queued special piece didn't explode, for example because a cage protected it.</summary>
        Rejected,

        /// <summary>The queued special piece had disappeared or changed before its turn came.</summary>
        Invalidated,
    }

    public sealed class Entry(T value)
    {
        public T Value => value;
        public MemberState State { get; internal set; }
    }

    private const double MaxCollectingSeconds = 8;
    private const double MaxDrainingSeconds = 5;

    private readonly List<Entry> entries = [];
    private readonly HashSet<T> unique = [];
    /// <summary>
    /// A pause doesn't add to elapsed, so it uses up none of the time limits.
    /// </summary>
    private double elapsed, nextDispatch, phaseStart;
    private int cursor;
    private bool ticking;

    public RainbowBoosterSchedule(float secondsBetweenDispatches) =>
        Interval = float.IsFinite(secondsBetweenDispatches) ? Math.Clamp(secondsBetweenDispatches, 0.04f, 0.5f) : 0.1f;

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

    /// <summary>Starts to process the entries. Call this after adding all entries.</summary>
    public void Seal()
    {
        if (State != Phase.Collecting) return;
        State = Phase.Running;
        nextDispatch = phaseStart = elapsed;
    }

    public void Invalidate(T value)
    {
        if (entries.Find(entry => entry.Value == value) is not { } entry) return;
        // A value that vanishes after its dispatch counts as settled, not as invalidated.
        if (entry.State == MemberState.Pending) Invalidate(entry);
        else if (entry.State == MemberState.Dispatched) entry.State = MemberState.Settled;
    }

    public void Cancel()
    {
        if (!Finished) State = Phase.Cancelled;
    }

    public void Tick(float deltaSeconds, bool isPaused, Func<T, bool> isValid, Func<T, bool> isSettled, Func<T, bool> tryDispatch)
    {
        // A callback may call Tick again; the ticking flag stops such a nested call from
        // dispatching a second entry.
        if (Finished || isPaused || ticking) return;
        ticking = true;
        try
        {
            Advance(deltaSeconds, isValid, isSettled, tryDispatch);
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

    private void Advance(float deltaSeconds, Func<T, bool> isValid, Func<T, bool> isSettled, Func<T, bool> tryDispatch)
    {
        if (float.IsFinite(deltaSeconds) && deltaSeconds > 0) elapsed += deltaSeconds;
        if (State == Phase.Collecting)
        {
            if (elapsed >= MaxCollectingSeconds) State = Phase.TimedOut;
            return;
        }

        foreach (var entry in entries)
        {
            if (entry.State == MemberState.Dispatched && isSettled(entry.Value)) entry.State = MemberState.Settled;
        }
        if (State == Phase.Running) DispatchNextEntry(isValid, tryDispatch);
        if (State == Phase.Draining) UpdateDraining(isSettled);
    }

    private void DispatchNextEntry(Func<T, bool> isValid, Func<T, bool> tryDispatch)
    {
        // With 4 entries and an interval of 0.1, the limit is 0.6 * 4 + 5 = 7.4 seconds after
        // Seal.
        if (elapsed - phaseStart > (Interval + 0.5) * entries.Count + 5)
        {
            State = Phase.TimedOut;
            return;
        }
        // The tolerance absorbs rounding in the summed times, which could otherwise delay an entry
        // by a whole tick.
        if (elapsed + 1e-9 < nextDispatch) return;

        while (cursor < entries.Count)
        {
            var entry = entries[cursor++];
            if (entry.State != MemberState.Pending) continue;
            if (!isValid(entry.Value))
            {
                Invalidate(entry);
                continue;
            }
            // Set this before the call, so that an Invalidate from inside tryDispatch settles the
            // entry and doesn't count it as invalidated.
            entry.State = MemberState.Dispatched;
            DispatchCount++;
            if (!tryDispatch(entry.Value))
            {
                entry.State = MemberState.Rejected;
                RejectedCount++;
            }
            // The callback may have cancelled the queue, and going on could overwrite that state
            // with Draining.
            if (Finished) return;
            // Counting from the current time means that a long tick of 0.35 seconds dispatches one
            // entry, not three, and the next one still waits a full interval.
            nextDispatch = elapsed + Interval;
            break;
        }
        // An empty queue also gets past this check, and the same tick then completes it.
        if (cursor < entries.Count) return;
        State = Phase.Draining;
        phaseStart = elapsed;
    }

    private void UpdateDraining(Func<T, bool> isSettled)
    {
        if (entries.TrueForAll(entry => entry.State != MemberState.Dispatched || isSettled(entry.Value))) State = Phase.Completed;
        else if (elapsed - phaseStart >= MaxDrainingSeconds) State = Phase.TimedOut;
    }

    private void Invalidate(Entry entry)
    {
        entry.State = MemberState.Invalidated;
        InvalidatedCount++;
    }
}
