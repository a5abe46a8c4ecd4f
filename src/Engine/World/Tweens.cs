namespace Tarnvik.Engine;

/// <summary>All running changes of a world, in the order in which they began.</summary>
public sealed class Tweens
{
    private readonly List<Tween> running = [];

    /// <summary>Hands 0 to 1 to <paramref name="set"/> over the given time, first when the changes of a frame are next due.</summary>
    public Tween Start(float seconds, Action<float>? set, Entity? owner = null)
    {
        var tween = new Tween(owner, seconds, set);
        running.Add(tween);
        return tween;
    }

    /// <summary>A delayed call.</summary>
    public Tween CallAfter(float seconds, Action action, Entity? owner = null) => Start(0, null, owner).WithDelay(seconds).Then(action);

    public void CancelAll(Entity owner)
    {
        foreach (var tween in running)
        {
            if (tween.Owner == owner) tween.Cancel();
        }
    }

    internal void Advance(Clock clock)
    {
        // Those that begin in this phase first move in the next frame.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (tween.Done) continue;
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
        running.RemoveAll(static tween => tween.Done);
    }
}
