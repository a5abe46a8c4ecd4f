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
        LevelManager.OnMapState += ReportStoredWin;
    }

    public void Disconnect()
    {
        LevelManager.OnEnterGame -= OnEnter;
        LevelManager.OnWin -= OnWon;
        LevelManager.OnLose -= OnLost;
        LevelManager.OnMapState -= ReportStoredWin;
    }

    protected override void OnEnabled()
    {
        if (settings.connectToTandrel) Connect();
    }

    protected override void OnStart() => ReportStoredWin();

    protected override void OnDisabled() => Disconnect();

    /// <summary>A win is stored some seconds before it is told. Who left the level or the game in between has won all the same.</summary>
    private void ReportStoredWin()
    {
        if (settings is not { connectToTandrel: true, onlyNewMainLevels: true } || service.UnreportedLevel is not { } level) return;
        if (level > 0 ? level <= Player.HighestLevel : -level <= Player.CupStep) OnWon();
    }

    private void OnEnter()
    {
        if (LevelManager.THIS.Live() is not { } level) return;
        var isNew = Player.HighestLevel < level.currentLevel;
        var eligible = level.IsCupRound ? settings.includeCupLevels : isNew || !settings.onlyNewMainLevels;
        // The rounds of the cup play old levels again, and are counted downwards from -1.
        var number = level.IsCupRound && !isNew ? -(Player.CupStep + 1) : level.currentLevel;
        service.BeginMainLevelAttempt(Guid.NewGuid().ToString("N"), number, eligible);
    }

    private void OnWon() => service.CompleteMainLevelAttempt(won: true);

    private void OnLost() => service.CompleteMainLevelAttempt(won: false);
}
