using Tarnvik.MainPage;
using static Tarnvik.Social.timer_turnoment_star;
using Opponents = Tarnvik.Social.turnament_enferadi_Marhaleii;

namespace Tarnvik.Social;

/// <summary>A line of the tournament's table.</summary>
/// <param name="emtiaz">The stars.</param>
/// <param name="IsPlayer">An opponent may have the player's name.</param>
public readonly record struct userTur_struc(int rank, string name, int emtiaz, bool IsPlayer);

/// <summary>The table of the tournament, and what becomes of it.</summary>
public static class TournamentStandings
{
    /// <summary>Under which earlier games have stored the end of the tournament whose prize was paid.</summary>
    private const string PaidTournamentEndTimeKey = "end_Time_turnoment_paid";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The best first.</summary>
    public static userTur_struc[] userTur_arr => sort_tur(set_userTur_arr());

    public static userTur_struc PlayerEntry => Array.Find(userTur_arr, static entry => entry.IsPlayer);

    /// <summary>Of equal scores the later one stands higher, so the player wins ties.</summary>
    public static userTur_struc[] sort_tur(IEnumerable<userTur_struc> entries) =>
        [.. entries.OrderBy(static entry => entry.emtiaz).Reverse().Select(static (entry, i) => entry with { rank = i + 1 })];

    /// <summary>What the player's next stars are good for: a prize, a better place, or the lead.</summary>
    /// <param name="standings">The best first.</param>
    public static string GetNextGoalText(userTur_struc[] standings)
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

    /// <summary>Lets the opponents catch up with the clock, and notes the player's place unless it is the last.</summary>
    public static void UpdateOpponentStars(long now)
    {
        Opponents.mohasebeTurnament(cheghadr_az_start_tur_gozashte(now));
        if (PlayerEntry.rank is < Tournament.jameieTur_enferadi and var rank) Tournament.Rank = rank;
        Store.TrySave();
    }

    /// <summary>Ends the tournament. Who has stars in it will hear how it was; nothing of that is in the way of the next.</summary>
    public static void EndTournament()
    {
        using var _ = Store.BeginBatch();
        Finish();
        if (Tournament.Stars > 0)
        {
            var isPaid = Store.HasKey(PaidTournamentEndTimeKey) && DeviceClock.ReadStoredTime(PaidTournamentEndTimeKey) == End;
            if (!isPaid) UpdateOpponentStars(End);
            TournamentResult.AddUnseenResult(new(DurationHours, Tournament.Stars, Tournament.PurchasesDuringTournament, isPaid, userTur_arr));
            Tournament.ClearStars();
        }
        Store.DeleteKey(PaidTournamentEndTimeKey);
        Store.TrySave();
    }

    private static IEnumerable<userTur_struc> set_userTur_arr() => Opponents.OpponentSlots
        .Select(static slot => new userTur_struc(0, Opponents.GetOpponentName(slot), Opponents.GetOpponentStars(slot), IsPlayer: false))
        .Append(new userTur_struc(0, Player.Name, Tournament.Stars, IsPlayer: true));
}
