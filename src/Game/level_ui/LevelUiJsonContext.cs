using System.Text.Json.Serialization;

namespace Tarnvik.LevelUi;

/// <summary>What this room reads as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(MascotAtlasLibrary43.Manifest))]
internal sealed partial class LevelUiJsonContext : JsonSerializerContext;
