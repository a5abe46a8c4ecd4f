using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// The controller of the level scene. It sits on the board camera's object, so that moving it moves the view.
/// It owns the state of the game, the running level and its boards, and the revisions by which routines that outlived
/// their board notice it. Its jobs lie in files of their own: States, Start, Pipeline, Results and Win here in the order of a
/// level's life; Touch, Boosters, Reshuffle, Pots and Queries in the folders that they serve.
/// </summary>
public sealed partial class LevelManager : Component, IUpdate, ILateUpdate
{
    private static readonly WorldLocal<LevelManager?> current = new();
    private static readonly WorldLocal<int> score = new();

    /// <summary>The controller of the running scene. Where there may be no level scene, ask <c>THIS.Exists()</c> first.</summary>
    public static LevelManager THIS => current.Value!;

    /// <summary>The score of the running level.</summary>
    public static int Score
    {
        get => score.Value;
        set => score.Value = value;
    }

    // ---- the running level

    public LevelData? levelData;

    /// <summary>The boards of the level in the order of play.</summary>
    public List<FieldBoard> fieldBoards = [];

    public int currentLevel = 1;

    /// <summary>The board that is played, counted from 1.</summary>
    public int currentSubLevel = 1;

    public bool levelLoaded { get; private set; }
    public int stars { get; private set; }

    /// <summary>The number of the current move.</summary>
    public int moveID;

    /// <summary>A cup level runs, an old one with fewer moves.</summary>
    public bool cupStateLevel;

    /// <summary>An escape level runs.</summary>
    public bool chalesh_fararZur_Active;

    /// <summary>The difficulty mark of the chosen level.</summary>
    public int daraje_Level => darajeLevelMatris.ElementAtOrDefault(currentLevel);

    // ---- revisions

    /// <summary>Raised at every preparation of a level.</summary>
    public uint boardAttempt67;

    public uint stateRevision67 { get; private set; }
    private uint resolverRevision67;

    /// <summary>Raised at every reshuffle.</summary>
    private uint regenOperation77;

    // ---- what the board is busy with

    public int activeSwaps67 { get; private set; }

    /// <summary>A pass of falls and matches runs; another one is wanted after it.</summary>
    public bool findMatchesStarted { get; private set; }
    public bool checkMatchesAgain { get; private set; }

    public bool onlyFalling { get; private set; }
    public int combo;
    public int lastTurnEndMoveID = -1;

    /// <summary>Flights of collected pieces: a turn waits for them.</summary>
    public List<AnimateItems> animateItems { get; } = [];

    public bool checkTarget { get; private set; }
    public HashSet<object> targetChecks75 { get; } = [];
    public List<GameBlocker> _stopFall { get; } = [];
    public bool waitForIngredients { get; private set; }
    private bool finalLoseCheckRunning;
    public float ingredientCheckDelay { get; init; } = 1;
    public float waitAfterFall { get; } = 0.02f;
    public Curve fallingCurve { get; } = new((0, 10), (1, 10));

    private int noMatchRetryCount;
    private bool noMatchSuppressed;
    public bool noMatchRunning;

    /// <summary>The board has no move and won't get one: the level goes on to its next board, waits for a tool, or ends.</summary>
    public bool noTip;

    // ---- touches

    public Item? lastDraggedItem, lastSwitchedItem;
    public Item? lastTouchedItem { get; private set; }

    /// <summary>A lesson lets only its own pieces be touched.</summary>
    public bool tutorialTime { get; private set; }

    // ---- settings

    public DebugSettings DebugSettings { get; private set; } = new();
    public AdditionalSettings AdditionalSettings { get; private set; } = new();

    /// <summary>What shows the board: it sits on the same object.</summary>
    public Camera? BoardCamera => Get<Camera>();

    public FieldBoard? field => currentSubLevel >= 1 && currentSubLevel <= fieldBoards.Count ? fieldBoards[currentSubLevel - 1] : null;
    public bool enableMarmalade => levelData?.enableMarmalade ?? false;

    /// <summary>The number of boards.</summary>
    public int GetLastSubLevel => fieldBoards.Count;

    public int CurrentSubLevel
    {
        get => currentSubLevel;
        set
        {
            currentSubLevel = value;
            if (levelData != null) levelData.currentSublevelIndex = value - 1;
        }
    }
}
