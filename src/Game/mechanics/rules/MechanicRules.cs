/*
 * Holds the settings by which MechanicState accepts and counts hits, with Mode deciding which of
 * the others matter. The constructor of MechanicState calls Validate first and then keeps a Copy,
 * so its later indexing of Sequence relies on checked values. Validate stops at the first error,
 * and checks shared by several modes run before those of a single mode.
 */
namespace Tarnvik.Mechanics;

/// <summary>The rules for clearing one object on the board, for example how many hits it needs and which colour the player must match.</summary>
public sealed record MechanicRules
{
    public MechanicMode Mode { get; init; }
    public int Hits { get; init; } = 2;
    public int RequiredColor { get; init; }
    public int[] Sequence { get; init; } = [];
    public bool AcceptMatches { get; init; } = true;
    public bool AcceptPowerUps { get; init; } = true;
    public bool AcceptTools { get; init; } = true;
    public bool PowerUpsBypassColor { get; init; } = true;
    public bool InitiallyOpen { get; init; } = true;
    public int CoverHits { get; init; } = 1;
    public int ContentCount { get; init; } = 4;
    public int CellCount { get; init; } = 1;
    public bool RotateContents { get; init; }

    /// <summary>True if the cells of the object are hit and cleared separately.</summary>
    public bool IsGrid => Mode is MechanicMode.CoverGrid or MechanicMode.JarShelf;

    /// <summary>
    /// MechanicState completes the object when its progress reaches this number. In a container the
    /// cover uses up the first steps: with 1 cover hit and 4 contents the total is 5, and step 2
    /// collects the first content.
    /// </summary>
    public int TotalSteps => Mode switch
    {
        MechanicMode.Sequence or MechanicMode.ColorCollection or MechanicMode.ColorRescue => Sequence.Length,
        MechanicMode.Container => CoverHits + ContentCount,
        MechanicMode.TwoStage => CoverHits + Hits,
        MechanicMode.CoverGrid or MechanicMode.JarShelf => CellCount * Hits,
        _ => Hits,
    };

    /// <summary>
    /// A plain "with" would share the Sequence array, so later changes to its elements would show
    /// in both records.
    /// </summary>
    public MechanicRules Copy() => this with { Sequence = [.. Sequence] };

    /// <summary>Returns an error message if the rules can't work in a level with this number of colours. Null if they are valid.</summary>
    public string? Validate(int paletteSize)
    {
        if (!Enum.IsDefined(Mode)) return "Unknown mechanic mode.";
        if (IsGrid && (CellCount is < 1 or > MechanicCellGrid.MaxCells || Hits > MechanicCellGrid.MaxHitsPerCell))
            return "A covered area/shelf needs 1..81 cells and 1..5 hits per cell.";
        if (paletteSize is < 1 or > MechanicDefinition.MaxColors) return "Palette must contain 1..6 colors.";
        if (Hits is < 1 or > 99) return "Hits must be between 1 and 99.";
        // MechanicState rejects normal hits in this mode, so the hit sources and colours checked
        // below don't matter.
        if (Mode == MechanicMode.FallingBird) return null;
        if (Mode == MechanicMode.Segmented && Hits is not (2 or 3)) return "A segmented bar needs 2 or 3 pieces.";
        if (!AcceptMatches && !AcceptPowerUps && !AcceptTools) return "At least one hit source must be accepted.";
        // The first matching arm wins. A ColorCollection with 10 slots fails on its own limit of
        // 9, while one with 4 slots goes on to the colour check.
        return Mode switch
        {
            MechanicMode.ColorLock when RequiredColor < 0 || RequiredColor >= paletteSize =>
                "Required color is outside this level's generated palette.",
            MechanicMode.Container when CoverHits is < 0 or > 5 || ContentCount is < 1 or > 9 =>
                "A container needs 0..5 cover hits and 1..9 contents.",
            MechanicMode.TwoStage when CoverHits is < 1 or > 5 => "A two-stage obstacle needs 1..5 opening hits.",
            MechanicMode.ColorCollection when Sequence.Length is < 1 or > 9 => "A color collection needs 1..9 slots.",
            MechanicMode.ColorCollection or MechanicMode.Sequence or MechanicMode.CyclingLamps or MechanicMode.ColorRescue =>
                ValidateColorOrder(paletteSize),
            MechanicMode.Alternating when !AcceptMatches || !AcceptPowerUps => "Alternating obstacles need both matches and power-ups.",
            _ => null,
        };
    }

    private string? ValidateColorOrder(int paletteSize)
    {
        // CyclingLamps takes the turn modulo the length, so an empty order would cause a division
        // by zero.
        if (Sequence.Length is < 1 or > 32) return "An order needs 1 to 32 color steps.";
        return Array.Exists(Sequence, color => color < 0 || color >= paletteSize)
            ? "An order color is outside this level's generated palette."
            : null;
    }
}
