using System.Security.Cryptography;
using System.Text;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The file of one profile, and the one before it as a backup. The demo has files of its own.</summary>
public sealed class TrioSaveFile(string folder, string profile, bool demo)
{
    private const string Backup = ".bak";

    /// <summary>A damaged file must not take the place of the good backup.</summary>
    private bool damaged;

    public string Profile => profile;

    public string Name { get; } = Path.Combine(folder, $"BrenmarPuzzleTrio-{(demo ? "demo" : "game")}-{Digest(profile)}.json");

    /// <summary>Null when nothing was ever saved. Files that can't be used are an error, and stay as they are.</summary>
    public TrioSave? Read()
    {
        string? fault = null;
        foreach (var file in ((string[])[Name, Name + Backup]).Where(File.Exists))
        {
            try
            {
                if (Json.Read<TrioSave>(File.ReadAllText(file)) is { } save && save.IsValidFor(profile)) return save;
                fault = "Saved data failed validation.";
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                fault = error.Message;
            }
            damaged = true;
        }
        return fault == null ? null : throw new InvalidDataException("Save is unreadable. Original files were preserved. " + fault);
    }

    public void Write(TrioSave save)
    {
        SafeFile.Write(Name, Json.Write(save), keepOld: damaged ? null : Backup);
        damaged = false;
    }

    private static string Digest(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..24];
}
