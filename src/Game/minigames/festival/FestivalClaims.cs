namespace Tarnvik.Minigames;

/// <summary>Gives each festival gift to the player exactly once, even if the game crashes while adding the coins and boosters.</summary>
public static class FestivalClaims
{
    /// <summary>The storage keys of everything that a gift can contain: coins and four kinds of boosters.</summary>
    public static readonly IReadOnlyList<string> Keys =
    [
        Wallet.CoinBalanceKey, nameof(BoostType.Stripes), nameof(BoostType.Packages), nameof(BoostType.Marmalade), nameof(BoostType.MulticolorCandy),
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static string Receipt(FestivalState state, int stage) =>
        "BrenmarSweetFestival.Receipt." + FestivalStore.Hash($"{state.profile}|{state.definition?.eventId}|{stage}|{state.localTest}");

    public static int CountPaidStageGifts(FestivalState state) =>
        Enumerable.Range(0, FestivalDefinition.StageCount).TakeWhile(stage => Storage.GetInt(Receipt(state, stage)) == 1).Count();

    public static void Claim(FestivalModel model, int stage, Action<FestivalState> save)
    {
        // Write the player's balance to disk. The pending gift below records the same balance, and after a crash, the gift is only paid if the two match.
        Storage.Save();
        // Save the gift as pending before adding its coins, which are in a different file. After a crash in between, the game can still add the coins.
        model.State.pending = Prepare(model.State, stage);
        try
        {
            save(model.State);
        }
        catch
        {
            model.State.pending = null;
            throw;
        }
        PayPendingClaim(model, save);
    }

    /// <summary>Gives the pending gift to the player, even if a crash has interrupted an earlier attempt.</summary>
    public static void PayPendingClaim(FestivalModel model, Action<FestivalState> save)
    {
        if (model.State.pending == null) return;
        ApplyPending(model.State);
        Storage.Save();
        model.FinishPending();
        save(model.State);
    }

    public static FestivalPendingClaim Prepare(FestivalState state, int stage) =>
        new(stage, Receipt(state, stage), CreateBalanceChanges(state.definition!.rewards[stage].RewardAmounts));

    /// <param name="amounts">The amount for each of the <see cref="Keys"/>, in the same order.</param>
    internal static BalanceChange[] CreateBalanceChanges(int[] amounts) => [.. Keys.Zip(
        amounts,
        static (key, amount) => BalanceChange.CreateIncrease(key, amount) ?? throw new InvalidOperationException("Invalid wallet balance: " + key))];

    /// <summary>
    /// Adds the pending gift to the player's balances. If the saved data is invalid or a balance has changed in the meantime, throws an exception and changes
    /// nothing.
    /// </summary>
    public static void ApplyPending(FestivalState state)
    {
        if (state.pending is not { } claim) return;
        if (state.definition is not { } festival || claim.stage is < 0 or >= FestivalDefinition.StageCount
            || claim.receipt != Receipt(state, claim.stage) || claim.lines?.Length != Keys.Count)
        {
            throw new InvalidOperationException("Invalid reward journal.");
        }
        if (Storage.GetInt(claim.receipt) == 1) return;

        foreach (var (line, key, amount) in claim.lines.Zip(Keys, festival.rewards[claim.stage].RewardAmounts))
        {
            if (line?.key != key || line.before < 0 || (long)line.after - line.before != amount)
            {
                throw new InvalidOperationException("Invalid reward journal line.");
            }
            if (ExactlyOncePayment.FindConflictingBalanceChange(line) != null)
            {
                throw new InvalidOperationException("Wallet changed during an interrupted claim. Preserve the save and review: " + key);
            }
        }
        ExactlyOncePayment.ApplyBalanceChanges(() => Storage.Set(claim.receipt, 1), claim.lines);
    }
}
