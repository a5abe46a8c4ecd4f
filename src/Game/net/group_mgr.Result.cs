namespace Tarnvik.Net;

/// <summary>How a tournament or a daily challenge has ended for the player.</summary>
/// <param name="Name">"setare", or "Chalesh_" and the day of the week.</param>
/// <param name="Stars">-1 where none are counted.</param>
/// <param name="RewardCoins">In coins.</param>
/// <param name="PurchaseCount">Made in the shop while it ran.</param>
public readonly record struct ContestResult(string Name, int Rank, int DurationHours, int Stars, int RewardCoins, int PurchaseCount);

/// <summary>The results of competitions, on their way to the server. Only the last one is kept for another try.</summary>
public sealed partial class group_mgr
{
    private const string ContestResultStatusKey = "CreateTurChaleshResult", ContestResultQueryKey = "post_url";
    private const int ContestResultPending = -1, ContestResultSent = 1, LastTrophyRank = 3;

    /// <summary>Counts the trophy and tells the server. It belongs into the batch that ends the competition.</summary>
    public void start_Post_CreateTurChaleshResult(ContestResult result)
    {
        var trophyCountKey = $"Statue_tedad_{result.Name}{result.Rank}";
        if (result.Rank <= LastTrophyRank) Store.Set(trophyCountKey, Store.GetInt(trophyCountKey) + 1);
        Store.Set(ContestResultQueryKey, new ServerRequest(Endpoints.addTur_Chalesh_Result,
            ("name_Tur_Chalesh", result.Name), ("rank_Tur_Chalesh", result.Rank), ("total_Time_Tur", result.DurationHours),
            ("numSetare", result.Stars), ("numKharid", result.PurchaseCount), ("rewardTurChalesh", result.RewardCoins),
            ("Statue_tedad", Store.GetInt(trophyCountKey)), ("fc_event_id", Guid.NewGuid().ToString("N"))).BuildPathAndQuery());
        Store.Set(ContestResultStatusKey, ContestResultPending);
        Store.TrySave();
        if (ServerAddress.HasServer) RunCoroutine(Post_Rery());
    }

    /// <summary>
    /// Each try carries the same number, so the server counts it once. It stays owed until the server has answered, since the
    /// scene may be left before.
    /// </summary>
    private IEnumerator Post_Rery()
    {
        var pendingQuery = Store.GetText(ContestResultQueryKey);
        LegacyResponse response = new("", null);
        yield return ApiClient.GetLegacy(ServerAddress.Current + pendingQuery, result => response = result);
        if (response.error != null) ReportRequestFailure(new ServerRequest(Endpoints.addTur_Chalesh_Result), response.error);
        else if (Store.GetText(ContestResultQueryKey) == pendingQuery) Store.Set(ContestResultStatusKey, ContestResultSent);
    }
}
