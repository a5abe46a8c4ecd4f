/*
 * Runs a LevelManager and a FieldBoard in a simulated World, so that a test can make a move and
 * compare the board with a string. The constructor builds the scene, starts play and waits for
 * rest. Swap sends a drag to the input handler, Settle lets time pass until no work is pending,
 * and ToString turns the cells back into characters. Inside enters the world around a caller's
 * code, as the indexer, Swap and ToString also do. Logged errors are collected in Errors and are
 * part of the message when Settle fails.
 */
using System.Text;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>
/// One board in play, without a window. It is written and read as text, rows parted by "/": digits are plain pieces,
/// letters those of <see cref="LevelText"/>, "#" is a hole and "." a free cell. Nothing new enters unless wanted.
/// </summary>
public sealed class PlayedBoard : IDisposable
{
    private readonly LogBook log = new();
    private readonly World world;

    public PlayedBoard(string pieces, string? cells = null, string? layer = null, bool refill = false, int seed = 1, Action<LevelData>? change = null)
    {
        var assets = Assets.Empty();
        assets.Warn = static _ => { };
        world = new World(new WorldSetup { Seed = seed, Log = log, Assets = assets });
        // The world stays entered until the constructor returns, so all the set-up below runs
        // inside it.
        using var _ = world.Enter();
        Manager = new LevelManager();
        world.Scenes.Add(new SceneObject("board camera") { Components = [new Camera(), new InitScript(), Manager] });
        // The manager goes through one step before it receives its level. The field is then
        // registered with it and added to the scene before CreateField fills the cells.
        world.Step();

        var field = LevelText.Field(pieces, cells, layer == null ? [] : [layer]);
        // Without entry cells nothing replaces destroyed pieces, so the gaps stay visible in the
        // text.
        if (!refill) Array.ForEach(field.levelSquares, static square => square.enterSquare = false);
        var level = new LevelData { fields = [field], limit = 99, colorLimit = 6, star1 = 1, star2 = 2, star3 = 3 };
        // The goal is far too high to be reached, so that a test isn't cut short by winning the
        // level.
        level.TargetCounters =
        [
            new TargetCounter(new TargetContainer { name = "Stars", setCount = SetCount.Manually }, new TargetObject { count = 1_000_000 }, level),
        ];
        // This runs after all defaults are set, so it can override each of them, and before the
        // manager sees the level.
        change?.Invoke(level);

        Manager.levelData = level;
        Field = new FieldBoard { fieldData = field };
        Manager.fieldBoards.Add(Field);
        world.Scenes.Add(new SceneObject("board") { Components = [Field] });
        Field.CreateField(new ColorGenerator());
        Assert.True(world.RunUntil(() => Manager.GameStatus == GameState.Playing), "play doesn't begin");
        // Subscribing only now keeps turns that end during the start out of the count.
        LevelManager.OnTurnEnd += EndTurn;
        Settle();
    }

    /// <summary>Ends of turns so far, and what still moved at one of them.</summary>
    public int Turns { get; private set; }
    public string Restless { get; private set; } = "";

    private void EndTurn()
    {
        Turns++;
        // A turn that ends with all pieces at rest adds nothing, so an empty text means that no
        // counted turn ended too early.
        if (Field.GetItems().Exists(static piece => piece.IsBusy)) Restless += $"turn {Turns}: {Busy()}\n";
    }

    public LevelManager Manager { get; }
    public FieldBoard Field { get; }
    public World World => world;

    /// <summary>What went wrong in this world.</summary>
    public string Errors => string.Join('\n', log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text));

    /// <summary>
    /// Both indices start at 0, and row 0 is the first row of the text: in "12/34", [1, 0] is the
    /// 2. The result is null for a free cell, but the cell itself must exist.
    /// </summary>
    public Item? this[int col, int row] => Inside(() => Field.GetSquare(col, row)!.Item);

    /// <summary>
    /// The world is left again on return, so a lazy query must be turned into a list or array
    /// within the question.
    /// </summary>
    public T Inside<T>(Func<T> question)
    {
        using var _ = world.Enter();
        return question();
    }

    /// <summary>Drags the piece of one cell to the next cell and lets everything come to rest.</summary>
    public PlayedBoard Swap(int col, int row, int toCol, int toRow)
    {
        using (world.Enter())
        {
            var (from, to) = (Field.GetSquare(col, row)!.Object.WorldPosition, Field.GetSquare(toCol, toRow)!.Object.WorldPosition);
            var hand = InputHandler.Instance;
            // Press, move and release follow each other without any time passing. The stop half
            // way gives the handler a movement between press and release.
            hand.MouseDown(from);
            hand.MouseMove(Vector2.Lerp(from, to, 0.5f));
            hand.MouseUp(to);
        }
        return Settle();
    }

    public PlayedBoard Settle(float limitSeconds = 30)
    {
        world.Run(0.1f);
        var still = 0;
        // Pending work sets the count back to 0, so only 41 idle checks in a row end the wait, and
        // a short gap between a match and the next fall doesn't. Busy() is evaluated after the
        // wait, even when the wait succeeds.
        Assert.True(world.RunUntil(() => (still = Manager.HasPendingBoardWork67() ? 0 : still + 1) > 40, limitSeconds),
            "the board doesn't come to rest:\n" + Busy());
        return this;
    }

    /// <summary>
    /// Shows the board and the manager's state first, then each busy piece, so that a timeout
    /// reveals what kept the board from resting.
    /// </summary>
    private string Busy() => Inside(() =>
        $"{this}\nswaps {Manager.activeSwaps67}, pass {Manager.findMatchesStarted}, again {Manager.checkMatchesAgain}, hold {Manager.StopFall}, touch {Manager.DragBlocked}, flights {Manager.animateItems.Count}, checks {Manager.checkTarget}, fruit {Manager.waitForIngredients}, queue {DestroyingPipeline.THIS.HasPendingFor67(Field)}\n"
        + string.Join('\n', Field.GetItems().Where(static one => one.IsBusy).Select(static one =>
            $"{one.Object.Name} at {one.square?.Place}: destroying {one.destroying}, falling {one.falling}, needFall {one.needFall}, destroyNext {one.destroyNext}, fallingID {one.fallingID}"))
        + "\n" + Errors);

    public override string ToString()
    {
        using var _ = world.Enter();
        var text = new StringBuilder();
        for (var row = 0; row < Field.fieldData.maxRows; row++)
        {
            if (row > 0) text.Append('/');
            for (var col = 0; col < Field.fieldData.maxCols; col++) text.Append(Sign(Field.GetSquare(col, row)!));
        }
        return text.ToString();
    }

    /// <summary>
    /// The order of the cases matters: holes and free cells are sorted out before the piece is
    /// read. A plain piece of colour 3 gives '0' + 3 = '3', which works for colours 0 to 9. Special
    /// pieces show their type but not their colour.
    /// </summary>
    private static char Sign(Square cell) => cell switch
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

    /// <summary>
    /// Returns the last 30 log lines that contain the text, matching case. The leading line break
    /// lets the result be appended to a message.
    /// </summary>
    public string Trace(string what) =>
        "\n" + string.Join('\n', log.Lines.Where(line => line.Text.Contains(what)).TakeLast(30).Select(static line => line.Text));

    public void Dispose() => world.Dispose();
}
