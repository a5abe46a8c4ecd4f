using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Creates the title of a level from its number, or from the round of the cup.</summary>
public static class LevelTitle
{
    // In the cup, old levels are played again. Show the round instead of the level, because a low level number would look like lost progress.
    public static string GetTitle(LevelManager manager) => GetCupRound(manager) is { } round ? $"جام {round}" : $"مرحله {manager.currentLevel}";

    /// <summary>Returns the current round of the cup, in which old levels are played again. Null if the level isn't played for the cup.</summary>
    public static int? GetCupRound(LevelManager manager)
    {
        // After a win, Player.CupRound is already the next round, so return the round before it.
        if (manager is { GameStatus: GameState.PreWinAnimations or GameState.Win, IsNewCupRound: true }) return Player.CupRound - 1;
        return manager.IsCupRound ? Player.CupRound : null;
    }
}
