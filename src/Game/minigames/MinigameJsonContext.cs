using System.Text.Json.Serialization;
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Minigames;

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(FestivalSaveCodec.Envelope))]
[JsonSerializable(typeof(FestivalClock.TimeReply))]
[JsonSerializable(typeof(TrioSave))]
[JsonSerializable(typeof(TrioConfiguration))]
internal sealed partial class MinigameJsonContext : JsonSerializerContext;
