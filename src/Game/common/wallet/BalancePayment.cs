namespace Tarnvik.Common;

/// <summary>One balance that a payment changes, with its values before and after.</summary>
public sealed record BalanceChange(string key, int before, int after)
{
    /// <summary>Null if the balance is negative or the increase would overflow.</summary>
    public static BalanceChange? CreateIncrease(string balanceKey, int amount)
    {
        var balance = World.Current.Store.GetInt(balanceKey);
        return balance < 0 || (long)balance + amount > int.MaxValue ? null : new(balanceKey, balance, balance + amount);
    }
}

/// <summary>
/// Pays rewards and refunds exactly once. The caller first writes the <see cref="BalanceChange"/>s to disk in a journal of its own. Then
/// <see cref="ApplyBalanceChanges"/> saves the new balances together with a mark that the payment is done. If the game is killed in between, the caller
/// settles the same lines at the next start. If the disk is full, the balances wait for the next save. So call <see cref="KeyValueStorage.Save"/>
/// before you confirm the payment to a server or in a file.
/// </summary>
public static class BalancePayment
{
    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The first balance that has neither its old nor its new value. Other code has changed it, so it isn't safe to overwrite it.</summary>
    public static BalanceChange? FindConflict(params IEnumerable<BalanceChange> balanceChanges) =>
        balanceChanges.FirstOrDefault(static line => Store.GetInt(line.key) is var balance && balance != line.before && balance != line.after);

    /// <param name="markPaymentDone">Marks the payment as done in the store. The mark is saved together with the balances.</param>
    public static void ApplyBalanceChanges(Action markPaymentDone, params IEnumerable<BalanceChange> balanceChanges)
    {
        using (Store.BeginBatch())
        {
            foreach (var balanceChange in balanceChanges) Store.Set(balanceChange.key, balanceChange.after);
            markPaymentDone();
            Store.TrySave();
        }
        Wallet.Coins.Changed.Raise();
        Boosters.Changed.Raise();
    }

    /// <summary>Adds coins, or returns false if this receipt was paid before. For rewards that may be delivered more than once.</summary>
    public static bool AddCoinsOnce(string receiptKey, int coins)
    {
        if (Store.GetInt(receiptKey) == 1) return false;
        var balanceChange = BalanceChange.CreateIncrease(Wallet.Coins.Key, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        ApplyBalanceChanges(() => Store.Set(receiptKey, 1), balanceChange);
        return true;
    }
}
