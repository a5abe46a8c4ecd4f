namespace Tarnvik.Football;

/// <summary>The score of a match: the sides kick in turn, the player first.</summary>
public sealed class ShootOut(int kicksEach)
{
    private readonly List<bool> ours = [], theirs = [];

    public int KicksEach => kicksEach;

    /// <summary>For each kick that was taken, whether it went in.</summary>
    public IReadOnlyList<bool> Ours => ours;

    public IReadOnlyList<bool> Theirs => theirs;

    public int OurGoals => ours.Count(static goal => goal);
    public int TheirGoals => theirs.Count(static goal => goal);
    public bool IsOurTurn => ours.Count == theirs.Count;
    public int raandCounter => Math.Min(theirs.Count + 1, kicksEach);
    public bool bazi_is_end => theirs.Count == kicksEach;

    /// <summary>The player has won.</summary>
    public bool bordi => OurGoals > TheirGoals;

    public bool IsDrawn => OurGoals == TheirGoals;

    public void Count(bool isGoal) => (IsOurTurn ? ours : theirs).Add(isGoal);
}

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
            ? new MatchPrize(league.Gems, league.Cups, 40 + cheers, chest, ChestSlots.TryPut(chest))
            : new MatchPrize(score.IsDrawn ? entry : 0, 0, (score.IsDrawn ? 25 : 15) + cheers, null, false);
        Career.Count(score.bordi, prize.Cups, prize.Experience);
        Wallet.Gems.Add(prize.Gems);
        Player.HasNews = true;
        store.Save();
        return prize;
    }
}
