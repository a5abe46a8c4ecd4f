using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>A town on disk: a line with its books as JSON, and one with their digest. It is replaced whole or not at all.</summary>
internal sealed class TownFile(string folder, Action<string> warn)
{
    public static readonly JsonSerializerOptions JsonOptions = new()
    {
        IncludeFields = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
        TypeInfoResolver = TownJsonContext.Default.WithAddedModifier(SkipComputedProperties),
    };

    private readonly string file = Path.Combine(folder, "town.json");
    private readonly ArrayBufferWriter<byte> bytes = new();
    private string savedDigest = "";
    private bool lastWriteFailed;

    /// <summary>Null when there is none yet, or it was damaged and has been set aside.</summary>
    /// <exception cref="IOException">Somebody keeps it to themselves. The next request tries again.</exception>
    public Town? Read(int seed)
    {
        if (!File.Exists(file)) return null;
        try
        {
            if (SafeFile.Read(file).Split('\n', 2) is not [var books, var digest] || Signature.Sha256Sum(books) != digest)
            {
                throw new JsonException("its digest doesn't fit");
            }
            savedDigest = digest;
            return new Town(seed, folder, JsonSerializer.Deserialize(books, TownJsonContext.Default.DictionaryStringJsonElement));
        }
        catch (JsonException)
        {
            var aside = SafeFile.SetAside(file);
            savedDigest = "";
            warn($"The town in {file} is damaged. It was set aside as {Path.GetFileName(aside)} and begins anew.");
            return null;
        }
    }

    /// <summary>Touches the disk only when something has changed. On a full one the town lives on in memory until there is room.</summary>
    public void Write(Town town)
    {
        bytes.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(bytes, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            JsonSerializer.Serialize(writer, town.AllData, JsonOptions.GetTypeInfo(typeof(IReadOnlyDictionary<string, object>)));
        }
        var digest = Signature.Sha256Sum(bytes.WrittenSpan);
        if (digest == savedDigest) return;
        try
        {
            // As bytes: a string of this size with every request would make the collector stop the game now and then.
            Encoding.UTF8.GetBytes($"\n{digest}", bytes);
            SafeFile.Write(file, bytes.WrittenSpan);
            savedDigest = digest;
            lastWriteFailed = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!lastWriteFailed) warn($"The town could not be saved in {file}: {error.Message}");
            lastWriteFailed = true;
        }
    }

    /// <summary>What could not be written may find room by now.</summary>
    public void RetryFailedWrite(Town town)
    {
        if (lastWriteFailed) Write(town);
    }

    /// <summary>The serializer's own switch for this would also keep it from filling collections that have no setter.</summary>
    private static void SkipComputedProperties(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        foreach (var property in type.Properties.Where(static one => one.Set == null))
        {
            if (property.PropertyType.IsValueType || property.PropertyType == typeof(string)) property.ShouldSerialize = static (_, _) => false;
        }
    }
}
