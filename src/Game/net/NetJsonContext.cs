using System.Text.Json.Serialization;

namespace Tarnvik.Net;

/// <summary>What this room keeps or sends as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(BrenmarAttemptRecord))]
[JsonSerializable(typeof(LevelAttemptUploader.Ack))]
[JsonSerializable(typeof(GameSettingsResponse))]
[JsonSerializable(typeof(BrenmarRemoteMoves.Snapshot))]
internal sealed partial class NetJsonContext : JsonSerializerContext;
