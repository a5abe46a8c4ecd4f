using System.Text.Json.Serialization;
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Minigames;

/// <summary>The types that the minigames save or receive as JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(FestivalSaveCodec.Envelope))]
[JsonSerializable(typeof(FestivalClock.TimeReply))]
[JsonSerializable(typeof(TrioSave))]
[JsonSerializable(typeof(TrioConfiguration))]
internal sealed partial class MinigameJsonContext : JsonSerializerContext;
