using System.Text.Json.Serialization;

namespace Tarnvik.Account;

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(AppearanceSaveRequest))]
[JsonSerializable(typeof(AppearanceSaveResponse))]
[JsonSerializable(typeof(Response))]
internal sealed partial class AccountJsonContext : JsonSerializerContext;
