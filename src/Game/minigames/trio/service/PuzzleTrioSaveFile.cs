using Tarnvik.Net;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The save file of the three puzzles for one player profile. The demo mode has its own file.</summary>
public sealed class PuzzleTrioSaveFile(string profile, bool isDemo)
{
    private readonly SaveFileWithBackup file = new(Path.Combine(World.Current.DataFolder, GetFileName(profile, isDemo)));

    public string ProfileId => profile;

    /// <summary>Reads the save file, or its backup if the file is damaged or missing. Returns null if neither can be used.</summary>
    public TrioSave? Read() => file.Load(ReadAndValidate);

    public void Write(TrioSave save) => file.Save(Json.Write(save, MinigameJsonContext.Default.TrioSave));

    private static string GetFileName(string profile, bool isDemo) =>
        $"BrenmarPuzzleTrio-{(isDemo ? "demo" : "game")}-{SignatureScheme.Sha256Sum(profile).ToUpperInvariant()[..24]}.json";

    private TrioSave ReadAndValidate(string path)
    {
        var save = Json.Read(CrashSafeFile.Read(path), MinigameJsonContext.Default.TrioSave);
        return save?.IsValidFor(profile) == true ? save : throw new FormatException("Saved data failed validation.");
    }
}
