using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>
/// Pays gifts that the player earned in earlier festivals but didn't collect in time. The player receives them automatically after the next festival has begun.
/// </summary>
internal static class UnclaimedFestivalGifts
{
    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>
    /// Pays all uncollected gifts at once, and saves a receipt for each of them, so that none is paid twice. Returns their total contents as a single gift to
    /// show, or null if there are none.
    /// </summary>
    public static Gift? PayAllUnclaimedGifts(FestivalState state, long now, string windowTitle)
    {
        var endedFestivals = (state.earlier ?? []).Where(earlierProgress => earlierProgress.definition.ClaimPeriodEndsUtc <= now);
        (string Receipt, int[] Amounts)[] unpaidGifts = [.. endedFestivals.SelectMany(festival => FindUnpaidGifts(state, festival))];
        if (unpaidGifts.Length == 0) return null;
        int[] totalAmounts = [.. FestivalClaims.Keys.Select((_, rewardIndex) => unpaidGifts.Sum(gift => gift.Amounts[rewardIndex]))];
        var lines = FestivalClaims.CreateBalanceLines(totalAmounts);
        ExactlyOncePayment.ApplyBalanceChanges(() => Array.ForEach(unpaidGifts, static gift => Store.Set(gift.Receipt, 1)), lines);
        return new("panel_festival_left", windowTitle, "coins_chest", totalAmounts[0],
            [.. FestivalClaims.Keys.Zip(totalAmounts).Skip(1).Where(static pair => pair.Second > 0)
                .Select(static pair => GiftLine.ForBooster(Enum.Parse<BoostType>(pair.First), pair.Second))]);
    }

    private static IEnumerable<(string, int[])> FindUnpaidGifts(FestivalState state, FestivalProgress earlierFestival) =>
        from stage in Enumerable.Range(0, FestivalDefinition.StageCount)
        where !earlierFestival.claimed[stage] && earlierFestival.wins >= earlierFestival.definition.goals[stage]
        let receipt = FestivalClaims.Receipt(state with { definition = earlierFestival.definition }, stage)
        where Store.GetInt(receipt) != 1
        select (receipt, earlierFestival.definition.rewards[stage].RewardAmounts);
}
