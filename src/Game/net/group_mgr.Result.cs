namespace Tarnvik.Net;

/// <summary>The player's result in a tournament or a daily challenge.</summary>
/// <param name="Name">"setare" for the tournament. For a daily challenge, "Chalesh_" and the day of the week.</param>
/// <param name="Stars">-1 if the competition doesn't count stars.</param>
/// <param name="PurchaseCount">The number of purchases with real money during the competition.</param>
public readonly record struct ContestResult(string Name, int Rank, int DurationHours, int Stars, int RewardCoins, int PurchaseCount);

/// <summary>This part reports the results of competitions to the server. After a failure, only the latest result is sent again.</summary>
public sealed partial class group_mgr
{
    private const string ContestResultStatusKey = "CreateTurChaleshResult", ContestResultQueryKey = "post_url";
    private const int ContestResultPending = -1, ContestResultSent = 1, LastTrophyRank = 3;

    /// <summary>
    /// Stores the player's result and reports it to the server. Call this in the same storage batch that marks the competition as finished, so that both
    /// changes are saved together.
    /// </summary>
    public void start_Post_CreateTurChaleshResult(ContestResult result)
    {
        var trophyCountKey = GetTrophyCountKey($"{result.Name}{result.Rank}");
        if (result.Rank <= LastTrophyRank) Storage.Set(trophyCountKey, Storage.GetInt(trophyCountKey) + 1);
        // With "fc_event_id", the server recognises a result that was sent twice, and counts it only once.
        Storage.Set(ContestResultQueryKey, new ServerRequest(Endpoints.addTur_Chalesh_Result,
            ("name_Tur_Chalesh", result.Name), ("rank_Tur_Chalesh", result.Rank), ("total_Time_Tur", result.DurationHours),
            ("numSetare", result.Stars), ("numKharid", result.PurchaseCount), ("rewardTurChalesh", result.RewardCoins),
            ("Statue_tedad", Storage.GetInt(trophyCountKey)), ("fc_event_id", Guid.NewGuid().ToString("N"))).BuildPathAndQuery());
        Storage.Set(ContestResultStatusKey, ContestResultPending);
        Storage.TrySave();
        if (ServerAddress.HasServer) RunCoroutine(Post_Rery());
    }

    /// <summary>
    /// Takes over the numbers of trophies from the server, after customer support has moved the player to another account. Otherwise, the next result would
    /// set a trophy's number on the server back to 1.
    /// </summary>
    public void TakeOverTrophies() => SendRequest(new(Endpoints.displayHonor, ("code_user", Player.Id))
    {
        HidesErrorMessage = true,
        RecordsReceived = static records =>
        {
            foreach (var (key, count) in records.ParseValidRecords(static record => (GetTrophyCountKey(record.ReadText(0)), record.ReadInt(1))))
                Storage.Set(key, Math.Max(Storage.GetInt(key), count));
            Storage.TrySave();
        },
    });

    private static string GetTrophyCountKey(string trophyName) => "Statue_tedad_" + trophyName;

    /// <summary>Sends the stored result of the latest competition. If this fails, the result is sent again later.</summary>
    private IEnumerator Post_Rery()
    {
        var pendingQuery = Storage.GetText(ContestResultQueryKey);
        LegacyResponse response = new("", null);
        yield return ApiClient.GetLegacy(ServerAddress.Current + pendingQuery, result => response = result);
        // Show an error message only on the main page. Anywhere else, it would interrupt a level, or close the minigame that is open on the map.
        if (response.error != null)
            ReportRequestFailure(new ServerRequest(Endpoints.addTur_Chalesh_Result) { HidesErrorMessage = !isOnMainPage }, response.error);
        else if (Storage.GetText(ContestResultQueryKey) == pendingQuery) Storage.Set(ContestResultStatusKey, ContestResultSent);
    }
}
