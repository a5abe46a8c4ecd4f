using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>The busiest moment of the game, in the level scene as it is played: two colour bombs are swapped and clear all 81 cells.</summary>
internal sealed class BusyBoard : IDisposable
{
    private const int Number = 20_999;

    private const string Level = """
        moves 99
        colours 6
        stars 1000 2000 1000000
        goal Hearts 1000000

        board
        cells      pieces
        .........  021021021
        .........  102102102
        .........  210210210
        .........  021021021
        .........  1021**102
        .........  210210210
        .........  021021021
        .........  102102102
        .........  210210210
        """;

    private static readonly GridPos Bomb = (4, 4), Other = (5, 4);

    /// <param name="pictures">What is seen of it.</param>
    /// <param name="furnish">Called before the game begins.</param>
    /// <param name="bombs">Without them the board has nothing that moves by itself.</param>
    public BusyBoard(AssetMode pictures, Action<World>? furnish = null, bool bombs = true)
    {
        World = new World(new WorldSetup { Assets = Assets.Open(pictures) });
        using var _ = World.Enter();
        furnish?.Invoke(World);
        World.Stage.Drawing = false;
        World.Assets.Replace($"Levels/Level_{Number}", bombs ? Level : Level.Replace("**", "02"));
        TarnvikGame.Start(World, new LaunchOptions { Level = Number });
        if (!World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing)) throw new InvalidOperationException("The level doesn't begin.");
        // The banner goes, and the hint with the two bombs is shown.
        World.Run(3);
        World.Stage.Drawing = true;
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
        var board = LevelManager.THIS.field!;
        var (from, to) = (board.GetSquare(Bomb.X, Bomb.Y)!, board.GetSquare(Other.X, Other.Y)!);
        AI.Drag(new PossibleMove([from.Item!, to.Item!], Directions.Right));
    }

    public void Dispose() => World.Dispose();
}
