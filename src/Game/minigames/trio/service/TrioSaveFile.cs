using Tarnvik.Net;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The file of one profile. The demo has files of its own.</summary>
public sealed class TrioSaveFile(string profile, bool demo)
{
    private readonly SaveFile file = new(Path.Combine(World.Current.DataFolder, FileNameOf(profile, demo)));

    public string Profile => profile;

    /// <summary>Null when nothing was ever saved, or nothing that can be used.</summary>
    public TrioSave? Read() => file.Load(ReadVerified);

    public void Write(TrioSave save) => file.Save(Json.Write(save, MinigameJsonContext.Default.TrioSave));

    private static string FileNameOf(string profile, bool demo) =>
        $"BrenmarPuzzleTrio-{(demo ? "demo" : "game")}-{Signature.Sha256Sum(profile).ToUpperInvariant()[..24]}.json";

    private TrioSave ReadVerified(string path)
    {
        var save = Json.Read(SafeFile.Read(path), MinigameJsonContext.Default.TrioSave);
        return save?.IsValidFor(profile) == true ? save : throw new FormatException("Saved data failed validation.");
    }
}
