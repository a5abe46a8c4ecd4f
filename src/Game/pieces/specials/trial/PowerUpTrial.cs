using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The rules that special pieces play by: the switch, and how their blasts reach and strike cells.</summary>
public static partial class PowerUpTrial
{
    private const string SettingsPath = "BrenmarPowerTrial/Settings";
    private static readonly WorldLocal<OptionalSettingsFile<PowerUpTrialSettings>> settings = new(() => new(SettingsPath));

    /// <summary>Null when the game has none: the standard rules hold.</summary>
    public static PowerUpTrialSettings? Settings
    {
        get => settings.Value.Value;
        set => settings.Value.Value = value;
    }

    /// <summary>On in the game as shipped. Off, special pieces play by the standard rules, which stand in their <c>*.Standard.cs</c> files.</summary>
    public static bool Enabled => Settings is { enablePowerChanges: true };

    public static void Reset() => settings.Value = new(SettingsPath);

    // ---- shapes

    public static List<Square> Area(Square? centre, int radius)
    {
        var cells = new List<Square>();
        if (!centre.Exists() || centre.field.Live() is not { } board) return cells;
        var trim = Settings?.trimBlastCorners ?? true;
        for (var dy = -radius; dy <= radius; dy++)
        {
            for (var dx = -radius; dx <= radius; dx++)
            {
                if (!PowerUpTrialGeometry.InBlast(dx, dy, radius, trim)) continue;
                if (board.GetSquare(centre.col + dx, centre.row + dy) is { } cell && !cell.IsNone()) cells.Add(cell);
            }
        }
        return cells;
    }

    /// <summary>Rows and columns through the centre, from edge to edge; no block stops them.</summary>
    public static List<Square> Cross(Square? centre, int halfWidth) =>
        CellsWhere(centre, (dx, dy) => PowerUpTrialGeometry.InCross(dx, dy, halfWidth));

    private static List<Square> Row(Square? centre) => CellsWhere(centre, static (_, dy) => dy == 0);
    private static List<Square> Column(Square? centre) => CellsWhere(centre, static (dx, _) => dx == 0);

    private static List<Square> CellsWhere(Square? centre, Func<int, int, bool> inside) =>
        centre.Exists() && centre.field.Live() is { } board
            ? [.. board.GetSquares().Where(cell => cell.Exists() && !cell.IsNone() && inside(cell.col - centre.col, cell.row - centre.row))]
            : [];

    // ---- hits

    /// <summary>Strikes each cell once.</summary>
    public static void HitCells(IEnumerable<Square?>? cells, Item? source, MechanicHit hit, params Item?[] excluded)
    {
        if (cells == null || !source.Exists()) return;
        foreach (var cell in cells.Distinct().ToArray())
        {
            if (cell.Exists() && !cell.IsNone()) HitCell(cell, source, hit, excluded);
        }
    }

    public static void HitCell(Square cell, Item source, MechanicHit hit, params Item?[] excluded)
    {
        if (source.GetRainbowBearGroup() is { } volley && !volley.TryHit(cell)) return;
        if (MechanicInteractions.TryHitTop(cell, ref hit)) return;

        // As they were before the hit: the goals may turn the cell, and destruction may empty it.
        var piece = cell.Item;
        var type = cell.type;
        var spared = !piece.Exists() || piece == source || excluded.Contains(piece);
        if (type == SquareTypes.JellyBlock) GoalReporter.CheckSquares(cell);
        if (!spared && piece!.Explodable) piece.DestroyItem(showScore: true, explodedItem: source, hit: hit);
        // A cage is struck by the destruction of the piece in it.
        if (type != SquareTypes.WireBlock || spared) cell.DestroyBlock(mechanicHit: hit);
    }

    /// <summary>The colour that a lone colour bomb clears; of equal ones the smaller number.</summary>
    public static int MostCommonColor(FieldBoard? board) =>
        board.Live()?.GetItems()
            .Where(static item => item is { currentType: ItemsTypes.NONE, Combinable: true, destroying: false }
                && item.square.Exists() && !MechanicInteractions.IsShielded(item.square, default))
            .GroupBy(static item => item.color)
            .OrderByDescending(static group => group.Count()).ThenBy(static group => group.Key)
            .Select(static group => group.Key)
            .FirstOrDefault() ?? 0;

    /// <summary>A bear kicks off: it strikes its own cell and the four around it.</summary>
    public static void Takeoff(Item? source, Item? partner)
    {
        if (!source.Exists() || source.square.Live() is not { } cell) return;
        HitCells(
            [cell, cell.GetNeighborLeft(), cell.GetNeighborRight(), cell.GetNeighborTop(), cell.GetNeighborBottom()],
            source, source.GetMechanicPowerUpHit(), partner);
    }
}
