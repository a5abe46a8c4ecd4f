namespace Tarnvik.Board;

/// <summary>The windows before and after a level. <see cref="LevelManager"/> opens them through this interface.</summary>
public interface ILevelWindows
{
    FrontWindowKind FrontWindow { get; }

    /// <summary>Starts the chosen level for one heart. If the player has no heart, opens the shop for hearts.</summary>
    void StartGame();

    /// <summary>Informs the player that the chosen level can't be played.</summary>
    void ShowLevelUnavailable();

    /// <summary>Offers the player to continue a lost level, after the moves or seconds have run out or a time bomb has exploded.</summary>
    void ShowContinueOffer(bool isLostByBomb);

    void ShowLevelLost();

    /// <summary>Shows a text which says that a tap skips the celebration. Returns the text's object, so that the caller can remove it.</summary>
    SceneObject ShowTapToSkipText();

    void ShowLevelWon();
}

/// <summary>Records how each attempt at a level went, for statistics.</summary>
public interface ILevelAttemptRecorder
{
    void Begin(LevelManager manager);

    /// <param name="remaining">The number of moves or seconds that are left.</param>
    void Finish(string outcome, string reason, int remaining);

    void MarkTest();
    void MoveUsed();
    void SecondUsed();
    void ExtraGranted(int units);
}

/// <summary>The game that runs during an escape: a timed level in which matched hearts let an animal flee from rising syrup.</summary>
public interface IEscapeGame
{
    /// <summary>True if the escape is won or lost. Only animations follow after that.</summary>
    bool IsWonOrLost { get; }

    /// <summary>Called each time the player has collected a heart from the board.</summary>
    void afzayesh_ghalb();

    /// <summary>Starts the same escape again. A new escape would use another level.</summary>
    void Restart();
}

/// <summary>The button of a booster next to the board.</summary>
public interface IBoostIcon
{
    BoostType type { get; }

    void LockBoost();
    void UnLockBoost();
}

/// <summary>Can show an animation before play begins. Returns true if it does, and calls <paramref name="startLevel"/> when the animation has ended.</summary>
public delegate bool LevelIntroHandler(LevelManager manager, Action startLevel);

/// <summary>Returns the number of moves with which a level begins, and the revision of the table that contains this number.</summary>
public delegate (int Moves, string Revision) InitialMovesResolver(int level, int defaultMoves, bool isMoveLimited);

/// <param name="IsFirstWin">True if the player has never won this level or a higher one before.</param>
/// <param name="CupRound">If this is a level of the cup, the number of the round that the win completes. In the cup, old levels are played again.</param>
public readonly record struct LevelWin(int Level, bool IsFirstWin, bool IsCupLevel, int CupRound);

/// <summary>The stars of a new win. A win is saved several times, because the celebration can still add stars.</summary>
/// <param name="StarsSavedBefore">The number of stars that are already saved. 0 at the first save, since each win has at least one star.</param>
public readonly record struct SavedWinProgress(int StarsSavedBefore, int Stars)
{
    public int NewStars => Stars - StarsSavedBefore;

    /// <summary>True when the win itself is saved. False when only stars from the celebration are added.</summary>
    public bool IsFirstSave => StarsSavedBefore == 0;
}

/// <summary>
/// Connects the level to other parts of the game, such as windows and statistics. Each of them can be missing: the level can then be played without it.
/// </summary>
public sealed partial class LevelManager
{
    public ILevelWindows? LevelWindows { get; private set; }

    /// <summary>The object that shows the stars after a win. It is active for three seconds.</summary>
    public SceneObject? Panel_win_levelCompelete { get; private set; }

    /// <summary>Sets the windows of the level. This isn't done in the constructor, because the windows need a finished <see cref="LevelManager"/>.</summary>
    public void SetLevelWindows(ILevelWindows windows, SceneObject? winStars = null) => (LevelWindows, Panel_win_levelCompelete) = (windows, winStars);

    public ILevelAttemptRecorder? AttemptRecorder { get; init; }
    public InitialMovesResolver? ResolveInitialMoves { get; init; }

    /// <summary>Returns the number of the old level on which a round of the cup is played.</summary>
    public Func<int, int>? GetLevelForCupRound { get; init; }

    /// <summary>Called before play begins on a board, for example to show a gift first.</summary>
    public LevelIntroHandler? TryRunAtLevelStart { get; set; }

    /// <summary>The running escape game. It gets the hearts that the player collects while <see cref="chalesh_fararZur_Active"/> is true.</summary>
    public IEscapeGame? farar_zur_script { get; set; }

    /// <summary>
    /// Raised when the goals are met and the celebration begins. The win hasn't been saved yet. Values that an event handler stores are saved together with the
    /// win.
    /// </summary>
    public Signal<LevelWin> WinStarted { get; } = new();

    /// <summary>
    /// Raised when the first win of a level or a round of the cup is saved. This happens when the celebration begins, and again at its end with the added
    /// stars. Values that an event handler stores are saved together with the win. Afterwards, the counts for the daily challenge and the ten-step challenge
    /// restart at 0.
    /// </summary>
    public Signal<SavedWinProgress> SavingNewWin { get; } = new();

    /// <summary>Raised when the player has lost a level and can't continue it any more. Not raised for an escape.</summary>
    public Signal LevelLost { get; } = new();

    /// <summary>Raised when the player leaves a level of the map after the first move, before the level is won or lost.</summary>
    public Signal LevelAbandoned { get; } = new();
}
