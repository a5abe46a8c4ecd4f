using System.Text.Json.Serialization;

namespace Tarnvik.Net;

/// <summary>The types that this module saves, sends or receives as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(BrenmarAttemptRecord))]
[JsonSerializable(typeof(LevelAttemptUploader.Ack))]
[JsonSerializable(typeof(GameSettingsResponse))]
[JsonSerializable(typeof(BrenmarRemoteMoves.Snapshot))]
internal sealed partial class NetJsonContext : JsonSerializerContext;
