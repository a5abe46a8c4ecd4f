namespace Tarnvik.Game.Tests;

/// <summary>A temporary data folder, in which a test can start the game several times. It is deleted at the end of the test.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("tarnvik-test-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
