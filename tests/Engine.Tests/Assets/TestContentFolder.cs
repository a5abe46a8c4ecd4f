using Press;

namespace Tarnvik.Engine.Tests;

/// <summary>A small folder of content that a test fills, and what the press makes of it.</summary>
public sealed class TestContentFolder : IDisposable
{
    private readonly DirectoryInfo root = Directory.CreateTempSubdirectory("tarnvik-content-");

    public string OutputFolder => Path.Combine(root.FullName, "out");

    public TestContentFolder AddContentFile(string file, string text)
    {
        var path = Path.Combine(root.FullName, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return this;
    }

    /// <summary>A square that fills its picture.</summary>
    public TestContentFolder AddSquareImage(string file, string colour, int side = 40) => AddContentFile(
        file, $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {side} {side}" width="{side}" height="{side}"><rect width="{side}" height="{side}" fill="{colour}"/></svg>""");

    public void BuildContent() => new ContentBuilder(Path.Combine(root.FullName, "content"), OutputFolder).Build();

    /// <summary>As if this were a project that npm brings packages to.</summary>
    public NpmPackages LoadNpmPackages() => new(Path.Combine(root.FullName, "content"));

    public Assets OpenAssets(AssetMode mode) => Assets.Open(OutputFolder, mode);

    public void Dispose() => root.Delete(recursive: true);
}
