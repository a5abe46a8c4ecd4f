using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The controller of the level scene, with the state of the game, the running level and its boards.</summary>
public sealed partial class LevelManager : Component, IUpdate, ILateUpdate
{
    // This class is split into several files. To follow a level from start to end, read Map, States, Start, Pipeline, Results and Win.

    private static readonly PerWorldValue<LevelManager?> current = new();
    private static readonly PerWorldValue<int> score = new();

    /// <summary>The controller of the level scene. Code that can also run in other scenes must check <c>THIS.Exists()</c> first.</summary>
    public static LevelManager THIS => current.Value!;

    public static int Score
    {
        get => score.Value;
        set => score.Value = value;
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    // ---- the running level

    public LevelData? levelData;

    /// <summary>The boards of the level, in the order in which they are played.</summary>
    public List<FieldBoard> fieldBoards = [];

    public int currentLevel = 1;

    public bool levelLoaded { get; private set; }
    public int stars { get; private set; }

    /// <summary>The number of moves that the player has made in this attempt. Also identifies the current move.</summary>
    public int moveID;

    /// <summary>The pieces of the last successful swap: the piece that the player dragged, and the other one.</summary>
    public Item? lastDraggedItem, lastSwitchedItem;

    /// <summary>True if the player has reached the cup, in which old levels are played again.</summary>
    public bool cupStateLevel;

    /// <summary>True if the chosen level is the level of the current cup round. In each round, the player repeats a level that was already won.</summary>
    public bool IsCupRound => cupStateLevel && GetLevelForCupRound?.Invoke(Player.CupRound) == currentLevel;

    /// <summary>True during an escape: a timed level in which matched hearts let an animal flee from rising syrup.</summary>
    public bool chalesh_fararZur_Active;

    /// <summary>The type of the chosen level: 0 is normal, 1 to 3 are hard. <see cref="darajeLevelMatris"/> explains the other values.</summary>
    public int daraje_Level => darajeLevelMatris.ElementAtOrDefault(currentLevel);

    // ---- the current board

    private int currentSubLevel = 1;

    /// <summary>The camera that shows the board. It is attached to the same object as this component, so moving the object moves the view.</summary>
    public Camera? BoardCamera => Get<Camera>();

    public FieldBoard? field => CurrentSubLevel >= 1 && CurrentSubLevel <= fieldBoards.Count ? fieldBoards[CurrentSubLevel - 1] : null;
    public bool enableMarmalade => levelData?.enableMarmalade ?? false;

    /// <summary>The number of boards in this level, which is also the number of the last board.</summary>
    public int GetLastSubLevel => fieldBoards.Count;

    internal bool HasNextBoard => CurrentSubLevel < GetLastSubLevel;

    public Square? GetSquareAt(Vector2 worldPosition) => field?.GetSquareAtWorldPosition(worldPosition);

    public Item? GetItemAt(Vector2 worldPosition) => GetSquareAt(worldPosition)?.Item is { IsActive: true } piece ? piece : null;

    /// <summary>The number of the board that is being played, counted from 1.</summary>
    public int CurrentSubLevel
    {
        get => currentSubLevel;
        set
        {
            currentSubLevel = value;
            if (levelData != null) levelData.currentSublevelIndex = value - 1;
        }
    }

    // ---- version numbers

    /// <summary>Increased each time a level is prepared. Coroutines compare this number to notice that their attempt at the level is over.</summary>
    public uint BoardAttempt67 { get; set; }

    public uint stateRevision67 { get; private set; }
    private uint resolverRevision67;

    // ---- falling pieces and possible moves

    public float waitAfterFall { get; } = 0.02f;
    public LinearCurve fallingCurve { get; } = new((0, 10), (1, 10));

    /// <summary>True if no move is possible and the board can't be shuffled.</summary>
    public bool noTip;

    // ---- helper objects

    private readonly BoardShuffler boardShuffler;
    private readonly FallDirectionHints fallDirectionHints;
    private readonly BoardPointerInput boardInput;
    private readonly BoardInputLock inputLock;
    private readonly SettledBoardRepairer settledBoardRepairer;

    public LevelManager()
    {
        boardShuffler = new BoardShuffler(this);
        fallDirectionHints = new FallDirectionHints(this);
        boardInput = new BoardPointerInput(this);
        inputLock = new BoardInputLock(this);
        settledBoardRepairer = new SettledBoardRepairer(this);
        ChocoSpawnerRegistry = new ChocoSpawnerSelector(this);
        resolveMovesCoroutine = new ReusableCoroutine(this, () => FallingDown(FallingDownCore67()));
    }

    public ChocoSpawnerSelector ChocoSpawnerRegistry { get; }

    public bool CanRunNoMatches => boardShuffler.CanShuffle;
    public bool noMatchRunning => boardShuffler.IsShuffling;

    /// <summary>Shuffles the current board because no move is possible. If it can't be shuffled, checks whether the level is lost or continues.</summary>
    public void NoMatches() => boardShuffler.NoMatches();

    /// <summary>Immediately gives the pieces of the current board new colours.</summary>
    public void ReGenLevel() => boardShuffler.ReGenLevel();

    /// <summary>True while the player can't move pieces, for example because the last move is still being processed.</summary>
    public bool DragBlocked
    {
        get => inputLock.IsLocked;
        set => inputLock.IsLocked = value;
    }

    public int StuckCellCount => settledBoardRepairer.RefilledCellCount;

    public void NotifyCellChanged68(Square cell) => settledBoardRepairer.OnCellChanged(cell);
    public void RequestSettledAudit68() => settledBoardRepairer.ScheduleBoardCheck();

    // ---- settings

    public DebugSettings DebugSettings { get; private set; } = new();
    public AdditionalSettings AdditionalSettings { get; private set; } = new();

    // ---- lifecycle

    private float currentTimeScale = 1;

    protected override void OnCreated() => current.Value = this;

    protected override void OnStart()
    {
        DebugSettings = SettingsFile<DebugSettings>.Read("DebugSettings");
        AdditionalSettings = SettingsFile<AdditionalSettings>.Read("AdditionalSettings");
        winRewardAmount = SettingsFile<WinReward>.Read("WinReward").winRewardAmount;
        Object.GetOrAddComponent<InputHandler>();
        GameStatus = GameState.Map;
    }

    protected override void OnEnabled() => boardInput.SubscribeToPointer();

    protected override void OnDisabled() => boardInput.UnsubscribeFromPointer();

    public void Update()
    {
        settledBoardRepairer.Update();
        if (GameStatus == GameState.Playing) JuiceCombo24.ObserveBoard(this.field);
        if (DebugSettings.enableHotkeys) DebugHotkeys.HandlePressedKeys(this);

        var newTimeScale = AllowedPlayerActions.IsGamePaused ? 0 : GameStatus == GameState.Playing ? DebugSettings.TimeScaleItems : DebugSettings.TimeScaleUI;
        if (newTimeScale == currentTimeScale) return;
        currentTimeScale = newTimeScale;
        World.Current.Clock.SetTimeScaleFactor("level", newTimeScale);
    }
}
