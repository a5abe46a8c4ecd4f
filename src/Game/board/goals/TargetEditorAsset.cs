namespace Tarnvik.Board;

/// <summary>The types of goals, such as bringing cherries to an exit. The file "Levels/TargetEditorAsset" defines them, separated by blank lines.</summary>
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
