namespace Tarnvik.Engine;

/// <summary>
/// Stores numbers and texts by key. Changes can be read back at once, but are only on disk after <see cref="Save"/>.
/// This base class keeps everything in memory. <see cref="DiskStore"/> adds the file.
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

    /// <summary>Writes all changes to disk, or none if that fails. Inside a <see cref="Batch"/>, this happens at the end of the batch.</summary>
    /// <exception cref="StoreException">The changes can't be written.</exception>
    public void Save()
    {
        mustSave = true;
        TrySave();
    }

    /// <summary>Like <see cref="Save"/>, but doesn't throw: the next save tries again. For changes that don't involve money.</summary>
    /// <returns>True if everything is on disk now.</returns>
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

    /// <summary>Raised before each save. A value that changes all the time can be set here instead of at each change.</summary>
    public event Action? Saving;

    /// <summary>Raised when <see cref="Save"/> or <see cref="TrySave"/> has failed.</summary>
    public event Action<StoreException>? Failed;

    public bool IsInBatch => batches > 0;

    /// <summary>Combines all saves into a single one, which happens when the returned object is disposed.</summary>
    public IDisposable Batch()
    {
        batches++;
        return new BatchScope(this);
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Sets a value that was read from disk, without reporting a change.</summary>
    protected void Restore(string key, object value) => values[key] = value;

    /// <summary>Called when a value has changed. Null means that the key was deleted.</summary>
    protected virtual void Changed(string key, object? value) { }

    /// <summary>Writes all changes that were passed to <see cref="Changed"/> since the last successful call.</summary>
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
