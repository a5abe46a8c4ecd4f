using System.Text.Json.Serialization;

namespace Tarnvik.MainPage;

[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(Gift[]))]
internal sealed partial class PageJsonContext : JsonSerializerContext;
