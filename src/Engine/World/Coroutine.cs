using System.Collections;

namespace Tarnvik.Engine;

/// <summary>A method that runs across several frames. Another coroutine can yield it to wait until it is finished or stopped.</summary>
public sealed class Coroutine : IWait
{
    private readonly Coroutines coroutines;
    private IEnumerator? steps;

    /// <summary>The enumerators that wait for a nested one to finish. Created on first use, because most coroutines have no nested ones.</summary>
    private Stack<IEnumerator>? callers;

    private bool advancing;

    /// <param name="all">The world's coroutines, which this one belongs to.</param>
    /// <param name="owner">The coroutine is stopped when this component's object becomes inactive. Null if it belongs to no object.</param>
    /// <param name="first">The steps to run. Null if <see cref="Reuse"/> provides them later.</param>
    internal Coroutine(Coroutines all, Component? owner, IEnumerator? first)
    {
        this.coroutines = all;
        Owner = owner;
        steps = first;
        Done = first == null;
    }

    internal Component? Owner { get; }

    /// <summary>The last value that the coroutine has yielded. Null means that it waits for the next frame.</summary>
    internal object? WaitingFor { get; private set; }

    internal long WaitingSinceFrame { get; private set; }

    /// <summary>When the current <see cref="TimedWait"/> ends. In seconds of game time or real time, whichever the wait uses.</summary>
    internal double DueTime { get; private set; }

    public bool Done { get; private set; }

    /// <summary>Restarts an ended coroutine with new steps. Only safe if no other code can still be waiting for its end.</summary>
    internal void Reuse(IEnumerator first)
    {
        steps = first;
        WaitingFor = null;
        Done = false;
    }

    /// <summary>True if the coroutine has ended and has been removed from the list of running ones, so that it can be reused.</summary>
    internal bool IsFree => Done && !coroutines.Contains(this);

    /// <summary>Ends the coroutine and runs its <c>finally</c> blocks, innermost first.</summary>
    public void Stop()
    {
        if (Done) return;
        Done = true;
        // A coroutine that stops itself is still running its code. Advance cleans up after that.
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
