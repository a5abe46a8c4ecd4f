namespace Tarnvik.Football;

/// <summary>What a league match has brought.</summary>
/// <param name="Chest">Null when none was won.</param>
/// <param name="HasFreeSlot">The chest has found a free slot.</param>
public sealed record MatchPrize(int Gems, int Cups, int Experience, FootballChestKind? Chest, bool HasFreeSlot)
{
    /// <summary>Pays it, all at once. A draw gives back what the entry has cost.</summary>
    /// <param name="cheers">Experience that the celebrations have earned.</param>
    public static MatchPrize Pay(MatchScore score, FootballLeague league, int entry, int cheers)
    {
        var store = World.Current.Store;
        using var _ = store.Batch();
        var chest = score.bordi ? FootballChestKind.etaye_sandoogh(World.Current.GameRandom) : null;
        var prize = chest != null
            ? new MatchPrize(league.GemPrize, league.CupPrize, 40 + cheers, chest, sandoogh.TryAddChest(chest))
            : new MatchPrize(score.IsDraw ? entry : 0, 0, (score.IsDraw ? 25 : 15) + cheers, null, false);
        FootballCareer.RecordMatch(score.bordi, prize.Cups, prize.Experience);
        Wallet.Gems.Add(prize.Gems);
        Player.HasUnsentChanges = true;
        store.TrySave();
        return prize;
    }
}
