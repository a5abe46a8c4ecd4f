namespace Tarnvik.Game.Tests;

/// <summary>A data folder for several starts of the game, one after another. It is deleted at the end of the test.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("tarnvik-test-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
