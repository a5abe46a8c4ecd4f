namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The result of an action in one of the three puzzles. <paramref name="code"/> says what happened, or why the action was refused.</summary>
public sealed record OperationResult(bool ok, string code)
{
    public int exact { get; init; }
    public int misplaced { get; init; }
    public int cost { get; init; }
    public int coins { get; init; }
    public bool pair { get; init; }
    public bool gotKey { get; init; }
    public bool complete { get; init; }

    /// <summary>In the rescue puzzle, the cells on the rescuer's path, including the cell in which he starts.</summary>
    public IReadOnlyList<int> path { get; init; } = [];

    /// <summary>In the rescue puzzle, the cells with chests that the rescuer can reach now, but couldn't reach before this action.</summary>
    public IReadOnlyList<int> side { get; init; } = [];

    public static OperationResult Of(bool ok, string code) => new(ok, code);

    public static OperationResult CreateSuccess(string code) => Of(true, code);

    public static OperationResult CreateRefusal(string code) => Of(false, code);
}
