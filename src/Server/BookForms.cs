using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnvik.Server;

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
