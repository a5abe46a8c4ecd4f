using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Saves a town as a line of JSON and a line with its hash. The old file is kept until the new one is complete.</summary>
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

    /// <summary>Null if there is no file, or if it was damaged and has been renamed.</summary>
    /// <exception cref="IOException">Another program has locked the file. The next request tries again.</exception>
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

    /// <summary>Writes the file only if something has changed. If that fails, for example on a full disk, the next request tries again.</summary>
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
            // Bytes instead of a string: a string of this size for each request would cause pauses for garbage collection.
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

    /// <summary>Called when the server closes, as the disk may have free space again.</summary>
    public void RetryFailedWrite(Town town)
    {
        if (lastWriteFailed) Write(town);
    }

    /// <summary>
    /// Excludes properties without a setter. IgnoreReadOnlyProperties would also exclude collections, which need no setter to be filled.
    /// </summary>
    private static void SkipComputedProperties(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        foreach (var property in type.Properties.Where(static one => one.Set == null))
        {
            if (property.PropertyType.IsValueType || property.PropertyType == typeof(string)) property.ShouldSerialize = static (_, _) => false;
        }
    }
}
