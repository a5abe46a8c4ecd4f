using System.Text.Json.Serialization;
using Tarnvik.Account;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>The types that the server sends or receives as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(SettingsAnswer))]
[JsonSerializable(typeof(RegistrationService.Attempt))]
[JsonSerializable(typeof(RegistrationService.Receipt))]
[JsonSerializable(typeof(LookRequest))]
[JsonSerializable(typeof(LookReply))]
[JsonSerializable(typeof(Response))]
internal sealed partial class MessageJsonContext : JsonSerializerContext;
