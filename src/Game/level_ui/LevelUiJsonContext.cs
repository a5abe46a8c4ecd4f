using System.Text.Json.Serialization;

namespace Tarnvik.LevelUi;

/// <summary>The JSON types of this module, for the serializer's source generator.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(MascotAtlasLibrary43.Manifest))]
internal sealed partial class LevelUiJsonContext : JsonSerializerContext;
