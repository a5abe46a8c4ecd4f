using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik;

/// <summary>Plays the current level automatically. Used by scripts that test the game.</summary>
internal static class LevelAutoPlayer
{
    /// <summary>How long a script waits for a level to open. If the map is still visible after this time, the script fails.</summary>
    private const double LevelOpeningTimeoutSeconds = 5;

    /// <summary>
    /// Before each move, a script that must win raises the remaining moves or seconds to at least this number. Time bombs get at least this many turns.
    /// </summary>
    private const int GuaranteedMovesOrSecondsLeft = 9;

    /// <summary>
    /// Registers the script commands that play levels. Some commands change the number of moves left, so that the level is certainly won or lost.
    /// </summary>
    public static void RegisterScriptCommands(World world)
    {
        world.PlayMovesAutomatically = Play;
        world.AutoPlayModesByName["win"] = static () => Play(null, MakeMoveDirectly, EnsureMovesLeft);
        world.AutoPlayModesByName["lose"] = static () =>
            Play(null, MakeMoveDirectly, static manager => manager.SetMovesOrSecondsLeft(Math.Min(manager.MovesOrSecondsLeft, 1)));
        world.AutoPlayModesByName["drags"] = static () => Play(null, MakeMoveWithPointer, EnsureMovesLeft);
    }

    /// <summary>Plays until the level is won or lost, or until the given number of moves has been made.</summary>
    /// <param name="moves">The maximum number of moves. Null for no limit.</param>
    public static IEnumerator Play(int? moves) => Play(moves, MakeMoveDirectly, null);

    private static IEnumerator Play(int? moves, Func<PossibleMove, IEnumerator?> makeMove, Action<LevelManager>? beforeMove)
    {
        var search = new PossibleMoveSearch();
        var clock = World.Current.Clock;
        var lastTimeInLevel = clock.RealTime;
        for (var left = moves ?? int.MaxValue; left > 0;)
        {
            if (LevelManager.THIS.NullIfDestroyed() is not { } manager) throw new ScriptException("no level is open");
            if (IsLevelWonOrLost(manager)) yield break;
            if (manager.GameStatus != GameState.Map) lastTimeInLevel = clock.RealTime;
            else if (clock.RealTime - lastTimeInLevel > LevelOpeningTimeoutSeconds) throw new ScriptException("no level is open");
            if (manager.GameStatus is GameState.Playing or GameState.Tutorial && manager.MovesOrSecondsLeft > 0 && !manager.HasPendingBoardWork67()
                && search.FindAllMoves(manager.field!) is { Count: > 0 } all)
            {
                var move = manager.moveID;
                beforeMove?.Invoke(manager);
                if (makeMove(ChooseBestMove(all)) is { } moveAnimation) yield return moveAnimation;
                while (manager.activeSwaps67 > 0) yield return null;
                if (manager.moveID != move) left--;
            }
            yield return null;
        }
    }

    /// <summary>Prevents the level from running out of moves or seconds, and keeps time bombs from exploding.</summary>
    private static void EnsureMovesLeft(LevelManager manager)
    {
        // Don't add moves after the goals are met, because some levels only end after their last move.
        if (!manager.levelData!.IsTotalTargetReached()) manager.SetMovesOrSecondsLeft(Math.Max(manager.MovesOrSecondsLeft, GuaranteedMovesOrSecondsLeft));
        foreach (var piece in manager.field!.GetItems())
        {
            if (piece is itemTimeBomb { timer: < GuaranteedMovesOrSecondsLeft } bomb) bomb.SetTurnsLeft(GuaranteedMovesOrSecondsLeft);
        }
    }

    private static IEnumerator? MakeMoveDirectly(PossibleMove move)
    {
        AI.Drag(move);
        return null;
    }

    private static IEnumerator MakeMoveWithPointer(PossibleMove move)
    {
        var from = move.Pieces[0].square!.Object.WorldPosition;
        return SimulatedPointer.Drag(Camera.Main!.WorldToScreen(from), Camera.Main.WorldToScreen(from + move.Swipe));
    }

    private static bool IsLevelWonOrLost(LevelManager manager) =>
        manager.GameStatus is GameState.PreWinAnimations or GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver
        || manager is { GameStatus: GameState.BlockedGame, farar_zur_script.IsWonOrLost: true };

    /// <summary>
    /// Prefers moves with special pieces or large matches. Among equally good moves, chooses the lowest on the board, because it makes more pieces fall.
    /// </summary>
    private static PossibleMove ChooseBestMove(List<PossibleMove> moves) => moves.MaxBy(static move =>
    {
        var specials = move.Pieces.Count(static piece => piece.currentType != ItemsTypes.NONE);
        var large = move.Pieces.Length > 3 ? 1 : 0;
        return 100 * (specials + large) + move.Pieces[0].square!.row;
    });
}
