namespace Tarnvik.Board;

/// <summary>Counts down the seconds of a timed level. Stops while play is interrupted, for example by an open window, but not while pieces fall.</summary>
public sealed class Counter_ : Component, IUpdate
{
    private double secondsSinceLastCount;

    public void Update()
    {
        // Begin the next level with a full second.
        if (LevelManager.GetGameStatus == GameState.Map) secondsSinceLastCount = 0;
        if (LevelManager.THIS is not { levelData.limitType: LIMIT.TIME, AllowedPlayerActions.IsLevelTimerRunning: true } manager) return;
        secondsSinceLastCount += World.Current.Clock.DeltaTime;
        if (secondsSinceLastCount < 1) return;
        secondsSinceLastCount -= 1;
        manager.UseMoveOrSecond(LIMIT.TIME);
        manager.CheckWinLose();
    }
}
