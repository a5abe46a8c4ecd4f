using Tarnvik.Net;

namespace Tarnvik.Minigames;

/// <summary>
/// Pays the coins for the first win of a mission exactly once. Practice wins have journals and a balance of their own.
/// </summary>
/// <param name="prefix">Of all its keys in the store.</param>
/// <param name="damaged">Said of a journal whose numbers can't be true.</param>
public sealed class FirstWinJournal(string prefix, string damaged)
{
    public const int MaxCoins = 100_000;

    public static readonly FirstWinJournal RescueRewards = new("BrenmarRescue.", "Invalid rescue reward journal.");
    public static readonly FirstWinJournal PinRewards = new("BrenmarPins.", "Invalid pin reward journal.");

    private static Store Store => World.Current.Store;

    public string Key(string? profile, string? missionId, bool practice) =>
        prefix + Signature.Sha256Sum($"{profile}|{missionId}|{practice}").ToUpperInvariant();

    public static bool Received(string key) => Store.Int(key + ".paid") == 1;

    public static bool Pending(string key) => Store.Int(key + ".pending") == 1 && !Received(key);

    /// <summary>False when it was paid before. A payment that was cut short pays what it had noted, whatever is asked now.</summary>
    public bool Grant(string key, int coins, bool practice)
    {
        if (coins is < 0 or > MaxCoins) throw new ArgumentOutOfRangeException(nameof(coins));
        if (Received(key)) return false;

        var balance = practice ? prefix + "TestCoins" : Wallet.Coins.Key;
        if (Store.Int(key + ".pending") == 0) StorePendingPayment(key, balance, coins);
        var line = ReadPendingPayment(key, balance);
        if (Payment.FindConflict(line) != null)
        {
            throw new InvalidOperationException("Rescue reward pending but wallet changed. Preserve the store and inspect the journal.");
        }
        Payment.Settle(() => MarkPaid(key), line);
        return true;
    }

    /// <summary>Finishes the real payments that a kill has cut short.</summary>
    public void FinishPendingPayments(string profile, params IEnumerable<string> missionIds)
    {
        foreach (var key in missionIds.Select(id => Key(profile, id, practice: false)).Where(Pending)) Grant(key, 0, practice: false);
    }

    private static void StorePendingPayment(string key, string balance, int coins)
    {
        var line = BalanceLine.ForIncrease(balance, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        Store.Set(key + ".before", line.before);
        Store.Set(key + ".amount", coins);
        Store.Set(key + ".pending", 1);
        Store.TrySave();
    }

    private BalanceLine ReadPendingPayment(string key, string balance)
    {
        var before = Store.Int(key + ".before");
        var amount = Store.Int(key + ".amount");
        if (amount is < 0 or > MaxCoins || before < 0 || (long)before + amount > int.MaxValue) throw new InvalidOperationException(damaged);
        return new(balance, before, before + amount);
    }

    private static void MarkPaid(string key)
    {
        Store.Set(key + ".paid", 1);
        Store.Set(key + ".pending", 0);
    }
}
