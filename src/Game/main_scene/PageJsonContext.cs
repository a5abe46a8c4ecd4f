using System.Text.Json.Serialization;

namespace Tarnvik.MainPage;

/// <summary>Reads and writes the types that the main page stores as JSON.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(Gift[]))]
internal sealed partial class PageJsonContext : JsonSerializerContext;
