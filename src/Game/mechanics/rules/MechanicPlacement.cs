namespace Tarnvik.Mechanics;

/// <summary>An object on a level's board. Its size, colour and other properties can differ from the defaults in <see cref="MechanicDefinition"/>.</summary>
public sealed class MechanicPlacement
{
    /// <summary>
    /// Numbers the lanterns in the order in which the player must light them. If all lanterns have 0, the order is row by row, from left to right.
    /// </summary>
    public int relayOrder { get; init; }

    /// <summary>The column of the object's left edge. The row of its top edge is <see cref="row"/>.</summary>
    public int column { get; set; }

    public int row { get; set; }
    public MechanicDefinition? definition { get; set; }

    /// <summary>Null for the default skin of the object.</summary>
    public MechanicSkin? skin { get; set; }

    public Color tint { get; init; } = Color.White;
    public int hitsOverride { get; set; }
    public int colorOverride { get; init; } = -1;
    public bool countsAsTarget { get; set; } = true;
    public int coverHitsOverride { get; init; } = -1;
    public int contentCountOverride { get; init; }

    /// <summary>If true, a mailbox disappears from the board when it is empty.</summary>
    public bool removeWhenEmpty { get; init; }

    public int widthOverride { get; init; }
    public int heightOverride { get; init; }
    public int blindDirectionOverride { get; init; } = -1;

    /// <summary>If true, the object keeps its colours, so the level must have pieces in all of them. If false, the game can replace missing colours.</summary>
    public bool strictColors { get; init; }

    /// <summary>The stacking order of a cloth that covers other objects, from 1 (bottom) to 5 (top).</summary>
    public int coverLayer { get; init; } = 1;

    public GridPos Size => definition?.GetSize(this) ?? (1, 1);

    public IEnumerable<GridPos> Cells
    {
        get
        {
            var size = Size;
            return Enumerable.Range(0, size.X * size.Y).Select(index => new GridPos(column + index % size.X, row + index / size.X));
        }
    }

    public MechanicSkin? Skin => skin ?? definition?.defaultSkin;

    public MechanicPlacement Copy() => (MechanicPlacement)MemberwiseClone();
}
