/*
 * Steps through a finished move on the board, with the pin first and then one flow at a time.
 * Advance drives it and IsDone tells the caller when to stop. When a flow turns a chamber solid,
 * sparks fly and the cooled callback runs.
 */
namespace Tarnvik.Minigames;

/// <summary>Shows a pull: the pin slides out, then the liquids run, one after the other. The model is ahead; only the record tells.</summary>
public sealed class PinMovePlayback(PinBoard board, PinMove move, bool calm, Action cooled)
{
    private bool isPinSliding = true;
    private int flowIndex;
    private float stepAge;

    public bool IsDone => !isPinSliding && flowIndex == move.flows.Count;

    public void Advance(float seconds)
    {
        // The age counts within the current step only. With calm off, a frame of 0.11 s brings the
        // pin to a share of 0.11 / 0.22 = 0.5.
        stepAge += seconds;
        if (isPinSliding) ShowPinSliding(MathF.Min(stepAge / (calm ? 0.1f : 0.22f), 1));
        else ShowFlow(move.flows[flowIndex], MathF.Min(stepAge / (calm ? 0.12f : 0.55f), 1));
    }

    private void ShowPinSliding(float share)
    {
        board.Pins[move.gate].SlideOut(share);
        if (share < 1) return;
        stepAge = 0;
        isPinSliding = false;
        board.RefreshPins();
    }

    private void ShowFlow(PinFlow flow, float share)
    {
        board.Show(flow, share);
        if (share < 1) return;
        stepAge = 0;
        flowIndex++;
        var target = board.Chambers[flow.to];
        // Must be worked out before Show(flow.after), while the chamber still shows its old
        // filling.
        var sets = target.ShownFilling != Filling.SolidCindral && flow.after[flow.to] == Filling.SolidCindral;
        board.Show(flow.after);
        if (!sets) return;
        board.BurstSparks(target.Position, 12);
        cooled();
    }
}
