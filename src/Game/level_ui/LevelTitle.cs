using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>What the chosen level is called. A round of the cup borrows an old level, whose number would look like lost progress.</summary>
public static class LevelTitle
{
    public static string GetTitle(LevelManager manager) => GetCupRound(manager) is { } round ? $"جام {round}" : $"مرحله {manager.currentLevel}";

    /// <summary>Null when the level is played for its own sake.</summary>
    public static int? GetCupRound(LevelManager manager)
    {
        // A win has moved the cup on already.
        if (manager is { GameStatus: GameState.PreWinAnimations or GameState.Win, IsNewCupRound: true }) return Player.CupRound - 1;
        return manager.IsCupRound ? Player.CupRound : null;
    }
}
