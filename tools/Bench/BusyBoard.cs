using System.Numerics;
using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.LevelUi;
using Tarnvik.Pieces;

namespace Tarnvik.Bench;

/// <summary>The busiest moment of the game: two colour bombs are swapped and clear all 81 cells.</summary>
internal sealed class BusyBoard : IDisposable
{
    private static readonly GridPos Bomb = (4, 4), Other = (5, 4);

    private readonly LevelManager manager;
    private readonly FieldBoard board;

    public BusyBoard(AssetMode pictures, Action<World>? furnish = null)
    {
        World = new World(new WorldSetup { Assets = Assets.Open(Assets.Folder, pictures) });
        using var _ = World.Enter();
        furnish?.Invoke(World);
        manager = new LevelManager();
        World.Scenes.Add(new SceneObject("board camera") { Components = [new Camera { Size = 10 }, new InitScript(), manager] });
        World.Step();

        var field = LevelText.Field("021021021/102102102/210210210/021021021/1021**102/210210210/021021021/102102102/210210210", null, []);
        var level = new LevelData { fields = [field], limit = 99, colorLimit = 6, star1 = 1, star2 = 2, star3 = 3 };
        level.TargetCounters = [new TargetCounter(new TargetContainer { name = "Stars", setCount = SetCount.Manually }, new TargetObject { count = 1_000_000 }, level)];
        manager.levelData = level;
        board = new FieldBoard { fieldData = field };
        manager.fieldBoards.Add(board);
        World.Scenes.Add(new SceneObject("board") { Components = [board] });
        board.CreateField(new ColorGenerator());
        if (!World.RunUntil(() => manager.GameStatus == GameState.Playing)) throw new InvalidOperationException("The level doesn't begin.");
        World.Run(1);
    }

    public World World { get; }

    public bool AtRest
    {
        get
        {
            using var _ = World.Enter();
            return !manager.HasPendingBoardWork67();
        }
    }

    public void Swap()
    {
        using var _ = World.Enter();
        var (from, to) = (board.GetSquare(Bomb.X, Bomb.Y)!.Object.WorldPosition, board.GetSquare(Other.X, Other.Y)!.Object.WorldPosition);
        var hand = InputHandler.Instance;
        hand.MouseDown(from);
        hand.MouseMove(Vector2.Lerp(from, to, 0.5f));
        hand.MouseUp(to);
    }

    public void Dispose() => World.Dispose();
}
