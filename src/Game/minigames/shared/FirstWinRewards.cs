using Tarnvik.Net;

namespace Tarnvik.Minigames;

/// <summary>Pays the coins for the first win of each mission exactly once. The coins of practice games go to a separate balance.</summary>
public sealed class FirstWinRewards(string keyPrefix, string damagedDataMessage)
{
    public const int MaxRewardCoins = 100_000;

    public static readonly FirstWinRewards RescueRewards = new("BrenmarRescue.", "Invalid rescue reward journal.");
    public static readonly FirstWinRewards PinRewards = new("BrenmarPins.", "Invalid pin reward journal.");

    private static KeyValueStorage Storage => World.Current.Storage;

    public string Key(string? profile, string? missionId, bool practice) =>
        keyPrefix + SignatureScheme.Sha256Sum($"{profile}|{missionId}|{practice}").ToUpperInvariant();

    public static bool Received(string key) => Storage.GetInt(key + ".paid") == 1;

    public static bool Pending(string key) => Storage.GetInt(key + ".pending") == 1 && !Received(key);

    /// <summary>Pays the coins for a win, or completes an interrupted payment with its original amount. Returns false if the coins were already paid.</summary>
    public bool Grant(string key, int coins, bool practice)
    {
        if (coins is < 0 or > MaxRewardCoins) throw new ArgumentOutOfRangeException(nameof(coins));
        if (Received(key)) return false;

        var balanceKey = practice ? keyPrefix + "TestCoins" : Wallet.Coins.Key;
        if (Storage.GetInt(key + ".pending") == 0) StorePendingReward(key, balanceKey, coins);
        var line = ReadPendingReward(key, balanceKey);
        if (ExactlyOncePayment.FindConflictingBalanceChange(line) != null)
        {
            throw new InvalidOperationException("Rescue reward pending but wallet changed. Preserve the store and inspect the journal.");
        }
        ExactlyOncePayment.ApplyBalanceChanges(() => MarkRewardPaid(key), line);
        return true;
    }

    /// <summary>Pays the coins that the player won but didn't receive, because the game was closed or crashed. Practice games are left out.</summary>
    public void PayPendingRewards(string profile, params IEnumerable<string> missionIds)
    {
        foreach (var key in missionIds.Select(id => Key(profile, id, practice: false)).Where(Pending)) Grant(key, 0, practice: false);
    }

    private static void StorePendingReward(string key, string balanceKey, int coins)
    {
        var line = BalanceChange.CreateIncrease(balanceKey, coins) ?? throw new InvalidOperationException("Invalid coin balance.");
        Storage.Set(key + ".before", line.before);
        Storage.Set(key + ".amount", coins);
        Storage.Set(key + ".pending", 1);
        Storage.TrySave();
    }

    private BalanceChange ReadPendingReward(string key, string balanceKey)
    {
        var before = Storage.GetInt(key + ".before");
        var amount = Storage.GetInt(key + ".amount");
        if (amount is < 0 or > MaxRewardCoins || before < 0 || (long)before + amount > int.MaxValue) throw new InvalidOperationException(damagedDataMessage);
        return new(balanceKey, before, before + amount);
    }

    private static void MarkRewardPaid(string key)
    {
        Storage.Set(key + ".paid", 1);
        Storage.Set(key + ".pending", 0);
    }
}
