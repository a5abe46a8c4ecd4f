using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.Pieces;

namespace Tarnvik.Bench;

/// <summary>A level for measurements, in which two colour bombs are swapped and clear all 81 cells. This is the busiest moment of the game.</summary>
internal sealed class ColourBombTestLevel : IDisposable
{
    private const int LevelNumber = 20_999;

    /// <summary>
    /// The number of swaps before a measurement. During these swaps, the game writes details about the colour bombs to its log, which takes time. Later swaps
    /// aren't logged.
    /// </summary>
    private const int WarmUpSwapCount = 6;

    private const string LevelHeader = """
        moves 99
        colours 6
        stars 1000 2000 1000000
        goal Hearts 1000000

        board
        cells      pieces

        """;

    private static readonly string[] pieces =
        ["021021021", "102102102", "210210210", "021021021", "1021**102", "210210210", "021021021", "102102102", "210210210"];

    private static readonly GridPos firstBombPosition = (4, 4), secondBombPosition = (5, 4);

    private PossibleMove bombSwap;

    /// <param name="prepareWorld">Called before the game starts.</param>
    /// <param name="hasBombs">False to replace the two colour bombs with ordinary pieces, for measurements of an idle board.</param>
    public ColourBombTestLevel(AssetLoadingMode assetMode, Action<World>? prepareWorld = null, bool hasBombs = true)
    {
        World = new World(new WorldOptions { Assets = Assets.Open(assetMode) });
        using var _ = World.Enter();
        prepareWorld?.Invoke(World);
        World.WorldRenderer.IsDrawingEnabled = false;
        var level = LevelHeader + string.Join('\n', pieces.Select(static row => $".........  {row}"));
        World.Assets.OverwriteTextInMemory($"Levels/Level_{LevelNumber}", hasBombs ? level : level.Replace("**", "02"));
        GameLauncher.Start(World, new LaunchOptions { StartLevel = LevelNumber });
        if (!World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing)) throw new InvalidOperationException("The level doesn't begin.");
        // Wait until the start of the level is over and the game shows the swap of the two bombs as a hint.
        World.RunForSeconds(4);
        World.WorldRenderer.IsDrawingEnabled = true;
        PrepareNextBombSwap();
    }

    public World World { get; }

    public bool IsAtRest
    {
        get
        {
            using var _ = World.Enter();
            return !LevelManager.THIS.HasPendingBoardWork67();
        }
    }

    public void Swap()
    {
        using var _ = World.Enter();
        AI.Drag(bombSwap);
    }

    /// <summary>Swaps the bombs a few times without measuring, so that the measurement doesn't include work that the game does only once.</summary>
    public void RunWarmUpSwaps()
    {
        for (var i = 0; i < WarmUpSwapCount; i++)
        {
            Swap();
            ResetBoard();
        }
    }

    public void ResetBoard()
    {
        World.RunForSeconds(2);
        if (!World.RunUntil(() => IsAtRest)) throw new InvalidOperationException("The board doesn't come to rest.");
        using (World.Enter()) PlaceOriginalPieces();
        World.RunForSeconds(3);
        PrepareNextBombSwap();
    }

    private static void PlaceOriginalPieces()
    {
        foreach (var cell in LevelManager.THIS.field!.squaresArray)
        {
            if (cell.Item is { } oldPiece)
            {
                cell.Item = null;
                ObjectPooler.Instance.PutBack(oldPiece.Object);
            }
            var pieceCode = pieces[cell.row][cell.col];
            if (pieceCode == '*') cell.GenItem(falling: false, ItemsTypes.MULTICOLOR);
            else cell.GenItem(falling: false, color: pieceCode - '0');
        }
    }

    private void PrepareNextBombSwap()
    {
        using var _ = World.Enter();
        var board = LevelManager.THIS.field!;
        bombSwap = new PossibleMove(
            [board.GetSquare(firstBombPosition.X, firstBombPosition.Y)!.Item!, board.GetSquare(secondBombPosition.X, secondBombPosition.Y)!.Item!],
            Directions.Right);
    }

    public void Dispose() => World.Dispose();
}
