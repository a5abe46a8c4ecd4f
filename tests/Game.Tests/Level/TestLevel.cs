using Tarnvik.Game.Tests.Cells;

namespace Tarnvik.Game.Tests.Level;

/// <summary>A level scene without a window, played from the map on.</summary>
internal sealed class TestLevel : TestWorld
{
    public const int LevelNumber = 900;

    /// <summary>The piece in column 1, row 1 goes up into a line of three yellow stars.</summary>
    public const string BoardText = """
        board
        cells   pieces
        ......  101234
        ......  012340
        ......  123401
        ......  234012
        ......  340123
        ......  401234
        """;

    public TestLevel(string text, int seed = 1, Assets? assets = null, Store? store = null, string? dataFolder = null, string? server = null)
        : base(new WorldSetup { Seed = seed, Store = store, DataFolder = dataFolder, Assets = assets ?? Assets.Open(AssetMode.NoPictures) })
    {
        using var _ = World.Enter();
        World.Assets.Warn = _ => { };
        World.Assets.ReplaceText($"Levels/Level_{LevelNumber}", text);
        if (server != null) ServerAddress.OverrideAll(server);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set("OpenLevel", LevelNumber);
        World.Store.Set("Lifes", 5);
        World.Store.Set("start_lvl1_newInstall", 1);
        World.Scenes.Load("game");
        World.Step();
    }

    public LevelManager Manager => Do(() => LevelManager.THIS);
    public LevelData Data => Manager.levelData!;
    public GameState State => Do(() => Manager.GameStatus);

    /// <summary>Opens the level and waits for its first move.</summary>
    public TestLevel Start()
    {
        Do(GUIUtils.StartGame);
        Assert.True(World.RunUntil(() => Manager.GameStatus == GameState.Playing, 30), $"still {State}: {string.Join("\n", Errors)}");
        return this;
    }

    /// <summary>Waits until nothing moves on the board.</summary>
    public void WaitUntilSettled() => Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 60), "the board never settles");

    public bool WaitForState(GameState state, float seconds = 60) => World.RunUntil(() => Manager.GameStatus == state, seconds);

    /// <summary>Drags the piece of a cell: (1, 0) is to the right, (0, 1) up.</summary>
    public void Swap(int col, int row, Vector2 way) => Do(() =>
    {
        var place = Manager.field!.GetSquare(col, row)!.Object.WorldPosition;
        InputHandler.Instance.MouseDown(place);
        InputHandler.Instance.MouseMove(place + way * 0.6f);
        InputHandler.Instance.MouseUp(place + way * 0.6f);
    });

    /// <summary>Plays until the level is decided, or the time is over.</summary>
    public GameState PlayUntilDecided(int seed = 1, float seconds = 1200)
    {
        var player = new RandomMovePlayer(this, seed);
        for (var end = World.Clock.Time + seconds; World.Clock.Time < end;)
        {
            var state = State;
            if (state is GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver) return state;
            if (state == GameState.Playing && Do(() => !Manager.HasPendingBoardWork67()))
            {
                if (player.FindFault() is { } fault) Assert.Fail($"{player.LastMove}\n{fault}\n{StateDescription}");
                player.TryMakeMove();
            }
            World.Run(0.1f);
        }
        return State;
    }

    /// <summary>How far the level is, and what was wrong.</summary>
    public string StateDescription => Do(() =>
    {
        var goals = Manager.levelData?.TargetCounters.Select(goal => $"{goal.GetTargetName()}:{goal.GetCount(false)}") ?? [];
        return $"{State}, {Manager.levelData?.limit} left, {string.Join(" ", goals)}\n{string.Join("\n", Errors)}";
    });
}
