namespace Tarnvik.Common;

/// <summary>
/// A planned change of a balance, such as coins. Contains the new value, not the difference, so that applying the change twice pays only once.
/// </summary>
public sealed record BalanceChange(string key, int before, int after)
{
    public static BalanceChange? CreateIncrease(string balanceKey, int amount)
    {
        var balance = World.Current.Storage.GetInt(balanceKey);
        return balance < 0 || (long)balance + amount > int.MaxValue ? null : new(balanceKey, balance, balance + amount);
    }
}

/// <summary>Pays rewards and refunds exactly once, even if the game is killed during a payment.</summary>
public static class ExactlyOncePayment
{
    // How to pay exactly once:
    // 1. Save the planned balance changes to disk.
    // 2. Call ApplyBalanceChanges. It saves the new balances and marks the payment as done.
    // 3. If the mark is missing at the next start, apply the planned changes again.

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Returns the first change whose balance was modified by other code. Null if all balances can safely be set.</summary>
    public static BalanceChange? FindConflictingBalanceChange(params IEnumerable<BalanceChange> balanceChanges) =>
        balanceChanges.FirstOrDefault(static line => Storage.GetInt(line.key) is var balance && balance != line.before && balance != line.after);

    /// <param name="markPaymentDone">Records in Storage that the payment is done. This record and the new balances are saved together, so that a crash can't
    /// cause a second payment.</param>
    public static void ApplyBalanceChanges(Action markPaymentDone, params IEnumerable<BalanceChange> balanceChanges)
    {
        using (Storage.BeginBatch())
        {
            foreach (var balanceChange in balanceChanges) Storage.Set(balanceChange.key, balanceChange.after);
            markPaymentDone();
            // TrySave doesn't throw if writing to disk fails. Before reporting the payment to a server, the caller must therefore also call Save.
            Storage.TrySave();
        }
        Wallet.Coins.Changed.Raise();
        Boosters.Changed.Raise();
    }

    public static bool AddCoinsOnce(string receiptKey, int coins)
    {
        if (Storage.GetInt(receiptKey) == 1) return false;
        var balanceChange = BalanceChange.CreateIncrease(Wallet.Coins.Key, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        ApplyBalanceChanges(() => Storage.Set(receiptKey, 1), balanceChange);
        return true;
    }
}
