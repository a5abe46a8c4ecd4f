namespace Tarnvik.Football;

/// <summary>What a league match has brought.</summary>
/// <param name="Chest">Null when none was won.</param>
/// <param name="HasSlotForChest">The chest has found a free slot.</param>
public sealed record MatchPrize(int Gems, int Cups, int Experience, FootballChestKind? Chest, bool HasSlotForChest)
{
    /// <summary>Pays it, all at once. A draw gives back what the entry has cost.</summary>
    /// <param name="celebrationExperience">Experience that the celebrations have earned.</param>
    public static MatchPrize PayPrize(MatchScore score, FootballLeague league, int paidEntryFee, int celebrationExperience)
    {
        var store = World.Current.Store;
        using var _ = store.BeginBatch();
        var chest = score.bordi ? FootballChestKind.etaye_sandoogh(World.Current.GameplayRandom) : null;
        var prize = chest != null
            ? new MatchPrize(league.GemPrize, league.CupPrize, 40 + celebrationExperience, chest, sandoogh.TryAddChest(chest))
            : new MatchPrize(score.IsDraw ? paidEntryFee : 0, 0, (score.IsDraw ? 25 : 15) + celebrationExperience, null, false);
        FootballCareer.RecordMatch(score.bordi, prize.Cups, prize.Experience);
        Wallet.Gems.Add(prize.Gems);
        Player.HasUnsentChanges = true;
        store.TrySave();
        return prize;
    }
}
