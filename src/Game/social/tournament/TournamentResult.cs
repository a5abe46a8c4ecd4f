using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>
/// How a tournament has ended for the player. It waits in the store until they have seen it, so the next one needn't. The caller saves.
/// </summary>
/// <param name="Table">The best first.</param>
public sealed record TournamentResult(int Hours, int Stars, int Purchases, bool IsPaid, userTur_struc[] Table)
{
    private const string ListKey = "turnoment_results";

    /// <summary>No true tournament is shorter; what is left of another pays nothing.</summary>
    private const int MinHoursForPrize = 16;

    private static Store Store => World.Current.Store;

    public static bool HasUnseen => Store.Has(ListKey);

    /// <summary>The earliest first.</summary>
    public static TournamentResult[] Unseen => Json.Read(Store.Text(ListKey, "[]"), SocialJsonContext.Default.TournamentResultArray) ?? [];

    public int Place => Array.Find(Table, static entry => entry.IsPlayer).rank;

    public Prize? Prize => Hours >= MinHoursForPrize ? Prize.Of(Place) : null;

    public static void AddUnseen(TournamentResult result) => SaveUnseen([.. Unseen, result]);

    /// <summary>Pays the first that waits, unless that was done; in one save with the mark that says so. True when it pays now.</summary>
    public static bool PayFirstUnseen()
    {
        if (Unseen is not [{ IsPaid: false } first, .. var later]) return false;
        var prize = first.Prize;
        Payment.Settle(() =>
        {
            SaveUnseen([first with { IsPaid = true }, .. later]);
            if (prize == null) return;
            Player.HasUnsentChanges = true;
            if (prize.Coins > 0) Store.Set(PendingRewards.CoinsKey, prize.Coins);
        }, prize?.Lines ?? []);
        return true;
    }

    /// <summary>The player has seen the first.</summary>
    public static void RemoveFirstUnseen() => SaveUnseen(Unseen[1..]);

    private static void SaveUnseen(TournamentResult[] waiting)
    {
        if (waiting.Length == 0) Store.Delete(ListKey);
        else Store.Set(ListKey, Json.Write(waiting, SocialJsonContext.Default.TournamentResultArray));
    }
}
