namespace Tarnvik.Engine;

/// <summary>Stores numbers and texts by key. This class keeps them only in memory. <see cref="DiskStorage"/> also saves them to a file.</summary>
public class KeyValueStorage : IDisposable
{
    private readonly Dictionary<string, object> valuesByKey = [];
    private int openBatchCount;
    private bool isSaveDelayedByBatch, mustThrowIfSaveFails;

    public int GetInt(string key, int defaultValue = 0) => valuesByKey.GetValueOrDefault(key) switch
    {
        int value => value,
        float value => (int)value,
        _ => defaultValue,
    };

    public float GetFloat(string key, float defaultValue = 0) => valuesByKey.GetValueOrDefault(key) switch
    {
        float value => value,
        int value => value,
        _ => defaultValue,
    };

    public string GetText(string key, string defaultValue = "") => valuesByKey.GetValueOrDefault(key) as string ?? defaultValue;

    public bool HasKey(string key) => valuesByKey.ContainsKey(key);

    public bool HasTextValue(string key) => valuesByKey.GetValueOrDefault(key) is string;

    public void Set(string key, int value) => SetOrDelete(key, value);
    public void Set(string key, float value) => SetOrDelete(key, value);
    public void Set(string key, string value) => SetOrDelete(key, value);
    public void DeleteKey(string key) => SetOrDelete(key, null);

    public IEnumerable<string> Keys => valuesByKey.Keys;

    /// <summary>
    /// Writes all changes to disk, or none if that fails. During a batch (see <see cref="BeginBatch"/>), the changes are written when the batch ends.
    /// </summary>
    /// <exception cref="StorageException">The changes can't be written.</exception>
    public void Save()
    {
        mustThrowIfSaveFails = true;
        TrySave();
    }

    /// <summary>
    /// Like <see cref="Save"/>, but doesn't throw an exception if writing fails: the next save tries again. Not for changes that must be on disk before the
    /// game goes on, such as payments.
    /// </summary>
    /// <returns>True if everything is on disk now.</returns>
    public bool TrySave()
    {
        isSaveDelayedByBatch = openBatchCount > 0;
        if (isSaveDelayedByBatch) return false;
        var mustThrow = mustThrowIfSaveFails;
        mustThrowIfSaveFails = false;
        BeforeSave?.Invoke();
        try
        {
            WriteChanges();
            return true;
        }
        catch (StorageException error)
        {
            SaveFailed?.Invoke(error);
            if (mustThrow) throw;
            return false;
        }
    }

    /// <summary>Raised before each save. Handlers can store values that change too often to be stored at each change.</summary>
    public event Action? BeforeSave;

    public event Action<StorageException>? SaveFailed;

    public bool IsInBatch => openBatchCount > 0;

    /// <summary>
    /// Starts a batch, during which <see cref="Save"/> writes nothing. If <see cref="Save"/> was called, a single save writes all changes when the last open
    /// batch is disposed.
    /// </summary>
    public IDisposable BeginBatch()
    {
        openBatchCount++;
        return new BatchScope(this);
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Sets a value that was read from disk, without calling <see cref="OnValueChanged"/>.</summary>
    protected void RestoreSavedValue(string key, object value) => valuesByKey[key] = value;

    /// <summary>Called after a value has changed or was deleted. A deleted value is passed as null.</summary>
    protected virtual void OnValueChanged(string key, object? value) { }

    /// <summary>Writes all changes that were passed to <see cref="OnValueChanged"/> since the last successful call.</summary>
    protected virtual void WriteChanges() { }

    private void SetOrDelete(string key, object? value)
    {
        if (value == null ? !valuesByKey.Remove(key) : valuesByKey.TryGetValue(key, out var old) && old.Equals(value)) return;
        if (value != null) valuesByKey[key] = value;
        OnValueChanged(key, value);
    }

    private sealed class BatchScope(KeyValueStorage storage) : IDisposable
    {
        private bool isDisposed;

        public void Dispose()
        {
            if (isDisposed) return;
            isDisposed = true;
            if (--storage.openBatchCount == 0 && storage.isSaveDelayedByBatch) storage.TrySave();
        }
    }
}
