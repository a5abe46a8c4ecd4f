namespace Tarnvik.Common;

/// <summary>
/// The player's balance in one currency. A price is saved to disk at once, and the payment fails if that isn't possible. Income can wait
/// for the next save if the disk is full, and so can a price that is saved in one batch with the purchase.
/// </summary>
public sealed class CurrencyBalance(string storeKey)
{
    private readonly PerWorldValue<Signal> amountChanged = new(() => new Signal());

    public string Key { get; } = storeKey;

    public int Amount
    {
        get => World.Current.Store.GetInt(Key);
        set
        {
            Set(value);
            World.Current.Store.Save();
            amountChanged.Value.Raise();
        }
    }

    public Signal Changed => amountChanged.Value;

    public void Add(int amount)
    {
        Set((int)Math.Min((long)Amount + amount, int.MaxValue));
        World.Current.Store.TrySave();
        amountChanged.Value.Raise();
    }

    public bool TrySpend(int price)
    {
        if (price == 0) return true;
        if (price < 0 || Amount < price) return false;
        var store = World.Current.Store;
        if (store.IsInBatch)
        {
            // The batch saves the price together with what was bought.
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
            // The purchase has failed, so a later save must not write the lower balance.
            Set(oldAmount);
            throw;
        }
        return true;
    }

    private void Set(int value) => World.Current.Store.Set(Key, Math.Max(0, value));
}
