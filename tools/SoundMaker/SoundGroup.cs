namespace SoundMaker;

/// <summary>How to make one sound file, and how loud it is to be, in LUFS.</summary>
internal sealed record SoundRecipe(string Name, double TargetLufs, double? LoopSeconds, Func<Sound[]> CreateChannels);

/// <summary>The sounds of one part of the game; they share a folder.</summary>
internal sealed class SoundGroup(string folder) : List<SoundRecipe>
{
    private readonly double gainDecibels = SoundLevels.FolderDecibels.GetValueOrDefault(folder);

    public string Folder => folder;

    public void Add(string name, double targetLufs, Func<Sound> createSound) => Add(new(name, targetLufs + gainDecibels, null, () => [createSound()]));

    /// <summary>A loop of so many seconds.</summary>
    public void Add(string name, double targetLufs, double loopSeconds, Func<Sound> createSound) => Add(new(name, targetLufs + gainDecibels, loopSeconds, () => [createSound()]));

    /// <summary>A family: the same sound on each of these notes, numbered from 1.</summary>
    public void Add(string name, double targetLufs, string notes, Func<Pitch, Sound> createSound)
    {
        foreach (var (i, note) in notes.Split(' ').Index())
            Add($"{name}_{i + 1}", targetLufs, () => createSound(note));
    }
}
