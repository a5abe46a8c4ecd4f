using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Saves the local server's data as one line of JSON and one line with its hash. The old file is kept until the new one is complete.</summary>
internal sealed class ServerStateFile(string dataFolder, Action<string> reportWarning)
{
    public static readonly JsonSerializerOptions JsonOptions = new()
    {
        IncludeFields = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
        TypeInfoResolver = ServerStateJsonContext.Default.WithAddedModifier(SkipComputedProperties),
    };

    private readonly string filePath = Path.Combine(dataFolder, "town.json");
    private readonly ArrayBufferWriter<byte> jsonBuffer = new();
    private string savedHash = "";
    private bool didLastSaveFail;

    /// <summary>Loads the saved data. Returns null if there is no file or if the file is damaged. A damaged file is renamed.</summary>
    /// <exception cref="IOException">Another program has locked the file. The server tries to load it again at the next request.</exception>
    public ServerState? Load(int randomSeed)
    {
        if (!File.Exists(filePath)) return null;
        try
        {
            if (CrashSafeFile.Read(filePath).Split('\n', 2) is not [var json, var hash] || SignatureScheme.Sha256Sum(json) != hash)
            {
                throw new JsonException("its checksum is wrong");
            }
            savedHash = hash;
            return new ServerState(randomSeed, dataFolder, JsonSerializer.Deserialize(json, ServerStateJsonContext.Default.DictionaryStringJsonElement));
        }
        catch (JsonException)
        {
            var damagedFilePath = CrashSafeFile.RenameDamagedFile(filePath);
            savedHash = "";
            reportWarning($"The server's data in {filePath} is damaged. It was renamed to {Path.GetFileName(damagedFilePath)}, and the server starts with new data.");
            return null;
        }
    }

    /// <summary>Saves the data if it has changed. If the file can't be written, for example because the disk is full, the next request tries again.</summary>
    public void SaveIfChanged(ServerState state)
    {
        jsonBuffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(jsonBuffer, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            JsonSerializer.Serialize(writer, state.DataToSave, JsonOptions.GetTypeInfo(typeof(IReadOnlyDictionary<string, object>)));
        }
        var hash = SignatureScheme.Sha256Sum(jsonBuffer.WrittenSpan);
        if (hash == savedHash) return;
        try
        {
            // Write bytes instead of a string. Creating such a long string for each request would cause pauses for garbage collection.
            Encoding.UTF8.GetBytes($"\n{hash}", jsonBuffer);
            CrashSafeFile.Write(filePath, jsonBuffer.WrittenSpan);
            savedHash = hash;
            didLastSaveFail = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!didLastSaveFail) reportWarning($"The server's data could not be saved in {filePath}: {error.Message}");
            didLastSaveFail = true;
        }
    }

    /// <summary>Saves the data if the last attempt failed. Called when the server closes, because the disk may have free space again.</summary>
    public void RetryFailedSave(ServerState state)
    {
        if (didLastSaveFail) SaveIfChanged(state);
    }

    /// <summary>
    /// Excludes computed properties from the file. The option IgnoreReadOnlyProperties would also exclude collections, which have no setter but must be saved.
    /// </summary>
    private static void SkipComputedProperties(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        foreach (var property in type.Properties.Where(static info => info.Set == null))
        {
            if (property.PropertyType.IsValueType || property.PropertyType == typeof(string)) property.ShouldSerialize = static (_, _) => false;
        }
    }
}
