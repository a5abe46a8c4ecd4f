using Press;

namespace Tarnvik.Engine.Tests;

/// <summary>A temporary folder with the content files that a test needs, and with the files that the content builder creates from them.</summary>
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

    public TestContentFolder AddSquareImage(string file, string colour, int side = 40) => AddContentFile(
        file, $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {side} {side}" width="{side}" height="{side}"><rect width="{side}" height="{side}" fill="{colour}"/></svg>""");

    public void BuildContent() => new ContentBuilder(Path.Combine(root.FullName, "content"), OutputFolder).Build();

    /// <summary>Loads the npm packages in this folder, and installs them first if they are missing.</summary>
    public FontAndSoundPackages LoadNpmPackages() => new(Path.Combine(root.FullName, "content"));

    public Assets OpenAssets(AssetLoadingMode mode) => Assets.Open(OutputFolder, mode);

    public void Dispose() => root.Delete(recursive: true);
}
