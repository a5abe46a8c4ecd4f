using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The rules for special pieces: which cells their effects reach, and what happens in those cells.</summary>
public static partial class PowerUpTrial
{
    private const string SettingsFileName = "BrenmarPowerTrial/Settings";
    private static readonly PerWorldValue<OptionalSettingsFile<PowerUpTrialSettings>> settings = new(() => new(SettingsFileName));

    /// <summary>The settings for special pieces. Null if the settings file is missing. The simpler standard rules then apply.</summary>
    public static PowerUpTrialSettings? Settings
    {
        get => settings.Value.Value;
        set => settings.Value.Value = value;
    }

    /// <summary>
    /// True if special pieces follow the rules of the released game. If false, they follow the simpler rules in the files <c>*.Standard.cs</c>, which only
    /// tests use.
    /// </summary>
    public static bool Enabled => Settings is { enablePowerChanges: true };

    public static void Reset() => settings.Value = new(SettingsFileName);

    // ---- cells that an effect reaches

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

    /// <summary>
    /// Returns the cells in the row and the column of the given cell. If <paramref name="halfWidth"/> is 1, the neighbouring rows and columns are included,
    /// too.
    /// </summary>
    public static List<Square> Cross(Square? center, int halfWidth) =>
        FindCellsByOffset(center, (columnOffset, rowOffset) => PowerUpTrialGeometry.InCross(columnOffset, rowOffset, halfWidth));

    private static List<Square> Row(Square? center) => FindCellsByOffset(center, static (_, rowOffset) => rowOffset == 0);
    private static List<Square> Column(Square? center) => FindCellsByOffset(center, static (columnOffset, _) => columnOffset == 0);

    private static List<Square> FindCellsByOffset(Square? center, Func<int, int, bool> isIncluded) =>
        center.Exists() && center.field.NullIfDestroyed() is { } board
            ? [.. board.GetSquares().Where(cell => cell.Exists() && !cell.IsNone() && isIncluded(cell.col - center.col, cell.row - center.row))]
            : [];

    // ---- hitting cells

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

        // Read these values before the hit, which may change the cell and remove the piece.
        var piece = cell.Item;
        var type = cell.type;
        var isPieceSpared = !piece.Exists() || piece == source || sparedPieces.Contains(piece);
        if (type == SquareTypes.JellyBlock) LevelGoalAndJellyUpdater.CheckSquares(cell);
        if (!isPieceSpared && piece!.Explodable) piece.DestroyItem(showScore: true, destroyer: source, hit: hit);
        // Destroying a caged piece already hits its cage, so don't hit the cage twice.
        if (type != SquareTypes.WireBlock || isPieceSpared) cell.DestroyBlock(mechanicHit: hit);
    }

    /// <summary>Returns the most common colour of the plain pieces. A colour bomb destroys this colour if no other piece determines the colour.</summary>
    public static int MostCommonColor(FieldBoard? board) =>
        board.NullIfDestroyed()?.GetItems()
            .Where(static item => item is { currentType: ItemsTypes.NONE, Combinable: true, destroying: false }
                && item.square.Exists() && !MechanicInteractions.IsShielded(item.square, default))
            .GroupBy(static item => item.color)
            .OrderByDescending(static group => group.Count()).ThenBy(static group => group.Key)
            .Select(static group => group.Key)
            .FirstOrDefault() ?? 0;

    /// <summary>Hits the cell of a bear piece and the four neighbouring cells. Little bears then fly from the bear's cell to other targets.</summary>
    /// <param name="partner">The piece that the bear was swapped with, if any. The hits don't destroy this piece.</param>
    public static void Takeoff(Item? source, Item? partner)
    {
        if (!source.Exists() || source.square.NullIfDestroyed() is not { } cell) return;
        HitCells(
            [cell, cell.GetNeighborLeft(), cell.GetNeighborRight(), cell.GetNeighborTop(), cell.GetNeighborBottom()],
            source, source.GetMechanicPowerUpHit(), partner);
    }
}
