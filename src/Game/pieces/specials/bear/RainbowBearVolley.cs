using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>
/// All bears that one colour bomb has made: they strike in one move, each cell or mechanic once,
/// and only what stood on the board when they were made.
/// </summary>
public sealed class RainbowBearVolley
{
    private readonly LevelManager manager = LevelManager.THIS;
    private readonly FieldBoard? board;
    private readonly LevelData? level;
    private readonly GameState state;
    private readonly HashSet<object> struck = [];
    private readonly HashSet<PieceHandle> originalItems;
    private readonly Dictionary<Square, Square> originalLayers;
    private readonly HashSet<MechanicInstance> originalMechanics;
    private long noTargetsFrame = -1;

    public RainbowBearVolley()
    {
        board = manager.field;
        level = manager.levelData;
        state = manager.GameStatus;
        var cells = board.Live()?.GetSquares().Where(static cell => cell.Exists()).ToArray() ?? [];
        originalItems = [.. cells.Where(static cell => cell.Item.Exists()).Select(static cell => cell.Item!.Handle)];
        originalLayers = cells.ToDictionary(static cell => cell, static cell => cell.GetSubSquare());
        originalMechanics = [.. cells.Where(static cell => cell.Mechanic.Exists()).Select(static cell => cell.Mechanic!)];
    }

    /// <summary>One event for the whole volley.</summary>
    public MechanicHit Hit { get; } = MechanicHits.New(MechanicHitKind.PowerUp, -1);

    public bool Alive =>
        manager.Exists() && LevelManager.THIS == manager && manager.field == board && manager.levelData == level
        && manager.moveID == Hit.MoveId && (manager.GameStatus == state || manager.GameStatus == GameState.Pause);

    /// <summary>One of its bears has looked in this frame and found nothing to strike: nor would the others.</summary>
    public bool HasNoTargets => noTargetsFrame == World.Current.Clock.FrameNumber;

    public void MarkNoTargets() => noTargetsFrame = World.Current.Clock.FrameNumber;

    /// <summary>A mechanic is struck as a whole unless its cells count one by one.</summary>
    private static object Key(Square cell) => cell.Mechanic.Live() is { State.UsesCells: false } whole ? whole : cell;

    public bool CanHit(Square? cell) =>
        Alive && MechanicInteractions.CanonicalCell(cell).Live() is { } own && own.field == board
        && !struck.Contains(own) && !struck.Contains(Key(own)) && !MechanicBoard.SuppressRevealHit(own, Hit)
        && own.Mechanic.Live()?.HasProcessed(own, Hit) != true;

    public bool TryHit(Square? cell)
    {
        if (!CanHit(cell)) return false;
        var own = MechanicInteractions.CanonicalCell(cell)!;
        struck.Add(own);
        struck.Add(Key(own));
        return true;
    }

    public bool CanTarget(IMarmaladeTargetable? target)
    {
        var cell = MarmaladeUtils.CellOf(target);
        if (!CanHit(cell)) return false;
        if (cell!.Mechanic.Live() is { } mechanic) return originalMechanics.Contains(mechanic);
        if (target is Item item) return originalItems.Contains(item.Handle) && cell.Item == item && MarmaladeFly.IsSettled(item);
        return originalLayers.GetValueOrDefault(cell).Live() == cell.GetSubSquare() && cell.IsObstacle() && cell.IsHaveDestroybleObstacle();
    }
}
