namespace Tarnvik.Minigames;

/// <summary>Plays the duck rescue automatically, for test scripts. It always makes the move that the hint suggests.</summary>
internal static class RescueAutoPlayer
{
    /// <summary>Roughly the time that a good player needs to find a move.</summary>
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
