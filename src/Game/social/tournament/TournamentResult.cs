using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>
/// How a tournament has ended for the player. It waits in the store until they have seen it, so the next one needn't. The caller saves.
/// </summary>
/// <param name="Table">The best first.</param>
public sealed record TournamentResult(int Hours, int Stars, int Purchases, bool IsPaid, userTur_struc[] Table)
{
    private const string UnseenResultsKey = "turnoment_results";

    /// <summary>No true tournament is shorter; what is left of another pays nothing.</summary>
    private const int MinHoursForPrize = 16;

    private static KeyValueStorage Store => World.Current.Store;

    public static bool HasUnseenResults => Store.HasKey(UnseenResultsKey);

    /// <summary>The earliest first.</summary>
    public static TournamentResult[] UnseenResults => Json.Read(Store.GetText(UnseenResultsKey, "[]"), SocialJsonContext.Default.TournamentResultArray) ?? [];

    public int Place => Array.Find(Table, static entry => entry.IsPlayer).rank;

    public ContestPrize? Prize => Hours >= MinHoursForPrize ? ContestPrize.ForRank(Place) : null;

    public static void AddUnseenResult(TournamentResult result) => SaveUnseenResults([.. UnseenResults, result]);

    /// <summary>Pays the first that waits, unless that was done; in one save with the mark that says so. True when it pays now.</summary>
    public static bool PayFirstUnseenResult()
    {
        if (UnseenResults is not [{ IsPaid: false } firstResult, .. var otherResults]) return false;
        var prize = firstResult.Prize;
        BalancePayment.ApplyBalanceChanges(() =>
        {
            SaveUnseenResults([firstResult with { IsPaid = true }, .. otherResults]);
            if (prize == null) return;
            Player.HasUnsentChanges = true;
            if (prize.Coins > 0) Store.Set(PendingRewards.PendingCoinsKey, prize.Coins);
        }, prize?.BalanceLines ?? []);
        return true;
    }

    /// <summary>The player has seen the first.</summary>
    public static void RemoveFirstUnseenResult() => SaveUnseenResults(UnseenResults[1..]);

    private static void SaveUnseenResults(TournamentResult[] results)
    {
        if (results.Length == 0) Store.DeleteKey(UnseenResultsKey);
        else Store.Set(UnseenResultsKey, Json.Write(results, SocialJsonContext.Default.TournamentResultArray));
    }
}
