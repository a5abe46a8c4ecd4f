using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tarnvik.Engine;

/// <summary>Writes and reads records as compact JSON. When reading, missing properties keep their default value, and unknown ones are ignored.</summary>
/// <remarks>
/// Each module lists its records in a <c>JsonSerializerContext</c> such as <c>NetJsonContext</c>, from which the serialisation code is generated.
/// The properties need "set": with "init", a property that is missing in the JSON would lose its default value.
/// Properties are written before fields, whatever their order in the record.
/// </remarks>
public static class Json
{
    private static readonly JsonWriterOptions writerOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write<T>(T record, JsonTypeInfo<T> typeInfo)
    {
        var bytes = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(bytes, writerOptions)) JsonSerializer.Serialize(writer, record, typeInfo);
        return Encoding.UTF8.GetString(bytes.WrittenSpan);
    }

    public static T? Read<T>(string text, JsonTypeInfo<T> typeInfo) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize(text, typeInfo);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public sealed class NullToEmptyStringConverter : JsonConverter<string>
    {
        public override bool HandleNull => true;

        public override string Read(ref Utf8JsonReader reader, System.Type type, JsonSerializerOptions options) => reader.GetString() ?? "";

        public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value ?? "");
    }
}
