namespace SoundMaker;

/// <summary>How to make one sound file, and how loud it is to be, in LUFS.</summary>
internal sealed record SoundRecipe(string Name, double Loudness, double? LoopSeconds, Func<Sound[]> Make);

/// <summary>The sounds of one part of the game; they share a folder.</summary>
internal sealed class SoundGroup(string folder) : List<SoundRecipe>
{
    private readonly double gainDecibels = SoundLevels.FolderDecibels.GetValueOrDefault(folder);

    public string Folder => folder;

    public void Add(string name, double loudness, Func<Sound> make) => Add(new(name, loudness + gainDecibels, null, () => [make()]));

    /// <summary>A loop of so many seconds.</summary>
    public void Add(string name, double loudness, double seconds, Func<Sound> make) => Add(new(name, loudness + gainDecibels, seconds, () => [make()]));

    /// <summary>A family: the same sound on each of these notes, numbered from 1.</summary>
    public void Add(string name, double loudness, string notes, Func<Pitch, Sound> make)
    {
        foreach (var (i, note) in notes.Split(' ').Index())
            Add($"{name}_{i + 1}", loudness, () => make(note));
    }
}
