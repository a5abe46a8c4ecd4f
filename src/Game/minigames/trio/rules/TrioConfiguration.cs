namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The three puzzles, by the names under which they are stored.</summary>
public static class PuzzleKind
{
    public const string Secret = "secret", Memory = "memory", Rescue = "rescue";

    public static readonly IReadOnlyList<string> AllKinds = [Secret, Memory, Rescue];
}

/// <summary>Times, prizes and maps. Every run keeps the copy that it began with.</summary>
public sealed class TrioConfiguration
{
    public int schema { get; set; } = 1;
    public int stages { get; set; } = 3;

    /// <summary>How long after the end a pair of cards that was begun may be finished.</summary>
    public int graceMs { get; set; } = 120_000;

    public int memoryRevealMs { get; set; } = 1200;
    public int stageCoins { get; set; } = 50;

    /// <summary>On top of the last stage's coins.</summary>
    public int completionCoins { get; set; } = 150;

    public EventDefinitions events { get; set; } = new();
    public MapDefinition[] maps { get; set; } = [];

    public bool IsValid() =>
        this is { schema: 1, stages: 3, graceMs: >= 0, memoryRevealMs: >= 0, stageCoins: >= 0, completionCoins: >= 0, maps.Length: >= 3 }
        && PuzzleKind.AllKinds.All(kind => events?.Get(kind) is { minutes: >= 1 and <= 7 * 24 * 60, initial: >= 0, perWin: >= 1 })
        && maps.All(static map => map != null && map.IsValid());
}

public sealed class EventDefinitions
{
    public EventDefinition secret { get; set; } = new();
    public EventDefinition memory { get; set; } = new();
    public EventDefinition rescue { get; set; } = new();

    public EventDefinition? Get(string kind) => kind switch
    {
        PuzzleKind.Secret => secret,
        PuzzleKind.Memory => memory,
        PuzzleKind.Rescue => rescue,
        _ => null,
    };
}

public sealed class EventDefinition
{
    public int id { get; set; }
    public string title { get; set; } = "";

    /// <summary>For all three stages together.</summary>
    public int minutes { get; set; }

    /// <summary>What a run of the demo begins with; a real one begins with nothing.</summary>
    public int initial { get; set; }

    /// <summary>Chances or energy for each level won.</summary>
    public int perWin { get; set; }
}

/// <summary>A map of the rescue. Its cells are counted row by row from the upper left.</summary>
public sealed class MapDefinition
{
    public const int Columns = 5, Rows = 6, CellCount = Columns * Rows;

    public int start { get; set; }
    public int key { get; set; }
    public int door { get; set; }

    /// <summary>Where the chests lie.</summary>
    public int[] sides { get; set; } = [];

    /// <summary>What it takes to clear each cell: 0 is open ground, then hedge, crate and rock.</summary>
    public int[] costs { get; set; } = [];

    public static bool IsValidCell(int cell) => cell is >= 0 and < CellCount;

    public MapDefinition Copy() => new() { start = start, key = key, door = door, sides = [.. sides], costs = [.. costs] };

    public bool IsValid() =>
        this is { costs.Length: CellCount, sides: not null }
        && new[] { start, key, door }.Distinct().Count(cell => IsValidCell(cell) && costs[cell] == 0) == 3
        && costs.All(static cost => cost is >= 0 and <= 3)
        && sides.All(IsValidCell);
}
