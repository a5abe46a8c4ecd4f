namespace Tarnvik.Board;

/// <summary>Counts the seconds of a timed level down while it is played.</summary>
public sealed class Counter_ : Component, IUpdate
{
    private double passed;

    public void Update()
    {
        if (LevelManager.THIS is not { levelData.limitType: LIMIT.TIME, Now.ClockRuns: true } manager) return;
        passed += World.Current.Clock.DeltaTime;
        if (passed < 1) return;
        passed -= 1;
        manager.Spend(LIMIT.TIME);
        manager.CheckWinLose();
    }
}
