namespace Tarnvik.Forge;

/// <summary>Plays one level in the real game, from its start to its end, without a window.</summary>
internal sealed class HeadlessGame : IDisposable
{
    private const int TestLevelNumber = 20_901;

    private GameState previousGameState;

    /// <param name="assets">Must contain images if the game will be drawn. By default, no images are loaded.</param>
    /// <param name="previousWinStreak">The number of levels that the player has won in a row. After one win or more, most levels start with a gift.</param>
    public HeadlessGame(string levelFileText, int seed, Assets? assets = null, int previousWinStreak = 0)
    {
        World = new World(new WorldOptions { RandomSeed = seed, Assets = assets ?? Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = World.Enter();
        World.Assets.OnMissingAsset = _ => { };
        World.Assets.OverwriteTextInMemory($"Levels/Level_{TestLevelNumber}", levelFileText);
        GameLauncher.Start(World, new LaunchOptions());
        World.Storage.Set(LevelManager.ChosenLevelKey, TestLevelNumber);
        // Start the level directly, because opening the map first would take longer than playing a short level.
        World.Storage.Set(LevelManager.StartTestLevelKey, TestLevelNumber);
        World.Storage.Set(InitScript.FirstLevelStartedKey, 1);
        WinStreak.WinCount = previousWinStreak;
        World.Scenes.LoadScene("game");
        World.RunFrame();
        Manager = LevelManager.THIS;
    }

    public World World { get; }
    public LevelManager Manager { get; }
    public int Score => World.RunAsCurrentWorld(static () => LevelManager.Score);
    public IEnumerable<string> LoggedErrors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);
    public int BoardShuffleCount { get; private set; }
    public bool IsWon => Manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
    public bool IsWonOrLost => IsWon || Manager.GameStatus is GameState.PreFailed or GameState.BombFailed or GameState.GameOver;

    /// <summary>Waits until the player can make a move. Returns false if the level is already won or lost, or if the board never comes to rest.</summary>
    public bool WaitUntilPlayerCanMove() => World.RunUntil(IsPlayersTurnOrLevelOver, 90) && !IsWonOrLost;

    private bool IsPlayersTurnOrLevelOver()
    {
        var gameState = Manager.GameStatus;
        if (gameState == GameState.RegenLevel && previousGameState != gameState) BoardShuffleCount++;
        previousGameState = gameState;
        // Wait until all pieces collected in the last move have been counted. They may win the level, and then another move would be wasted.
        return IsWonOrLost || (gameState == GameState.Playing && !Manager.HasPendingBoardWork67() && AreCollectedPiecesCounted);
    }

    /// <summary>True if all pieces collected in the last move have reached the icons of the goals.</summary>
    private bool AreCollectedPiecesCounted => Manager.moveID == 0 || Manager.lastTurnEndMoveID == Manager.moveID;

    /// <summary>Drags a piece onto the cell beside it. Returns false if the game doesn't accept the move.</summary>
    public bool Swap(GridPos from, GridPos to)
    {
        var previousMoveID = Manager.moveID;
        DragPiece(from, to);
        return World.RunUntil(() => Manager.moveID > previousMoveID, 2);
    }

    private void DragPiece(GridPos from, GridPos to) => World.RunAsCurrentWorld(() =>
    {
        var board = Manager.field!;
        var (start, end) = (board.GetSquare(from.X, from.Y)!.Object.WorldPosition, board.GetSquare(to.X, to.Y)!.Object.WorldPosition);
        var inputHandler = InputHandler.Instance;
        inputHandler.MouseDown(start);
        inputHandler.MouseMove(Vector2.Lerp(start, end, 0.6f));
        inputHandler.MouseUp(end);
    });

    public void Dispose() => World.Dispose();
}
