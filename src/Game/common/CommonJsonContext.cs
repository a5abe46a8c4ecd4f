using System.Text.Json.Serialization;

namespace Tarnvik.Common;

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(ContinueReceipt77))]
[JsonSerializable(typeof(Reminder[]))]
internal sealed partial class CommonJsonContext : JsonSerializerContext;
