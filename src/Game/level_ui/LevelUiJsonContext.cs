using System.Text.Json.Serialization;

namespace Tarnvik.LevelUi;

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(MascotAtlasLibrary43.Manifest))]
internal sealed partial class LevelUiJsonContext : JsonSerializerContext;
