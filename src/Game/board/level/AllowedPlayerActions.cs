namespace Tarnvik.Board;

/// <summary>
/// The kind of window that is open in front of the board. Any open window blocks moves, but only <see cref="OtherWindow"/> also pauses the level.
/// </summary>
public enum FrontWindowKind
{
    None,

    /// <summary>An animation of the coins that the player has just paid to continue a lost level.</summary>
    PaymentReceipt,

    /// <summary>A window at the end of a level, such as the offer to continue, or a window that was opened from there.</summary>
    LevelResult,

    /// <summary>The final animation or the result of an escape level. In these levels, an animal flees from rising syrup.</summary>
    EscapeResult,

    OtherWindow,
}

/// <summary>The actions of the settings button and the Escape key during a level.</summary>
public enum LevelButtonAction
{
    None,
    OpenSettings,
    SkipCelebration,
    DisarmBooster,
}

/// <summary>Determines what the player can do, and whether time passes. While a window is open, pieces can't be moved and the level's timer stops.</summary>
/// <param name="HasMovesOrTime">True if moves or seconds are left.</param>
/// <param name="IsBoosterArmed">True if the player has chosen a booster but hasn't used it yet.</param>
public readonly record struct AllowedPlayerActions(GameState State, FrontWindowKind FrontWindow, bool HasMovesOrTime, bool IsBoosterArmed)
{
    private bool HasNoOpenWindow => FrontWindow == FrontWindowKind.None;

    public bool CanMovePieces => HasNoOpenWindow && (State == GameState.Tutorial || State == GameState.Playing && HasMovesOrTime);

    /// <summary>
    /// Can be true while the booster shop is open, because a newly bought booster is selected at once. After the last move, only boosters that add moves or
    /// seconds can be chosen, because the player can't touch the board any more.
    /// </summary>
    public bool CanChooseBooster(BoostType booster) =>
        State is GameState.Map or GameState.Playing && FrontWindow != FrontWindowKind.EscapeResult
        && (State == GameState.Map || HasMovesOrTime || booster is BoostType.ExtraMoves or BoostType.ExtraTime);

    public bool IsLevelTimerRunning => CanMovePieces && State == GameState.Playing;

    /// <summary>True while an open window pauses the level: no piece falls, and the level can't end behind the window.</summary>
    public bool IsGamePaused => FrontWindow == FrontWindowKind.OtherWindow && State != GameState.Map;

    public bool CanSkipCelebration => HasNoOpenWindow && State == GameState.PreWinAnimations;

    public LevelButtonAction SettingsButtonAction => State switch
    {
        _ when !HasNoOpenWindow => LevelButtonAction.None,
        // During the win celebration, the settings button skips to the end and keeps the bonus points. Leaving the level would lose these points.
        GameState.PreWinAnimations => LevelButtonAction.SkipCelebration,
        GameState.Map or GameState.Win or GameState.GameOver => LevelButtonAction.None,
        _ => LevelButtonAction.OpenSettings,
    };

    /// <summary>The action of the Escape key while no window is open.</summary>
    public LevelButtonAction EscapeKeyAction => IsBoosterArmed && CanMovePieces ? LevelButtonAction.DisarmBooster : SettingsButtonAction;
}
