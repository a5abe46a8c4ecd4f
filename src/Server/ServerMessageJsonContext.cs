using System.Text.Json.Serialization;
using Tarnvik.Account;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Lists the types that the local server sends or receives as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(GameSettingsResponse))]
[JsonSerializable(typeof(PlayerSyncService.LevelAttempt))]
[JsonSerializable(typeof(PlayerSyncService.Receipt))]
[JsonSerializable(typeof(AppearanceSaveRequest))]
[JsonSerializable(typeof(AppearanceSaveResponse))]
[JsonSerializable(typeof(Response))]
internal sealed partial class ServerMessageJsonContext : JsonSerializerContext;
