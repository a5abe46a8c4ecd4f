using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>Gives the player gifts that were earned in earlier festivals but not collected in time.</summary>
internal static class UnclaimedFestivalGifts
{
    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// Gives the player the uncollected gifts of all earlier festivals whose claim period has ended. Returns their combined contents for display, or null if
    /// there are no gifts.
    /// </summary>
    public static Gift? GiveAllUnclaimedGifts(FestivalState state, long now, string windowTitle)
    {
        var endedFestivals = (state.earlier ?? []).Where(earlierProgress => earlierProgress.definition.ClaimPeriodEndsUtc <= now);
        (string Receipt, int[] Amounts)[] unpaidGifts = [.. endedFestivals.SelectMany(festival => FindUnclaimedGifts(state, festival))];
        if (unpaidGifts.Length == 0) return null;
        int[] totalAmounts = [.. FestivalClaims.Keys.Select((_, rewardIndex) => unpaidGifts.Sum(gift => gift.Amounts[rewardIndex]))];
        var lines = FestivalClaims.CreateBalanceChanges(totalAmounts);
        ExactlyOncePayment.ApplyBalanceChanges(() => Array.ForEach(unpaidGifts, static gift => Storage.Set(gift.Receipt, 1)), lines);
        return new("panel_festival_left", windowTitle, "coins_chest", totalAmounts[0],
            [.. FestivalClaims.Keys.Zip(totalAmounts).Skip(1).Where(static pair => pair.Second > 0)
                .Select(static pair => GiftLine.ForBooster(Enum.Parse<BoostType>(pair.First), pair.Second))]);
    }

    private static IEnumerable<(string, int[])> FindUnclaimedGifts(FestivalState state, FestivalProgress earlierFestival) =>
        from stage in Enumerable.Range(0, FestivalDefinition.StageCount)
        where !earlierFestival.claimed[stage] && earlierFestival.wins >= earlierFestival.definition.goals[stage]
        let receipt = FestivalClaims.Receipt(state with { definition = earlierFestival.definition }, stage)
        where Storage.GetInt(receipt) != 1
        select (receipt, earlierFestival.definition.rewards[stage].RewardAmounts);
}
