namespace Tarnvik.Minigames;

public enum ChamberKind { Tank, Bridge, Waste, Danger }

public enum Filling { Empty, Milk, HotCindral, SolidCindral }

/// <summary>A container for liquid in the pin minigame. Its position is measured from the centre of the board, with y upwards.</summary>
public sealed record PinChamber(ChamberKind kind, Filling initial, float x, float y)
{
    public bool IsSink => kind is ChamberKind.Waste or ChamberKind.Danger;

    public PinChamber Copy() => this with { };
}

/// <summary>A pin that closes the pipe between two chambers. If <paramref name="escape"/> is true, the pin blocks the duck's way instead.</summary>
public sealed record PinGate(int from, int to, bool escape = false)
{
    public PinGate Copy() => this with { };
}

/// <summary>One puzzle of the pin minigame, with its chambers and pins.</summary>
public sealed record PinStage
{
    /// <summary>
    /// The game uses this ID to remember whether the player already got the coins for the first win. Never change the ID, or players could get these coins
    /// again.
    /// </summary>
    public required string id { get; init; }

    public string titleKey { get; init; } = "title";
    public string tipKey { get; init; } = "rule";
    public int firstWinCoins { get; init; } = 25;

    /// <summary>The time limit. 0 means no limit.</summary>
    public float seconds { get; init; }

    public required PinChamber[] chambers { get; init; }
    public required PinGate[] gates { get; init; }

    public PinStage Copy() => this with
    {
        chambers = [.. chambers.Select(static chamber => chamber.Copy())],
        gates = [.. gates.Select(static gate => gate.Copy())],
    };

    /// <summary>Returns a description of the first error in this stage. Null if the stage is valid.</summary>
    public string? Validate()
    {
        if (string.IsNullOrWhiteSpace(id) || id.Length > 80) return "Stage ID is required (1-80 characters).";
        if (firstWinCoins is < 0 or > FirstWinRewards.MaxRewardCoins || seconds is not (>= 0 and <= 300)) return "Invalid reward or duration.";
        if (chambers is not { Length: >= 2 and <= 9 } || gates is not { Length: >= 2 and <= 9 }) return "Use 2-9 chambers and 2-9 gates.";
        if (FindFirstError(chambers.Length, FindChamberError) is { } chamberError) return chamberError;
        if (chambers.Count(static chamber => chamber.kind == ChamberKind.Bridge) is not (1 or 2)) return "Use one or two bridge chambers.";
        if (FindFirstError(gates.Length, FindGateError) is { } gateError) return gateError;
        return gates.Count(static gate => gate.escape) == 1 ? null : "Exactly one escape gate is required.";
    }

    private static string? FindFirstError(int count, Func<int, string?> findError) =>
        Enumerable.Range(0, count).Select(findError).FirstOrDefault(static error => error != null);

    private string? FindChamberError(int index)
    {
        if (chambers[index] is not { } chamber || !Enum.IsDefined(chamber.kind) || !Enum.IsDefined(chamber.initial)) return "Invalid chamber.";
        if (chamber is not { x: >= -340 and <= 340, y: >= -480 and <= 460 }) return "Chamber outside board bounds.";
        if (chamber.IsSink && chamber.initial != Filling.Empty) return "Sinks start empty.";
        var overlaps = chambers[..index].Any(other => MathF.Abs(other.x - chamber.x) < 180 && MathF.Abs(other.y - chamber.y) < 160);
        return overlaps ? "Chambers overlap." : null;
    }

    private string? FindGateError(int index)
    {
        if (gates[index] is not { } gate) return "Missing gate.";
        if (gate.escape) return null;
        if (gate.from == gate.to || (uint)gate.from >= chambers.Length || (uint)gate.to >= chambers.Length) return "Invalid gate endpoints.";
        if (chambers[gate.from].kind != ChamberKind.Tank) return "Only tanks may have an outlet.";
        // Every pipe must lead downwards, so that liquid can't flow in a circle.
        if (chambers[gate.from].y - chambers[gate.to].y < 200) return "Flow must run downhill with at least 200 layout units between chambers.";
        var earlier = gates[..index].Where(other => !other.escape && other.from == gate.from).ToList();
        return earlier.Count >= 2 || earlier.Contains(gate) ? "Duplicate gate or more than two outlets." : null;
    }
}
