namespace Tarnvik.Net;

public static class Records
{
    /// <summary>What can be read of the records; the others are named in the log.</summary>
    public static List<T> Readable<T>(this IEnumerable<Record> records, Func<Record, T> read)
    {
        var found = new List<T>();
        foreach (var record in records)
        {
            try
            {
                found.Add(read(record));
            }
            catch (FormatException error)
            {
                Log.Warning($"Horrible things happened! A record of a list is left out: {error.Message}.");
            }
        }
        return found;
    }
}
