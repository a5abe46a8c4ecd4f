using System.Text.Json.Serialization;

namespace Tarnvik.LevelUi;

/// <summary>What this room keeps or sends as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(MascotAtlasLibrary43.Manifest))]
internal sealed partial class LevelForms : JsonSerializerContext;
