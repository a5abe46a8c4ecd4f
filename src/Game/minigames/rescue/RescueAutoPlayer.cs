namespace Tarnvik.Minigames;

/// <summary>For scripts: plays the open attempt to its end with the pointer, always by the hint.</summary>
internal static class RescueAutoPlayer
{
    /// <summary>About what a decent player needs to find a move.</summary>
    private const float SecondsBetweenMoves = 2.2f;

    public static IEnumerator Play(BrenmarMiniGameHub hub)
    {
        while (hub is { Model.State: RescueState.Playing, View: { } view } && hub.Model.Hint() is var (a, b))
        {
            yield return Wait.RealSeconds(SecondsBetweenMoves);
            yield return SimulatedPointer.Drag(view.GetScreenPosition(a), view.GetScreenPosition(b));
            while (view.Exists() && view.Busy) yield return null;
        }
    }
}
