using System.Text.Json.Serialization;

namespace Tarnvik.MainPage;

/// <summary>What this room keeps as JSON.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(Gift[]))]
internal sealed partial class PageJsonContext : JsonSerializerContext;
