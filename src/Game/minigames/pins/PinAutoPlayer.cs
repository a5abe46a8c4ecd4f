namespace Tarnvik.Minigames;

/// <summary>
/// Plays the current stage of the pin minigame automatically, for test scripts. It presses the hint button, and then pulls the pin that the hint shows.
/// </summary>
internal static class PinAutoPlayer
{
    public static IEnumerator Play(CindralPinGame game)
    {
        while (game is { Model: { State: PinState.Playing } model, View: { Board: { } board } view })
        {
            yield return SimulatedPointer.Tap(((Element)view.Find("Pin Content/Hint")!).ScreenCentre);
            yield return SimulatedPointer.Tap(board.PinHandles[model.Hint()].ScreenCentre);
            while (view.Busy) yield return null;
        }
    }
}
