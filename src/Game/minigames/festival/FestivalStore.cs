using Tarnvik.Net;

namespace Tarnvik.Minigames;

/// <summary>Saves and loads a player's festival progress. The first line of the file is a checksum, and the rest is JSON.</summary>
public sealed class FestivalStore(string folder, string profile)
{
    private const int ChecksumLength = 64;

    /// <summary>Progress that couldn't be written to disk, kept across scene changes. Null if everything was saved.</summary>
    private static readonly PerWorldValue<FestivalState?> unsavedState = new();

    private readonly SaveFileWithBackup saveFile = new(GetFilePath(folder, profile));

    public bool UsedBackup => saveFile.UsedBackup;

    public static string Hash(string text) => SignatureScheme.Sha256Sum(text);

    public static string GetFilePath(string folder, string profile) => Path.Combine(folder, "BrenmarSweetFestival", Hash(profile) + ".json");

    public FestivalState Load() => unsavedState.Value is { } unsaved && unsaved.profile == profile
        ? unsaved
        : saveFile.Load(path => DecodeAndVerify(CrashSafeFile.Read(path))) ?? new FestivalState { profile = profile };

    public void Save(FestivalState state)
    {
        var json = FestivalSaveCodec.Encode(state);
        saveFile.Save($"{Hash(json)}\n{json}");
        unsavedState.Value = null;
    }

    /// <summary>
    /// Saves the progress. If this fails, <see cref="RetryFailedSave"/> tries again later. Before giving the player a gift, call <see cref="Save"/> instead,
    /// which throws an exception if saving fails.
    /// </summary>
    public void TrySave(FestivalState state)
    {
        try
        {
            Save(state);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (unsavedState.Value == null) Log.Warning("Sweet Festival could not be saved: " + error.Message);
            unsavedState.Value = state;
        }
    }

    public void RetryFailedSave()
    {
        if (unsavedState.Value is { } state) TrySave(state);
    }

    private FestivalState DecodeAndVerify(string text)
    {
        if (text.Split('\n', 2) is not [{ Length: ChecksumLength } checksum, var json] || checksum != Hash(json))
        {
            throw new FormatException("The checksum does not match.");
        }
        var state = FestivalSaveCodec.Decode(json);
        if (state.profile != profile) throw new InvalidOperationException("Save belongs to another profile.");
        return new FestivalModel(state).State;
    }
}
