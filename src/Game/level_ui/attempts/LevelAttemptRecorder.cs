using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Passes events of the current attempt from the board to <see cref="BrenmarLevelTelemetry"/>, which the board can't reference.</summary>
public sealed class LevelAttemptRecorder : ILevelAttemptRecorder
{
    public void Begin(LevelManager manager) => BrenmarLevelTelemetry.Begin(manager);
    public void Finish(string outcome, string reason, int remainingMovesOrSeconds) => BrenmarLevelTelemetry.Finish(outcome, reason, remainingMovesOrSeconds);
    public void MarkTest() => BrenmarLevelTelemetry.MarkTest();
    public void MoveUsed() => BrenmarLevelTelemetry.MoveUsed();
    public void SecondUsed() => BrenmarLevelTelemetry.SecondUsed();
    public void ExtraGranted(int movesOrSeconds) => BrenmarLevelTelemetry.ExtraGranted(movesOrSeconds);
}
