namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The names of the three puzzles in save files: the secret recipe, the memory puzzle and the rescue puzzle.</summary>
public static class PuzzleKind
{
    public const string SecretRecipe = "secret", Memory = "memory", Rescue = "rescue";

    public static readonly IReadOnlyList<string> AllKinds = [SecretRecipe, Memory, Rescue];
}

/// <summary>The time limits, rewards and maps of the three puzzles. A puzzle copies these values when it starts, so later changes don't affect it.</summary>
public sealed class TrioConfiguration
{
    public int schema { get; set; } = 1;
    public int stages { get; set; } = 3;

    /// <summary>A grace period for the memory puzzle. After the time limit, the player may still turn over the second card of a pair.</summary>
    public int graceMs { get; set; } = 120_000;

    public int memoryRevealMs { get; set; } = 1200;
    public int stageCoins { get; set; } = 50;

    /// <summary>The coins that the player gets for the last stage, in addition to <see cref="stageCoins"/>.</summary>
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
        PuzzleKind.SecretRecipe => secret,
        PuzzleKind.Memory => memory,
        PuzzleKind.Rescue => rescue,
        _ => null,
    };
}

public sealed class EventDefinition
{
    public int id { get; set; }
    public string title { get; set; } = "";

    /// <summary>The time limit for all three stages together.</summary>
    public int minutes { get; set; }

    /// <summary>The number of moves (or the energy) at the start of a puzzle. Used only in the demo mode. Otherwise, the player starts with 0.</summary>
    public int initial { get; set; }

    /// <summary>The number of moves that the player gets for each won level. In the rescue puzzle, the player gets energy instead of moves.</summary>
    public int perWin { get; set; }
}

/// <summary>A map of the rescue puzzle. Its cells are numbered row by row, from the upper left.</summary>
public sealed class MapDefinition
{
    public const int Columns = 5, Rows = 6, CellCount = Columns * Rows;

    public int start { get; set; }
    public int key { get; set; }
    public int door { get; set; }

    /// <summary>The cells that contain a chest with coins.</summary>
    public int[] sides { get; set; } = [];

    /// <summary>The energy needed to clear each cell: 0 for free ground, 1 for a hedge, 2 for a crate, 3 for a rock.</summary>
    public int[] costs { get; set; } = [];

    public static bool IsValidCell(int cell) => cell is >= 0 and < CellCount;

    public MapDefinition Copy() => new() { start = start, key = key, door = door, sides = [.. sides], costs = [.. costs] };

    public bool IsValid() =>
        this is { costs.Length: CellCount, sides: not null }
        && new[] { start, key, door }.Distinct().Count(cell => IsValidCell(cell) && costs[cell] == 0) == 3
        && costs.All(static cost => cost is >= 0 and <= 3)
        && sides.All(IsValidCell);
}
