namespace Tarnvik.Game.Tests;

/// <summary>One sudden end of a game: its store on disk takes so many saves more, and then none.</summary>
internal sealed class SimulatedCrash(int savesBeforeCrash, string storePath)
{
    public int SavesBeforeCrash => savesBeforeCrash;

    /// <summary>For the game that dies.</summary>
    public DiskStorage Store { get; } = DiskStorage.Open(storePath);

    /// <summary>A new player for each, killed one save later than the one before.</summary>
    public static IEnumerable<SimulatedCrash> CreateForEachSave(int maxSaves)
    {
        using var folder = new TemporaryFolder();
        for (var savesBeforeCrash = 0; savesBeforeCrash <= maxSaves; savesBeforeCrash++) yield return new SimulatedCrash(savesBeforeCrash, Path.Combine(folder.Path, $"{savesBeforeCrash}.db"));
    }

    /// <summary>What has happened so far is safe; the saves count from here.</summary>
    public void StartCountingSaves()
    {
        Store.Save();
        Store.SavesUntilSimulatedCrash = savesBeforeCrash;
    }

    /// <summary>What the next start finds.</summary>
    public DiskStorage ReopenStore() => DiskStorage.Open(storePath);
}
