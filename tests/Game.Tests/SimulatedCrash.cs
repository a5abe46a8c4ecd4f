namespace Tarnvik.Game.Tests;

/// <summary>Simulates a crash of the game. After the given number of saves, nothing more is written to the disk.</summary>
internal sealed class SimulatedCrash(int savesBeforeCrash, string storagePath)
{
    public int SavesBeforeCrash => savesBeforeCrash;

    public DiskStorage StorageBeforeCrash { get; } = DiskStorage.Open(storagePath);

    /// <summary>
    /// Creates several simulated crashes: the first happens before any save, the second after one save, and so on. Each crash has its own storage file.
    /// </summary>
    public static IEnumerable<SimulatedCrash> CreateCrashForEachSave(int maxSaves)
    {
        using var folder = new TemporaryFolder();
        for (var savesBeforeCrash = 0; savesBeforeCrash <= maxSaves; savesBeforeCrash++)
            yield return new SimulatedCrash(savesBeforeCrash, Path.Combine(folder.Path, $"{savesBeforeCrash}.db"));
    }

    public void StartCountingSaves()
    {
        StorageBeforeCrash.Save();
        StorageBeforeCrash.SavesUntilSimulatedCrash = savesBeforeCrash;
    }

    /// <summary>Opens the storage again, as the game does after a crash. Only the values that were saved before the crash are left.</summary>
    public DiskStorage ReopenStorageAfterCrash() => DiskStorage.Open(storagePath);
}
