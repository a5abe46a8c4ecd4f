using System.Collections;

namespace Tarnvik.Engine;

/// <summary>A method that runs across several frames. Another coroutine can yield it to wait until it is finished or stopped.</summary>
public sealed class Coroutine : IWait
{
    private readonly CoroutineRunner runner;
    private IEnumerator? steps;

    /// <summary>The enumerators that wait for a nested enumerator to finish. Created on first use, because most coroutines have no nested ones.</summary>
    private Stack<IEnumerator>? suspendedCallers;

    private bool isExecuting;

    /// <param name="runner">Runs this coroutine and all others of the game.</param>
    /// <param name="owner">The coroutine is stopped when this component's object becomes inactive. Null if it belongs to no object.</param>
    /// <param name="firstSteps">The steps to run. Null if <see cref="RestartWith"/> provides them later.</param>
    internal Coroutine(CoroutineRunner runner, Component? owner, IEnumerator? firstSteps)
    {
        this.runner = runner;
        Owner = owner;
        steps = firstSteps;
        IsDone = firstSteps == null;
    }

    internal Component? Owner { get; }

    /// <summary>The last value that the coroutine has yielded. Null means that it waits for the next frame.</summary>
    internal object? WaitingFor { get; private set; }

    internal long WaitingSinceFrame { get; private set; }

    /// <summary>The time at which the current <see cref="TimedWait"/> ends, in seconds of game time or real time, depending on the wait.</summary>
    internal double WaitEndTime { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Restarts an ended coroutine with new steps. Only safe if no other code can still be waiting for its end.</summary>
    internal void RestartWith(IEnumerator newSteps)
    {
        steps = newSteps;
        WaitingFor = null;
        IsDone = false;
    }

    internal bool IsReusable => IsDone && !runner.Contains(this);

    /// <summary>Ends the coroutine and runs its <c>finally</c> blocks, innermost first.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        // If the coroutine stops itself, its code is still running, so RunToNextWait disposes the steps later.
        if (!isExecuting) DisposeSteps();
    }

    internal void RunToNextWait()
    {
        isExecuting = true;
        try
        {
            while (!IsDone && steps is { } innermostSteps)
            {
                if (!innermostSteps.MoveNext())
                {
                    ReturnToCaller(innermostSteps);
                    continue;
                }
                if (innermostSteps.Current is IEnumerator nestedSteps)
                {
                    (suspendedCallers ??= new()).Push(innermostSteps);
                    steps = nestedSteps;
                    continue;
                }
                if (innermostSteps.Current is Coroutine { IsDone: true }) continue;
                WaitingFor = innermostSteps.Current;
                WaitingSinceFrame = runner.CurrentFrame;
                if (WaitingFor is TimedWait timedWait) WaitEndTime = runner.GetCurrentTimeFor(timedWait) + timedWait.Seconds;
                return;
            }
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
        finally
        {
            isExecuting = false;
            if (IsDone) DisposeSteps();
        }
        if (IsDone) return;
        IsDone = true;
        DisposeSteps();
        runner.ResumeCoroutinesWaitingFor(this);
    }

    private void DisposeSteps()
    {
        while (steps is { } innermostSteps)
        {
            try { ReturnToCaller(innermostSteps); }
            catch (Exception error) { Log.Error(error); }
        }
    }

    private void ReturnToCaller(IEnumerator finishedSteps)
    {
        steps = suspendedCallers is { Count: > 0 } ? suspendedCallers.Pop() : null;
        (finishedSteps as IDisposable)?.Dispose();
    }
}
