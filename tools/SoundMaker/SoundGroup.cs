namespace SoundMaker;

/// <summary>Describes how a sound file is created.</summary>
/// <param name="TargetLufs">The loudness that the finished sound should have, in LUFS.</param>
/// <param name="LoopSeconds">The length of the loop. Null if the sound isn't a loop.</param>
internal sealed record SoundRecipe(string Name, double TargetLufs, double? LoopSeconds, Func<Sound[]> CreateChannels);

/// <summary>The sounds of one part of the game. All of their files are in one folder.</summary>
internal sealed class SoundGroup(string folder) : List<SoundRecipe>
{
    private readonly double gainDecibels = SoundLevels.GainDecibelsByFolder.GetValueOrDefault(folder);

    public string Folder => folder;

    public void Add(string name, double targetLufs, Func<Sound> createSound) => Add(new(name, targetLufs + gainDecibels, null, () => [createSound()]));

    public void Add(string name, double targetLufs, double loopSeconds, Func<Sound> createSound) =>
        Add(new(name, targetLufs + gainDecibels, loopSeconds, () => [createSound()]));

    /// <summary>Adds several versions of a sound, one for each note. Their names end with a number, starting with 1.</summary>
    public void Add(string name, double targetLufs, string notes, Func<Pitch, Sound> createSound)
    {
        foreach (var (i, note) in notes.Split(' ').Index())
            Add($"{name}_{i + 1}", targetLufs, () => createSound(note));
    }
}
