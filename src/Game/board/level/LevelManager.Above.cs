namespace Tarnvik.Board;

/// <summary>The windows before and after a level. <see cref="LevelManager"/> opens them through this interface.</summary>
public interface ILevelWindows
{
    FrontWindowKind FrontWindow { get; }

    /// <summary>Starts the chosen level for one heart. If the player has no heart, opens the shop for hearts.</summary>
    void StartGame();

    void ShowLevelUnavailable();

    /// <summary>After a lost level, offers the player more moves, more time or a delay of the time bomb.</summary>
    void ShowContinueOffer(bool isLostByBomb);

    void ShowLevelLost();

    /// <summary>Tells the player that a tap skips the celebration. The caller removes the returned text.</summary>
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
    /// <summary>True if the player has won or lost the escape game, a special timed level. Its last animation may still be running.</summary>
    bool IsWonOrLost { get; }

    /// <summary>Called each time the player has collected a heart from the board.</summary>
    void afzayesh_ghalb();

    void Restart();
}

/// <summary>A button next to the board that activates a booster.</summary>
public interface IBoostIcon
{
    BoostType type { get; }

    void LockBoost();
    void UnLockBoost();
}

/// <summary>Shows an animation before some levels start. If there is one, returns true and calls <paramref name="startLevel"/> after the animation.</summary>
public delegate bool LevelIntroHandler(LevelManager manager, Action startLevel);

/// <summary>Returns the number of moves with which a level begins, and the revision of the table in which this number was looked up.</summary>
public delegate (int Moves, string Revision) InitialMovesResolver(int level, int defaultMoves, bool isMoveLimited);

/// <param name="IsFirstWin">True if this win increases <see cref="Player.HighestLevel"/>. Winning level 1 doesn't, because the value is 1 from the
/// start.</param>
/// <param name="CupRound">The number of the cup round that begins after this win, if <paramref name="IsCupLevel"/> is true. In the cup, the player repeats
/// earlier levels.</param>
public readonly record struct LevelWin(int Level, bool IsFirstWin, bool IsCupLevel, int CupRound);

/// <summary>
/// Tells event handlers how many stars a win has earned. A win is saved before the celebration, and again afterwards, because the celebration can add stars.
/// </summary>
/// <param name="PreviouslySavedStarCount">The number of stars that are already saved. 0 at the first save.</param>
public readonly record struct StarGain(int PreviouslySavedStarCount, int Stars)
{
    public int AddedStarCount => Stars - PreviouslySavedStarCount;

    /// <summary>True for the first save of a win. Later, the win is saved again, because bonus points for unused moves can add stars.</summary>
    public bool IsFirstSaveOfWin => PreviouslySavedStarCount == 0;
}

/// <summary>Connects the level to other parts of the game, such as windows and statistics. The level can be played without them.</summary>
public sealed partial class LevelManager
{
    public ILevelWindows? LevelWindows { get; private set; }

    /// <summary>The object that shows the stars after a win. It is active for three seconds.</summary>
    public SceneObject? Panel_win_levelCompelete { get; private set; }

    /// <summary>Sets the windows of the level. This isn't done in the constructor, because the windows need a finished <see cref="LevelManager"/>.</summary>
    public void SetLevelWindows(ILevelWindows windows, SceneObject? winStars = null) => (LevelWindows, Panel_win_levelCompelete) = (windows, winStars);

    public ILevelAttemptRecorder? AttemptRecorder { get; init; }
    public InitialMovesResolver? ResolveInitialMoves { get; init; }

    /// <summary>Returns the number of the old level that is played in a given round of the cup.</summary>
    public Func<int, int>? GetLevelForCupRound { get; init; }

    /// <summary>Called before play begins on a board, for example to show a gift first.</summary>
    public LevelIntroHandler? TryRunAtLevelStart { get; set; }

    /// <summary>The escape game. While <see cref="chalesh_fararZur_Active"/> is true, it is notified of each heart that the player collects.</summary>
    public IEscapeGame? farar_zur_script { get; set; }

    /// <summary>Raised once for every win, before the win is saved. Event handlers can add their own values to the save.</summary>
    public Signal<LevelWin> WinStarted { get; } = new();

    /// <summary>
    /// Raised when the first win of a level or cup round is saved. Raised again after the celebration, because the celebration can add stars.
    /// </summary>
    public Signal<StarGain> SavingNewWin { get; } = new();

    /// <summary>Raised when the player has lost a level and can't continue it any more. Not raised for escape levels (special timed levels).</summary>
    public Signal LevelLost { get; } = new();

    /// <summary>Raised when the player leaves a level after the first move, before it is won or lost. Not raised for escape levels.</summary>
    public Signal LevelAbandoned { get; } = new();
}
