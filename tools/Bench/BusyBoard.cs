using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.Pieces;

namespace Tarnvik.Bench;

/// <summary>The busiest moment of the game, in the level scene as it is played: two colour bombs are swapped and clear all 81 cells.</summary>
internal sealed class BusyBoard : IDisposable
{
    private const int Number = 20_999;

    /// <summary>The log tells of so many of the first colour bombs.</summary>
    private const int Told = 6;

    private const string Rules = """
        moves 99
        colours 6
        stars 1000 2000 1000000
        goal Hearts 1000000

        board
        cells      pieces

        """;

    private static readonly string[] pieces =
        ["021021021", "102102102", "210210210", "021021021", "1021**102", "210210210", "021021021", "102102102", "210210210"];

    private static readonly GridPos bomb = (4, 4), other = (5, 4);

    private PossibleMove move;

    /// <param name="pictures">What is seen of it.</param>
    /// <param name="furnish">Called before the game begins.</param>
    /// <param name="bombs">Without them the board has nothing that moves by itself.</param>
    public BusyBoard(AssetMode pictures, Action<World>? furnish = null, bool bombs = true)
    {
        World = new World(new WorldSetup { Assets = Assets.Open(pictures) });
        using var _ = World.Enter();
        furnish?.Invoke(World);
        World.Stage.Drawing = false;
        var level = Rules + string.Join('\n', pieces.Select(static row => $".........  {row}"));
        World.Assets.Replace($"Levels/Level_{Number}", bombs ? level : level.Replace("**", "02"));
        TarnvikGame.Start(World, new LaunchOptions { Level = Number });
        if (!World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing)) throw new InvalidOperationException("The level doesn't begin.");
        // The banner goes, the board is looked over, and the hint with the two bombs is shown.
        World.Run(4);
        World.Stage.Drawing = true;
        FindMove();
    }

    public World World { get; }

    public bool AtRest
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
        AI.Drag(move);
    }

    /// <summary>Until all that a game makes only once is there.</summary>
    public void Practise()
    {
        for (var i = 0; i < Told; i++)
        {
            Swap();
            Renew();
        }
    }

    /// <summary>Lays the board out as it was in the beginning.</summary>
    public void Renew()
    {
        World.Run(2);
        if (!World.RunUntil(() => AtRest)) throw new InvalidOperationException("The board doesn't come to rest.");
        using (World.Enter()) LayOut();
        World.Run(3);
        FindMove();
    }

    private static void LayOut()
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
        move = new PossibleMove([board.GetSquare(bomb.X, bomb.Y)!.Item!, board.GetSquare(other.X, other.Y)!.Item!], Directions.Right);
    }

    public void Dispose() => World.Dispose();
}
