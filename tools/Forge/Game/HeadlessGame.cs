namespace Tarnvik.Forge;

/// <summary>One level in the game itself, without a window, from its start to its end.</summary>
internal sealed class HeadlessGame : IDisposable
{
    private const int TestLevelNumber = 20_901;

    private GameState lastGameState;

    /// <param name="levelFileText">The level's file.</param>
    /// <param name="seed">Of the world.</param>
    /// <param name="assets">With pictures when the game is to be seen.</param>
    /// <param name="previousWinStreak">In a row before this level: it begins with their gift.</param>
    public HeadlessGame(string levelFileText, int seed, Assets? assets = null, int previousWinStreak = 0)
    {
        World = new World(new WorldOptions { RandomSeed = seed, Assets = assets ?? Assets.Open(AssetMode.NoImages) });
        using var _ = World.Enter();
        World.Assets.OnMissingAsset = _ => { };
        World.Assets.ReplaceText($"Levels/Level_{TestLevelNumber}", levelFileText);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set(LevelManager.ChosenLevelKey, TestLevelNumber);
        // Past the map, which costs more to lay out than a short game to play.
        World.Store.Set(LevelManager.StartTestLevelKey, TestLevelNumber);
        World.Store.Set(InitScript.FirstLevelStartedKey, 1);
        WinStreak.WinCount = previousWinStreak;
        World.Scenes.LoadScene("game");
        World.RunFrame();
        Manager = LevelManager.THIS;
    }

    public World World { get; }
    public LevelManager Manager { get; }
    public int Score => World.RunInWorld(static () => LevelManager.Score);
    public IEnumerable<string> LoggedErrors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);
    public int BoardShuffleCount { get; private set; }
    public bool IsWon => Manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
    public bool IsWonOrLost => IsWon || Manager.GameStatus is GameState.PreFailed or GameState.BombFailed or GameState.GameOver;

    /// <summary>Waits until the player may move; false when the level is decided or never comes to rest.</summary>
    public bool WaitUntilPlayerCanMove() => World.RunUntil(IsReadyForMoveOrOver, 90) && !IsWonOrLost;

    private bool IsReadyForMoveOrOver()
    {
        var gameState = Manager.GameStatus;
        if (gameState == GameState.RegenLevel && lastGameState != gameState) BoardShuffleCount++;
        lastGameState = gameState;
        return IsWonOrLost || (gameState == GameState.Playing && !Manager.HasPendingBoardWork67() && HasLastTurnEnded);
    }

    /// <summary>What flies to the goals may still decide the level. A player who moves on before it lands would spend a move too many.</summary>
    private bool HasLastTurnEnded => Manager.moveID == 0 || Manager.lastTurnEndMoveID == Manager.moveID;

    /// <summary>Drags the piece of a cell onto the one beside it; false when the game doesn't take that for a move.</summary>
    public bool Swap(GridPos from, GridPos to)
    {
        var previousMoveID = Manager.moveID;
        DragPiece(from, to);
        return World.RunUntil(() => Manager.moveID > previousMoveID, 2);
    }

    private void DragPiece(GridPos from, GridPos to) => World.RunInWorld(() =>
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
