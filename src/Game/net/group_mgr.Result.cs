namespace Tarnvik.Net;

/// <summary>How a tournament or a daily challenge has ended for the player.</summary>
/// <param name="Name">"setare", or "Chalesh_" and the day of the week.</param>
/// <param name="Stars">-1 where none are counted.</param>
/// <param name="Reward">In coins.</param>
/// <param name="Purchases">Made in the shop while it ran.</param>
public readonly record struct ContestResult(string Name, int Rank, int Hours, int Stars, int Reward, int Purchases);

/// <summary>The results of competitions, on their way to the server. Only the last one is kept for another try.</summary>
public sealed partial class group_mgr
{
    private const string ResultFlag = "CreateTurChaleshResult", ResultAddress = "post_url";
    private const int Owed = -1, Taken = 1, LastTrophy = 3;

    /// <summary>Counts the trophy and tells the server. It belongs into the batch that ends the competition.</summary>
    public void start_Post_CreateTurChaleshResult(ContestResult result)
    {
        var trophies = $"Statue_tedad_{result.Name}{result.Rank}";
        if (result.Rank <= LastTrophy) Store.Set(trophies, Store.Int(trophies) + 1);
        Store.Set(ResultAddress, new Question(Endpoints.addTur_Chalesh_Result,
            ("name_Tur_Chalesh", result.Name), ("rank_Tur_Chalesh", result.Rank), ("total_Time_Tur", result.Hours),
            ("numSetare", result.Stars), ("numKharid", result.Purchases), ("rewardTurChalesh", result.Reward),
            ("Statue_tedad", Store.Int(trophies)), ("fc_event_id", Guid.NewGuid().ToString("N"))).Query());
        Store.Set(ResultFlag, Owed);
        Store.TrySave();
        if (ServerAddress.Exists) Run(Post_Rery());
    }

    /// <summary>
    /// Each try carries the same number, so the server counts it once. It stays owed until the server has answered, since the
    /// scene may be left before.
    /// </summary>
    private IEnumerator Post_Rery()
    {
        var owed = Store.Text(ResultAddress);
        LegacyResponse response = new("", null);
        yield return ApiClient.GetLegacy(ServerAddress.Current + owed, answer => response = answer);
        if (response.error != null) Complain(new Question(Endpoints.addTur_Chalesh_Result), response.error);
        else if (Store.Text(ResultAddress) == owed) Store.Set(ResultFlag, Taken);
    }
}
