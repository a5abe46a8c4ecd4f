namespace Tarnvik.Football;

/// <summary>What a league match has brought.</summary>
/// <param name="Chest">Null when none was won.</param>
/// <param name="HasRoom">The chest has found a free slot.</param>
public sealed record MatchPrize(int Gems, int Cups, int Experience, SandooghKind? Chest, bool HasRoom)
{
    /// <summary>Pays it, all at once. A draw gives back what the entry has cost.</summary>
    /// <param name="cheers">Experience that the celebrations have earned.</param>
    public static MatchPrize Pay(ShootOut score, FootballLeague league, int entry, int cheers)
    {
        var store = World.Current.Store;
        using var _ = store.Batch();
        var chest = score.bordi ? SandooghKind.etaye_sandoogh(World.Current.Rules) : null;
        var prize = chest != null
            ? new MatchPrize(league.Gems, league.Cups, 40 + cheers, chest, sandoogh.TryPut(chest))
            : new MatchPrize(score.IsDrawn ? entry : 0, 0, (score.IsDrawn ? 25 : 15) + cheers, null, false);
        Career.Count(score.bordi, prize.Cups, prize.Experience);
        Wallet.Gems.Add(prize.Gems);
        Player.HasNews = true;
        store.TrySave();
        return prize;
    }
}
