namespace Tarnvik.Board;

/// <summary>
/// The types of goals, such as bringing cherries to an exit. They are read from the file "Levels/TargetEditorAsset", in which blank lines separate the types.
/// </summary>
public sealed class TargetEditorAsset(IReadOnlyList<TargetContainer> targets)
{
    private const string Path = "Levels/TargetEditorAsset";

    private static readonly PerWorldValue<TargetEditorAsset> shared = new(() => Parse(World.Current.Assets.FindText(Path)));

    public static TargetEditorAsset Shared => shared.Value;

    public IReadOnlyList<TargetContainer> targets { get; } = targets;

    public TargetContainer? GetTargetbyName(string name) => targets.FirstOrDefault(target => target.name == name);

    public static TargetEditorAsset Parse(string? text) => new(
    [
        .. (text ?? "").ReplaceLineEndings("\n").Split("\n\n")
            .Where(part => part.Contains("name ="))
            .Select(part => Settings.Read<TargetContainer>(part, Path)),
    ]);
}
