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
    private const string PaidKey = "end_Time_turnoment_paid";

    private static Store Store => World.Current.Store;

    /// <summary>The best first.</summary>
    public static userTur_struc[] userTur_arr => sort_tur(set_userTur_arr());

    public static userTur_struc PlayerEntry => Array.Find(userTur_arr, static entry => entry.IsPlayer);

    /// <summary>Of equal scores the later one stands higher, so the player wins ties.</summary>
    public static userTur_struc[] sort_tur(IEnumerable<userTur_struc> entries) =>
        [.. entries.OrderBy(static entry => entry.emtiaz).Reverse().Select(static (entry, i) => entry with { rank = i + 1 })];

    /// <summary>What the player's next stars are good for: a prize, a better place, or the lead.</summary>
    /// <param name="table">The best first.</param>
    public static string NextGoalText(userTur_struc[] table)
    {
        var own = Array.FindIndex(table, static entry => entry.IsPlayer);
        if (own == 0)
        {
            var lead = table[0].emtiaz - table[1].emtiaz;
            return lead > 0 ? $"{lead} ستاره جلوتری" : "مساوی با نفر دوم";
        }
        var aim = Math.Min(own, Prize.LastPlace);
        var missing = table[aim - 1].emtiaz - table[own].emtiaz;
        return own < Prize.LastPlace ? $"{missing} ستاره تا رتبهٔ {aim}" : $"{missing} ستاره تا جایزه";
    }

    /// <summary>Lets the opponents catch up with the clock, and notes the player's place unless it is the last.</summary>
    public static void UpdateOpponents(long now)
    {
        Opponents.mohasebeTurnament(cheghadr_az_start_tur_gozashte(now));
        if (PlayerEntry.rank is < Tournament.jameieTur_enferadi and var rank) Tournament.Rank = rank;
        Store.TrySave();
    }

    /// <summary>Ends the tournament. Who has stars in it will hear how it was; nothing of that is in the way of the next.</summary>
    public static void EndTournament()
    {
        using var _ = Store.Batch();
        Finish();
        if (Tournament.Stars > 0)
        {
            var isPaid = Store.Has(PaidKey) && DeviceClock.ReadStoredTime(PaidKey) == End;
            if (!isPaid) UpdateOpponents(End);
            TournamentResult.AddUnseen(new(DurationHours, Tournament.Stars, Tournament.PurchaseCount, isPaid, userTur_arr));
            Tournament.ClearStars();
        }
        Store.Delete(PaidKey);
        Store.TrySave();
    }

    private static IEnumerable<userTur_struc> set_userTur_arr() => Opponents.OpponentSlots
        .Select(static slot => new userTur_struc(0, Opponents.OpponentName(slot), Opponents.OpponentStars(slot), IsPlayer: false))
        .Append(new userTur_struc(0, Player.Name, Tournament.Stars, IsPlayer: true));
}
