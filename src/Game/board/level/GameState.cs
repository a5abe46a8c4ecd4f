namespace Tarnvik.Board;

public enum GameState
{
    Map,
    PrepareGame,
    RegenLevel,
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
