using System.Text.Json.Serialization;

namespace Tarnvik.Net;

/// <summary>What this room keeps or sends as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(BrenmarAttemptRecord))]
[JsonSerializable(typeof(AttemptUploader.Ack))]
[JsonSerializable(typeof(SettingsAnswer))]
[JsonSerializable(typeof(BrenmarRemoteMoves.Snapshot))]
internal sealed partial class NetJsonContext : JsonSerializerContext;
