namespace Tarnvik.Board;

/// <summary>The windows around a level, as far as its controller asks for them.</summary>
public interface ILevelWindows
{
    FrontWindowKind FrontWindow { get; }

    /// <summary>Opens the chosen level for a heart, or the shop of hearts.</summary>
    void StartGame();

    /// <summary>The chosen level can't be played.</summary>
    void ShowLevelUnavailable();

    /// <summary>The offer to go on, when moves or seconds have run out or a time bomb has.</summary>
    void ShowContinueOffer(bool isBombLoss);

    void ShowLevelLost();

    /// <summary>Gives back the line that it shows.</summary>
    SceneObject ShowTapToSkip();

    void ShowLevelWon();
}

/// <summary>Writes down how each try at a level went.</summary>
public interface ILevelAttemptRecorder
{
    void Begin(LevelManager manager);

    /// <param name="remaining">Moves or seconds left.</param>
    void Finish(string outcome, string reason, int remaining);

    void MarkTest();
    void MoveUsed();
    void SecondUsed();
    void ExtraGranted(int units);
}

/// <summary>The game that runs beside an escape level.</summary>
public interface IEscapeGame
{
    /// <summary>It is won or lost: what follows needs no player.</summary>
    bool IsWonOrLost { get; }

    /// <summary>One more heart was collected.</summary>
    void afzayesh_ghalb();

    /// <summary>The same escape from its beginning.</summary>
    void Restart();
}

/// <summary>A booster's button beside the board.</summary>
public interface IBoostIcon
{
    BoostType type { get; }

    void LockBoost();
    void UnLockBoost();
}

/// <summary>True when something plays before the first move, and calls <paramref name="startLevel"/> when the level may begin.</summary>
public delegate bool LevelIntroHandler(LevelManager manager, Action startLevel);

/// <summary>The moves that a level begins with, and the revision of the table that they come from.</summary>
public delegate (int Moves, string Revision) InitialMovesResolver(int level, int defaultMoves, bool isMoveLimited);

/// <param name="IsFirstWin">No level of the map this high was won before.</param>
/// <param name="CupRound">The round of the cup that a cup win completes.</param>
public readonly record struct LevelWin(int Level, bool IsFirstWin, bool IsCupLevel, int CupRound);

/// <summary>What a new win has brought since it was last stored.</summary>
/// <param name="StarsSavedBefore">Those that are stored already: none at first, for each win has one.</param>
public readonly record struct SavedWinProgress(int StarsSavedBefore, int Stars)
{
    public int NewStars => Stars - StarsSavedBefore;

    /// <summary>The win itself is being stored, and not only what the celebration has added to it.</summary>
    public bool IsFirstSave => StarsSavedBefore == 0;
}

/// <summary>All that the play knows of what lies above it. Each may be missing: the level is then played without it.</summary>
public sealed partial class LevelManager
{
    public ILevelWindows? LevelWindows { get; private set; }

    /// <summary>Switched on for the moment of a win that belongs to the stars.</summary>
    public SceneObject? Panel_win_levelCompelete { get; private set; }

    /// <summary>The windows need the controller, and so come after it.</summary>
    public void SetLevelWindows(ILevelWindows windows, SceneObject? winStars = null) => (LevelWindows, Panel_win_levelCompelete) = (windows, winStars);

    public ILevelAttemptRecorder? AttemptRecorder { get; init; }
    public InitialMovesResolver? ResolveInitialMoves { get; init; }

    /// <summary>The old level on which a round of the cup is played.</summary>
    public Func<int, int>? GetLevelForCupRound { get; init; }

    /// <summary>Asked first whenever play is about to begin on a board.</summary>
    public LevelIntroHandler? TryRunAtLevelStart { get; set; }

    /// <summary>Takes the hearts of a level while <see cref="chalesh_fararZur_Active"/> is set.</summary>
    public IEscapeGame? farar_zur_script { get; set; }

    /// <summary>The goals are met and the celebration begins. Nothing of the win is stored yet; what a listener sets is saved with it.</summary>
    public Signal<LevelWin> WinStarted { get; } = new();

    /// <summary>
    /// A new level or a round of the cup is being stored: when the celebration begins, and again at its end with what that has added.
    /// What a listener sets is saved with it. The level's counts for the challenges begin anew after each.
    /// </summary>
    public Signal<SavedWinProgress> SavingNewWin { get; } = new();

    /// <summary>A level is lost for good. An escape is no such level.</summary>
    public Signal LevelLost { get; } = new();

    /// <summary>A level of the road is left after its first move.</summary>
    public Signal LevelAbandoned { get; } = new();
}
