namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    private sealed class LevelEventSignals
    {
        public readonly Signal MapState = new(), EnterGame = new(), LevelLoaded = new(), WaitForTutorial = new(), MenuPlay = new(),
            SublevelChanged = new(), MenuComplete = new(), StartPlay = new(), Win = new(), Lose = new(), TurnEnd = new(), Combo = new(), Move = new();
    }

    private static readonly PerWorldValue<LevelEventSignals> events = new(() => new LevelEventSignals());

    public static event Action OnMapState { add => events.Value.MapState.Add(value); remove => events.Value.MapState.Remove(value); }

    /// <summary>Raised at each attempt at a level, after its file has been read and before its boards are built.</summary>
    public static event Action OnEnterGame { add => events.Value.EnterGame.Add(value); remove => events.Value.EnterGame.Remove(value); }

    /// <summary>Raised when the boards of a level have been built, and when a board is shuffled.</summary>
    public static event Action OnLevelLoaded { add => events.Value.LevelLoaded.Add(value); remove => events.Value.LevelLoaded.Remove(value); }

    /// <summary>Raised when a tutorial shows a swap on the board and waits for the player's first touch.</summary>
    public static event Action OnWaitForTutorial
    {
        add => events.Value.WaitForTutorial.Add(value);
        remove => events.Value.WaitForTutorial.Remove(value);
    }

    /// <summary>Raised when the player or the game has chosen a level on the map, before its data is read.</summary>
    public static event Action OnMenuPlay { add => events.Value.MenuPlay.Add(value); remove => events.Value.MenuPlay.Remove(value); }

    public static event Action OnSublevelChanged
    {
        add => events.Value.SublevelChanged.Add(value);
        remove => events.Value.SublevelChanged.Remove(value);
    }

    public static event Action OnMenuComplete { add => events.Value.MenuComplete.Add(value); remove => events.Value.MenuComplete.Remove(value); }

    /// <summary>Raised when the player touches a piece or uses a booster by tapping a cell.</summary>
    public static event Action OnStartPlay { add => events.Value.StartPlay.Add(value); remove => events.Value.StartPlay.Remove(value); }

    public static event Action OnWin { add => events.Value.Win.Add(value); remove => events.Value.Win.Remove(value); }
    public static event Action OnLose { add => events.Value.Lose.Add(value); remove => events.Value.Lose.Remove(value); }

    /// <summary>Raised once for each move, when all pieces have come to rest.</summary>
    public static event Action OnTurnEnd { add => events.Value.TurnEnd.Add(value); remove => events.Value.TurnEnd.Remove(value); }

    public static event Action OnCombo { add => events.Value.Combo.Add(value); remove => events.Value.Combo.Remove(value); }

    /// <summary>Raised before pieces fall and matches are destroyed, for example after a swap.</summary>
    public static event Action OnMove { add => events.Value.Move.Add(value); remove => events.Value.Move.Remove(value); }

    /// <summary>Called when the player chooses a level on the map, and when the game chooses one, for example the next level after a win.</summary>
    public static void MenuPlayEvent() => events.Value.MenuPlay.Raise();

    internal static void RaiseLevelLoaded() => events.Value.LevelLoaded.Raise();
    internal static void RaisePlayStarted() => events.Value.StartPlay.Raise();
}
