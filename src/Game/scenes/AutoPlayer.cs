using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik;

/// <summary>Plays the running level with the player's own hand, as fast as the board allows.</summary>
internal static class AutoPlayer
{
    /// <summary>So long a level may take to open before the map counts as the place where nothing can be played.</summary>
    private const double Patience = 5;

    /// <summary>Moves or seconds that are always left to one who has to win, and turns to each time bomb.</summary>
    private const int Spare = 9;

    /// <summary>A tour that needs a win or a loss must not hang on luck: those ways tamper with the level's limit, and a sure win with its time bombs.</summary>
    public static void Join(World world)
    {
        world.AutoPlayer = Play;
        world.WaysToPlay["win"] = static () => Play(null, AtOnce, NeverRunOut);
        world.WaysToPlay["lose"] = static () => Play(null, AtOnce, static manager => manager.SetRemaining(Math.Min(manager.Remaining, 1)));
        world.WaysToPlay["drags"] = static () => Play(null, WithPointer, NeverRunOut);
    }

    /// <summary>Ends after that many moves, or when the level is decided.</summary>
    public static IEnumerator Play(int? moves) => Play(moves, AtOnce, null);

    private static IEnumerator Play(int? moves, Func<PossibleMove, IEnumerator?> make, Action<LevelManager>? beforeMove)
    {
        var search = new MoveSearch();
        var clock = World.Current.Clock;
        var lastInLevel = clock.RealTime;
        for (var left = moves ?? int.MaxValue; left > 0;)
        {
            if (LevelManager.THIS.Live() is not { } manager) throw new ScriptException("no level is open");
            if (IsDecided(manager)) yield break;
            if (manager.GameStatus != GameState.Map) lastInLevel = clock.RealTime;
            else if (clock.RealTime - lastInLevel > Patience) throw new ScriptException("no level is open");
            if (manager.GameStatus is GameState.Playing or GameState.Tutorial && manager.Remaining > 0 && !manager.HasPendingBoardWork67()
                && search.FindAll(manager.field!) is { Count: > 0 } all)
            {
                var move = manager.moveID;
                beforeMove?.Invoke(manager);
                if (make(Best(all)) is { } making) yield return making;
                while (manager.activeSwaps67 > 0) yield return null;
                if (manager.moveID != move) left--;
            }
            yield return null;
        }
    }

    /// <summary>A feast ends only with its moves: once its goals are met they may run out.</summary>
    private static void NeverRunOut(LevelManager manager)
    {
        if (!manager.levelData!.IsTotalTargetReached()) manager.SetRemaining(Math.Max(manager.Remaining, Spare));
        foreach (var piece in manager.field!.GetItems())
        {
            if (piece is itemTimeBomb { timer: < Spare } bomb) bomb.SetTurns(Spare);
        }
    }

    private static IEnumerator? AtOnce(PossibleMove move)
    {
        AI.Drag(move);
        return null;
    }

    private static IEnumerator WithPointer(PossibleMove move)
    {
        var from = move.Items[0].square!.Object.WorldPosition;
        return Finger.Drag(Camera.Main!.ToScreen(from), Camera.Main.ToScreen(from + move.Swipe));
    }

    private static bool IsDecided(LevelManager manager) =>
        manager.GameStatus is GameState.PreWinAnimations or GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver
        || manager is { GameStatus: GameState.BlockedGame, farar_zur_script.IsDecided: true };

    /// <summary>Pairs of special pieces first, then large groups, then what lies low, where more comes down after it.</summary>
    private static PossibleMove Best(List<PossibleMove> moves) => moves.MaxBy(static move =>
    {
        var specials = move.Items.Count(static piece => piece.currentType != ItemsTypes.NONE);
        var large = move.Items.Length > 3 ? 1 : 0;
        return 100 * (specials + large) + move.Items[0].square!.row;
    });
}
