namespace Tarnvik.Forge;

/// <summary>One level in the game itself, without a window, from its start to its end.</summary>
internal sealed class HeadlessLevel : IDisposable
{
    private const int LevelNumber = 20_901;

    private GameState lastStatus;

    /// <param name="text">The level's file.</param>
    /// <param name="seed">Of the world.</param>
    /// <param name="assets">With pictures when the game is to be seen.</param>
    /// <param name="wins">In a row before this level: it begins with their gift.</param>
    public HeadlessLevel(string text, int seed, Assets? assets = null, int wins = 0)
    {
        World = new World(new WorldSetup { Seed = seed, Assets = assets ?? Assets.Open(AssetMode.NoPictures) });
        using var _ = World.Enter();
        World.Assets.Warn = _ => { };
        World.Assets.ReplaceText($"Levels/Level_{LevelNumber}", text);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set(LevelManager.OpenLevelKey, LevelNumber);
        // Past the map, which costs more to lay out than a short game to play.
        World.Store.Set(LevelManager.TestLevelKey, LevelNumber);
        World.Store.Set(InitScript.FirstLevelStartedKey, 1);
        WinStreak.Wins = wins;
        World.Scenes.Load("game");
        World.Step();
        Manager = LevelManager.THIS;
    }

    public World World { get; }
    public LevelManager Manager { get; }
    public int Score => World.Do(static () => LevelManager.Score);
    public IEnumerable<string> Errors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);
    public int ShuffleCount { get; private set; }
    public bool IsWon => Manager.GameStatus is GameState.PreWinAnimations or GameState.Win;
    public bool IsDecided => IsWon || Manager.GameStatus is GameState.PreFailed or GameState.BombFailed or GameState.GameOver;

    /// <summary>Waits until the player may move; false when the level is decided or never comes to rest.</summary>
    public bool WaitForMove() => World.RunUntil(IsAtRest, 90) && !IsDecided;

    private bool IsAtRest()
    {
        var status = Manager.GameStatus;
        if (status == GameState.RegenLevel && lastStatus != status) ShuffleCount++;
        lastStatus = status;
        return IsDecided || (status == GameState.Playing && !Manager.HasPendingBoardWork67() && HasTurnEnded);
    }

    /// <summary>What flies to the goals may still decide the level. A player who moves on before it lands would spend a move too many.</summary>
    private bool HasTurnEnded => Manager.moveID == 0 || Manager.lastTurnEndMoveID == Manager.moveID;

    /// <summary>Drags the piece of a cell onto the one beside it; false when the game doesn't take that for a move.</summary>
    public bool Swap(GridPos from, GridPos to)
    {
        var before = Manager.moveID;
        DragPiece(from, to);
        return World.RunUntil(() => Manager.moveID > before, 2);
    }

    private void DragPiece(GridPos from, GridPos to) => World.Do(() =>
    {
        var board = Manager.field!;
        var (start, end) = (board.GetSquare(from.X, from.Y)!.Object.WorldPosition, board.GetSquare(to.X, to.Y)!.Object.WorldPosition);
        var hand = InputHandler.Instance;
        hand.MouseDown(start);
        hand.MouseMove(Vector2.Lerp(start, end, 0.6f));
        hand.MouseUp(end);
    });

    public void Dispose() => World.Dispose();
}
