using Tarnvik.Board;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Tells the puzzles of the levels that are played. Whether a win will count is fixed on entering, before it is stored.</summary>
public sealed class TandrelTrioBridge(PuzzleTrioService service, PuzzleSettings settings) : Component
{
    public void Connect()
    {
        Disconnect();
        LevelManager.OnEnterGame += OnEnter;
        LevelManager.OnWin += OnWon;
        LevelManager.OnLose += OnLost;
        LevelManager.OnMapState += ReportUnreportedWin;
    }

    public void Disconnect()
    {
        LevelManager.OnEnterGame -= OnEnter;
        LevelManager.OnWin -= OnWon;
        LevelManager.OnLose -= OnLost;
        LevelManager.OnMapState -= ReportUnreportedWin;
    }

    protected override void OnEnabled()
    {
        if (settings.connectToTandrel) Connect();
    }

    protected override void OnStart() => ReportUnreportedWin();

    protected override void OnDisabled() => Disconnect();

    /// <summary>A win is stored some seconds before it is told. Who left the level or the game in between has won all the same.</summary>
    private void ReportUnreportedWin()
    {
        if (settings is not { connectToTandrel: true, onlyNewMainLevels: true } || service.UnreportedLevelNumber is not { } level) return;
        if (level > 0 ? level <= Player.HighestLevel : -level <= Player.CupRound) OnWon();
    }

    private void OnEnter()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } level) return;
        var isNew = Player.HighestLevel < level.currentLevel;
        var isEligible = level.IsCupRound ? settings.includeCupLevels : isNew || !settings.onlyNewMainLevels;
        // The rounds of the cup play old levels again, and are counted downwards from -1.
        var levelNumber = level.IsCupRound && !isNew ? -(Player.CupRound + 1) : level.currentLevel;
        service.BeginMainLevelAttempt(Guid.NewGuid().ToString("N"), levelNumber, isEligible);
    }

    private void OnWon() => service.CompleteMainLevelAttempt(won: true);

    private void OnLost() => service.CompleteMainLevelAttempt(won: false);
}
