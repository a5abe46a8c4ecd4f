using System.Text.Json;
using System.Text.Json.Serialization;
using Tarnvik.Account;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>The answers that are JSON, and what comes in as such.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(SettingsAnswer))]
[JsonSerializable(typeof(RegistryOffice.Attempt))]
[JsonSerializable(typeof(RegistryOffice.Receipt))]
[JsonSerializable(typeof(LookRequest))]
[JsonSerializable(typeof(LookReply))]
[JsonSerializable(typeof(Response))]
internal sealed partial class AnswerForms : JsonSerializerContext;

/// <summary>The books of the town: each one that an office asks for stands here.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(Town.Census))]
[JsonSerializable(typeof(RegistryOffice.AttemptBook))]
[JsonSerializable(typeof(RankOffice.ResultBook))]
[JsonSerializable(typeof(ScoreOffice.ScoreBook))]
[JsonSerializable(typeof(NeighbourOffice.PlanBook))]
[JsonSerializable(typeof(BattleOffice.BattleBook))]
[JsonSerializable(typeof(CupOffice.CupBook))]
[JsonSerializable(typeof(NewsOffice.NewsBook))]
[JsonSerializable(typeof(CommandOffice.CommandBook))]
[JsonSerializable(typeof(IReadOnlyDictionary<string, object>))]
[JsonSerializable(typeof(Dictionary<string, JsonElement>))]
internal sealed partial class BookForms : JsonSerializerContext;
