/*
 * Posts pointer positions and button changes to the current world's input, one step per frame, as
 * the returned coroutine is advanced.
 */
using System.Collections;
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Simulates a player's taps and drags. Positions are in screen pixels.</summary>
public static class SimulatedPointer
{
    private const int TapDurationFrames = 3;
    private const int DragDurationFrames = 14;

    public static IEnumerator Tap(Vector2 position) => PressAndMove(position, position, TapDurationFrames);

    public static IEnumerator Drag(Vector2 from, Vector2 to) => PressAndMove(from, to, DragDurationFrames);

    private static IEnumerator PressAndMove(Vector2 from, Vector2 to, int frames)
    {
        var input = World.Current.Input;
        input.PostPointerPosition(from);
        yield return null;
        input.PostButton(PointerButton.Primary, true);
        for (var i = 0; i < frames; i++)
        {
            // The first two frames stay at the start and the last reaches the end exactly: for 14
            // frames, i = 1 gives 0/12 and i = 13 gives 12/12. Needs more than 2 frames.
            input.PostPointerPosition(Vector2.Lerp(from, to, Math.Max(0, i - 1) / (frames - 2f)));
            yield return null;
        }
        input.PostButton(PointerButton.Primary, false);
        yield return null;
        yield return null;
    }
}
