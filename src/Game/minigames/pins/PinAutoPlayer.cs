namespace Tarnvik.Minigames;

/// <summary>Plays the current stage automatically, for test scripts. It pulls the pins that the hint button shows.</summary>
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
