using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Vibrates the game controller at events in a level. Errors are caught, so that they never interrupt a move.</summary>
public static class HapticsGameplayMe
{
    private static bool IsEnabled => PowerUpTrial.Settings is { enableHaptics: true };

    /// <summary>Prepares the vibrations when a board is created, so that the first one isn't delayed.</summary>
    public static void EnsureCreated()
    {
        if (IsEnabled) HapticsManagerMe.EnsureInstance();
    }

    public static void Pulse(HapticIdMe id)
    {
        if (IsEnabled) SafeCall.Run(static id => HapticsManagerMe.EnsureInstance().Play(id), id);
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
