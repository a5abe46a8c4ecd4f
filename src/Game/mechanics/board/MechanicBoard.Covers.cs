namespace Tarnvik.Mechanics;

/// <summary>Covers that become one surface with those beside them.</summary>
public sealed partial class MechanicBoard
{
    private readonly record struct CoverCell(MechanicInstance Owner, int Index)
    {
        public int RemainingHits => Owner.State.CellRemaining(Index);
    }

    private readonly Dictionary<(int Layer, GridPos Cell), CoverCell> connectedCoverCells = [];

    /// <summary>In the order of their bits: up, right, down, left, then the corners from the upper right on.</summary>
    private static readonly GridPos[] neighbourCellOffsets = [(0, -1), (1, 0), (0, 1), (-1, 0), (1, -1), (1, 1), (-1, 1), (-1, -1)];

    /// <summary>Tells the neighbours of a cover that it can join.</summary>
    public void RegisterConnectedCover(MechanicInstance cover)
    {
        for (var cellIndex = 0; cellIndex < cover.Cells.Count; cellIndex++)
        {
            connectedCoverCells[(cover.Placement.coverLayer, cover.Cells[cellIndex].GridPosition)] = new CoverCell(cover, cellIndex);
        }
    }

    /// <summary>Which of the eight neighbours join one cell of a cover; see <see cref="MechanicCoverTopology"/>.</summary>
    public int RoundedCoverMask(MechanicInstance cover, int cellIndex) =>
        cover.State.CellRemaining(cellIndex) > 0 ? CoverSurfaceMask(cover, cellIndex, 1) : 0;

    /// <summary>The same for one of its surfaces: only neighbours that are at least as thick join it.</summary>
    public int CoverSurfaceMask(MechanicInstance cover, int cellIndex, int surface)
    {
        var layer = cover.Placement.coverLayer;
        var position = cover.Cells[cellIndex].GridPosition;
        var skin = cover.Placement.Skin;
        var mask = 0;
        for (var i = 0; i < neighbourCellOffsets.Length; i++)
        {
            if (connectedCoverCells.TryGetValue((layer, position + neighbourCellOffsets[i]), out var neighbour) && neighbour.RemainingHits >= surface
                && skin?.ConnectsToCover(neighbour.Owner.Placement.Skin) == true) mask |= 1 << i;
        }
        return MechanicCoverTopology.Normalize(mask);
    }

    /// <summary>A cell of a cover has changed: those around it are drawn anew.</summary>
    public void RefreshConnectedCoverNeighbours(MechanicInstance cover, int cellIndex)
    {
        var position = cover.Cells[cellIndex].GridPosition;
        foreach (var neighbourOffset in neighbourCellOffsets)
        {
            if (connectedCoverCells.TryGetValue((cover.Placement.coverLayer, position + neighbourOffset), out var neighbour))
            {
                neighbour.Owner.RefreshConnectedCoverTile(neighbour.Index);
            }
        }
    }

    private void RefreshAllConnectedCovers()
    {
        foreach (var cell in connectedCoverCells.Values) cell.Owner.RefreshConnectedCoverTile(cell.Index);
    }
}
