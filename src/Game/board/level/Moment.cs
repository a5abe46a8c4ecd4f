namespace Tarnvik.Board;

/// <summary>What stands between the player and the board.</summary>
public enum InFront
{
    Nothing,

    /// <summary>The coins of a paid continue count down.</summary>
    Receipt,

    /// <summary>The level's own end: the offer to go on, the win or the loss, with whatever was opened from there.</summary>
    Verdict,

    /// <summary>An escape is decided: its last jumps, or its result.</summary>
    EscapeEnd,

    /// <summary>Any other window: settings, shops, a notice.</summary>
    Window,
}

/// <summary>What a press does that is not meant for a piece.</summary>
public enum Reaction
{
    Nothing,
    OpenSettings,
    SkipCelebration,
    PutBoosterAway,
}

/// <summary>
/// The one answer to "what may the player do now, and does the clock run?". Touches, the gear, Escape and the clocks all ask
/// here; a window only has to be open to be obeyed.
/// </summary>
/// <param name="HasLimit">Moves or seconds are left.</param>
/// <param name="IsArmed">A booster waits for its cell.</param>
public readonly record struct Moment(GameState State, InFront InFront, bool HasLimit, bool IsArmed)
{
    private bool IsClear => InFront == InFront.Nothing;

    /// <summary>Pieces can be pressed and dragged.</summary>
    public bool MayMove => IsClear && (State == GameState.Tutorial || State == GameState.Playing && HasLimit);

    /// <summary>Boosters are chosen before a level and armed during play, also straight from their shop, which is still closing then.</summary>
    public bool MayTakeBooster => State is GameState.Map or GameState.Playing && InFront != InFront.EscapeEnd;

    /// <summary>The seconds of a timed level pass.</summary>
    public bool ClockRuns => MayMove && State == GameState.Playing;

    /// <summary>The game's time stands still, so that nothing falls and nothing is decided behind a window.</summary>
    public bool StandsStill => InFront == InFront.Window && State != GameState.Map;

    /// <summary>A tap anywhere ends the celebration.</summary>
    public bool MaySkip => IsClear && State == GameState.PreWinAnimations;

    public Reaction Gear => State switch
    {
        _ when !IsClear => Reaction.Nothing,
        // Leaving now would lose what the celebration still adds.
        GameState.PreWinAnimations => Reaction.SkipCelebration,
        GameState.Map or GameState.Win or GameState.GameOver => Reaction.Nothing,
        _ => Reaction.OpenSettings,
    };

    /// <summary>Where no window takes the key first.</summary>
    public Reaction Escape => IsArmed && MayMove ? Reaction.PutBoosterAway : Gear;
}
