using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>All bears that one colour bomb has created. Together, they hit each cell or object only once.</summary>
public sealed class RainbowBearVolley
{
    private readonly LevelManager manager = LevelManager.THIS;
    private readonly FieldBoard? board;
    private readonly LevelData? level;
    private readonly GameState state;
    private readonly HashSet<object> struck = [];
    // The pieces, layers and objects that were on the board when this volley of bears was created. The bears don't fly to anything that appears later.
    private readonly HashSet<PieceHandle> originalItems;
    private readonly Dictionary<Square, Square> originalLayers;
    private readonly HashSet<MechanicInstance> originalMechanics;
    private long lastFrameWithoutTargets = -1;

    public RainbowBearVolley()
    {
        board = manager.field;
        level = manager.levelData;
        state = manager.GameStatus;
        var cells = board.NullIfDestroyed()?.GetSquares().Where(static cell => cell.Exists()).ToArray() ?? [];
        originalItems = [.. cells.Where(static cell => cell.Item.Exists()).Select(static cell => cell.Item!.CurrentHandle)];
        originalLayers = cells.ToDictionary(static cell => cell, static cell => cell.GetSubSquare());
        originalMechanics = [.. cells.Where(static cell => cell.Mechanic.Exists()).Select(static cell => cell.Mechanic!)];
    }

    /// <summary>A colour bomb can launch many flying bears at once. They all share this hit, so that together they damage an object only once.</summary>
    public MechanicHit Hit { get; } = MechanicHits.New(MechanicHitKind.PowerUp, -1);

    public bool Alive =>
        manager.Exists() && LevelManager.THIS == manager && manager.field == board && manager.levelData == level
        && manager.moveID == Hit.MoveId && (manager.GameStatus == state || manager.GameStatus == GameState.Pause);

    public bool HasFoundNoTargetsInThisFrame => lastFrameWithoutTargets == World.Current.Clock.FrameNumber;

    public void RememberNoTargetsInThisFrame() => lastFrameWithoutTargets = World.Current.Clock.FrameNumber;

    /// <summary>Returns what a hit on this cell damages: the whole object that covers the cell, or only the cell itself.</summary>
    private static object Key(Square cell) => cell.Mechanic.NullIfDestroyed() is { State.UsesCells: false } mechanic ? mechanic : cell;

    public bool CanHit(Square? cell) =>
        Alive && MechanicInteractions.CanonicalCell(cell).NullIfDestroyed() is { } boardCell && boardCell.field == board
        && !struck.Contains(boardCell) && !struck.Contains(Key(boardCell)) && !MechanicBoard.SuppressRevealHit(boardCell, Hit)
        && boardCell.Mechanic.NullIfDestroyed()?.HasProcessedHit(boardCell, Hit) != true;

    public bool TryHit(Square? cell)
    {
        if (!CanHit(cell)) return false;
        var boardCell = MechanicInteractions.CanonicalCell(cell)!;
        struck.Add(boardCell);
        struck.Add(Key(boardCell));
        return true;
    }

    public bool CanTarget(IMarmaladeTargetable? target)
    {
        var cell = MarmaladeUtils.GetTargetCell(target);
        if (!CanHit(cell)) return false;
        if (cell!.Mechanic.NullIfDestroyed() is { } mechanic) return originalMechanics.Contains(mechanic);
        if (target is Item item) return originalItems.Contains(item.CurrentHandle) && cell.Item == item && MarmaladeFly.IsPieceAtRest(item);
        return originalLayers.GetValueOrDefault(cell).NullIfDestroyed() == cell.GetSubSquare() && cell.IsObstacle() && cell.IsHaveDestroybleObstacle();
    }
}
