namespace Tarnvik.Common;

/// <summary>One balance of a payment: as it stands before, and as it shall stand.</summary>
public sealed record BalanceLine(string key, int before, int after)
{
    /// <summary>Null when the balance is negative or would overflow.</summary>
    public static BalanceLine? ForIncrease(string key, int amount)
    {
        var balance = World.Current.Store.Int(key);
        return balance < 0 || (long)balance + amount > int.MaxValue ? null : new(key, balance, balance + amount);
    }
}

/// <summary>
/// How everything is paid exactly once. A journal notes the lines of a payment in a form of its own and puts them on disk;
/// then the balances and the mark that says "done" are saved together. Whatever a kill cuts in between is settled
/// from the same lines at the next start. Where the disk is full, both wait for the next save: who then tells a file or a server of
/// the payment calls <see cref="Store.Save"/> first.
/// </summary>
public static class Payment
{
    private static Store Store => World.Current.Store;

    /// <summary>The first balance that stands neither before nor after: somebody else has changed it, and nothing may be guessed.</summary>
    public static BalanceLine? FindConflict(params IEnumerable<BalanceLine> lines) =>
        lines.FirstOrDefault(static line => Store.Int(line.key) is var now && now != line.before && now != line.after);

    /// <param name="markDone">Changes the store; it reaches the disk with the balances or not at all.</param>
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

    /// <summary>For coins whose debtor remembers them until told otherwise. False when this receipt was paid before.</summary>
    public static bool AddCoinsOnce(string receipt, int coins)
    {
        if (Store.Int(receipt) == 1) return false;
        var line = BalanceLine.ForIncrease(Wallet.Coins.Key, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        Settle(() => Store.Set(receipt, 1), line);
        return true;
    }
}
