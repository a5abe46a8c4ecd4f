using System.Text.Json.Serialization;

namespace Tarnvik.Social;

/// <summary>Lists the types that this module stores as JSON. The code that reads and writes them is generated at compile time.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(TournamentResult[]))]
internal sealed partial class SocialJsonContext : JsonSerializerContext;
