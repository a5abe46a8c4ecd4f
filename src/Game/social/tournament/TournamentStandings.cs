using Tarnvik.MainPage;
using static Tarnvik.Social.timer_turnoment_star;
using Opponents = Tarnvik.Social.turnament_enferadi_Marhaleii;

namespace Tarnvik.Social;

/// <summary>One row in the standings of the tournament.</summary>
/// <param name="emtiaz">The number of stars.</param>
/// <param name="IsPlayer">True for the player of this device. The name can't identify them, because an opponent may have the same name.</param>
public readonly record struct userTur_struc(int rank, string name, int emtiaz, bool IsPlayer);

/// <summary>Calculates the standings of the tournament, and stores the result when the tournament ends.</summary>
public static class TournamentStandings
{
    /// <summary>The end time of the last tournament whose prize was paid out. Only older versions of the game stored it.</summary>
    private const string LastRewardedTournamentEndTimeKey = "end_Time_turnoment_paid";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The current standings, best player first.</summary>
    public static userTur_struc[] userTur_arr => sort_tur(set_userTur_arr());

    public static userTur_struc PlayerEntry => Array.Find(userTur_arr, static entry => entry.IsPlayer);

    /// <summary>Sorts the entries by stars, best first, and sets their ranks. Pass the player's entry last, so that the player wins ties.</summary>
    public static userTur_struc[] sort_tur(IEnumerable<userTur_struc> entries) =>
        [.. entries.OrderBy(static entry => entry.emtiaz).Reverse().Select(static (entry, i) => entry with { rank = i + 1 })];

    /// <summary>
    /// Returns a text such as "5 stars to rank 3", or "5 stars to a prize" if the player's rank earns no prize. If the player is first, the text shows their
    /// lead.
    /// </summary>
    /// <param name="standings">Best player first.</param>
    public static string GetStarsToNextRankText(userTur_struc[] standings)
    {
        var playerIndex = Array.FindIndex(standings, static entry => entry.IsPlayer);
        if (playerIndex == 0)
        {
            var lead = standings[0].emtiaz - standings[1].emtiaz;
            return lead > 0 ? $"{lead} ستاره جلوتری" : "مساوی با نفر دوم";
        }
        var targetRank = Math.Min(playerIndex, ContestPrize.LastRewardedRank);
        var missingStars = standings[targetRank - 1].emtiaz - standings[playerIndex].emtiaz;
        return playerIndex < ContestPrize.LastRewardedRank ? $"{missingStars} ستاره تا رتبهٔ {targetRank}" : $"{missingStars} ستاره تا جایزه";
    }

    /// <summary>Adds the stars that the simulated opponents have won by the given time. Also stores the player's rank, unless the player is last.</summary>
    public static void UpdateOpponentStars(long now)
    {
        Opponents.mohasebeTurnament(cheghadr_az_start_tur_gozashte(now));
        if (PlayerEntry.rank is < Tournament.jameieTur_enferadi and var rank) Tournament.Rank = rank;
        Storage.TrySave();
    }

    /// <summary>Ends the tournament. If the player has won stars, stores the result until the player has seen it.</summary>
    public static void EndTournamentAndStoreResult()
    {
        using var _ = Storage.BeginBatch();
        Finish();
        if (Tournament.Stars > 0)
        {
            var isPaid = Storage.HasKey(LastRewardedTournamentEndTimeKey) && DeviceClock.ReadStoredTime(LastRewardedTournamentEndTimeKey) == End;
            if (!isPaid) UpdateOpponentStars(End);
            TournamentResult.AddUnseenResult(new(DurationHours, Tournament.Stars, Tournament.PurchasesDuringTournament, isPaid, userTur_arr));
            Tournament.ClearStars();
        }
        Storage.DeleteKey(LastRewardedTournamentEndTimeKey);
        Storage.TrySave();
    }

    private static IEnumerable<userTur_struc> set_userTur_arr() => Opponents.OpponentSlots
        .Select(static slot => new userTur_struc(0, Opponents.GetOpponentName(slot), Opponents.GetOpponentStars(slot), IsPlayer: false))
        .Append(new userTur_struc(0, Player.Name, Tournament.Stars, IsPlayer: true));
}
