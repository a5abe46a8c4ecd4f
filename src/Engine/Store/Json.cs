using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tarnvik.Engine;

/// <summary>
/// Records as compact JSON: properties, then fields, each in the order of their declaration; letters as they are; a missing text as "".
/// What a text leaves out keeps the record's default, what it has in excess is passed over.
/// The compiler writes how: each room lists its records, as <c>NetForms</c> does. Their properties have a "set",
/// for one that can only be set at the beginning would lose its default.
/// </summary>
public static class Json
{
    private static readonly JsonWriterOptions writerOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write<T>(T record, JsonTypeInfo<T> form)
    {
        var bytes = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(bytes, writerOptions)) JsonSerializer.Serialize(writer, record, form);
        return Encoding.UTF8.GetString(bytes.WrittenSpan);
    }

    /// <summary>Null when the text is no such record.</summary>
    public static T? Read<T>(string text, JsonTypeInfo<T> form) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize(text, form);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public sealed class TextConverter : JsonConverter<string>
    {
        public override bool HandleNull => true;

        public override string Read(ref Utf8JsonReader reader, System.Type type, JsonSerializerOptions options) => reader.GetString() ?? "";

        public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value ?? "");
    }
}
