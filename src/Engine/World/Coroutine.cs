using System.Collections;

namespace Tarnvik.Engine;

/// <summary>A running resumable method. Waiting for one that was stopped ends too.</summary>
public sealed class Coroutine : IWait
{
    private readonly Coroutines coroutines;
    private IEnumerator? steps;

    /// <summary>Who waits for nested steps to end. Most routines have none.</summary>
    private Stack<IEnumerator>? callers;

    private bool advancing;

    /// <param name="all">Where it runs.</param>
    /// <param name="owner">With whose object it ends.</param>
    /// <param name="first">Null for one that has nothing to do yet.</param>
    internal Coroutine(Coroutines all, Component? owner, IEnumerator? first)
    {
        this.coroutines = all;
        Owner = owner;
        steps = first;
        Done = first == null;
    }

    internal Component? Owner { get; }

    /// <summary>What the routine waits for: null for the next frame.</summary>
    internal object? WaitingFor { get; private set; }

    /// <summary>The frame in which it began to wait.</summary>
    internal long WaitingSinceFrame { get; private set; }

    /// <summary>When the <see cref="TimedWait"/> that it waits for is over.</summary>
    internal double DueTime { get; private set; }

    public bool Done { get; private set; }

    /// <summary>It has ended and begins something new. Only for one that nobody else holds.</summary>
    internal void Reuse(IEnumerator first)
    {
        steps = first;
        WaitingFor = null;
        Done = false;
    }

    /// <summary>It has ended, and its place among the running ones is cleared away.</summary>
    internal bool IsFree => Done && !coroutines.Contains(this);

    /// <summary>Ends the routine and runs its clean-up blocks, innermost first.</summary>
    public void Stop()
    {
        if (Done) return;
        Done = true;
        // Inside its own step the clean-up must wait: the body still runs.
        if (!advancing) DisposeSteps();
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
                    ReturnToCaller(top);
                    continue;
                }
                if (top.Current is IEnumerator nested)
                {
                    (callers ??= new()).Push(top);
                    steps = nested;
                    continue;
                }
                if (top.Current is Coroutine { Done: true }) continue;
                WaitingFor = top.Current;
                WaitingSinceFrame = coroutines.Now;
                if (WaitingFor is TimedWait pause) DueTime = coroutines.TimeFor(pause) + pause.Seconds;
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
            if (Done) DisposeSteps();
        }
        if (Done) return;
        Done = true;
        DisposeSteps();
        coroutines.ResumeWaiters(this);
    }

    private void DisposeSteps()
    {
        while (steps is { } top)
        {
            try { ReturnToCaller(top); }
            catch (Exception error) { Log.Error(error); }
        }
    }

    private void ReturnToCaller(IEnumerator top)
    {
        steps = callers is { Count: > 0 } ? callers.Pop() : null;
        (top as IDisposable)?.Dispose();
    }
}
