using System.Text.Json.Serialization;

namespace Tarnvik.Net;

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(BrenmarAttemptRecord))]
[JsonSerializable(typeof(LevelAttemptUploader.Ack))]
[JsonSerializable(typeof(GameSettingsResponse))]
[JsonSerializable(typeof(BrenmarRemoteMoves.Snapshot))]
internal sealed partial class NetJsonContext : JsonSerializerContext;
