using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Board;

/// <summary>Counts the seconds of a timed level down while it is played.</summary>
public sealed class Counter_ : Component, IUpdate
{
    private double passed;

    public void Update()
    {
        if (LevelManager.THIS is not { levelData: { limitType: LIMIT.TIME, limit: > 0 } level, GameStatus: GameState.Playing } manager) return;
        if (PreFailed.IsPaidFeedbackBlocking85(manager)) return;
        passed += World.Current.Clock.DeltaTime;
        if (passed < 1) return;
        passed -= 1;
        level.limit--;
        BrenmarLevelTelemetry.SecondUsed();
        manager.CheckWinLose();
    }
}
