/*
 * Loads a level from text into a world of its own, and lets a test swap pieces, make random moves
 * and read the board. The constructor does the whole start, so a finished object has a filled
 * board that is ready to play. After Swap or Move the caller has to call Settle before it looks at
 * the result. Code that touches the game runs inside World.Enter, and the world lives until
 * Dispose.
 */
using System.Numerics;
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Pieces;

namespace Tarnvik.Game.Tests.Cells;

/// <summary>A level played without a window, from the text of its file.</summary>
internal sealed class PlayedBoard : IDisposable
{
    private readonly RandomStream player;

    public PlayedBoard(string text, int seed = 1)
    {
        // Moves are drawn from their own stream, so choosing one takes no numbers from the random
        // source of the world.
        player = new RandomStream((ulong)seed);
        World = new World(new WorldSetup { Seed = seed });
        using var _ = World.Enter();
        World.Assets.Warn = _ => { };
        var camera = World.Scenes.Add(new SceneObject("board camera"));
        camera.Add(new Camera());
        Manager = camera.Add(new LevelManager());
        var level = LevelText.Parse(text, 20_000);
        Manager.levelData = level;
        // The status stays at PrepareGame until all boards are filled. Only then does it change to
        // Playing, followed by one step in that state.
        Manager.gameStatus = GameState.PrepareGame;
        foreach (var data in level.fields)
        {
            Manager.fieldBoards.Add(World.Scenes.Add(new SceneObject("board")).Add(new FieldBoard { fieldData = data }));
        }
        // The fields are created in a second pass, when every board of the level is already in
        // fieldBoards.
        foreach (var board in Manager.fieldBoards) board.CreateField(new ColorGenerator());
        Assert.True(World.RunUntil(() => Manager.fieldBoards.TrueForAll(board => board.IsFilled), 20));
        Manager.gameStatus = GameState.Playing;
        World.Step();
    }

    public string Last = "";
    public World World { get; }
    public LevelManager Manager { get; }
    public FieldBoard Field => Manager.field!;
    /// <summary>
    /// The log is read again at each enumeration, so errors that come later are included.
    /// </summary>
    public IEnumerable<string> Errors => World.Log.Lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text);

    /// <summary>
    /// The cell must exist. If it has no piece, the result is null in spite of the return type.
    /// </summary>
    public Item Piece(int col, int row) => Field.GetSquare(col, row)!.Item!;

    /// <summary>Runs until nothing moves any more.</summary>
    public bool Settle(float limitSeconds = 60) => World.RunUntil(() => !Manager.HasPendingBoardWork67(), limitSeconds);

    /// <summary>Drags a piece over its neighbour: (1, 0) is to the right, (0, -1) down.</summary>
    public void Swap(Square cell, Vector2 way)
    {
        using var _ = World.Enter();
        cell.Item!.StartDragging();
        cell.Item.deltaPos = default;
        // The vector is passed with the opposite sign: a swap to the right sends (-1, 0).
        cell.Item.OnMouseMove(-way);
    }

    /// <summary>Makes a move drawn from all that do something; false when there is none.</summary>
    public bool Move()
    {
        using var _ = World.Enter();
        // Right and down are enough, because every pair of neighbours is then tried once. The list
        // is complete before the swap changes the board.
        var moves = Field.squaresArray.SelectMany(cell => new[] { Directions.Right, Directions.Down }.Select(way => (cell, way)))
            .Where(move => Acts(move.cell, move.way)).ToList();
        // Last keeps its old text in this case.
        if (moves.Count == 0) return false;
        var (cell, way) = player.Pick(moves);
        Last = $"{cell.Place} {way}";
        Swap(cell, way);
        return true;
    }

    /// <summary>
    /// The order of the checks matters: two boosters or a MULTICOLOR piece act without a line of
    /// equal colours, so they are decided before lines are counted.
    /// </summary>
    private static bool Acts(Square cell, Vector2 way)
    {
        var other = way == Directions.Right ? cell.GetNeighborRight() : cell.GetNeighborBottom();
        if (cell.Item is not { } one || other?.Item is not { } two || !cell.CanGoOut() || !other.CanGoOut()) return false;
        if (one.currentType.IsBooster() && two.currentType.IsBooster()) return true;
        if (one.currentType == ItemsTypes.MULTICOLOR || two.currentType == ItemsTypes.MULTICOLOR) return one.Combinable || two.Combinable;
        return Completes(other, one, cell) || Completes(cell, two, other);
    }

    /// <summary>
    /// The cell the piece comes from must not count. In 2 2 1 3, moving the second 2 to the right
    /// gives 2 1 2 3, but without this exception both old 2s would be counted as a line.
    /// </summary>
    private static bool Completes(Square at, Item piece, Square without)
    {
        int Count(Vector2 way)
        {
            var count = 0;
            for (var cell = Next(at, way); cell != null && cell != without && Square.HasMatchColor74(cell, piece.color); cell = Next(cell, way)) count++;
            return count;
        }
        // Two equal neighbours and the piece itself make three. Both sides are added up, so one on
        // each side is enough.
        return piece.Combinable && (Count(Directions.Left) + Count(Directions.Right) >= 2 || Count(Directions.Up) + Count(Directions.Down) >= 2);
    }

    /// <summary>
    /// Any direction other than left, right and up is treated as down.
    /// </summary>
    private static Square? Next(Square cell, Vector2 way) =>
        way == Directions.Left ? cell.GetNeighborLeft() : way == Directions.Right ? cell.GetNeighborRight()
        : way == Directions.Up ? cell.GetNeighborTop() : cell.GetNeighborBottom();

    /// <summary>Colours row by row, "#" for a hole, "." for an empty cell.</summary>
    public string Colours => string.Join('/', Enumerable.Range(0, Field.fieldData.maxRows).Select(row =>
        string.Concat(Enumerable.Range(0, Field.fieldData.maxCols).Select(col => Sign(Field.GetSquare(col, row)!)))));

    /// <summary>
    /// The checks go from the cell to the piece, so a cell that pieces can't enter shows "x" even
    /// if it holds one.
    /// </summary>
    private static string Sign(Square cell) => cell.IsNone() ? "#" : !cell.CanGoInto() ? "x" : cell.Item is { } piece ? piece.currentType switch
    {
        ItemsTypes.MULTICOLOR => "*",
        ItemsTypes.SPIRAL => "@",
        ItemsTypes.INGREDIENT => "i",
        _ => $"{piece.color}",
    } : ".";

    public void Dispose() => World.Dispose();
}
