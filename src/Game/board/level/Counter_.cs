namespace Tarnvik.Board;

/// <summary>Counts the seconds of a timed level down while it is played.</summary>
public sealed class Counter_ : Component, IUpdate
{
    private double secondsSinceLastCount;

    public void Update()
    {
        if (LevelManager.THIS is not { levelData.limitType: LIMIT.TIME, PlayState.IsClockRunning: true } manager) return;
        secondsSinceLastCount += World.Current.Clock.DeltaTime;
        if (secondsSinceLastCount < 1) return;
        secondsSinceLastCount -= 1;
        manager.UseMoveOrSecond(LIMIT.TIME);
        manager.CheckWinLose();
    }
}
