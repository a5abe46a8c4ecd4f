namespace Tarnvik.Board;

public enum GameState
{
    Map,
    PrepareGame,
    RegenLevel,

    /// <summary>A tutorial shows the player which pieces to swap. Until one of them is touched, no other piece can be moved.</summary>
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
