namespace Tarnvik.Mechanics;

/// <summary>Connects covers (cloths over other objects) that lie next to each other, so that they look like a single cloth.</summary>
public sealed partial class MechanicBoard
{
    private readonly record struct CoverCell(MechanicInstance Owner, int Index)
    {
        public int RemainingHits => Owner.State.CellRemaining(Index);
    }

    private readonly Dictionary<(int Layer, GridPos Cell), CoverCell> connectedCoverCells = [];

    /// <summary>The eight neighbours of a cell: first the four sides, then the four corners. Cover masks have one bit for each, in this order.</summary>
    private static readonly GridPos[] neighbourCellOffsets = [(0, -1), (1, 0), (0, 1), (-1, 0), (1, -1), (1, 1), (-1, 1), (-1, -1)];

    /// <summary>Registers a cover, so that it is drawn as one cloth with neighbouring covers.</summary>
    public void RegisterConnectedCover(MechanicInstance cover)
    {
        for (var cellIndex = 0; cellIndex < cover.Cells.Count; cellIndex++)
        {
            connectedCoverCells[(cover.Placement.coverLayer, cover.Cells[cellIndex].GridPosition)] = new CoverCell(cover, cellIndex);
        }
    }

    /// <summary>Returns a bit mask of the neighbouring cells whose covers connect to this cell's cover. Returns 0 if this cell is no longer covered.</summary>
    public int RoundedCoverMask(MechanicInstance cover, int cellIndex) =>
        cover.State.CellRemaining(cellIndex) > 0 ? CoverSurfaceMask(cover, cellIndex, 1) : 0;

    /// <summary>Returns a bit mask of the neighbouring cells whose covers still have this layer. Each hit removes one layer of a cover.</summary>
    /// <param name="clothLayer">The number of the cover's layer, counted from 1 at the bottom.</param>
    public int CoverSurfaceMask(MechanicInstance cover, int cellIndex, int clothLayer)
    {
        var layer = cover.Placement.coverLayer;
        var position = cover.Cells[cellIndex].GridPosition;
        var skin = cover.Placement.Skin;
        var mask = 0;
        for (var i = 0; i < neighbourCellOffsets.Length; i++)
        {
            if (connectedCoverCells.TryGetValue((layer, position + neighbourCellOffsets[i]), out var neighbour) && neighbour.RemainingHits >= clothLayer
                && skin?.ConnectsToCover(neighbour.Owner.Placement.Skin) == true) mask |= 1 << i;
        }
        return MechanicCoverTopology.Normalize(mask);
    }

    /// <summary>Redraws the covers around a cell whose own cover has changed.</summary>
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
