using Tarnvik.Net;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The file of one profile. The demo has files of its own.</summary>
public sealed class TrioSaveFile(string profile, bool demo)
{
    private readonly SaveFile file = new(Path.Combine(World.Current.DataFolder, NameOf(profile, demo)));

    public string Profile => profile;

    /// <summary>Null when nothing was ever saved, or nothing that can be used.</summary>
    public TrioSave? Read() => file.Load(Verified);

    public void Write(TrioSave save) => file.Save(Json.Write(save, MinigameForms.Default.TrioSave));

    private static string NameOf(string profile, bool demo) =>
        $"BrenmarPuzzleTrio-{(demo ? "demo" : "game")}-{Signature.Sha256Sum(profile).ToUpperInvariant()[..24]}.json";

    private TrioSave Verified(string path)
    {
        var save = Json.Read(SafeFile.Read(path), MinigameForms.Default.TrioSave);
        return save?.IsValidFor(profile) == true ? save : throw new FormatException("Saved data failed validation.");
    }
}
