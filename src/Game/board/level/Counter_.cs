namespace Tarnvik.Board;

/// <summary>Counts the seconds of a timed level down while it is played.</summary>
public sealed class Counter_ : Component, IUpdate
{
    private double elapsedSeconds;

    public void Update()
    {
        if (LevelManager.THIS is not { levelData.limitType: LIMIT.TIME, PlayState.IsClockRunning: true } manager) return;
        elapsedSeconds += World.Current.Clock.DeltaTime;
        if (elapsedSeconds < 1) return;
        elapsedSeconds -= 1;
        manager.UseMoveOrSecond(LIMIT.TIME);
        manager.CheckWinLose();
    }
}
