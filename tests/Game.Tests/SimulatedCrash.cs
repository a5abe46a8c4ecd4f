namespace Tarnvik.Game.Tests;

/// <summary>One sudden end of a game: its store on disk takes so many saves more, and then none.</summary>
internal sealed class SimulatedCrash(int saves, string file)
{
    public int SavesBeforeCrash => saves;

    /// <summary>For the game that dies.</summary>
    public DiskStore Store { get; } = DiskStore.Open(file);

    /// <summary>A new player for each, killed one save later than the one before.</summary>
    public static IEnumerable<SimulatedCrash> AtEachSave(int upTo)
    {
        using var folder = new TemporaryFolder();
        for (var saves = 0; saves <= upTo; saves++) yield return new SimulatedCrash(saves, Path.Combine(folder.Path, $"{saves}.db"));
    }

    /// <summary>What has happened so far is safe; the saves count from here.</summary>
    public void StartCounting()
    {
        Store.Save();
        Store.SavesUntilCrash = saves;
    }

    /// <summary>What the next start finds.</summary>
    public DiskStore ReopenStore() => DiskStore.Open(file);
}
