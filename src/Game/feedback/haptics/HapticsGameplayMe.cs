using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Vibrations of the game itself. None may ever stop a move.</summary>
public static class HapticsGameplayMe
{
    public static void Pulse(HapticIdMe id)
    {
        if (PowerUpTrial.Settings is { enableHaptics: true }) Guard.Run(() => HapticsManagerMe.EnsureInstance().Play(id));
    }

    public static void Won() => Pulse(HapticIdMe.BigWin);

    public static void Lost()
    {
        if (PowerUpTrial.Settings is { playFailureHaptic: true }) Pulse(HapticIdMe.Fail);
    }

    public static void Bind()
    {
        LevelManager.OnWin -= Won;
        LevelManager.OnLose -= Lost;
        LevelManager.OnWin += Won;
        LevelManager.OnLose += Lost;
    }
}
