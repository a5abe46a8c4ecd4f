using System.Text.Json.Serialization;

namespace Tarnvik.Social;

/// <summary>What this room keeps as JSON.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(TournamentResult[]))]
internal sealed partial class SocialJsonContext : JsonSerializerContext;
