namespace Tarnvik.Engine;

/// <summary>
/// Whole numbers, decimals and texts by key. A change is visible at once and on disk after <see cref="Save"/>,
/// which writes all changes or none. This one keeps everything in memory.
/// </summary>
public class Store : IDisposable
{
    private readonly Dictionary<string, object> values = [];
    private int batches;
    private bool saveWanted, mustSave;

    public int Int(string key, int missing = 0) => values.GetValueOrDefault(key) switch
    {
        int value => value,
        float value => (int)value,
        _ => missing,
    };

    public float Float(string key, float missing = 0) => values.GetValueOrDefault(key) switch
    {
        float value => value,
        int value => value,
        _ => missing,
    };

    public string Text(string key, string missing = "") => values.GetValueOrDefault(key) as string ?? missing;

    public bool Has(string key) => values.ContainsKey(key);

    public bool HasText(string key) => values.GetValueOrDefault(key) is string;

    public void Set(string key, int value) => Change(key, value);
    public void Set(string key, float value) => Change(key, value);
    public void Set(string key, string value) => Change(key, value);
    public void Delete(string key) => Change(key, null);

    public IEnumerable<string> Keys => values.Keys;

    /// <summary>Puts all changes on disk, or none. Inside a <see cref="Batch"/> it waits for the batch's end.</summary>
    /// <exception cref="StoreException">They can't be written.</exception>
    public void Save()
    {
        mustSave = true;
        TrySave();
    }

    /// <summary>The same for changes that guard no money: what can't be written goes along with the next save, and the game goes on.</summary>
    /// <returns>Whether everything is on disk.</returns>
    public bool TrySave()
    {
        saveWanted = batches > 0;
        if (saveWanted) return false;
        var must = mustSave;
        mustSave = false;
        Saving?.Invoke();
        try
        {
            Write();
            return true;
        }
        catch (StoreException error)
        {
            Failed?.Invoke(error);
            if (must) throw;
            return false;
        }
    }

    /// <summary>Before each save: for a value that changes all the time and is only of use on disk.</summary>
    public event Action? Saving;

    /// <summary>A save of either kind has failed.</summary>
    public event Action<StoreException>? Failed;

    public bool IsInBatch => batches > 0;

    /// <summary>Saves asked for until this is disposed happen together, at its end.</summary>
    public IDisposable Batch()
    {
        batches++;
        return new BatchScope(this);
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Takes a value read from disk.</summary>
    protected void Restore(string key, object value) => values[key] = value;

    /// <summary>A key has a new value, or none.</summary>
    protected virtual void Changed(string key, object? value) { }

    /// <summary>Writes everything told to <see cref="Changed"/> since the last call.</summary>
    protected virtual void Write() { }

    private void Change(string key, object? value)
    {
        if (value == null ? !values.Remove(key) : values.TryGetValue(key, out var old) && old.Equals(value)) return;
        if (value != null) values[key] = value;
        Changed(key, value);
    }

    private sealed class BatchScope(Store store) : IDisposable
    {
        private bool ended;

        public void Dispose()
        {
            if (ended) return;
            ended = true;
            if (--store.batches == 0 && store.saveWanted) store.TrySave();
        }
    }
}
