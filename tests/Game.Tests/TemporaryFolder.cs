namespace Tarnvik.Game.Tests;

/// <summary>A data folder that outlives the games which are started and killed on it.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("tarnvik-test-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
