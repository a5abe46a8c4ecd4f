namespace Tarnvik.Engine;

/// <summary>Runs all tweens of the game, in the order in which they were started.</summary>
public sealed class TweenRunner
{
    private readonly List<Tween> running = [];

    /// <summary>
    /// Starts an animation that calls <paramref name="applyProgress"/> in every frame with a value from 0 to 1. The first call comes after this method has
    /// returned.
    /// </summary>
    public Tween Start(float seconds, Action<float>? applyProgress, Entity? owner = null)
    {
        var tween = new Tween(owner, seconds, applyProgress);
        running.Add(tween);
        return tween;
    }

    /// <summary>Calls an action after the given game time, unless the owner is destroyed first.</summary>
    public Tween CallAfter(float seconds, Action action, Entity? owner = null) => Start(0, null, owner).WithDelay(seconds).OnCompleted(action);

    public void CancelAll(Entity owner)
    {
        foreach (var tween in running)
        {
            if (tween.Owner == owner) tween.Cancel();
        }
    }

    internal void UpdateAll(Clock clock)
    {
        // Update only the tweens that exist now. Those that are started during this loop are first updated in the next frame.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (tween.IsDone) continue;
            if (tween.Owner is { IsDestroyed: true })
            {
                tween.Cancel();
                continue;
            }
            try { tween.Advance(tween.IsRealTime ? clock.RealDeltaTime : clock.DeltaTime); }
            catch (Exception error)
            {
                tween.Cancel();
                Log.Error(error);
            }
        }
        running.RemoveAll(static tween => tween.IsDone);
    }
}
