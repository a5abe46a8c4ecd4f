namespace Tarnvik.Board;

public enum GameState
{
    Map,
    PrepareGame,
    RegenLevel,

    /// <summary>Only keeps its number: a lesson runs while the game is played.</summary>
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
