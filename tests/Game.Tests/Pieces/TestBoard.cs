/*
 * Builds a level from text, plays drags on it in simulated time and turns the result back into
 * text. The constructor brings the level into play and waits until the board is at rest. Swap
 * combines Drag, which only sends input, with WaitUntilBoardSettles, which lets time pass; tests
 * that interfere during a move call these two separately. World, RunInWorld and LoggedErrors come
 * from the base class. Note that "." stands for a random piece in the constructor's text but for
 * an empty cell in ToString.
 */
using System.Text;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>A game that consists only of a small board, which each test describes as text.</summary>
public sealed class TestBoard : GameTestBase
{
    /// <param name="pieces">
    /// The rows, separated by "/". Digits are the colours of ordinary pieces, "#" is a hole, and "." is a random piece.
    /// <see cref="LevelFileFormat"/> lists the characters for special pieces.
    /// </param>
    /// <param name="hasRefill">True if new pieces fall onto the board.</param>
    public TestBoard(string pieces, string? cellDirections = null, string? blockLayer = null, bool hasRefill = false, Action<LevelData>? changeLevel = null)
        : base(new WorldOptions { Assets = Assets.CreateEmpty() })
    {
        using var _ = World.Enter();
        // Messages about missing assets are dropped, because this world starts with an empty set
        // of assets.
        World.Assets.OnMissingAsset = static _ => { };
        Manager = new LevelManager();
        World.Scenes.Add(new SceneObject("board camera") { Components = [new Camera(), new InitScript(), Manager] });
        // Let the manager run for one frame before it gets its level.
        World.RunFrame();

        var field = LevelFileFormat.ParseBoard(pieces, cellDirections, blockLayer == null ? [] : [blockLayer]);
        // New pieces enter only through these cells, so without them destroyed pieces leave
        // lasting gaps.
        if (!hasRefill) Array.ForEach(field.levelSquares, static square => square.enterSquare = false);
        var level = new LevelData { fields = [field], limit = 99, colorLimit = 6, star1 = 1, star2 = 2, star3 = 3 };
        // A goal of a million is out of reach, so the level isn't won in the middle of a test.
        level.TargetCounters =
        [
            new TargetCounter(new TargetContainer { name = "Stars", setCount = SetCount.Manually }, new TargetObject { count = 1_000_000 }, level),
        ];
        // Called after the defaults and before the field is created, so a test can replace any of
        // these values in time for them to take effect.
        changeLevel?.Invoke(level);

        Manager.levelData = level;
        Field = new FieldBoard { fieldData = field };
        Manager.fieldBoards.Add(Field);
        World.Scenes.Add(new SceneObject("board") { Components = [Field] });
        Field.CreateField(new ColorGenerator());
        Assert.True(World.RunUntil(() => Manager.GameStatus == GameState.Playing), "the level doesn't start");
        // Turn ends are counted from here on, which includes any that occur while the new board
        // settles.
        LevelManager.OnTurnEnd += OnTurnEnd;
        WaitUntilBoardSettles();
    }

    public int EndedTurnCount { get; private set; }
    public string PrematureTurnEndErrors { get; private set; } = "";

    public LevelManager Manager { get; }
    public FieldBoard Field { get; }

    /// <summary>
    /// Columns and rows count from 0, starting at the top left of the text. An empty cell gives
    /// null, but a position outside the board is not allowed.
    /// </summary>
    public Item? this[int col, int row] => RunInWorld(() => Field.GetSquare(col, row)!.Item);

    public TestBoard Swap(int col, int row, int toCol, int toRow)
    {
        Drag(col, row, toCol, toRow);
        return WaitUntilBoardSettles();
    }

    /// <summary>
    /// Sends the whole gesture without letting time pass, so a test can step into the swap at a
    /// chosen moment afterwards.
    /// </summary>
    public void Drag(int col, int row, int toCol, int toRow) => RunInWorld(() =>
    {
        var (from, to) = (Field.GetSquare(col, row)!.Object.WorldPosition, Field.GetSquare(toCol, toRow)!.Object.WorldPosition);
        var input = InputHandler.Instance;
        input.MouseDown(from);
        input.MouseMove(Vector2.Lerp(from, to, 0.5f));
        input.MouseUp(to);
    });

    public TestBoard WaitUntilBoardSettles()
    {
        const int RequiredIdleFrames = 40;
        // Give the game a moment to react to the input before idle frames are counted.
        World.RunForSeconds(0.1f);
        var idleFrames = 0;
        // Any pending work resets the count, so the board must be idle for 41 checks in a row.
        // This bridges the short pauses between a match, the falls and further matches. The wait
        // gives up after 30 seconds.
        var hasSettled = World.RunUntil(() => (idleFrames = Manager.HasPendingBoardWork67() ? 0 : idleFrames + 1) > RequiredIdleFrames, 30);
        if (!hasSettled)
            Assert.Fail($"the board doesn't come to rest: {RunInWorld(() => BoardActivity.DescribeUnfinishedActions(Manager, Field))}\n{this}\n{string.Join('\n', LoggedErrors)}");
        return this;
    }

    public override string ToString() => RunInWorld(() =>
    {
        var text = new StringBuilder();
        for (var row = 0; row < Field.fieldData.maxRows; row++)
        {
            if (row > 0) text.Append('/');
            for (var col = 0; col < Field.fieldData.maxCols; col++) text.Append(GetCellSymbol(Field.GetSquare(col, row)!));
        }
        return text.ToString();
    });

    private void OnTurnEnd()
    {
        EndedTurnCount++;
        // Problems are collected as text, which stays empty if no piece was busy at the end of any
        // counted turn.
        if (Field.GetItems().Exists(static piece => piece.IsBusy))
            PrematureTurnEndErrors += $"turn {EndedTurnCount}: {BoardActivity.DescribeUnfinishedActions(Manager, Field)}\n";
    }

    /// <summary>
    /// Holes and empty cells must come first, since the later cases read the piece. Colour 4
    /// becomes '4', and only colours 0 to 9 give a digit. A special piece shows only its type, so
    /// striped pieces of different colours look the same, and types without a symbol of their own
    /// become 'c'.
    /// </summary>
    private static char GetCellSymbol(Square cell) => cell switch
    {
        { type: SquareTypes.NONE } => '#',
        { Item: null } => '.',
        { Item.currentType: ItemsTypes.NONE } => (char)('0' + cell.Item.color),
        _ => cell.Item.currentType switch
        {
            ItemsTypes.MULTICOLOR => '*',
            ItemsTypes.MARMALADE => 'b',
            ItemsTypes.PACKAGE => 'w',
            ItemsTypes.VERTICAL_STRIPED => '|',
            ItemsTypes.HORIZONTAL_STRIPED => '-',
            ItemsTypes.SPIRAL => 'l',
            ItemsTypes.TimeBomb => 't',
            _ => 'c',
        },
    };
}
