namespace Tarnvik.Common;

/// <summary>The player's balance in one currency, such as coins. Changes are saved to disk at once, or at the end of a storage batch.</summary>
public sealed class CurrencyBalance(string storeKey)
{
    private readonly PerWorldValue<Signal> amountChanged = new(() => new Signal());

    public string Key { get; } = storeKey;

    public int Amount
    {
        get => World.Current.Storage.GetInt(Key);
        set
        {
            Set(value);
            World.Current.Storage.Save();
            amountChanged.Value.Raise();
        }
    }

    public Signal Changed => amountChanged.Value;

    public void Add(int amount)
    {
        Set((int)Math.Min((long)Amount + amount, int.MaxValue));
        // If saving fails, the player still keeps the income. The next save tries again.
        World.Current.Storage.TrySave();
        amountChanged.Value.Raise();
    }

    public bool TrySpend(int price)
    {
        if (price == 0) return true;
        if (price < 0 || Amount < price) return false;
        var storage = World.Current.Storage;
        if (storage.IsInBatch)
        {
            // Don't save yet: the end of the batch saves the new balance together with what was bought.
            Add(-price);
            return true;
        }
        var oldAmount = Amount;
        try
        {
            Amount = oldAmount - price;
        }
        catch (StorageException)
        {
            // The payment fails, because it couldn't be saved. Restore the old balance, so that a later save doesn't take the money after all.
            Set(oldAmount);
            throw;
        }
        return true;
    }

    private void Set(int value) => World.Current.Storage.Set(Key, Math.Max(0, value));
}
