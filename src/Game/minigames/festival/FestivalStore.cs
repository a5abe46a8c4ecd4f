using Tarnvik.Net;

namespace Tarnvik.Minigames;

/// <summary>The festival's file of one profile: a line with the digest of the rest, then the state.</summary>
public sealed class FestivalStore(string folder, string profile)
{
    private const int DigestLength = 64;

    private readonly SaveFile file = new(PathOf(folder, profile));

    public bool UsedBackup => file.UsedBackup;

    public static string Hash(string text) => Signature.Sha256Sum(text);

    public static string PathOf(string folder, string profile) => Path.Combine(folder, "BrenmarSweetFestival", Hash(profile) + ".json");

    /// <summary>A fresh state only when there is no file at all: progress that can't be read is not written over.</summary>
    public FestivalState Load()
    {
        try
        {
            return file.Load(path => Verified(SafeFile.Read(path))) ?? new FestivalState { profile = profile };
        }
        catch (InvalidDataException error)
        {
            throw new InvalidDataException("Festival save cannot be verified. Existing files were preserved; event is disabled.", error);
        }
    }

    public void Save(FestivalState state)
    {
        var json = FestivalSaveCodec.Encode(state);
        file.Save($"{Hash(json)}\n{json}");
    }

    private FestivalState Verified(string text)
    {
        if (text.Split('\n', 2) is not [{ Length: DigestLength } digest, var json] || digest != Hash(json))
        {
            throw new FormatException("The checksum does not match.");
        }
        var state = FestivalSaveCodec.Decode(json);
        if (state.profile != profile) throw new InvalidOperationException("Save belongs to another profile.");
        return new FestivalModel(state).State;
    }
}
