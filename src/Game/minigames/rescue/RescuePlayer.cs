namespace Tarnvik.Minigames;

/// <summary>For scripts: plays the open attempt to its end with the pointer, always by the hint.</summary>
internal static class RescuePlayer
{
    /// <summary>About what a decent player needs to find a move.</summary>
    private const float Thinking = 2.2f;

    public static IEnumerator Play(BrenmarMiniGameHub hub)
    {
        while (hub is { Model.State: RescueState.Playing, View: { } view } && hub.Model.Hint() is var (a, b))
        {
            yield return Wait.RealSeconds(Thinking);
            yield return Finger.Drag(view.PlaceOf(a), view.PlaceOf(b));
            while (view.Exists() && view.Busy) yield return null;
        }
    }
}
