namespace Tarnvik.Minigames;

/// <summary>
/// Pays a gift exactly once, although the balances lie in the store and the progress in a file: the plan goes into the file,
/// then the balances go into the store with a receipt, and only then is the stage marked.
/// </summary>
public static class FestivalClaims
{
    /// <summary>The balances that a gift can change.</summary>
    public static readonly IReadOnlyList<string> Keys =
    [
        Wallet.CoinBalanceKey, nameof(BoostType.Stripes), nameof(BoostType.Packages), nameof(BoostType.Marmalade), nameof(BoostType.MulticolorCandy),
    ];

    private static KeyValueStorage Store => World.Current.Store;

    public static string Receipt(FestivalState state, int stage) =>
        "BrenmarSweetFestival.Receipt." + FestivalStore.Hash($"{state.profile}|{state.definition?.eventId}|{stage}|{state.localTest}");

    /// <summary>How many gifts of the festival the store knows to be paid.</summary>
    public static int CountPaidStageGifts(FestivalState state) =>
        Enumerable.Range(0, FestivalDefinition.StageCount).TakeWhile(stage => Store.GetInt(Receipt(state, stage)) == 1).Count();

    public static void Claim(FestivalModel model, int stage, Action<FestivalState> save)
    {
        // The plan must start from balances that are on disk, or a kill would leave it with numbers that never were.
        Store.Save();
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

    /// <summary>Brings a planned claim to its end, wherever it was cut short. Harmless when there is none.</summary>
    public static void PayPendingClaim(FestivalModel model, Action<FestivalState> save)
    {
        if (model.State.pending == null) return;
        ApplyPending(model.State);
        Store.Save();
        model.FinishPending();
        save(model.State);
    }

    public static FestivalPendingClaim Prepare(FestivalState state, int stage) =>
        new(stage, Receipt(state, stage), CreateBalanceLines(state.definition!.rewards[stage].RewardAmounts));

    /// <param name="amounts">In the order of <see cref="Keys"/>.</param>
    internal static BalanceChange[] CreateBalanceLines(int[] amounts) => [.. Keys.Zip(
        amounts,
        static (key, amount) => BalanceChange.CreateIncrease(key, amount) ?? throw new InvalidOperationException("Invalid wallet balance: " + key))];

    /// <summary>Writes nothing unless every line is in order.</summary>
    public static void ApplyPending(FestivalState state)
    {
        if (state.pending is not { } claim) return;
        if (state.definition is not { } festival || claim.stage is < 0 or >= FestivalDefinition.StageCount
            || claim.receipt != Receipt(state, claim.stage) || claim.lines?.Length != Keys.Count)
        {
            throw new InvalidOperationException("Invalid reward journal.");
        }
        if (Store.GetInt(claim.receipt) == 1) return;

        foreach (var (line, key, amount) in claim.lines.Zip(Keys, festival.rewards[claim.stage].RewardAmounts))
        {
            if (line?.key != key || line.before < 0 || (long)line.after - line.before != amount)
            {
                throw new InvalidOperationException("Invalid reward journal line.");
            }
            if (BalancePayment.FindConflict(line) != null)
            {
                throw new InvalidOperationException("Wallet changed during an interrupted claim. Preserve the save and review: " + key);
            }
        }
        BalancePayment.ApplyBalanceChanges(() => Store.Set(claim.receipt, 1), claim.lines);
    }
}
