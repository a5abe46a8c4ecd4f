/*
 * Runs a finished turn through a small state machine: the swap, a swap back if it was rejected, a
 * removal and a fall for each wave, then the final board. The owner calls Advance with frame times
 * until IsDone. Advance draws the current phase and, when its time is up, lets StartNextPhase
 * prepare the board and choose the next one.
 */
namespace Tarnvik.Minigames;

/// <summary>Shows a turn that the model has already played: the swap, then each wave's removal and fall.</summary>
/// <param name="waveBegins">Hears the wave and its number from 0.</param>
internal sealed class RescueTurnPlayback(RescueBoard board, RescueTurn turn, bool calm, Action<RescueWave, int> waveBegins)
{
    private enum Phase { Swapping, SwappingBack, Removing, Falling, Done }

    private Phase phase;
    private float phaseTime;
    /// <summary>
    /// Starts at -1 because StartNextPhase adds 1 before it reads a wave. CurrentWave is therefore
    /// valid only while removing or falling.
    /// </summary>
    private int wave = -1;

    public RescueTurn Turn => turn;

    public bool IsDone => phase == Phase.Done;

    private RescueWave CurrentWave => turn.waves[wave];

    public void Advance(float dt)
    {
        phaseTime += dt;
        var t = MathF.Min(1, phaseTime / (calm ? 0.06f : phase == Phase.Falling ? 0.22f : 0.14f));
        ShowPhase(t);
        if (t < 1) return;
        // Drops any time left over, so one call ends at most one phase, however large dt is.
        phaseTime = 0;
        phase = StartNextPhase();
        // Draws the start of the new phase in the same call, so that a freshly painted board isn't
        // seen before its fall begins.
        ShowPhase(0);
    }

    private void ShowPhase(float t)
    {
        switch (phase)
        {
            case Phase.Swapping or Phase.SwappingBack:
                board.ShowSwap(turn.a, turn.b, phase == Phase.Swapping ? t : 1 - t);
                break;
            case Phase.Removing:
                board.ShowRemoval(CurrentWave.removed, (1 - t) * (calm ? 1 : 1 + 0.12f * MathF.Sin(MathF.PI * t)));
                break;
            case Phase.Falling:
                board.ShowFall(CurrentWave.source, Eases.OutCubic(t));
                break;
        }
    }

    private Phase StartNextPhase()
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
        // Reached after an accepted swap, a swap back or a fall. A turn without waves goes
        // straight to the final board.
        if (++wave >= turn.waves.Count)
        {
            board.Paint(turn.final);
            return Phase.Done;
        }
        board.Paint(CurrentWave.before);
        waveBegins(CurrentWave, wave);
        return Phase.Removing;
    }
}
