using System.Text.Json.Serialization;
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests;

/// <summary>Lists the types that the tests themselves convert to or from JSON.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(BrenmarAttemptRecord))]
[JsonSerializable(typeof(TrioConfiguration))]
[JsonSerializable(typeof(Response))]
[JsonSerializable(typeof(Gift[]))]
internal sealed partial class TestJsonContext : JsonSerializerContext;
