namespace Tarnvik.Minigames;

/// <summary>For scripts: plays the open attempt to its end with the pointer, always by the hint.</summary>
internal static class RescueAutoPlayer
{
    /// <summary>About what a decent player needs to find a move.</summary>
    private const float ThinkingSeconds = 2.2f;

    public static IEnumerator Play(BrenmarMiniGameHub hub)
    {
        while (hub is { Model.State: RescueState.Playing, View: { } view } && hub.Model.Hint() is var (a, b))
        {
            yield return Wait.RealSeconds(ThinkingSeconds);
            yield return SimulatedPointer.Drag(view.ScreenPositionOf(a), view.ScreenPositionOf(b));
            while (view.Exists() && view.Busy) yield return null;
        }
    }
}
