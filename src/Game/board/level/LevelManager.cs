using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// The controller of the level scene. It sits on the board camera's object, so that moving it moves the view.
/// It owns the state of the game, the running level and its boards, and the revisions by which routines that outlived
/// their board notice it. Its files follow the life of a level: Map, States, Start, Pipeline, Results, Win. What has a state
/// of its own is a type of its own, which the controller only holds.
/// </summary>
public sealed partial class LevelManager : Component, IUpdate, ILateUpdate
{
    private static readonly PerWorldValue<LevelManager?> current = new();
    private static readonly PerWorldValue<int> score = new();

    /// <summary>The controller of the running scene. Where there may be no level scene, ask <c>THIS.Exists()</c> first.</summary>
    public static LevelManager THIS => current.Value!;

    /// <summary>The score of the running level.</summary>
    public static int Score
    {
        get => score.Value;
        set => score.Value = value;
    }

    private static KeyValueStorage Store => World.Current.Store;

    // ---- the running level

    public LevelData? levelData;

    /// <summary>The boards of the level in the order of play.</summary>
    public List<FieldBoard> fieldBoards = [];

    public int currentLevel = 1;

    public bool levelLoaded { get; private set; }
    public int stars { get; private set; }

    /// <summary>The number of the current move.</summary>
    public int moveID;

    /// <summary>The pieces of the last swap.</summary>
    public Item? lastDraggedItem, lastSwitchedItem;

    /// <summary>The player has come far enough for the cup.</summary>
    public bool cupStateLevel;

    /// <summary>The chosen level is the one that the present round of the cup is played on.</summary>
    public bool IsCupRound => cupStateLevel && GetLevelForCupRound?.Invoke(Player.CupRound) == currentLevel;

    /// <summary>An escape level runs.</summary>
    public bool chalesh_fararZur_Active;

    /// <summary>The difficulty mark of the chosen level.</summary>
    public int daraje_Level => darajeLevelMatris.ElementAtOrDefault(currentLevel);

    // ---- the board that is played

    private int currentSubLevel = 1;

    /// <summary>What shows the board: it sits on the same object.</summary>
    public Camera? BoardCamera => Get<Camera>();

    public FieldBoard? field => CurrentSubLevel >= 1 && CurrentSubLevel <= fieldBoards.Count ? fieldBoards[CurrentSubLevel - 1] : null;
    public bool enableMarmalade => levelData?.enableMarmalade ?? false;

    /// <summary>The number of boards.</summary>
    public int GetLastSubLevel => fieldBoards.Count;

    internal bool HasNextBoard => CurrentSubLevel < GetLastSubLevel;

    /// <summary>The cell under a place of the world; null beside the board.</summary>
    public Square? GetSquareAt(Vector2 worldPosition) => field?.GetSquareAtWorldPosition(worldPosition);

    /// <summary>The piece under a place of the world.</summary>
    public Item? GetItemAt(Vector2 worldPosition) => GetSquareAt(worldPosition)?.Item is { IsActive: true } piece ? piece : null;

    /// <summary>The board that is played, counted from 1.</summary>
    public int CurrentSubLevel
    {
        get => currentSubLevel;
        set
        {
            currentSubLevel = value;
            if (levelData != null) levelData.currentSublevelIndex = value - 1;
        }
    }

    // ---- revisions

    /// <summary>Raised at every preparation of a level.</summary>
    public uint BoardAttempt67 { get; set; }

    public uint stateRevision67 { get; private set; }
    private uint resolverRevision67;

    // ---- how it plays

    public float waitAfterFall { get; } = 0.02f;
    public LinearCurve fallingCurve { get; } = new((0, 10), (1, 10));

    /// <summary>The board has no move and won't get one: the level goes on to its next board, waits for a tool, or ends.</summary>
    public bool noTip;

    // ---- who helps it

    private readonly BoardShuffler boardShuffler;
    private readonly FallDirectionHints fallDirectionHints;
    private readonly BoardPointerInput boardInput;
    private readonly BoardInputLock inputLock;
    private readonly SettledBoardWatchdog settledBoardWatchdog;

    public LevelManager()
    {
        boardShuffler = new BoardShuffler(this);
        fallDirectionHints = new FallDirectionHints(this);
        boardInput = new BoardPointerInput(this);
        inputLock = new BoardInputLock(this);
        settledBoardWatchdog = new SettledBoardWatchdog(this);
        ChocoSpawnerRegistry = new ChocoSpawnerRegistry(this);
        resolveMovesCoroutine = new ReusableCoroutine(this, () => FallingDown(FallingDownCore67()));
    }

    public ChocoSpawnerRegistry ChocoSpawnerRegistry { get; }

    public bool CanRunNoMatches => boardShuffler.CanShuffle;
    public bool noMatchRunning => boardShuffler.IsShuffling;

    /// <inheritdoc cref="BoardShuffler.NoMatches"/>
    public void NoMatches() => boardShuffler.NoMatches();

    /// <inheritdoc cref="BoardShuffler.ReGenLevel"/>
    public void ReGenLevel() => boardShuffler.ReGenLevel();

    /// <inheritdoc cref="BoardInputLock"/>
    public bool DragBlocked
    {
        get => inputLock.IsLocked;
        set => inputLock.IsLocked = value;
    }

    /// <inheritdoc cref="SettledBoardWatchdog.RepairedCellCount"/>
    public int RepairedCellCount => settledBoardWatchdog.RepairedCellCount;

    public void NotifyCellChanged68(Square cell) => settledBoardWatchdog.OnCellChanged(cell);
    public void RequestSettledAudit68() => settledBoardWatchdog.RequestSettledCheck();

    // ---- settings

    public DebugSettings DebugSettings { get; private set; } = new();
    public AdditionalSettings AdditionalSettings { get; private set; } = new();

    // ---- its own life

    private float currentTimeScale = 1;

    protected override void OnCreated() => current.Value = this;

    protected override void OnStart()
    {
        DebugSettings = SettingsFile<DebugSettings>.Read("DebugSettings");
        AdditionalSettings = SettingsFile<AdditionalSettings>.Read("AdditionalSettings");
        winRewardAmount = SettingsFile<WinReward>.Read("WinReward").winRewardAmount;
        Object.GetOrAdd<InputHandler>();
        GameStatus = GameState.Map;
    }

    protected override void OnEnabled() => boardInput.SubscribeToPointer();

    protected override void OnDisabled() => boardInput.UnsubscribeFromPointer();

    public void Update()
    {
        settledBoardWatchdog.Update();
        if (GameStatus == GameState.Playing) JuiceCombo24.ObserveBoard(this.field);
        if (DebugSettings.enableHotkeys) DebugHotkeys.HandlePressedKeys(this);

        var newTimeScale = PlayState.IsTimePaused ? 0 : GameStatus == GameState.Playing ? DebugSettings.TimeScaleItems : DebugSettings.TimeScaleUI;
        if (newTimeScale == currentTimeScale) return;
        currentTimeScale = newTimeScale;
        World.Current.Clock.SetTimeFactor("level", newTimeScale);
    }
}
