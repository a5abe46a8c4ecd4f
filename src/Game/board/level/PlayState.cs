namespace Tarnvik.Board;

/// <summary>What stands between the player and the board.</summary>
public enum FrontWindowKind
{
    None,

    /// <summary>The coins of a paid continue count down.</summary>
    PaymentReceipt,

    /// <summary>The level's own end: the offer to go on, the win or the loss, with whatever was opened from there.</summary>
    LevelResult,

    /// <summary>An escape is decided: its last jumps, or its result.</summary>
    EscapeResult,

    /// <summary>Any other window: settings, shops, a notice.</summary>
    OtherWindow,
}

/// <summary>What a press does that is not meant for a piece.</summary>
public enum LevelButtonAction
{
    None,
    OpenSettings,
    SkipCelebration,
    DisarmBooster,
}

/// <summary>
/// The one answer to "what may the player do now, and does the clock run?". Touches, the gear, Escape and the clocks all ask
/// here; a window only has to be open to be obeyed.
/// </summary>
/// <param name="HasMovesOrTime">Moves or seconds are left.</param>
/// <param name="IsBoosterArmed">A booster waits for its cell.</param>
public readonly record struct PlayState(GameState State, FrontWindowKind FrontWindow, bool HasMovesOrTime, bool IsBoosterArmed)
{
    private bool IsNoWindowOpen => FrontWindow == FrontWindowKind.None;

    /// <summary>Pieces can be pressed and dragged.</summary>
    public bool CanMovePieces => IsNoWindowOpen && (State == GameState.Tutorial || State == GameState.Playing && HasMovesOrTime);

    /// <summary>Boosters are chosen before a level and armed during play, also straight from their shop, which is still closing then.</summary>
    public bool CanChooseBooster => State is GameState.Map or GameState.Playing && FrontWindow != FrontWindowKind.EscapeResult;

    /// <summary>The seconds of a timed level pass.</summary>
    public bool IsClockRunning => CanMovePieces && State == GameState.Playing;

    /// <summary>The game's time stands still, so that nothing falls and nothing is decided behind a window.</summary>
    public bool IsTimePaused => FrontWindow == FrontWindowKind.OtherWindow && State != GameState.Map;

    /// <summary>A tap anywhere ends the celebration.</summary>
    public bool CanSkipCelebration => IsNoWindowOpen && State == GameState.PreWinAnimations;

    public LevelButtonAction SettingsButtonAction => State switch
    {
        _ when !IsNoWindowOpen => LevelButtonAction.None,
        // Leaving now would lose what the celebration still adds.
        GameState.PreWinAnimations => LevelButtonAction.SkipCelebration,
        GameState.Map or GameState.Win or GameState.GameOver => LevelButtonAction.None,
        _ => LevelButtonAction.OpenSettings,
    };

    /// <summary>Where no window takes the key first.</summary>
    public LevelButtonAction EscapeKeyAction => IsBoosterArmed && CanMovePieces ? LevelButtonAction.DisarmBooster : SettingsButtonAction;
}
