using Tarnvik.Board;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Tells the three puzzles on the map when the player wins or loses a level. Winning a new level earns the player moves in these puzzles.</summary>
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

    /// <summary>If the player left a level during the win animation, reports the win to the service now, so that the player still gets the reward.</summary>
    private void ReportUnreportedWin()
    {
        if (settings is not { connectToTandrel: true, onlyNewMainLevels: true } || service.UnreportedLevelNumber is not { } level) return;
        if (level > 0 ? level <= Player.HighestLevel : -level <= Player.CupRound) OnWon();
    }

    private void OnEnter()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } level) return;
        // Check before the level starts whether it is new. After a win, it would look like a repeated level.
        var isNew = Player.HighestLevel < level.currentLevel;
        var isEligible = level.IsCupRound ? settings.includeCupLevels : isNew || !settings.onlyNewMainLevels;
        // If a cup round repeats an old level, use a negative number, so that the round isn't confused with the level on the map.
        var levelNumber = level.IsCupRound && !isNew ? -(Player.CupRound + 1) : level.currentLevel;
        service.BeginMainLevelAttempt(Guid.NewGuid().ToString("N"), levelNumber, isEligible);
    }

    private void OnWon() => service.CompleteMainLevelAttempt(won: true);

    private void OnLost() => service.CompleteMainLevelAttempt(won: false);
}
