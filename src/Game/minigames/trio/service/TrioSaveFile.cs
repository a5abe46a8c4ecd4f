namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The file of one profile. The demo has files of its own.</summary>
public sealed class TrioSaveFile(string profile, bool demo)
{
    private readonly SaveFile file = new(
        Path.Combine(World.Current.DataFolder, $"BrenmarPuzzleTrio-{(demo ? "demo" : "game")}-{Digest.Upper(profile)[..24]}.json"));

    public string Profile => profile;

    /// <summary>Null when nothing was ever saved. Files that can't be used are an error, and stay as they are.</summary>
    public TrioSave? Read()
    {
        try
        {
            return file.Load(text => Json.Read<TrioSave>(text) is { } save && save.IsValidFor(profile)
                ? save
                : throw new FormatException("Saved data failed validation."));
        }
        catch (Exception error) when (error is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            throw new InvalidDataException("Save is unreadable. Original files were preserved. " + error.Message, error);
        }
    }

    public void Write(TrioSave save) => file.Save(Json.Write(save));
}
