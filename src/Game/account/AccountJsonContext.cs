using System.Text.Json.Serialization;

namespace Tarnvik.Account;

/// <summary>The types that this module sends or receives as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(AppearanceSaveRequest))]
[JsonSerializable(typeof(AppearanceSaveResponse))]
[JsonSerializable(typeof(Response))]
internal sealed partial class AccountJsonContext : JsonSerializerContext;
