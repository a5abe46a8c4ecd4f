using Tarnvik.Board;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Tells the puzzles of the levels that are played. Whether a win will count is fixed on entering, before it is stored.</summary>
public sealed class TandrelTrioBridge(PuzzleTrioService service, TrioSettings settings) : Component
{
    public void Connect()
    {
        Disconnect();
        LevelManager.OnEnterGame += OnEnter;
        LevelManager.OnWin += OnWon;
        LevelManager.OnLose += OnLost;
    }

    public void Disconnect()
    {
        LevelManager.OnEnterGame -= OnEnter;
        LevelManager.OnWin -= OnWon;
        LevelManager.OnLose -= OnLost;
    }

    protected override void OnEnabled()
    {
        if (settings.connectToTandrel) Connect();
    }

    /// <summary>A win is stored some seconds before it is told. Who closed the game in between has won all the same.</summary>
    protected override void OnStart()
    {
        if (settings is { connectToTandrel: true, onlyNewMainLevels: true } && service.AwaitedLevel <= Player.HighestLevel) OnWon();
    }

    protected override void OnDisabled() => Disconnect();

    private void OnEnter()
    {
        // Who plays no puzzle shall not wait for its file at every level.
        if (!service.IsHungry || LevelManager.THIS.Live() is not { } level) return;
        var eligible = (settings.includeCupLevels || !level.IsCupRound)
            && (!settings.onlyNewMainLevels || Player.HighestLevel < level.currentLevel);
        service.BeginMainLevelAttempt(Guid.NewGuid().ToString("N"), level.currentLevel, eligible);
    }

    private void OnWon() => service.CompleteMainLevelAttempt(won: true);

    private void OnLost() => service.CompleteMainLevelAttempt(won: false);
}
