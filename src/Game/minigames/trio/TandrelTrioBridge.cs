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

    protected override void OnDisabled() => Disconnect();

    private void OnEnter()
    {
        // Who has never opened a puzzle shall not wait for its file at every level.
        if (!service.HasRuns || LevelManager.THIS.Live() is not { } level) return;
        var eligible = (settings.includeCupLevels || !level.cupStateLevel)
            && (!settings.onlyNewMainLevels || Player.HighestLevel < level.currentLevel);
        service.BeginMainLevelAttempt(Guid.NewGuid().ToString("N"), level.currentLevel, eligible);
    }

    private void OnWon() => service.CompleteMainLevelAttempt(won: true);

    private void OnLost() => service.CompleteMainLevelAttempt(won: false);
}
