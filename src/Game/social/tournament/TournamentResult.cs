using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>
/// The result of a tournament, stored until the player has seen it, even during the next tournament. After adding or removing a result, the caller must call
/// Storage.Save().
/// </summary>
/// <param name="Hours">How long the tournament lasted.</param>
/// <param name="Table">The final standings, best player first.</param>
public sealed record TournamentResult(int Hours, int Stars, int Purchases, bool IsPaid, userTur_struc[] Table)
{
    private const string UnseenResultsKey = "turnoment_results";

    /// <summary>The length of the shortest tournament, in hours. If the stored length is shorter, the data is incomplete and no prize is paid.</summary>
    private const int MinTournamentHoursForPrize = 16;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool HasUnseenResults => Storage.HasKey(UnseenResultsKey);

    /// <summary>The results that the player hasn't seen yet, oldest first.</summary>
    public static TournamentResult[] UnseenResults => Json.Read(Storage.GetText(UnseenResultsKey, "[]"), SocialJsonContext.Default.TournamentResultArray) ?? [];

    public int Place => Array.Find(Table, static entry => entry.IsPlayer).rank;

    public ContestPrize? Prize => Hours >= MinTournamentHoursForPrize ? ContestPrize.GetPrizeForRank(Place) : null;

    public static void AddUnseenResult(TournamentResult result) => SaveUnseenResults([.. UnseenResults, result]);

    /// <summary>
    /// Pays the prize of the oldest unseen result, if the player has won one. Returns false if there is no unseen result, or if this one was already paid.
    /// </summary>
    public static bool PayPrizeOfFirstUnseenResult()
    {
        if (UnseenResults is not [{ IsPaid: false } firstResult, .. var otherResults]) return false;
        var prize = firstResult.Prize;
        ExactlyOncePayment.ApplyBalanceChanges(() =>
        {
            SaveUnseenResults([firstResult with { IsPaid = true }, .. otherResults]);
            if (prize == null) return;
            Player.HasUnsentChanges = true;
            if (prize.Coins > 0) Storage.Set(PendingRewards.PendingCoinsKey, prize.Coins);
        }, prize?.BalanceLines ?? []);
        return true;
    }

    public static void RemoveFirstUnseenResult() => SaveUnseenResults(UnseenResults[1..]);

    private static void SaveUnseenResults(TournamentResult[] results)
    {
        if (results.Length == 0) Storage.DeleteKey(UnseenResultsKey);
        else Storage.Set(UnseenResultsKey, Json.Write(results, SocialJsonContext.Default.TournamentResultArray));
    }
}
