namespace Tarnvik.Common;

/// <summary>One currency. Each change is on disk before the call returns.</summary>
public sealed class Purse(string key)
{
    private readonly WorldLocal<Signal> changed = new(() => new Signal());

    public string Key { get; } = key;

    public int Amount
    {
        get => World.Current.Store.Int(Key);
        set
        {
            var store = World.Current.Store;
            store.Set(Key, Math.Max(0, value));
            store.Save();
            changed.Value.Raise();
        }
    }

    /// <summary>For labels that show the amount.</summary>
    public Signal Changed => changed.Value;

    /// <summary>A purse that is full to the brim takes no more.</summary>
    public void Add(int amount) => Amount = (int)Math.Min((long)Amount + amount, int.MaxValue);

    /// <summary>Takes the price; false, and nothing is taken, when there isn't enough.</summary>
    public bool TrySpend(int price)
    {
        if (price < 0 || Amount < price) return false;
        var before = Amount;
        try
        {
            Amount = before - price;
        }
        catch (StoreException)
        {
            // Nothing is given for it, so the next save that finds room must not take it either.
            World.Current.Store.Set(Key, before);
            throw;
        }
        return true;
    }
}
