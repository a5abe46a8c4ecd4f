using System.Text;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>
/// One board in play, without a window. It is written and read as text, rows parted by "/": digits are plain pieces,
/// letters those of <see cref="LevelText"/>, "#" is a hole and "." a free cell. Nothing new enters unless wanted.
/// </summary>
public sealed class TestBoard : TestWorld
{
    public TestBoard(string pieces, string? cells = null, string? layer = null, bool refill = false, Action<LevelData>? change = null)
        : base(new WorldSetup { Assets = Assets.Empty() })
    {
        using var _ = World.Enter();
        World.Assets.Warn = static _ => { };
        Manager = new LevelManager();
        World.Scenes.Add(new SceneObject("board camera") { Components = [new Camera(), new InitScript(), Manager] });
        World.Step();

        var field = LevelText.ParseBoard(pieces, cells, layer == null ? [] : [layer]);
        if (!refill) Array.ForEach(field.levelSquares, static square => square.enterSquare = false);
        var level = new LevelData { fields = [field], limit = 99, colorLimit = 6, star1 = 1, star2 = 2, star3 = 3 };
        level.TargetCounters =
        [
            new TargetCounter(new TargetContainer { name = "Stars", setCount = SetCount.Manually }, new TargetObject { count = 1_000_000 }, level),
        ];
        change?.Invoke(level);

        Manager.levelData = level;
        Field = new FieldBoard { fieldData = field };
        Manager.fieldBoards.Add(Field);
        World.Scenes.Add(new SceneObject("board") { Components = [Field] });
        Field.CreateField(new ColorGenerator());
        Assert.True(World.RunUntil(() => Manager.GameStatus == GameState.Playing), "play doesn't begin");
        LevelManager.OnTurnEnd += OnTurnEnd;
        WaitUntilSettled();
    }

    /// <summary>Ends of turns so far, and what still moved at one of them.</summary>
    public int TurnCount { get; private set; }
    public string ActivityAtTurnEnds { get; private set; } = "";

    public LevelManager Manager { get; }
    public FieldBoard Field { get; }

    public Item? this[int col, int row] => Do(() => Field.GetSquare(col, row)!.Item);

    /// <summary>Drags the piece of one cell to the next cell and lets everything come to rest.</summary>
    public TestBoard Swap(int col, int row, int toCol, int toRow)
    {
        Drag(col, row, toCol, toRow);
        return WaitUntilSettled();
    }

    public void Drag(int col, int row, int toCol, int toRow) => Do(() =>
    {
        var (from, to) = (Field.GetSquare(col, row)!.Object.WorldPosition, Field.GetSquare(toCol, toRow)!.Object.WorldPosition);
        var hand = InputHandler.Instance;
        hand.MouseDown(from);
        hand.MouseMove(Vector2.Lerp(from, to, 0.5f));
        hand.MouseUp(to);
    });

    public TestBoard WaitUntilSettled()
    {
        const int FramesOfRest = 40;
        World.Run(0.1f);
        var still = 0;
        var rests = World.RunUntil(() => (still = Manager.HasPendingBoardWork67() ? 0 : still + 1) > FramesOfRest, 30);
        if (!rests) Assert.Fail($"the board doesn't come to rest: {Do(() => BoardActivity.Describe(Manager, Field))}\n{this}\n{string.Join('\n', Errors)}");
        return this;
    }

    public override string ToString() => Do(() =>
    {
        var text = new StringBuilder();
        for (var row = 0; row < Field.fieldData.maxRows; row++)
        {
            if (row > 0) text.Append('/');
            for (var col = 0; col < Field.fieldData.maxCols; col++) text.Append(SignOf(Field.GetSquare(col, row)!));
        }
        return text.ToString();
    });

    private void OnTurnEnd()
    {
        TurnCount++;
        if (Field.GetItems().Exists(static piece => piece.IsBusy)) ActivityAtTurnEnds += $"turn {TurnCount}: {BoardActivity.Describe(Manager, Field)}\n";
    }

    private static char SignOf(Square cell) => cell switch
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
