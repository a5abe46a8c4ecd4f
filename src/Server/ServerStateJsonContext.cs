using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnvik.Server;

/// <summary>Lists the types that services save with <see cref="ServerState.GetOrCreateData{T}"/>. A type that isn't listed can't be saved.</summary>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(ServerState.Census))]
[JsonSerializable(typeof(PlayerSyncService.AttemptBook))]
[JsonSerializable(typeof(LeaderboardService.ResultBook))]
[JsonSerializable(typeof(StarRankingService.ScoreBook))]
[JsonSerializable(typeof(SimulatedPlayerService.PlanBook))]
[JsonSerializable(typeof(BattleService.BattleBook))]
[JsonSerializable(typeof(NationalCupService.CupBook))]
[JsonSerializable(typeof(NewsService.NewsBook))]
[JsonSerializable(typeof(AccountEditCommandService.CommandBook))]
[JsonSerializable(typeof(IReadOnlyDictionary<string, object>))]
[JsonSerializable(typeof(Dictionary<string, JsonElement>))]
internal sealed partial class ServerStateJsonContext : JsonSerializerContext;
