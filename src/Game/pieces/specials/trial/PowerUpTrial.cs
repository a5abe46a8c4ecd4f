using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The rules that special pieces play by: the switch, and how their blasts reach and strike cells.</summary>
public static partial class PowerUpTrial
{
    private const string SettingsFileName = "BrenmarPowerTrial/Settings";
    private static readonly PerWorldValue<OptionalSettingsFile<PowerUpTrialSettings>> settings = new(() => new(SettingsFileName));

    /// <summary>Null when the game has none: the standard rules hold.</summary>
    public static PowerUpTrialSettings? Settings
    {
        get => settings.Value.Value;
        set => settings.Value.Value = value;
    }

    /// <summary>On in the game as shipped. Off, special pieces play by the standard rules, which stand in their <c>*.Standard.cs</c> files.</summary>
    public static bool Enabled => Settings is { enablePowerChanges: true };

    public static void Reset() => settings.Value = new(SettingsFileName);

    // ---- shapes

    public static List<Square> Area(Square? center, int radius)
    {
        var cells = new List<Square>();
        if (!center.Exists() || center.field.NullIfDestroyed() is not { } board) return cells;
        var trim = Settings?.trimBlastCorners ?? true;
        for (var rowOffset = -radius; rowOffset <= radius; rowOffset++)
        {
            for (var columnOffset = -radius; columnOffset <= radius; columnOffset++)
            {
                if (!PowerUpTrialGeometry.InBlast(columnOffset, rowOffset, radius, trim)) continue;
                if (board.GetSquare(center.col + columnOffset, center.row + rowOffset) is { } cell && !cell.IsNone()) cells.Add(cell);
            }
        }
        return cells;
    }

    /// <summary>Rows and columns through the centre, from edge to edge; no block stops them.</summary>
    public static List<Square> Cross(Square? center, int halfWidth) =>
        FindCellsByOffset(center, (columnOffset, rowOffset) => PowerUpTrialGeometry.InCross(columnOffset, rowOffset, halfWidth));

    private static List<Square> Row(Square? center) => FindCellsByOffset(center, static (_, rowOffset) => rowOffset == 0);
    private static List<Square> Column(Square? center) => FindCellsByOffset(center, static (columnOffset, _) => columnOffset == 0);

    private static List<Square> FindCellsByOffset(Square? center, Func<int, int, bool> isIncluded) =>
        center.Exists() && center.field.NullIfDestroyed() is { } board
            ? [.. board.GetSquares().Where(cell => cell.Exists() && !cell.IsNone() && isIncluded(cell.col - center.col, cell.row - center.row))]
            : [];

    // ---- hits

    /// <summary>Strikes each cell once.</summary>
    public static void HitCells(IEnumerable<Square?>? cells, Item? source, MechanicHit hit, params Item?[] sparedPieces)
    {
        if (cells == null || !source.Exists()) return;
        foreach (var cell in cells.Distinct().ToArray())
        {
            if (cell.Exists() && !cell.IsNone()) HitCell(cell, source, hit, sparedPieces);
        }
    }

    public static void HitCell(Square cell, Item source, MechanicHit hit, params Item?[] sparedPieces)
    {
        if (source.GetRainbowBearGroup() is { } volley && !volley.TryHit(cell)) return;
        if (MechanicInteractions.TryHitTop(cell, ref hit)) return;

        // As they were before the hit: the goals may turn the cell, and destruction may empty it.
        var piece = cell.Item;
        var type = cell.type;
        var isPieceSpared = !piece.Exists() || piece == source || sparedPieces.Contains(piece);
        if (type == SquareTypes.JellyBlock) GoalAndJellyEffects.CheckSquares(cell);
        if (!isPieceSpared && piece!.Explodable) piece.DestroyItem(showScore: true, destroyer: source, hit: hit);
        // A cage is struck by the destruction of the piece in it.
        if (type != SquareTypes.WireBlock || isPieceSpared) cell.DestroyBlock(mechanicHit: hit);
    }

    /// <summary>The colour that a lone colour bomb clears; of equal ones the smaller number.</summary>
    public static int MostCommonColor(FieldBoard? board) =>
        board.NullIfDestroyed()?.GetItems()
            .Where(static item => item is { currentType: ItemsTypes.NONE, Combinable: true, destroying: false }
                && item.square.Exists() && !MechanicInteractions.IsShielded(item.square, default))
            .GroupBy(static item => item.color)
            .OrderByDescending(static group => group.Count()).ThenBy(static group => group.Key)
            .Select(static group => group.Key)
            .FirstOrDefault() ?? 0;

    /// <summary>A bear kicks off: it strikes its own cell and the four around it.</summary>
    public static void Takeoff(Item? source, Item? partner)
    {
        if (!source.Exists() || source.square.NullIfDestroyed() is not { } cell) return;
        HitCells(
            [cell, cell.GetNeighborLeft(), cell.GetNeighborRight(), cell.GetNeighborTop(), cell.GetNeighborBottom()],
            source, source.GetMechanicPowerUpHit(), partner);
    }
}
