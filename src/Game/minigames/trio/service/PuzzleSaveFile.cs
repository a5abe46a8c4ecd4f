using Tarnvik.Net;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The file of one profile. The demo has files of its own.</summary>
public sealed class PuzzleSaveFile(string profile, bool isDemo)
{
    private readonly SaveFileWithBackup file = new(Path.Combine(World.Current.DataFolder, GetFileName(profile, isDemo)));

    public string ProfileId => profile;

    /// <summary>Null when nothing was ever saved, or nothing that can be used.</summary>
    public TrioSave? Read() => file.Load(ReadAndValidate);

    public void Write(TrioSave save) => file.Save(Json.Write(save, MinigameJsonContext.Default.TrioSave));

    private static string GetFileName(string profile, bool isDemo) =>
        $"BrenmarPuzzleTrio-{(isDemo ? "demo" : "game")}-{Signature.Sha256Sum(profile).ToUpperInvariant()[..24]}.json";

    private TrioSave ReadAndValidate(string path)
    {
        var save = Json.Read(SafeFile.Read(path), MinigameJsonContext.Default.TrioSave);
        return save?.IsValidFor(profile) == true ? save : throw new FormatException("Saved data failed validation.");
    }
}
