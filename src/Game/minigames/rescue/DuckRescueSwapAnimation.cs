/*
 * Plays back a turn that the model has already finished, so nothing here changes the rules or the
 * score. Advance runs the current phase on the board view, and BeginNextPhase picks the next one
 * when its time is up. A rejected swap goes forth and back; an accepted one alternates between
 * removing and falling for each wave. Both end by painting the final board.
 */
namespace Tarnvik.Minigames;

/// <summary>Animates a recorded swap, and then the steps in which matched pieces disappear and others fall.</summary>
/// <param name="onWaveBegan">Called at the start of each step, with the step and its index.</param>
internal sealed class DuckRescueSwapAnimation(DuckRescueBoardView board, RescueTurn turn, bool isMotionReduced, Action<RescueWave, int> onWaveBegan)
{
    private enum Phase { Swapping, SwappingBack, Removing, Falling, Done }

    private Phase phase;
    private float phaseTime;
    private int wave = -1;

    public RescueTurn AnimatedSwap => turn;

    public bool IsDone => phase == Phase.Done;

    /// <summary>
    /// Valid only while removing or falling, since the index is -1 during the swap and past the end
    /// when done.
    /// </summary>
    private RescueWave CurrentWave => turn.waves[wave];

    public void Advance(float dt)
    {
        phaseTime += dt;
        var progress = MathF.Min(1, phaseTime / (isMotionReduced ? 0.06f : phase == Phase.Falling ? 0.22f : 0.14f));
        ShowAnimationPhase(progress);
        if (progress < 1) return;
        // Leftover time is dropped, so one call finishes at most one phase, however large dt is.
        phaseTime = 0;
        phase = BeginNextPhase();
        // Paint has just put the pieces at rest in their new cells. Without this, falling pieces
        // would show at their destination before they start to fall.
        ShowAnimationPhase(0);
    }

    private void ShowAnimationPhase(float progress)
    {
        switch (phase)
        {
            case Phase.Swapping or Phase.SwappingBack:
                board.ShowSwap(turn.a, turn.b, phase == Phase.Swapping ? progress : 1 - progress);
                break;
            case Phase.Removing:
                board.ShowShrinkingPieces(CurrentWave.removed, (1 - progress) * (isMotionReduced ? 1 : 1 + 0.12f * MathF.Sin(MathF.PI * progress)));
                break;
            case Phase.Falling:
                board.ShowFallingPieces(CurrentWave.source, Easings.OutCubic(progress));
                break;
        }
    }

    private Phase BeginNextPhase()
    {
        if (phase == Phase.Swapping && !turn.accepted)
        {
            Audio.Play("wrongMatch");
            return Phase.SwappingBack;
        }
        if (phase == Phase.Removing)
        {
            board.Paint(CurrentWave.after);
            return Phase.Falling;
        }
        if (++wave >= turn.waves.Count)
        {
            // After a reshuffle, the final board differs from the last wave's result, so it needs
            // its own painting.
            board.Paint(turn.final);
            return Phase.Done;
        }
        board.Paint(CurrentWave.before);
        onWaveBegan(CurrentWave, wave);
        return Phase.Removing;
    }
}
