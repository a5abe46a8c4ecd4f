namespace Tarnvik.Game.Tests;

/// <summary>One sudden end of a game: its store on disk takes so many saves more, and then none.</summary>
internal sealed class Kill(int saves, string file)
{
    public int Saves => saves;

    /// <summary>For the game that dies.</summary>
    public DiskStore Store { get; } = DiskStore.Open(file);

    /// <summary>A new player for each, killed one save later than the one before.</summary>
    public static IEnumerable<Kill> AtEachSave(int upTo)
    {
        using var folder = new KeptFolder();
        for (var saves = 0; saves <= upTo; saves++) yield return new Kill(saves, Path.Combine(folder.Path, $"{saves}.db"));
    }

    /// <summary>What has happened so far is safe; the saves count from here.</summary>
    public void Arm()
    {
        Store.Save();
        Store.SavesUntilDeath = saves;
    }

    /// <summary>What the next start finds.</summary>
    public DiskStore Remains() => DiskStore.Open(file);
}
