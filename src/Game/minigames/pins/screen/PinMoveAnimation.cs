/*
 * Plays back one recorded move in steps: first the pin slides out, then each flow of the move runs
 * in order. The caller passes the frame time to Advance until IsDone is true. Each step has its
 * own clock, stepAge, which starts again from 0 when the step ends.
 */
namespace Tarnvik.Minigames;

/// <summary>Animates a pulled pin and then the flowing liquids. It uses the recorded move, because the model already contains the final state.</summary>
public sealed class PinMoveAnimation(PinAndPipeBoard board, PinMove move, bool isMotionReduced, Action onSyrupSolidified)
{
    private bool isPinSliding = true;
    private int flowIndex;
    private float stepAge;

    /// <summary>
    /// A move without flows is done as soon as the pin is out. Don't call Advance after that,
    /// because flowIndex would then be past the end of the list.
    /// </summary>
    public bool IsDone => !isPinSliding && flowIndex == move.flows.Count;

    public void Advance(float seconds)
    {
        stepAge += seconds;
        if (isPinSliding) ShowPinSliding(MathF.Min(stepAge / (isMotionReduced ? 0.1f : 0.22f), 1));
        else ShowLiquidFlow(move.flows[flowIndex], MathF.Min(stepAge / (isMotionReduced ? 0.12f : 0.55f), 1));
    }

    private void ShowPinSliding(float progress)
    {
        board.PinHandles[move.gate].SlideOut(progress);
        if (progress < 1) return;
        stepAge = 0;
        isPinSliding = false;
        board.RefreshPinHandles();
    }

    private void ShowLiquidFlow(PinFlow flow, float progress)
    {
        board.Show(flow, progress);
        if (progress < 1) return;
        stepAge = 0;
        flowIndex++;
        var target = board.ChamberViews[flow.to];
        // This compares the filling on screen with the recorded one, so it must come before the
        // board shows flow.after. Syrup that was already solid causes no second burst.
        var becomesSolid = target.DisplayedFilling != Filling.SolidCindral && flow.after[flow.to] == Filling.SolidCindral;
        board.Show(flow.after);
        if (!becomesSolid) return;
        board.EmitSparks(target.Position, 12);
        onSyrupSolidified();
    }
}
