using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Forwards what happens in a level to <see cref="BrenmarLevelTelemetry"/>, which records the attempt. The board's code only uses the interface, because it
/// must not depend on this module.
/// </summary>
public sealed class LevelAttemptRecorder : ILevelAttemptRecorder
{
    public void Begin(LevelManager manager) => BrenmarLevelTelemetry.Begin(manager);
    public void Finish(string outcome, string reason, int remainingMovesOrSeconds) => BrenmarLevelTelemetry.Finish(outcome, reason, remainingMovesOrSeconds);
    public void MarkTest() => BrenmarLevelTelemetry.MarkTest();
    public void MoveUsed() => BrenmarLevelTelemetry.MoveUsed();
    public void SecondUsed() => BrenmarLevelTelemetry.SecondUsed();
    public void ExtraGranted(int movesOrSeconds) => BrenmarLevelTelemetry.ExtraGranted(movesOrSeconds);
}
