/*
 * Plays a level from text in a world without a window. The constructor prepares the store and
 * loads the scene, Start opens the level and waits until it can be played, and then a test makes
 * swaps of its own or lets Play choose random ones. Game state is reached through Do, which makes
 * this world the current one for the length of a call. Time passes only when the world is stepped
 * or run, so waiting is counted in game time.
 */
using System.Numerics;
using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.LevelUi;
using Tarnvik.Pieces;

namespace Tarnvik.Game.Tests.Level;

/// <summary>A level scene without a window, played from the map on.</summary>
internal sealed class PlayedLevel : IDisposable
{
    /// <summary>
    /// The text is filed under this number, and the store names the same one as the level to open.
    /// </summary>
    public const int Number = 20_900;

    public PlayedLevel(string text, int seed = 1, Assets? assets = null)
    {
        World = new World(new WorldSetup { Seed = seed, Assets = assets ?? Assets.Open(Assets.Folder, AssetMode.NoPictures) });
        using var _ = World.Enter();
        World.Assets.Warn = _ => { };
        // Text, level number and lives have to be in place before the scene is loaded, as its
        // components start from them.
        World.Assets.Replace($"Levels/Level_{Number}", text);
        World.Store.Set("OpenLevel", Number);
        World.Store.Set("Lifes", 5);
        World.Scenes.Define(1, "game", root =>
        {
            root.Add(new SceneObject("wallet") { Components = [new InitScript()] });
            root.Add(new SceneObject("board camera") { Components = [new Camera(), new LevelManager()] });
            root.Add(new SceneObject("seconds") { Components = [new Counter_()] });
        });
        World.Scenes.Load(1);
        World.Step();
    }

    public World World { get; }
    /// <summary>
    /// The manager is a static of the current world, so it has to be fetched inside Do.
    /// </summary>
    public LevelManager Manager => Do(() => LevelManager.THIS);
    public LevelData Data => Manager.levelData!;
    public GameState State => Do(() => Manager.gameStatus);
    /// <summary>
    /// Evaluated at each reading, so it includes errors logged since the last one.
    /// </summary>
    public IEnumerable<string> Errors => World.Log.Lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text);

    /// <summary>Opens the level and waits for its first move.</summary>
    public PlayedLevel Start()
    {
        // Allows 30 seconds of game time. On failure the state and the logged errors go into the
        // message.
        Do(GUIUtils.StartGame);
        Assert.True(World.RunUntil(() => Manager.gameStatus == GameState.Playing, 30), $"still {State}: {string.Join("\n", Errors)}");
        return this;
    }

    /// <summary>
    /// Leaves the world again even when the action throws. Calls may nest: Move runs inside Do and
    /// calls Swap, which enters once more.
    /// </summary>
    public void Do(Action action)
    {
        using var _ = World.Enter();
        action();
    }

    public T Do<T>(Func<T> action)
    {
        using var _ = World.Enter();
        return action();
    }

    /// <summary>Waits until nothing moves on the board.</summary>
    public void Settle() => Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 60), "the board never settles");

    /// <summary>
    /// Returns false when the time runs out, unlike Settle, which fails the test.
    /// </summary>
    public bool Reaches(GameState state, float seconds = 60) => World.RunUntil(() => Manager.gameStatus == state, seconds);

    /// <summary>Drags the piece of a cell: (1, 0) is to the right, (0, 1) up.</summary>
    public void Swap(int col, int row, Vector2 way) => Do(() =>
    {
        // The whole drag is posted at once without a step between, and ends 0.6 units from the
        // centre of the cell.
        var place = Manager.field!.GetSquare(col, row)!.Object.WorldPosition;
        InputHandler.Instance.MouseDown(place);
        InputHandler.Instance.MouseMove(place + way * 0.6f);
        InputHandler.Instance.MouseUp(place + way * 0.6f);
    });

    /// <summary>Makes a move that does something; false when there is none.</summary>
    public bool Move(RandomStream player) => Do(() =>
    {
        // Looking only right and down considers each neighbouring pair once, so no swap gets
        // double weight in the random choice.
        var moves = Manager.field!.squaresArray.SelectMany(cell => new[] { Directions.Right, Directions.Down }.Select(way => (cell, way))).Where(Acts).ToList();
        if (moves.Count == 0) return false;
        var (cell, way) = player.Pick(moves);
        Swap(cell.col, cell.row, way);
        return true;
    });

    /// <summary>Plays until the level is decided, or the time is over.</summary>
    public GameState Play(int seed = 1, float seconds = 1200)
    {
        // The player draws from a stream of its own. The same seed and the same board states
        // therefore give the same choices.
        var player = new RandomStream((ulong)seed);
        for (var end = World.Clock.Time + seconds; World.Clock.Time < end;)
        {
            var state = State;
            if (state is GameState.Win or GameState.PreFailed or GameState.BombFailed) return state;
            // Acts only while the level is being played and the board is at rest. In other states
            // the loop just lets time pass.
            if (state == GameState.Playing && Do(() => !Manager.HasPendingBoardWork67()))
            {
                // Each rest is a chance to check the board, before the next move could hide a
                // fault.
                if (Do(FaultAtRest) is { } fault) Assert.Fail(fault + Report);
                // Without a possible move the pieces are renewed, and the loop looks again after a
                // tenth of a second.
                if (!Move(player)) Do(() => Manager.field!.RegenItems(falling: false));
            }
            World.Run(0.1f);
        }
        // Time is over: the state returned may still be an undecided one.
        return State;
    }

    /// <summary>What the board looks like and what it waits for.</summary>
    public string Report => Do(() =>
    {
        var game = Manager;
        // The cells lie row by row, so chunks of maxCols give one line of text per row.
        var rows = game.field == null ? [] : game.field.squaresArray.Chunk(game.field.fieldData.maxCols).Select(row => string.Concat(row.Select(Sign)));
        var busy = game.field?.GetItems().Where(piece => piece.falling || piece.needFall || piece.destroying || piece.destroyNext)
            .Select(piece => $"{piece.square?.Place} {piece.currentType} falling={piece.falling} needFall={piece.needFall} destroying={piece.destroying} destroyNext={piece.destroyNext}");
        return $"""
            {game.gameStatus}, {game.levelData?.limit} left, {string.Join(" ", game.levelData?.TargetCounters.Select(goal => $"{goal.GetTargetName()}:{goal.GetCount(false)}") ?? [])}
            {string.Join("\n", rows)}
            swaps={game.activeSwaps67} pass={game.findMatchesStarted} again={game.checkMatchesAgain} stopFall={game.StopFall} blocked={game.DragBlocked} flights={game.animateItems.Count} checks={game.targetChecks75.Count} waitForIngredients={game.waitForIngredients}
            {string.Join("\n", busy ?? [])}
            {string.Join("\n", Errors)}
            """;
    });

    /// <summary>
    /// The order of the cases matters: an empty cell that can't be entered shows x, not a dot. A
    /// plain piece of colour 3 shows 3. Special pieces show their first letter, so MULTICOLOR and
    /// MARMALADE look alike.
    /// </summary>
    private static char Sign(Square cell) => cell.IsNone() ? '#' : !cell.CanGoInto() && cell.Item == null ? 'x' : cell.Item switch
    {
        null => '.',
        { currentType: ItemsTypes.NONE } piece => (char)('0' + piece.color),
        var piece => piece.currentType.ToString()[0],
    };

    /// <summary>On a board at rest every cell that pieces can reach holds one, and the two name each other.</summary>
    public string? FaultAtRest()
    {
        // Returns the first fault found, or null. It doesn't enter the world itself, so callers
        // wrap it in Do.
        foreach (var cell in Manager.field!.squaresArray)
        {
            if (cell.Item is { } piece)
            {
                if (piece.square != cell || !piece.IsActive || piece.field != cell.field) return $"{cell.Place} holds a piece that doesn't know it\n";
                if (System.Numerics.Vector2.Distance(piece.Object.WorldPosition, cell.Object.WorldPosition) > 0.15f) return $"{cell.Place}: its piece is elsewhere\n";
            }
            else if (!cell.IsNone() && cell.CanGoInto() && (cell.isEnterPoint || cell.GetPreviousSquare()?.Item is { } above && above.square!.CanGoOut()))
            {
                // An empty cell is a fault only if a piece could have come: it is an entry, or the
                // cell before it holds a piece free to leave.
                return $"{cell.Place} stays empty\n";
            }
        }
        return null;
    }

    private static bool Acts((Square Cell, Vector2 Way) move)
    {
        var (cell, way) = move;
        var other = way == Directions.Right ? cell.GetNeighborRight() : cell.GetNeighborBottom();
        if (cell.Item is not { } one || other?.Item is not { } two || !cell.CanGoOut() || !other.CanGoOut()) return false;
        if (one.currentType.IsBooster() && two.currentType.IsBooster()) return true;
        // A colour bomb needs a partner that can be combined, but no line.
        if (one.currentType == ItemsTypes.MULTICOLOR || two.currentType == ItemsTypes.MULTICOLOR) return one.Combinable || two.Combinable;
        // Either piece may complete a line at its new place, so both are tried, each with the cell
        // it leaves.
        return Completes(other, one, cell) || Completes(cell, two, other);
    }

    private static bool Completes(Square at, Item piece, Square without)
    {
        int Count(Func<Square, Square?> next)
        {
            var count = 0;
            // Stops at the cell the piece comes from, since the other piece will lie there after
            // the swap.
            for (var cell = next(at); cell != null && cell != without && Square.HasMatchColor74(cell, piece.color); cell = next(cell)) count++;
            return count;
        }
        // Two equal neighbours and the piece itself make three. One left and one right are enough,
        // one left and one above are not.
        return piece.Combinable && (Count(cell => cell.GetNeighborLeft()) + Count(cell => cell.GetNeighborRight()) >= 2
            || Count(cell => cell.GetNeighborTop()) + Count(cell => cell.GetNeighborBottom()) >= 2);
    }

    public void Dispose() => World.Dispose();
}
