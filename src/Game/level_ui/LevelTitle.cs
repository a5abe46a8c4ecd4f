using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Returns the title of the chosen level. In the cup (rounds on old levels after the end of the road), the title is the round, because a low level number would
/// look like lost progress.
/// </summary>
public static class LevelTitle
{
    public static string GetTitle(LevelManager manager) => GetCupRound(manager) is { } round ? $"جام {round}" : $"مرحله {manager.currentLevel}";

    /// <summary>Returns the current round of the cup (rounds on old levels), or null if the level isn't played for the cup.</summary>
    public static int? GetCupRound(LevelManager manager)
    {
        // A win has already increased the stored round.
        if (manager is { GameStatus: GameState.PreWinAnimations or GameState.Win, IsNewCupRound: true }) return Player.CupRound - 1;
        return manager.IsCupRound ? Player.CupRound : null;
    }
}
