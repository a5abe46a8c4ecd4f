namespace Tarnvik.Net;

public static class ServerRecordExtensions
{
    /// <summary>What can be read of the records; the others are named in the log.</summary>
    public static List<T> ParseValid<T>(this IEnumerable<ServerRecord> records, Func<ServerRecord, T> read)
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
