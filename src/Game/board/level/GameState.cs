namespace Tarnvik.Board;

public enum GameState
{
    Map,
    PrepareGame,
    RegenLevel,

    /// <summary>A lesson shows a swap: until one of its pieces is touched no other can be.</summary>
    Tutorial,

    Pause,
    Playing,
    PreFailed,
    GameOver,
    ChangeSubLevel,
    PreWinAnimations,
    Win,
    WaitForPopup,
    WaitAfterClose,
    BlockedGame,
    BombFailed,
}
