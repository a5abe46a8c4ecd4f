using System.Text.Json.Serialization;

namespace Tarnvik.Common;

/// <summary>What this room keeps or sends as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(ContinueReceipt77))]
[JsonSerializable(typeof(Reminder[]))]
internal sealed partial class CommonJsonContext : JsonSerializerContext;
