namespace Tarnvik.Common;

/// <summary>One balance that a payment changes, with its values before and after.</summary>
public sealed record BalanceLine(string key, int before, int after)
{
    /// <summary>Null if the balance is negative or the increase would overflow.</summary>
    public static BalanceLine? ForIncrease(string key, int amount)
    {
        var balance = World.Current.Store.Int(key);
        return balance < 0 || (long)balance + amount > int.MaxValue ? null : new(key, balance, balance + amount);
    }
}

/// <summary>
/// Pays rewards and refunds exactly once. The caller first writes the <see cref="BalanceLine"/>s to disk in a journal of its own. Then
/// <see cref="Settle"/> saves the new balances together with a mark that the payment is done. If the game is killed in between, the caller
/// settles the same lines at the next start. If the disk is full, the balances wait for the next save. So call <see cref="Store.Save"/>
/// before you confirm the payment to a server or in a file.
/// </summary>
public static class Payment
{
    private static Store Store => World.Current.Store;

    /// <summary>The first balance that has neither its old nor its new value. Other code has changed it, so it isn't safe to overwrite it.</summary>
    public static BalanceLine? FindConflict(params IEnumerable<BalanceLine> lines) =>
        lines.FirstOrDefault(static line => Store.Int(line.key) is var now && now != line.before && now != line.after);

    /// <param name="markDone">Marks the payment as done in the store. The mark is saved together with the balances.</param>
    public static void Settle(Action markDone, params IEnumerable<BalanceLine> lines)
    {
        using (Store.Batch())
        {
            foreach (var line in lines) Store.Set(line.key, line.after);
            markDone();
            Store.TrySave();
        }
        Wallet.Coins.Changed.Raise();
        Boosters.Changed.Raise();
    }

    /// <summary>Adds coins, or returns false if this receipt was paid before. For rewards that may be delivered more than once.</summary>
    public static bool AddCoinsOnce(string receipt, int coins)
    {
        if (Store.Int(receipt) == 1) return false;
        var line = BalanceLine.ForIncrease(Wallet.Coins.Key, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        Settle(() => Store.Set(receipt, 1), line);
        return true;
    }
}
