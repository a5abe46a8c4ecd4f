using Tarnvik.Game.Tests.Cells;

namespace Tarnvik.Game.Tests.Level;

/// <summary>Runs the level scene in a test, without a visible window. The scene shows the map until <see cref="Start"/> is called.</summary>
internal sealed class TestLevel : GameTestBase
{
    public const int LevelNumber = 900;

    /// <summary>
    /// The default board. Each digit is a kind of piece, and 1 is a yellow star. Swapping the 1 in the second row with the 0 above it makes a match of three
    /// stars.
    /// </summary>
    public const string DefaultBoardLayout = """
        board
        cells   pieces
        ......  101234
        ......  012340
        ......  123401
        ......  234012
        ......  340123
        ......  401234
        """;

    public TestLevel(string levelText, int seed = 1, Assets? assets = null, KeyValueStorage? storage = null, string? dataFolder = null, string? server = null)
        : base(new WorldOptions { RandomSeed = seed, Storage = storage, DataFolder = dataFolder, Assets = assets ?? Assets.Open(AssetLoadingMode.NoImages) })
    {
        using var _ = World.Enter();
        World.Assets.OnMissingAsset = _ => { };
        World.Assets.OverwriteTextInMemory($"Levels/Level_{LevelNumber}", levelText);
        if (server != null) ServerAddress.OverrideAllServers(server);
        GameLauncher.Start(World, new LaunchOptions());
        World.Storage.Set("OpenLevel", LevelNumber);
        World.Storage.Set("Lifes", 5);
        World.Storage.Set("start_lvl1_newInstall", 1);
        World.Scenes.LoadScene("game");
        World.RunFrame();
    }

    public LevelManager Manager => RunInWorld(() => LevelManager.THIS);
    public LevelData LevelData => Manager.levelData!;
    public GameState State => RunInWorld(() => Manager.GameStatus);

    public TestLevel Start()
    {
        RunInWorld(GUIUtils.StartGame);
        Assert.True(World.RunUntil(() => Manager.GameStatus == GameState.Playing, 30), $"still {State}: {string.Join("\n", LoggedErrors)}");
        return this;
    }

    public void WaitUntilBoardSettles() => Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 60), "the board doesn't come to rest");

    public bool WaitForState(GameState state, float maxSeconds = 60) => World.RunUntil(() => Manager.GameStatus == state, maxSeconds);

    /// <summary>Drags the piece of a cell in a direction: (1, 0) is right, and (0, 1) is up.</summary>
    public void Swap(int col, int row, Vector2 direction) => RunInWorld(() =>
    {
        var pieceCenter = Manager.field!.GetSquare(col, row)!.Object.WorldPosition;
        InputHandler.Instance.MouseDown(pieceCenter);
        InputHandler.Instance.MouseMove(pieceCenter + direction * 0.6f);
        InputHandler.Instance.MouseUp(pieceCenter + direction * 0.6f);
    });

    /// <summary>Makes random moves until the level ends or the time limit is reached. Fails if the board is invalid between two moves.</summary>
    public GameState PlayRandomlyUntilLevelEnds(int seed = 1, float maxSeconds = 1200)
    {
        var player = new RandomMovePlayer(this, seed);
        for (var end = World.Clock.GameTime + maxSeconds; World.Clock.GameTime < end;)
        {
            var state = State;
            if (state is GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver) return state;
            if (state == GameState.Playing && RunInWorld(() => !Manager.HasPendingBoardWork67()))
            {
                if (player.FindBoardProblem() is { } problem) Assert.Fail($"{player.LastMoveDescription}\n{problem}\n{StateDescription}");
                player.TryMakeRandomMove();
            }
            World.RunForSeconds(0.1f);
        }
        return State;
    }

    /// <summary>The progress of the level and all logged errors, for the messages of failed tests.</summary>
    public string StateDescription => RunInWorld(() =>
    {
        var goals = Manager.levelData?.TargetCounters.Select(goal => $"{goal.GetTargetName()}:{goal.GetCount(false)}") ?? [];
        return $"{State}, {Manager.levelData?.limit} left, {string.Join(" ", goals)}\n{string.Join("\n", LoggedErrors)}";
    });
}
