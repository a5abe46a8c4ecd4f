namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The answer of a rule or of the service.</summary>
public sealed record OperationResult(bool ok, string code)
{
    public int exact { get; init; }
    public int misplaced { get; init; }
    public int cost { get; init; }
    public int coins { get; init; }
    public bool pair { get; init; }
    public bool gotKey { get; init; }
    public bool complete { get; init; }

    /// <summary>The cells that the rescuer walks, from the one where he stood.</summary>
    public IReadOnlyList<int> path { get; init; } = [];

    /// <summary>The cells of the chests that he has reached.</summary>
    public IReadOnlyList<int> side { get; init; } = [];

    public static OperationResult Of(bool ok, string code) => new(ok, code);

    public static OperationResult CreateSuccess(string code) => Of(true, code);

    public static OperationResult CreateRefusal(string code) => Of(false, code);
}
