using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.Pieces;

namespace Tarnvik.Bench;

/// <summary>The busiest moment of the game, in the level scene as it is played: two colour bombs are swapped and clear all 81 cells.</summary>
internal sealed class BusyBoard : IDisposable
{
    private const int LevelNumber = 20_999;

    /// <summary>The log tells of so many of the first colour bombs.</summary>
    private const int WarmUpSwaps = 6;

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

    private static readonly GridPos firstBomb = (4, 4), secondBomb = (5, 4);

    private PossibleMove bombSwap;

    /// <param name="pictures">What is seen of it.</param>
    /// <param name="furnish">Called before the game begins.</param>
    /// <param name="bombs">Without them the board has nothing that moves by itself.</param>
    public BusyBoard(AssetMode pictures, Action<World>? furnish = null, bool bombs = true)
    {
        World = new World(new WorldSetup { Assets = Assets.Open(pictures) });
        using var _ = World.Enter();
        furnish?.Invoke(World);
        World.Stage.IsDrawingEnabled = false;
        var level = LevelHeader + string.Join('\n', pieces.Select(static row => $".........  {row}"));
        World.Assets.ReplaceText($"Levels/Level_{LevelNumber}", bombs ? level : level.Replace("**", "02"));
        TarnvikGame.Start(World, new LaunchOptions { StartLevel = LevelNumber });
        if (!World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing)) throw new InvalidOperationException("The level doesn't begin.");
        // The banner goes, the board is looked over, and the hint with the two bombs is shown.
        World.Run(4);
        World.Stage.IsDrawingEnabled = true;
        FindMove();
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

    /// <summary>Until all that a game makes only once is there.</summary>
    public void WarmUp()
    {
        for (var i = 0; i < WarmUpSwaps; i++)
        {
            Swap();
            ResetBoard();
        }
    }

    /// <summary>Lays the board out as it was in the beginning.</summary>
    public void ResetBoard()
    {
        World.Run(2);
        if (!World.RunUntil(() => IsAtRest)) throw new InvalidOperationException("The board doesn't come to rest.");
        using (World.Enter()) PlacePieces();
        World.Run(3);
        FindMove();
    }

    private static void PlacePieces()
    {
        foreach (var cell in LevelManager.THIS.field!.squaresArray)
        {
            if (cell.Item is { } old)
            {
                cell.Item = null;
                ObjectPooler.Instance.PutBack(old.Object);
            }
            var kind = pieces[cell.row][cell.col];
            if (kind == '*') cell.GenItem(falling: false, ItemsTypes.MULTICOLOR);
            else cell.GenItem(falling: false, color: kind - '0');
        }
    }

    private void FindMove()
    {
        using var _ = World.Enter();
        var board = LevelManager.THIS.field!;
        bombSwap = new PossibleMove([board.GetSquare(firstBomb.X, firstBomb.Y)!.Item!, board.GetSquare(secondBomb.X, secondBomb.Y)!.Item!], Directions.Right);
    }

    public void Dispose() => World.Dispose();
}
