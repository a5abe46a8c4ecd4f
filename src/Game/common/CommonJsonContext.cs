using System.Text.Json.Serialization;

namespace Tarnvik.Common;

/// <summary>JSON serialization for the types that this module stores.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(ContinueReceipt77))]
[JsonSerializable(typeof(Reminder[]))]
internal sealed partial class CommonJsonContext : JsonSerializerContext;
