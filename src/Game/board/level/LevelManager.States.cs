namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    public GameState GameStatus { get; private set; } = GameState.Map;

    public static GameState GetGameStatus => THIS.GameStatus;

    /// <summary>Setting it runs the entry action of the state, also when it is set again.</summary>
    public GameState gameStatus
    {
        get => GameStatus;
        set => throw new NotImplementedException();
    }

    public void ChangeSubLevel() => throw new NotImplementedException();

    /// <summary>Calls back after some game time.</summary>
    public void delayedCall(float seconds, Action? action) => throw new NotImplementedException();

    public void Update() => throw new NotImplementedException();
    public void LateUpdate() => throw new NotImplementedException();
}
