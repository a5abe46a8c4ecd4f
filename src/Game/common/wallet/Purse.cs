namespace Tarnvik.Common;

/// <summary>
/// One currency. A price that is taken by itself is on disk before the call returns. What is given, and what is bought in one batch with
/// its price, may wait for a disk that is full: whoever gives it goes on and notes it, and all of it reaches the disk together.
/// </summary>
public sealed class Purse(string key)
{
    private readonly WorldLocal<Signal> changed = new(() => new Signal());

    public string Key { get; } = key;

    public int Amount
    {
        get => World.Current.Store.Int(Key);
        set
        {
            Set(value);
            World.Current.Store.Save();
            changed.Value.Raise();
        }
    }

    /// <summary>For labels that show the amount.</summary>
    public Signal Changed => changed.Value;

    /// <summary>A purse that is full to the brim takes no more.</summary>
    public void Add(int amount)
    {
        Set((int)Math.Min((long)Amount + amount, int.MaxValue));
        World.Current.Store.TrySave();
        changed.Value.Raise();
    }

    /// <summary>Takes the price; false, and nothing is taken, when there isn't enough.</summary>
    public bool TrySpend(int price)
    {
        if (price == 0) return true;
        if (price < 0 || Amount < price) return false;
        var store = World.Current.Store;
        if (store.IsInBatch)
        {
            // What is bought is saved with the price, or waits with it.
            Add(-price);
            return true;
        }
        var before = Amount;
        try
        {
            Amount = before - price;
        }
        catch (StoreException)
        {
            // Nothing is given for it, so the next save that finds room must not take it either.
            Set(before);
            throw;
        }
        return true;
    }

    private void Set(int value) => World.Current.Store.Set(Key, Math.Max(0, value));
}
