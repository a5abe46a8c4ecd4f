using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>Gifts that were won in a festival and not collected before the next began. They come by themselves then.</summary>
internal static class UnclaimedFestivalGifts
{
    private static Store Store => World.Current.Store;

    /// <summary>Pays them all at once, with the receipts of their claims. Null when there are none.</summary>
    public static Gift? PayAll(FestivalState state, long now, string title)
    {
        var over = (state.earlier ?? []).Where(one => one.definition.GraceEndsUtc <= now);
        (string Receipt, int[] Amounts)[] left = [.. over.SelectMany(one => FindUnpaidGifts(state, one))];
        if (left.Length == 0) return null;
        int[] sums = [.. FestivalClaims.Keys.Select((_, good) => left.Sum(gift => gift.Amounts[good]))];
        var lines = FestivalClaims.CreateBalanceLines(sums);
        Payment.Settle(() => Array.ForEach(left, static gift => Store.Set(gift.Receipt, 1)), lines);
        return new("panel_festival_left", title, "coins_chest", sums[0],
            [.. FestivalClaims.Keys.Zip(sums).Skip(1).Where(static one => one.Second > 0)
                .Select(static one => GiftLine.ForBooster(Enum.Parse<BoostType>(one.First), one.Second))]);
    }

    private static IEnumerable<(string, int[])> FindUnpaidGifts(FestivalState state, FestivalProgress earlier) =>
        from stage in Enumerable.Range(0, FestivalDefinition.StageCount)
        where !earlier.claimed[stage] && earlier.wins >= earlier.definition.goals[stage]
        let receipt = FestivalClaims.Receipt(state with { definition = earlier.definition }, stage)
        where Store.Int(receipt) != 1
        select (receipt, earlier.definition.rewards[stage].Amounts);
}
