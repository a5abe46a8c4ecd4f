using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik;

/// <summary>Plays the running level with the player's own hand, as fast as the board allows.</summary>
internal static class AutoPlayer
{
    /// <summary>So long a level may take to open before the map counts as the place where nothing can be played.</summary>
    private const double MapTimeoutSeconds = 5;

    /// <summary>Moves or seconds that are always left to one who has to win, and turns to each time bomb.</summary>
    private const int MinMovesLeft = 9;

    /// <summary>A tour that needs a win or a loss must not hang on luck: those ways tamper with the level's limit, and a sure win with its time bombs.</summary>
    public static void AddTo(World world)
    {
        world.AutoPlayer = Play;
        world.AutoPlayModes["win"] = static () => Play(null, MakeMoveDirectly, EnsureMovesLeft);
        world.AutoPlayModes["lose"] = static () => Play(null, MakeMoveDirectly, static manager => manager.SetMovesOrSecondsLeft(Math.Min(manager.MovesOrSecondsLeft, 1)));
        world.AutoPlayModes["drags"] = static () => Play(null, MakeMoveWithPointer, EnsureMovesLeft);
    }

    /// <summary>Ends after that many moves, or when the level is decided.</summary>
    public static IEnumerator Play(int? moves) => Play(moves, MakeMoveDirectly, null);

    private static IEnumerator Play(int? moves, Func<PossibleMove, IEnumerator?> make, Action<LevelManager>? beforeMove)
    {
        var search = new MoveSearch();
        var clock = World.Current.Clock;
        var lastInLevel = clock.RealTime;
        for (var left = moves ?? int.MaxValue; left > 0;)
        {
            if (LevelManager.THIS.Live() is not { } manager) throw new ScriptException("no level is open");
            if (IsLevelDecided(manager)) yield break;
            if (manager.GameStatus != GameState.Map) lastInLevel = clock.RealTime;
            else if (clock.RealTime - lastInLevel > MapTimeoutSeconds) throw new ScriptException("no level is open");
            if (manager.GameStatus is GameState.Playing or GameState.Tutorial && manager.MovesOrSecondsLeft > 0 && !manager.HasPendingBoardWork67()
                && search.FindAll(manager.field!) is { Count: > 0 } all)
            {
                var move = manager.moveID;
                beforeMove?.Invoke(manager);
                if (make(ChooseBestMove(all)) is { } making) yield return making;
                while (manager.activeSwaps67 > 0) yield return null;
                if (manager.moveID != move) left--;
            }
            yield return null;
        }
    }

    /// <summary>A feast ends only with its moves: once its goals are met they may run out.</summary>
    private static void EnsureMovesLeft(LevelManager manager)
    {
        if (!manager.levelData!.IsTotalTargetReached()) manager.SetMovesOrSecondsLeft(Math.Max(manager.MovesOrSecondsLeft, MinMovesLeft));
        foreach (var piece in manager.field!.GetItems())
        {
            if (piece is itemTimeBomb { timer: < MinMovesLeft } bomb) bomb.SetTurns(MinMovesLeft);
        }
    }

    private static IEnumerator? MakeMoveDirectly(PossibleMove move)
    {
        AI.Drag(move);
        return null;
    }

    private static IEnumerator MakeMoveWithPointer(PossibleMove move)
    {
        var from = move.Items[0].square!.Object.WorldPosition;
        return SimulatedPointer.Drag(Camera.Main!.ToScreen(from), Camera.Main.ToScreen(from + move.Swipe));
    }

    private static bool IsLevelDecided(LevelManager manager) =>
        manager.GameStatus is GameState.PreWinAnimations or GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver
        || manager is { GameStatus: GameState.BlockedGame, farar_zur_script.IsOver: true };

    /// <summary>Pairs of special pieces first, then large groups, then what lies low, where more comes down after it.</summary>
    private static PossibleMove ChooseBestMove(List<PossibleMove> moves) => moves.MaxBy(static move =>
    {
        var specials = move.Items.Count(static piece => piece.currentType != ItemsTypes.NONE);
        var large = move.Items.Length > 3 ? 1 : 0;
        return 100 * (specials + large) + move.Items[0].square!.row;
    });
}
