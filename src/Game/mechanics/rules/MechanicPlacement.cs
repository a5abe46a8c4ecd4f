namespace Tarnvik.Mechanics;

/// <summary>One object that a level puts on a board. Overrides left at their defaults take the definition's values.</summary>
public sealed class MechanicPlacement
{
    /// <summary>The place in a chain of relays.</summary>
    public int relayOrder { get; init; }

    /// <summary>The left column and top row of the footprint.</summary>
    public int column { get; set; }

    public int row { get; set; }
    public MechanicDefinition? definition { get; set; }

    /// <summary>Null takes the definition's own.</summary>
    public MechanicSkin? skin { get; set; }

    public Color tint { get; init; } = Color.White;
    public int hitsOverride { get; set; }
    public int colorOverride { get; init; } = -1;
    public bool countsAsTarget { get; set; } = true;
    public int coverHitsOverride { get; init; } = -1;
    public int contentCountOverride { get; init; }

    /// <summary>A mailbox leaves the board once it is empty.</summary>
    public bool removeWhenEmpty { get; init; }

    public int widthOverride { get; init; }
    public int heightOverride { get; init; }
    public int blindDirectionOverride { get; init; } = -1;

    /// <summary>Colours stay as they are, also when the level doesn't play with them.</summary>
    public bool strictColors { get; init; }

    /// <summary>1 to 5; higher covers lie on lower ones.</summary>
    public int coverLayer { get; init; } = 1;

    /// <summary>Cells across and down.</summary>
    public GridPos Size => definition?.GetSize(this) ?? (1, 1);

    /// <summary>The cells that it takes, row by row.</summary>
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
