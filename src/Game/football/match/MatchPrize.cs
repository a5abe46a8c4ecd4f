namespace Tarnvik.Football;

/// <summary>The prizes that the player gets after a league match.</summary>
/// <param name="Chest">Null if the player hasn't won the match.</param>
/// <param name="HasSlotForChest">True if the player gets the chest. False if there is no chest, or no free slot for it.</param>
public sealed record MatchPrize(int Gems, int Cups, int Experience, FootballChestKind? Chest, bool HasSlotForChest)
{
    /// <summary>Gives the player the prizes for a match. After a draw, the player gets the entry fee back.</summary>
    /// <param name="celebrationExperience">The experience earned by celebrating goals.</param>
    public static MatchPrize PayPrize(MatchScore score, FootballLeague league, int paidEntryFee, int celebrationExperience)
    {
        var storage = World.Current.Storage;
        using var _ = storage.BeginBatch();
        var chest = score.bordi ? FootballChestKind.etaye_sandoogh(World.Current.GameplayRandom) : null;
        var prize = chest != null
            ? new MatchPrize(league.GemPrize, league.CupPrize, 40 + celebrationExperience, chest, sandoogh.TryAddChest(chest))
            : new MatchPrize(score.IsDraw ? paidEntryFee : 0, 0, (score.IsDraw ? 25 : 15) + celebrationExperience, null, false);
        FootballCareer.RecordMatch(score.bordi, prize.Cups, prize.Experience);
        Wallet.Gems.Add(prize.Gems);
        Player.HasUnsentChanges = true;
        storage.TrySave();
        return prize;
    }
}
