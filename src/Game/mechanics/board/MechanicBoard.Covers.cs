namespace Tarnvik.Mechanics;

/// <summary>Covers that become one surface with those beside them.</summary>
public sealed partial class MechanicBoard
{
    private readonly record struct CoverCell(MechanicInstance Owner, int Index)
    {
        public int HitPoints => Owner.State.CellRemaining(Index);
    }

    private readonly Dictionary<(int Layer, GridPos Cell), CoverCell> connectedCoverCells = [];

    /// <summary>In the order of their bits: up, right, down, left, then the corners from the upper right on.</summary>
    private static readonly GridPos[] neighbourOffsets = [(0, -1), (1, 0), (0, 1), (-1, 0), (1, -1), (1, 1), (-1, 1), (-1, -1)];

    /// <summary>Tells the neighbours of a cover that it can join.</summary>
    public void RegisterConnectedCover(MechanicInstance owner)
    {
        for (var index = 0; index < owner.Cells.Count; index++)
        {
            connectedCoverCells[(owner.Placement.coverLayer, owner.Cells[index].GridPosition)] = new CoverCell(owner, index);
        }
    }

    /// <summary>Which of the eight neighbours join one cell of a cover; see <see cref="MechanicCoverTopology"/>.</summary>
    public int RoundedCoverMask(MechanicInstance owner, int index) =>
        owner.State.CellRemaining(index) > 0 ? CoverSurfaceMask(owner, index, 1) : 0;

    /// <summary>The same for one of its surfaces: only neighbours that are at least as thick join it.</summary>
    public int CoverSurfaceMask(MechanicInstance owner, int index, int surface)
    {
        var layer = owner.Placement.coverLayer;
        var place = owner.Cells[index].GridPosition;
        var skin = owner.Placement.Skin;
        var mask = 0;
        for (var i = 0; i < neighbourOffsets.Length; i++)
        {
            if (connectedCoverCells.TryGetValue((layer, place + neighbourOffsets[i]), out var neighbour) && neighbour.HitPoints >= surface
                && skin?.ConnectsToCover(neighbour.Owner.Placement.Skin) == true) mask |= 1 << i;
        }
        return MechanicCoverTopology.Normalize(mask);
    }

    /// <summary>A cell of a cover has changed: those around it are drawn anew.</summary>
    public void RefreshConnectedCoverNeighbours(MechanicInstance owner, int index)
    {
        var place = owner.Cells[index].GridPosition;
        foreach (var step in neighbourOffsets)
        {
            if (connectedCoverCells.TryGetValue((owner.Placement.coverLayer, place + step), out var neighbour))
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
